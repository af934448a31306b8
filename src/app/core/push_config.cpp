/*
 * Reads the switches once, at construction, so a change stored later shows only in a PushConfig
 * made after it.
 */
#include "app/core/push_config.h"

#include "app/util/ex_util.h"

namespace {

bool isSet(const char* key) {
    return EXUtil::getVal(key) == "1";
}

}  // namespace

PushConfig::PushConfig()
    : isNoCartAlert(isSet("isNoCartAlert")),
      isNoEDMAlert(isSet("isNoEDMAlert")),
      isNoOrderAlert(isSet("isNoOrderAlert")),
      isNoCommunAlert(isSet("isNoCommunAlert")),
      isNoWishAlert(isSet("isNoWishAlert")) {}
