/*
 * Runs a list of key codes through the Compose table of the current locale with libxkbcommon. Each
 * call starts from a fresh state, so a caller passes the whole sequence again with every key.
 */
#include "toolkit/text/compose_keys.h"

#include <xkbcommon/xkbcommon-compose.h>
#include <clocale>
#include <memory>

std::optional<QString> composeKeys(const QList<quint32>& keys) {
    // Null where the desktop has none for its language.
    static xkb_compose_table* const table =
        xkb_compose_table_new_from_locale(xkb_context_new(XKB_CONTEXT_NO_DEFAULT_INCLUDES),
                                          std::setlocale(LC_CTYPE, nullptr), XKB_COMPOSE_COMPILE_NO_FLAGS);
    // The table is loaded once, at the first call, and a failed load stays null.
    if (!table) return {};
    const std::unique_ptr<xkb_compose_state, decltype(&xkb_compose_state_unref)> state(
        xkb_compose_state_new(table, XKB_COMPOSE_STATE_NO_FLAGS), &xkb_compose_state_unref);
    for (const quint32 key : keys) xkb_compose_state_feed(state.get(), key);
    const auto status = xkb_compose_state_get_status(state.get());
    if (status == XKB_COMPOSE_COMPOSING) return "";
    // An empty list ends here too.
    if (status != XKB_COMPOSE_COMPOSED) return {};
    char letters[64];
    xkb_compose_state_get_utf8(state.get(), letters, sizeof letters);
    return QString::fromUtf8(letters);
}
