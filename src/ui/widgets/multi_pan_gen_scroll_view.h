#pragma once

#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/recognizer.h"

// A scroll view that lets other gestures follow the same finger.
class MultiPanGenScrollView : public ScrollView, public RecognizerDelegate {
public:
    explicit MultiPanGenScrollView(QRectF frame = {});

    bool shouldRunTogether(Recognizer& recognizer, Recognizer& other) override { return true; }
};
