/*
 * Declares a reusable list cell that shows one cart line at a time. updateCellModel hands it the
 * CartLine to show, and line() gives that same object back. The static functions take a plain row
 * or product, so they can be asked before a cell exists.
 */
#pragma once

#include "toolkit/lists/cell.h"

class CartAdditionInfoView;
class CartCellButton;
class CartCountChanger;
class CartLine;
class CheckboxView;
class DiscountTagView;
struct CartRow;

// A line of the cart: the tick and the picture beside a column of name, options, prices, stepper and buttons.
class CartItemCell : public Cell {
public:
    static constexpr auto reuseId = "CartItemCell";

    // Without the tip below it.
    static double countCellHeight(const CartRow& row);
    static bool isShowSrcPrice(const Json& product);
    static bool isProdValid(const Json& product);

    explicit CartItemCell(QRectF frame);

    // The cell shares the line with the list through a counted reference, so both see the same
    // selection, quantity and work under way.
    void updateCellModel(const Ref<CartLine>& line);
    Ref<CartLine> line() const { return line_; }

    void tapProdImg();
    void tapProdName();

private:
    void addColumn();
    void showWork();
    void showPicture(const QString& url);
    void showTexts(const Json& product);
    void showTags(const Json& product, QPointF origin);
    void showSoldOut(bool isSoldOut);
    void arrangePicture();
    void onChangeSelectedState(bool on);

    Ref<CartLine> line_;
    Ref<CheckboxView> checkBox_;
    Ref<ImageView> picture_;
    // Kept as text beside the view that shows the picture.
    QString pictureUrl_;
    Ref<DiscountTagView> discountTag_;
    Ref<View> soldOut_;
    Ref<View> column_;
    Ref<Label> name_, attributes_, srcPrice_, finalPrice_;
    Ref<View> tagRow_, toolRow_;
    Ref<CartCountChanger> stepper_;
    QList<Ref<CartCellButton>> buttons_;
    Ref<CartAdditionInfoView> tip_;
};
