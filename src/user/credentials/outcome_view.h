#pragma once

#include "toolkit/lists/scroll_view.h"

class KelbViewController;

// How a change of password or address has ended: a face, the shop's message, and an OK that leaves the screen.
class OutcomeView : public ScrollView {
public:
    // In place of what the screen shows below its bar.
    static void showIn(KelbViewController& screen, const QString& message, bool isError);

    OutcomeView(QRectF frame, const QString& message, bool isError);

private:
    void popVC(Recognizer& tap);
};
