#include "ui/style/flash.h"

#include "toolkit/text/label.h"

namespace {

Ref<Flash> begin(View& view, const char* key, QColor shown) {
    const auto running = view.value(key).object<Flash>();
    const auto flash = make<Flash>(key, running ? running->before() : shown);
    view.setValue(key, flash);
    return flash;
}

}  // namespace

Ref<Flash> Flash::ofBackground(View& view) {
    return begin(view, "backgroundFlash", view.background().isValid() ? view.background() : QColor(Qt::transparent));
}

Ref<Flash> Flash::ofText(Label& label) {
    return begin(label, "textFlash", label.color());
}

void Flash::end(View& view) const {
    if (view.value(key_).object<Flash>().get() == this) view.setValue(key_, {});
}
