#pragma once

#include <QSet>

#include "platform/json/json.h"

// The console of testers and developers, typed into the search box: "#beta" is a command, "kq://cart" a route.
// It works in every build. Main thread.
class DevUtils {
public:
    // Yes when the text was a route or a command, and so is nothing to search for.
    static bool invokeCommand(const QString& text);
    // While debugging "#options" opens this sheet; otherwise nothing does.
    static void showDevOptions();

    // Confirms a change, and has the home screen log out and load anew. Always yes.
    static bool canParsed(const QString& message);
    static void setHost(const QString& hostUrl);
    static void setDisableAllHttps(bool disabled);
    static void saveTextToClipboard(const QString& text);

    // Material for the shipped category files: dev_utils_categories.cpp
    // Logs a picture of its own for each category, from a worker.
    static void outputAllCateImsg();
    // Writes the shop's category tree of each language into the documents folder.
    static void downRemoteCateDefines();
    // The path of the last row's picture that is not used yet, else the first row's; it counts as used from then on.
    static QString getAvaliableImgUrlFromResult(const Json& rows, QSet<QString>& used);
};
