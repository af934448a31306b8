/*
 * Shows one option of a product as a name with its values, and turns taps into notifications whose
 * names end in uuid_. The constructor works from the left and the top: the name, the values in
 * valueContainer_, then for view-only rows the joined names and the size chart link. Where she can
 * choose, tapValueLabel() moves the selection and posts Notify::poaSelected. The choice is stored
 * only in the value labels, and the getters look it up there at each call. In view-only mode a tap
 * on a picture opens the photo browser instead.
 */
#include "product/options/x_quick_option.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "product/options/option_look.h"
#include "product/options/x_quick_value_label.h"
#include "toolkit/media/photo_list_browser.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

bool hasPicture(const Json& value) {
    return !value["image_path"].toText().isEmpty();
}

void tapViewOnlyOption() {
    KQAnalytics::logEvent("Product_Detail", "POA_Option_ViewOnly");
}

}  // namespace

XQuickOption::XQuickOption(const Json& option, const QString& uuid, Mode mode)
    : View({0, 0, double(mode.isQuickBuyMode ? 280 : Decoration::screenWidth()), 1}),
      name_(TextUtil::trim(option["name"])),
      optionId_(option["option_id"].toText()),
      uuid_(uuid),
      mode_(mode) {
    const Json values = option["values"];
    const bool isPictureRow = hasPicture(values.at(0));
    // One value without a picture is enough to show the whole option by names. An option with no
    // values counts as all pictures, so it gets no line of names.
    const bool arePictures = std::ranges::all_of(values, hasPicture);
    // The chosen picture's name stands above it.
    const double captionRoom = arePictures && !mode.isViewOnly ? 10 : 0;
    const Ref<Label> name = addLabel({10, 10 + captionRoom, 70, 30}, {13, OptionLook::caption}, name_ + ':');
    mode.isQuickBuyMode ? name->autoFontSizeFix(80, 14) : name->autoFontSizeFix(70, 13);

    const double margin = mode.isViewOnly && isPictureRow ? 5 : 10;
    const double left = mode.isQuickBuyMode ? 60 : 80;
    valueContainer_ = addSubview(make<View>(QRectF(left, margin + captionRoom, width() - 10 - left, 0)));
    addValues(values, arePictures);
    // The names' right edge in the row's own coordinates, hence the added left. It stays 0 where
    // no names are written, which leaves the size chart link at the top.
    const double namesRight = mode.isViewOnly && !arePictures ? left + addNamesLine()->right() : 0;
    // The container is fitted before the row, whose height depends on it.
    valueContainer_->resizeHightToFitSubviews();
    resizeHightToFitSubviews(margin);

    if (mode.isViewOnly && !mode.isQuickBuyMode) onTap(&tapViewOnlyOption);
    // The name or the id is enough, so an option whose name does not begin with "Size" can still
    // get the link.
    const bool isSize = name_.startsWith("Size") || optionId_ == "2" || optionId_ == "8";
    if (mode.isViewOnly && mode.isShowSizeChat && isSize)
        addSizeChartLink(namesRight > Decoration::screenWidth() - 90, isPictureRow);
    // Mirroring waits until everything is placed, as all positions above are reckoned from the
    // left. The second call does the same for the values inside the container.
    rtlChilds();
    valueContainer_->rtlChilds();
}

Ref<XQuickValueLabel> XQuickOption::selectedValue() const {
    for (const auto& value : values_)
        if (value->selected()) return value;
    return nullptr;
}

QString XQuickOption::getSelectedValueId() const {
    const auto value = selectedValue();
    return value ? value->valueId() : QString();
}

QString XQuickOption::getSelectedValueName() const {
    const auto value = selectedValue();
    return value ? value->valueName() : QString();
}

QString XQuickOption::getSelectedValuePostId() const {
    const auto value = selectedValue();
    return value ? value->optionId() + '-' + value->valueId() : QString();
}

