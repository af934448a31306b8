#pragma once

#include "platform/json/json.h"

// A file of demo/data; empty when there is none.
QByteArray demoFile(const QString& name);
Json demoJson(const QString& name);

// A file of the app's data as the build made it, whatever a test has put in its place.
Json shippedJson(const QString& name);
