#pragma once

#include "toolkit/text/text_field.h"

// What the one-line fields of the shop's forms have in common: a clear button, no capitals, and "Done" to end with.
inline void setUpEntryField(TextField& field, const Font& font, const QString& placeholder = {}) {
    field.setFont(font);
    field.setPlaceholder(placeholder);
    field.setClearButton(TextField::ClearButton::WhileEditing);
    field.capitals = Capitals::None;
    field.returnKey = ReturnKey::Done;
}

// The e-mail address in a field. Whoever copies one easily copies a blank with it, a line break or a mark that nobody
// sees.
QString mailIn(const TextInput& field);
