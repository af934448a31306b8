#pragma once

#include <QUrl>

bool isWebAddress(const QUrl& url);

// What a page has made itself, such as a payment slip, bears its site within the address: "blob:https://…".
QUrl madeBy(const QUrl& url);

// Where it really goes. Anybody on the way of plain http could answer in the shop's place.
QUrl outgoing(const QUrl& url);
bool isSamePage(const QUrl& one, const QUrl& other);

// The third slash for a link of the app's own schemes that a script or a redirect sets.
QUrl withRefusedHostAsPath(const QUrl& url);
