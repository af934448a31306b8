#include "search/overlay/hot_words.h"

#include "app/net/kq_cloud.h"
#include "platform/store/disk_cache.h"

namespace {

constexpr auto defaultHotWords =
    "Action camera,FPV camera,Lipo battery,RC car,Camera drone,Mini drone,LED lights,LED strip";

}  // namespace

QStringList HotWords::words() const {
    return words_.isEmpty() ? QString(defaultHotWords).split(',') : words_;
}

void HotWords::load(const QString& lastWord) {
    Json params{{"AutoDayCache", "1"}};
    if (!lastWord.isEmpty()) params.set("keywords", lastWord).set("AutoWeekCache", "1");
    KQCloud::get("/index.php?com=search&t=getHotkeywords", params, {this, [this, load = ++loads_](const Json& reply) {
                                                                        if (load == loads_) take(reply);
                                                                    }});
}

void HotWords::take(const Json& reply) {
    const Json words = reply["result"];
    if (!reply.isOK() || (!words.isList() && !words.isDict())) return;
    words_ = words.toTexts();
    words_.removeAll(QString());
    DiskCache().set("hotWords", words_.join(','));
    onChange();
}
