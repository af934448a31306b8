#pragma once

#include <QString>

// The plain name under which the customer is offered a file of a web page. Sites and titles choose it, so it names no
// folder, hides neither the file nor its kind, and has its place on any disk. Without a name it is that of the site.
QString offeredFileName(const QString& wanted, const QString& site, bool isPdf);
