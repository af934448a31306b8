/*
 * Fills a sheet with a fixed header and a scrolling list of instalment options. A tap on a row
 * sends its index through onChoose and closes the sheet, while the button in the header closes it
 * without a choice. Both the caller's sheet and the list inside take their size from dialogHeight,
 * so they agree.
 */
#include "payment/brazil/installment_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/pictures/image.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double headerHeight = 50;
constexpr double rowHeight = 50;

}  // namespace

void InstallmentViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    // Without options dialogHeight() is 0, and the list below would get a negative height.
    if (source_.count() == 0) return;
    drawHeader();
    const double width = ctx->envs->screenWidth;
    const auto list =
        view()->addSubview(make<ScrollView>(QRectF(0, headerHeight, width, dialogHeight() - headerHeight)));
    for (int index = 0; index < source_.count(); ++index) drawRow(*list, index);
    list->setContentSize({width, source_.count() * rowHeight});
}

double InstallmentViewController::dialogHeight() const {
    if (source_.count() == 0) return 0;
    // Three options give 50 + 150 = 200. Twelve ask for 600, but where screenHeightNoNavBar is 614
    // the rows get at most 500, so the sheet is 550 high and the list scrolls.
    return headerHeight + std::min(source_.count() * rowHeight, ctx->envs->screenHeightNoNavBar - 114.0);
}

void InstallmentViewController::drawHeader() {
    const auto header = view()->addSubview(make<View>(QRectF(0, 0, ctx->envs->screenWidth, headerHeight)));
    header->addLabel({0, 10, header->width(), 30}, "17,#3D464A,center", "Nº de Parcelas");
    const auto button = header->addSubview(make<View>(QRectF(0, 0, 48, 48)));
    button->setIdentifier("InstallmentClose");
    button->setContents(Image::named("ic_close"), ContentMode::Center);
    button->onTap(this, &InstallmentViewController::close);
    header->addLineDown();
}

void InstallmentViewController::drawRow(View& list, int index) {
    const InstallmentOption option{source_.at(index)};
    const auto row = list.addSubview(make<View>(QRectF(15, index * rowHeight, list.width() - 15, rowHeight)));
    row->addLineDown();
    const auto text =
        row->addLabel({0, 10, row->width(), 30}, "15,#757575", format("%@ (%@)", option.text(), option.total()));
    text->setAlignment(Alignment::Left);
    // The index is a position in source_, which the page passes from its own options, so the page
    // can use it there directly.
    row->onTap(this, [this, index] { choseItem(index); });
    // Only the option that was chosen before gets the orange text and the check mark. They need
    // not move on a tap, as the sheet closes with it.
    if (index != defaultCheck_) return;
    text->setColor(UIUtil::appOrange);
    const auto check = Decoration::addGlyph(*row, {row->width() - 30, 10, 20, 30}, Glyph::check, 14, UIUtil::appOrange);
    check->setAlignment(Alignment::Left);
    check->setTag(-1334);
}

void InstallmentViewController::choseItem(int index) {
    onChoose(index);
    close();
}

void InstallmentViewController::close() {
    FormSheet::closeSheetOf(this);
}
