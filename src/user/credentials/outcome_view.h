#pragma once

#include "toolkit/lists/scroll_view.h"

class KelbViewController;

// How a change of password or address has ended: a face, the shop's message, and an OK that leaves the screen.
class OutcomeView : public ScrollView {
public:
    // In place of what the screen shows below its bar.
    static void showIn(KelbViewController& screen, const QString& message, bool isError);

    // For a change that is known to hold, though the shop's own message was lost.
    static QString mailMessage(const QString& mail);

    OutcomeView(QRectF frame, const QString& message, bool isError);

private:
    void popVC(Recognizer& tap);
};
