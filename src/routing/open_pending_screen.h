#pragma once

#include <QString>

// For a tap whose work is not built yet: a pending screen of that name on the root stack, so that it does not seem
// dead.
void openPendingScreen(const QString& name);
