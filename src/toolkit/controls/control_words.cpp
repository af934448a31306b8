/*
 * Answers each word through the look-up that was set, or with the given English when there is
 * none.
 */
#include "toolkit/controls/control_words.h"

#include "platform/core/per_app.h"

namespace {

PerApp<ControlWords::LookUp> current;

}  // namespace

void ControlWords::setLookUp(const LookUp& lookUp) {
    *current = lookUp;
}

QString ControlWords::get(const QString& key, const QString& english) {
    return *current ? (*current)(key, english) : english;
}
