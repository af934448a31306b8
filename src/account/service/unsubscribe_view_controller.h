#pragma once

#include "ui/base/kelb_flows_view_controller.h"

class MarkedChoices;

// The language and the kinds of newsletters, or their end, for the address in a newsletter's link.
class UnsubscribeViewController : public KelbFlowsViewController {
public:
    explicit UnsubscribeViewController(const QString& urlLink);

    void viewDidLoad() override;

    QString urlLink() const { return urlLink_; }

private:
    void drawUnsubscribeView();
    Ref<Label> addSection(const QString& heading, const Ref<MarkedChoices>& choices, const QString& buttonTitle);
    void languageSave();
    void FrequencySave();
    void UnsubscribeSave();
    void send(const QString& type, const Json& choice);

    QString urlLink_;
    Ref<MarkedChoices> language_, frequency_, reason_;
};
