#pragma once

#include <QString>
#include <optional>

// What the desktop's own table makes of keys such as ´ and e, given by their native codes. Nothing: they do not go
// together. Empty: more have to follow.
std::optional<QString> composeKeys(const QList<quint32>& keys);
