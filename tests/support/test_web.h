#pragma once

#include <gtest/gtest.h>

#include <QPointF>
#include <functional>
#include <optional>

#include "platform/json/json.h"

class WebView;
template <class T>
class Ref;

// The frontmost web page, as `app.web()`. Each call returns when what it has set off is done, a load included.
// Without a web view on the screen the test fails.
class TestWeb {
public:
    // As a script of the page would.
    void go(const QString& address);
    // Fails when nothing matches, or when a finger could not reach the element.
    void click(const QString& selector);
    // As `click`, but with the mouse: a script's click is no tap of the customer.
    void tap(const QString& selector);
    // Returns when the first tap is done.
    void tapTwice(const QString& selector);
    Json run(const QString& script);
    QString text();
    // Its process ends.
    void crash();

    Ref<WebView> view();

private:
    // On the screen; nothing when the test has failed.
    std::optional<QPointF> placeOf(const QString& selector);
};

// As the desktop sends it. Without a time it follows no other click.
void clickWindow(QPointF point, double seconds = 0);

// For what the web engine and the film player do in their own time, such as a page's timers and its painting. The
// app's clock stands meanwhile. Gives up after a real minute.
testing::AssertionResult eventually(const std::function<bool()>& condition);
