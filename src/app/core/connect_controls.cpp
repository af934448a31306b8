#include "app/core/connect_controls.h"

#include "app/core/kq_language.h"
#include "ui/controls/control_words.h"
#include "ui/controls/stand_in_screen.h"

void connectControls() {
    ControlWords::setLookUp([](const QString& key, const QString& english) { return KQLanguage::get(key, english); });
    StandInScreen::install();
}
