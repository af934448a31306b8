#include <QFile>

#include "demo/routes.h"
#include "platform/store/resources.h"

namespace {

// Later requests name their language themselves, so there is nothing to remember.
DemoReply setLanguage(DemoCall& request) {
    return request.has("toLan") ? success() : refusal("Which language?");
}

// A bare list: the one that the app ships.
DemoReply countries(DemoCall&) {
    QFile file(Resources::folder() + "/data/Zones.txt");
    return file.open(QFile::ReadOnly) ? DemoReply(Json::parse(file.readAll())) : DemoReply::notFound();
}

const ComRoutes routes("ajax", {{"setLanguage", setLanguage}, {"getZonesList", countries}});

}  // namespace
