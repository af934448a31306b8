/*
 * Loads a parcel's tracking data and lays it out as an optional summary, two tabs and a timeline
 * for each tab. Everything is built once, in drawIt, from the one reply; changing the tab only
 * switches which timeline is visible. doChangeTabTo needs both timelines, so it may run only after
 * drawIt has made them.
 */
#include "orders/delivery/track_info_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "orders/delivery/track_summary.h"
#include "orders/delivery/track_timeline.h"
#include "toolkit/controls/segments.h"
#include "ui/style/shop_look.h"

void TrackInfoViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Track_Info");
    setNaviTitle(KQLanguage::get("LABEL.ORDERDETAIL.TRACKINFO"));
    loadPage(trackUrl_, Json::dict(), [this](const Json& reply) { drawIt(reply.result()); });
}

void TrackInfoViewController::drawIt(const Json& tracking) {
    const Ref<View> page = containerView();
    const QRectF top(10, 10, page->width() - 20, 30);
    const Ref<View> summary = tracking["last"].isDict() ? page->addSubview(make<TrackSummary>(top, tracking)) : nullptr;

    const QStringList titles{KQLanguage::get("DEST.COUNTRY"), KQLanguage::get("ORIGIN.COUNTRY")};
    const auto tabs = page->addSubview(make<Segments>(titles, top));
    tabs->setTint(ShopLook::accent);
    tabs->onChange = {this, &TrackInfoViewController::doChangeTabTo};
    // Pinned so that the tabs move down when the summary unfolds. Without a summary they keep the
    // frame they were made with, at the top.
    if (summary) tabs->pinToViewBottom(summary, 10, 10, 10, 30);

    const Json destination = tracking.safeArray("destination"), origin = tracking.safeArray("origin");
    descView_ = page->addSubview(make<TrackTimeline>(page->width(), destination));
    originView_ = page->addSubview(make<TrackTimeline>(page->width(), origin));
    for (const Ref<View>& list : {descView_, originView_}) list->pinToViewBottom(tabs, 10, 0, 0, View::heightToBottom);

    // The origin comes first only if it has events and the destination has none; with both empty
    // the destination stays selected.
    tabs->setSelectedIndex(destination.count() == 0 && origin.count() > 0 ? 1 : 0);
    doChangeTabTo(tabs->selectedIndex());
}

void TrackInfoViewController::doChangeTabTo(int index) {
    descView_->setAlpha(index == 0 ? 1 : 0);
    originView_->setAlpha(index == 1 ? 1 : 0);
}
