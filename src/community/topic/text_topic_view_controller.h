#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// A question about a product with its answers.
class TextTopicViewController : public PendingScreen {
public:
    TextTopicViewController(const QString& topicId, const Json& rowData);
};
