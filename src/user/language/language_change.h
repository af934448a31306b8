#pragma once

#include <QString>

// Once the shop answers in that language: the app speaks it, everything that was kept in the former one is dropped, and
// home and whatever else shows the shop's texts load anew.
void adoptLanguage(const QString& key);
