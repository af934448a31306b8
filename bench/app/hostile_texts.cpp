/*
 * Feeds long, repetitive markup to the app's label and text parsers and reports the processor time
 * that each takes on the calling thread. A table pairs each figure's name with a function, and a
 * loop runs them in order. One small label is shown first, so that loading the fonts is not
 * counted against the first reader. The process's peak of resident memory is read before and after
 * the loop, and the difference is reported once for all readers together.
 */
#include "bench/app/hostile_texts.h"

#include "app/util/text_util.h"
#include "bench/meter.h"
#include "routing/web/html_util.h"
#include "routing/web/kq_text_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/html_text.h"

namespace {

constexpr int length = 100'000;

QString filled(const QString& piece, int size = length) {
    return piece.repeated(size / piece.size());
}

void show(const QString& html, bool findsLinks) {
    const auto screen = make<View>(QRectF(0, 0, 375, 667));
    const auto label = screen->addSubview(make<HtmlLabel>(screen->bounds()));
    label->setLines(0);
    label->setFindsLinks(findsLinks);
    label->setHtml(html);
    label->setHeight(label->sizeThatFits(label->size()).height());
    screen->picture(2);
}

double mostMegabytesSoFar() {
    QFile status("/proc/self/status");
    if (!status.open(QIODevice::ReadOnly)) qFatal("The memory cannot be read.");
    return QString(status.readAll()).section("VmHWM:", 1).simplified().section(u' ', 0, 0).toDouble() / 1024;
}

}  // namespace

void measureHostileTexts() {
    const std::pair<const char*, void (*)()> readers[] = {
        {"links", [] { show(filled("http://a.b "), true); }},
        {"bold", [] { show(filled("<b>x</b>y"), false); }},
        {"form", [] { HtmlUtil::getTags("form", "<form>" + filled("<select name=a>") + "</form>"); }},
        {"anchors", [] { HtmlUtil::getTags("@a", filled("<a href=x>x")); }},
        {"unescape", [] { KQTextHandler::unescapeHtml(filled("<a href=x>x")); }},
        {"emoticons", [] { KQTextHandler::parseEmojiText(filled("[em_1]"), 14); }},
        {"rich", [] { richTextFromHtml(filled("<b>", length / 2) + filled("</u>", length / 2)); }},
        {"skip", [] { TextUtil::skipHTMLTag(filled("<b>", length / 2) + filled("</b>", length / 2)); }},
    };
    show("<b>Fonts</b> are loaded", false);
    const double before = mostMegabytesSoFar();
    for (const auto& [name, read] : readers) {
        const Stopwatch reading;
        read();
        report(name, reading.thisThread());
    }
    // A peak does not fall again, so this is 0 when no reader needed more than had been used
    // before the loop.
    report("memory", mostMegabytesSoFar() - before);
}
