/*
 * Draws the white blocks that make up the Brazilian card page. Each constructor starts with the
 * screen's width and no height, places its children at fixed offsets and then takes its height
 * from them, so that the page can stack the blocks by their bottoms. The order block and the card
 * block also have a show method, through which the page puts the chosen instalment option into
 * their labels.
 */
#include "payment/brazil/brazil_pay_blocks.h"

#include "payment/brazil/installment_view_controller.h"
#include "payment/brazil/kq_card_view.h"
#include "ui/style/decoration.h"

namespace {

QRectF acrossScreen() {
    return QRectF(0, 0, Decoration::screenWidth(), 0);
}

void beginWhiteBlock(View& block) {
    block.setBackground(Qt::white);
    block.addGrayBandNoTopLine(0);
}

Ref<Label> addLeftText(View& parent, QRectF frame, const Style& style, const QString& text = {}) {
    const auto label = parent.addLabel(frame, style, text);
    label->setAlignment(Alignment::Left);
    return label;
}

}  // namespace

BrazilIntroduceBlock::BrazilIntroduceBlock(const Action& onSeal) : View(acrossScreen()) {
    beginWhiteBlock(*this);
    const auto seal = addIcon("ic_pic_logo", {25, 20, 56, 40});
    seal->setIdentifier("SecuritySeal");
    seal->onTap(onSeal);
    const auto processor = addIcon("ic_ebanx_logo", {15, 65, 81, 15});
    const double x = processor->right() + 10;
    const auto text = addLeftText(*this, {x, 30, width() - x - 5, 45}, "13,#757575,line0,fitHeight",
                                  "A Kelbrin atende a todos os requisitos padrões PCI-DDS para proteção dos seus dados "
                                  "em transações online com Cartão de Crédito.");
    // The height has to be set before the two pictures are centred, as centerY() depends on it.
    // The block still stands at y 0 here, so centerY() is also the middle of its content. With a
    // text that ends at 95 the block is 100 high, the seal moves to 25 and ends at 65, and the
    // processor's logo follows at 70.
    setHeight(std::max(processor->bottom(), text->bottom()) + 5);
    seal->setY(centerY() - 25);
    processor->setY(seal->bottom() + 5);
}

BrazilOrderBlock::BrazilOrderBlock(const QString& orderAmount) : View(acrossScreen()) {
    beginWhiteBlock(*this);
    addLeftText(*this, {15, 25, width() - 20, 30}, "15,#212121", "Informações do Pedido");
    addLine(65);
    addRow(70, "Valor:", "BrazilAmount")->setText(orderAmount);
    // This row and the next stay blank until show fills them, so the page has to call it once
    // after building the block.
    installments_ = addRow(110, "Parcelas:", "BrazilInstallments");
    total_ = addRow(150, "Total Geral:", "BrazilTotal");
    total_->setColor(QColor(0xff, 0x5c, 0x29));
    setHeight(total_->bottom());
}

void BrazilOrderBlock::show(const InstallmentOption& option) {
    installments_->setText(option.text());
    total_->setText(option.total());
}

// Hands back only the value's label, as the caption never changes.
Ref<Label> BrazilOrderBlock::addRow(double y, const QString& caption, const QString& identifier) {
    addLeftText(*this, {15, y, 120, 30}, "14,#757575", caption);
    const auto value = addLabel({width() - 180, y, 165, 30}, "14,#3E464A,right");
    value->setIdentifier(identifier);
    return value;
}

BrazilCardBlock::BrazilCardBlock(const Action& onInstallments) : View(acrossScreen()) {
    beginWhiteBlock(*this);
    addLeftText(*this, {15, 20, width() - 20, 30}, "15,#212121", "Cartão de Crédito");
    addLine(60);
    const auto row = addSubview(make<View>(QRectF(15, 70, width() - 15, 50)));
    row->setIdentifier("InstallmentRow");
    row->addLineDown();
    installments_ = addLeftText(*row, row->bounds(), "14,#3E464A");
    if (onInstallments) {
        row->onTap(onInstallments);
        const auto arrow = row->addArrow10();
        arrow->setAlignment(Alignment::Left);
        // The row reaches the right edge of the screen, so the arrow is moved inwards a little.
        arrow->setX(arrow->x() - 10);
    }
    form_ = addSubview(make<KQCardView>(QRectF(0, 120, width(), 210)));
    // Holds only for the form's first height. When that changes, the page sets the block's height
    // again from form()->bottom().
    setHeight(form_->bottom());
}

void BrazilCardBlock::show(const InstallmentOption& option) {
    installments_->setText(option.text());
}

BrazilAcceptedCardsBlock::BrazilAcceptedCardsBlock() : View(acrossScreen()) {
    constexpr double step = 90;
    addLeftText(*this, {15, 15, width() - 20, 30}, "12,#757575", "Cartões Aceitos");
    QRectF place(15, 55, 70, 40);
    for (const char* name : {"ic_card_amex", "ic_card_vis", "ic_card_mastercard", "ic_card_diners", "ic_card_discover",
                             "ic_card_hipercard", "ic_card_aura", "ic_card_elo"}) {
        // Set again after each icon, so the block ends 10 below the last line however many lines
        // the screen's width calls for.
        setHeight(addIcon(name, place)->bottom() + 10);
        // On a width of 375 the icons of a line stand at 15, 105, 195 and 285. After the third,
        // which ends at 265, exactly 90 are left and one more fits. After the fourth nothing is
        // left, so the next goes to 15 again, 50 lower. Eight icons make two lines and a height of
        // 155.
        const bool isLineFull = width() - 20 - place.right() < step;
        place.moveTo(isLineFull ? QPointF(15, place.y() + 50) : QPointF(place.x() + step, place.y()));
    }
}
