#pragma once

#include "toolkit/view/view.h"

class Button;

// Rows of text with a mark each, as high as they need. The first starts chosen.
class MarkedChoices : public View {
public:
    // Exactly one, or any number.
    enum class Kind { One, Any };

    MarkedChoices(double width, Kind kind, const QStringList& texts);

    // The indexes, ascending.
    QList<int> chosen() const;

private:
    void addRow(const QString& text);
    void tapRow(int index);

    const Kind kind_;
    QList<Ref<Button>> marks_;
};
