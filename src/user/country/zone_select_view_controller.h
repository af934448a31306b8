#pragma once

#include "app/net/country.h"
#include "user/country/place_select_view_controller.h"

struct ChosenZone : Counted, Zone {
    explicit ChosenZone(const Zone& zone) : Zone(zone) {}
};

// A country's zones and a blank one that clears the choice. Posts a ChosenZone as `Notify::zoneSelected` + the
// component id.
class ZoneSelectViewController : public PlaceSelectViewController {
public:
    ZoneSelectViewController(const QString& componentId, const Country& country, const QString& selectedZoneId);

    void viewDidLoad() override;
    int rowCount(TableView& table, int section) override { return int(zones_.size()); }

protected:
    void fillCell(Cell& cell, int row) override;
    void announce(int row) override;

private:
    const QList<Zone> zones_;
    const QString selectedZoneId_;
};
