#pragma once

#include "toolkit/view/view.h"

// The icon that switches the product lists of the whole app between cards (0) and rows (1).
class ListModeSwitcher : public View {
public:
    // Without a page name nothing is reported.
    ListModeSwitcher(QRectF frame, const QString& analyPage, int initStyle);

    // The new style is stored by then.
    Callback<void(int style)> onChange;

    static QChar glyphOf(int style);
    // For the lists that are opened from now on, also in later runs.
    static void storeListStyle(int style);

private:
    void tapListStyle();
    void changeIconStyle();

    QString analyPage_;
    int listStyle_;
    Ref<Label> icon_;
};
