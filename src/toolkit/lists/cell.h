#pragma once

#include "toolkit/view/view.h"

class ImageView;
class Label;

// One row of a table or item of a collection. It is filled again for another row once it has left the screen.
class Cell : public View {
public:
    enum class SelectionStyle { None, Gray };

    explicit Cell(QRectF frame = {});

    // As large as the cell.
    Ref<View> content() const { return content_; }
    void setFrame(QRectF frame) override;
    QString reuseIdentifier() const { return reuseIdentifier_; }
    void setReuseIdentifier(const QString& identifier) { reuseIdentifier_ = identifier; }
    virtual void prepareForReuse() {}

    bool selected() const { return selected_; }
    virtual void setSelected(bool selected, bool animated = false);
    // While a finger lies on it.
    bool highlighted() const { return highlighted_; }
    virtual void setHighlighted(bool highlighted);
    // Grey: shaded while selected or highlighted. Collections set it to none.
    void setSelectionStyle(SelectionStyle style);

    // The parts of a plain row, each made at first use.
    Ref<Label> textLabel();
    Ref<ImageView> imageView();
    bool checked() const { return bool(checkMark_); }
    void setChecked(bool checked);
    // A line along the bottom; a colour that is not valid removes it.
    void setSeparator(QColor color);

protected:
    void layoutSubviews() override;

private:
    void showSelection(bool animated);
    QRectF separatorFrame() const;
    QRectF checkMarkFrame() const;

    Ref<View> content_;
    Ref<Label> textLabel_;
    Ref<ImageView> imageView_;
    Ref<Layer> shade_;
    Ref<Layer> separator_;
    Ref<Layer> checkMark_;
    QString reuseIdentifier_;
    SelectionStyle selectionStyle_ = SelectionStyle::Gray;
    bool selected_ = false;
    bool highlighted_ = false;
};
