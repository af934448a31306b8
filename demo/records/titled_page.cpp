#include "demo/records/titled_page.h"

namespace {

constexpr auto frame = R"(<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>%1</title>
<style>
body { margin: 20px; font: 16px/1.5 Inter, sans-serif; color: #1c1c1e }
h1 { font-size: 24px } h2 { font-size: 17px; margin: 24px 0 4px } p { margin: 0 0 12px; color: #63636b }
a { color: #ff6600 }
button { width: 100%; height: 50px; margin: 12px 0; border: 0; border-radius: 12px; background: #ff6600; color: white;
         font: bold 16px Inter, sans-serif }
button.quiet { margin: 0 0 12px; background: #f2f2f7; color: #1c1c1e }
</style>
<h1 dir="auto">%1</h1>%2)";

}  // namespace

DemoReply titledPage(const QString& title, const QString& body) {
    return DemoReply::page(QString(frame).arg(title, body));
}
