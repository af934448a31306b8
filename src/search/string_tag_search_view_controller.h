#pragma once

#include <QSet>

#include "ui/base/kelb_view_controller.h"

// Offers the words of a product's name, and searches for those that the customer picks.
class StringTagSearchViewController : public KelbViewController {
public:
    explicit StringTagSearchViewController(const QString& text);

    // The words worth searching for, each once, in the order of the name.
    static QStringList wordsOf(QString name);

    void viewDidLoad() override;
    void drawTopNaviBar() override {}
    // What its form sheet needs.
    double getTotalHeight() const { return content_->height(); }

private:
    double drawHeader();
    double drawWords(double top);
    double drawSearchButton(double top);
    void tapWord(Label& chip);
    void tapSearch();

    const QStringList tags_;
    QSet<QString> chosen_;
    Ref<View> content_;
};