void XQuickOption::addValues(const Json& values, bool arePictures) {
    const double room = valueContainer_->width();
    const double gap = mode_.isViewOnly ? 5 : 10;
    // A chosen picture carries its name from 18 above its top edge, and the wider gap leaves room
    // for that between two lines.
    const double lineGap = arePictures && !mode_.isViewOnly ? 20 : 10;
    QPointF next;
    for (const Json& record : values) {
        // A plain pointer will do for the handlers below, since values_ holds the label as long as
        // this view lives.
        XQuickValueLabel* value = valueContainer_->addSubview(make<XQuickValueLabel>(record)).get();
        values_.append(value);
        // Values to choose from post the choice, and view-only pictures open the browser.
        // View-only names get neither text nor place: their labels stay in values_ just to supply
        // addNamesLine().
        if (!mode_.isViewOnly)
            value->onTap(this, [this, value] { tapValueLabel(*value); });
        else if (arePictures)
            value->onTap(this, [this, value] { tapValueLabelImageViewOnly(*value); });
        else
            continue;

        arePictures ? value->showPicture(record["image_path"].toText()) : value->showName(room);
        if (!mode_.isViewOnly) value->setSelected(false);
        // With a gap of 10 and a room of 285, a chip may end at exactly 285, while one that would
        // end at 286 starts a new line. showName() holds a chip to the room, so one at the start
        // of a line does not wrap again.
        if (next.x() + value->width() + gap > room + 10) next = {0, next.y() + value->height() + lineGap};
        value->setOrigin(next);
        next.setX(value->right() + gap);
    }
}

Ref<Label> XQuickOption::addNamesLine() {
    QStringList names;
    for (const auto& value : std::as_const(values_)) names.append(value->valueName());
    const Ref<Label> line = valueContainer_->addLabel({0, 0, 0, 30}, "14,black", names.join(','));
    line->setWidth(std::min<double>(line->currentTextWidth(), valueContainer_->width()));
    return line;
}

void XQuickOption::addSizeChartLink(bool isBelowNames, bool isPictureRow) {
    // On a screen 375 wide the link starts at 275. Names that end beyond 285 send it down to y 30;
    // otherwise it shares their line.
    View* link = addSubview(make<View>(QRectF(Decoration::screenWidth() - 100, isBelowNames ? 30 : 0, 100, 40))).get();
    link->setTag(sizeChartTag);
    link->setIdentifier("SizeChartLink");
    const Ref<Label> text = link->addLabel({0, 10, 90, 30}, "14,#accent,center", KQLanguage::get("SIZE.CHART"));
    text->border(Decoration::hairline(), ShopLook::accent, 4);
    text->autoFontSizeFix(80, 14);
    text->floatAtParentRightWithMarginNew(10, 5);
    text->rtlToParent();
    link->onTap(this, [this, link] { tapSizeChart(link); });

    // The link may reach lower than the values, so the row is fitted once more. Only after that is
    // its height final and fit to be stored on the link.
    resizeHightToFitSubviews(isPictureRow || isBelowNames ? 5 : 10);
    link->setValue(rowHeightKey, Json(height()));
}

void XQuickOption::tapSizeChart(View* link) {
    Notifications::post(Notify::productSizeChartClick + uuid_, Ref(link));
}

void XQuickOption::tapValueLabel(XQuickValueLabel& value) {
    // The former choice is cleared first, because selectedValue() returns the first selected label
    // it meets. Tapping the chosen value again does not unchoose it: it ends up selected and the
    // notification is posted once more.
    if (const auto former = selectedValue()) former->setSelected(false);
    value.setSelected(true);
    Notifications::post(Notify::poaSelected + uuid_, Ref<View>(&value));
}

void XQuickOption::tapValueLabelImageViewOnly(XQuickValueLabel& value) {
    UIUtil::aniClickDown(&value);
    QList<PhotoListBrowser::Picture> pictures;
    // Each value adds one picture in the order of values_, so the tapped label's index there is
    // also its index in the browser. That holds because addValues() sets this handler only when
    // all values have pictures.
    for (const auto& each : std::as_const(values_)) {
        const QString address = TextUtil::fixUrlEncode4ImageUrl(KQImgHandler::getImgWebURL(each->imagePath(), "large"));
        pictures.append({address, address, each->valueName()});
    }
    if (const auto root = IContext::getCtx()->rootNavController)
        PhotoListBrowser::show(*root, pictures,
                               {.firstIndex = int(values_.indexOf(Ref(&value))), .alwaysShowsControls = true});
}
