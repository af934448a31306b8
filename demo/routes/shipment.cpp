/*
 * Works out where a parcel is from its shipping time and the clock, so no progress is stored.
 * track finds the order by its tracking number, and trackingOf walks the fixed stations, adding
 * the same interval after each until one lies in the future. carrierPage stands apart from this
 * and just shows the number it is given.
 */
#include "demo/records/language.h"
#include "demo/records/order_cards.h"
#include "demo/routes.h"
#include "platform/queues/clock.h"
#include "platform/text/html.h"

namespace {

// isAtDestination decides which of the two lists in trackingOf a station joins.
struct Station {
    bool isAtDestination;
    const char* place;
    const char* what;
};

QList<Station> stations() {
    return {{false, "Shenzhen", "Handed to the carrier"},
            {false, "Shenzhen", "Left the sorting centre"},
            {false, "Hong Kong", "Left by air"},
            {true, "", "Cleared by customs"},
            {true, "", "Out for delivery"}};
}

// A parcel of this visit hurries, so that it can be watched; an older one took a day from station to station.
int secondsBetweenStations(const DemoOrder& order) {
    // 26 * 3600 + 420 is 94020 seconds, or 26 hours and 7 minutes, so the time of day shifts from
    // station to station.
    return order.paid.isValid() ? 30 : 26 * 3600 + 420;
}

Json stateOf(const DemoCall& request, bool isReceived) {
    const QString lead = "Stations show up to <b>two days</b> late. Write to us if nothing moves for a week.";
    return {{"status_name", translated(isReceived ? "Delivered" : "In transit", request)},
            {"lead", translated(lead, request)}};
}

Json trackingOf(const DemoCall& request, const DemoOrder& order) {
    Json origin = Json::list(), destination = Json::list(), last;
    QDateTime when = order.shipped;
    // Each station reached goes to the front of its list, so the newest comes first, while last
    // keeps the latest of both lists.
    for (const Station& station : stations()) {
        // The stations are in order of time, so the first future one ends the walk. A parcel
        // shipped at 10:00:00 with steps of 30 seconds shows three stations at 10:01:10; the
        // fourth is due at 10:01:30.
        if (when > Clock::date()) break;
        last = {{"date", when.toString("yyyy-MM-dd")},
                {"time", when.toString("hh:mm")},
                {"location", station.place},
                {"desc", translated(station.what, request)}};
        (station.isAtDestination ? destination : origin).insert(0, last);
        when = when.addSecs(secondsBetweenStations(order));
    }
    const bool isReceived = order.received.isValid();
    Json tracking{{"origin", origin},
                  {"last", last.set("status_picture_key", isReceived ? "delivered" : "transit")},
                  {"status_info", stateOf(request, isReceived)},
                  {"shipping_method", shippingMethodsOf(request, order)}};
    // The "destination" key is left out until the fourth station, the first one there, has been
    // reached.
    return destination.count() > 0 ? tracking.set("destination", destination) : tracking;
}

DemoReply track(DemoCall& request) {
    for (const DemoOrder* order : listedOrders(request))
        if (order->shipped.isValid() && trackingNumberOf(*order) == request.param("number"))
            return success(trackingOf(request, *order));
    return refusal(translated("There is no such parcel.", request));
}

DemoReply carrierPage(DemoCall& request) {
    return DemoReply::page("<title>Demo Carrier</title><h1>Demo Carrier</h1><p>Parcel " +
                           Html::escape(request.param("number")) + " is on its way.</p>");
}

const ComRoutes routes("shipment", {{"track", track}, {"getActiveInfo", plainSuccess}});
const PathRoute carrier("demoCarrier", "/parcel", carrierPage);

}  // namespace
