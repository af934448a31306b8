#include "user/language/language_select_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/style/decoration.h"
#include "user/language/language_change.h"
#include "user/language/language_handler.h"

SCREEN(LanguageSelectViewController);

namespace {

constexpr auto cellId = "Cell";
constexpr double rowSize = 50;

Ref<View> makeRow(const QString& key, double width) {
    const auto row = make<View>(QRectF(0, 0, width, rowSize));
    const auto name = row->addSubview(make<Label>(QRectF(10, 0, width - 20, rowSize)));
    name->setCss("14,#6b7276");
    name->setText(LanguageHandler::getLanguageDesc(key));
    if (key == LanguageHandler::languageKey())
        Decoration::addGlyph(*row, {width - 30, 10, 30, 30}, Glyph::check, 14, QColor(0x15, 0x7e, 0xfb))
            ->setIdentifier("CurrentLanguage");
    row->addLineDown();
    row->rtlChilds();
    return row;
}

}  // namespace

void LanguageSelectViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Language");
    datas_ = LanguageHandler::getLanguageKeys();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.SETLANGUAGE"));

    const auto table = view()->addSubview(make<TableView>(containerView()->frame()));
    table->setTag(-1);
    table->setSeparator({});
    table->setRowHeight(rowSize);
    table->registerCell<Cell>(cellId);
    table->setDelegate(this);
}

int LanguageSelectViewController::rowCount(TableView&, int) {
    return int(datas_.size());
}

Ref<Cell> LanguageSelectViewController::rowCell(TableView& table, IndexPath path) {
    const Ref<Cell> cell = table.dequeue(cellId, path);
    cell->content()->removeAllSubviews();
    cell->content()->addSubview(makeRow(datas_[path.row], ctx->envs->screenWidth));
    return cell;
}

bool LanguageSelectViewController::willSelectRow(TableView& table, IndexPath path) {
    if (table.selectedRow() != path) return true;
    table.deselect(path, true);
    return false;
}

void LanguageSelectViewController::didSelectRow(TableView&, IndexPath path) {
    const QString key = datas_[path.row];
    const QString question = format(KQLanguage::get("CONFIRM.LANG.SWITCH"), LanguageHandler::getLanguageDesc(key));
    const auto didAnswer = [this, key](int index) {
        if (index == 1) doChangeLanguage(key);
    };
    Alert::show("", question, KQLanguage::get("NO"), {KQLanguage::get("YES")}, {this, didAnswer});
}

// The request holds the screen: once the shop has changed its language the app must follow, also when the customer
// has left meanwhile.
void LanguageSelectViewController::doChangeLanguage(const QString& key) {
    const Ref<ProgressOverlay> hud = showHUD();
    hud->setDetail(LanguageHandler::getSettingLanguageDesc(key));
    const Ref<LanguageSelectViewController> self = this;
    const auto follow = [self, key] {
        adoptLanguage(key);
        AlertUtils::ok(KQLanguage::get("MSG.ACCOUNT.LANGUAGE.DONE"));
        // Also when the customer has left this screen: whatever is open was drawn in the former language.
        self->ctx->rootNavController.as<KQNavigationController>()->goHomeFrom(*self);
    };
    // The shop answers in the language of the app's cookie, so nothing has changed yet, and the next try does it.
    KQCloud::changeByGet("/index.php?com=ajax&t=setLanguage", {{"toLan", key}},
                         {.done = follow,
                          .refused = tellRefusal,
                          .unknown = [] { tellRefusal(KQCloud::errorHttpJson()); },
                          .always = [hud] { hud->hide(); }});
}
