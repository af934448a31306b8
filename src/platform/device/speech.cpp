#include "platform/device/speech.h"

#include <QFileInfo>

#include "platform/device/permission.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

namespace {

void tell(const KitAnswer& answer, const Callback<void(const Speech::Result&)>& onResult) {
    // A single text becomes a list of one, so that both kinds of answer share the loop below.
    const Json texts = answer.value.isText() ? Json::list({answer.value}) : answer.value;
    if (texts.count() == 0) return onResult({.error = answer.isFailed() ? answer.error : "Nothing was understood."});
    // The texts "a" and "a b" give two results, and only the second is final.
    for (int i = 0; i < texts.count(); ++i) onResult({.text = texts.at(i).toText(), .isFinal = i == texts.count() - 1});
}

}  // namespace

Ref<Speech> Speech::recognizer(const QString& locale) {
    if (!Kit::askNow("speech.recognizer", {{"locale", locale}}).value.toBool()) return nullptr;
    return make<Speech>();
}

void Speech::recognize(const QString& file, const Callback<void(const Result&)>& onResult) {
    Permission::ask(Permission::Kind::Speech, [=](bool allowed) {
        if (!allowed) return onResult({.error = "Speech recognition is not allowed."});
        const QFileInfo recording(file);
        if (!recording.isFile()) return onResult({.error = "The recording is missing."});
        // Passes the file's name without its folder.
        StandIn::ask("speech.recognize", {{"file", recording.fileName()}},
                     [onResult](const KitAnswer& answer) { tell(answer, onResult); });
    });
}
