#pragma once

#include <QString>

// In the screen that the app has for the link, else in its browser. An empty one opens nothing.
void openPromotionLink(const QString& link);
