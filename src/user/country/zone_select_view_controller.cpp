#include "user/country/zone_select_view_controller.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "toolkit/text/label.h"

ZoneSelectViewController::ZoneSelectViewController(const QString& componentId, const Country& country,
                                                   const QString& selectedZoneId)
    : PlaceSelectViewController(componentId), zones_(country.zones + QList{Zone()}), selectedZoneId_(selectedZoneId) {}

void ZoneSelectViewController::viewDidLoad() {
    PlaceSelectViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PAGE.TITLE.ZONESELECT"));
}

void ZoneSelectViewController::fillCell(Cell& cell, int row) {
    cell.textLabel()->setText(zones_[row].name);
    cell.setChecked(zones_[row].nodeId == selectedZoneId_);
}

void ZoneSelectViewController::announce(int row) {
    Notifications::post(Notify::zoneSelected + componentId, make<ChosenZone>(zones_[row]));
}
