/*
 * Finds the tags a selector describes by moving one scanner through the text. next() takes opening
 * tags one by one, and match() tests each and fills its dictionary with attributes, content, form
 * controls and parent. These steps move the same scanner, so their order matters, and next() sets
 * it back after each try. Parents are searched backwards in the text, as there is no tree.
 */
#include "routing/web/tag_finder.h"

#include <span>

#include "app/util/html_reading.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/text/format.h"
#include "platform/text/text_scanner.h"
#include "routing/web/html_util.h"

namespace {

// How many characters before a tag its parent may start, unless the selector allows it anywhere:
// for a tag at 400, from 250 on.
constexpr qsizetype parentReach = 150;

bool containsAny(QStringView text, const QStringList& words) {
    return std::ranges::any_of(words, [text](const QString& word) { return text.contains(word, Qt::CaseInsensitive); });
}

// The options of a whole form, read once: each select that is never closed holds all that follow it.
class Options {
public:
    explicit Options(const QString& form) : lastClosing_(form.lastIndexOf(u"</select>", Qt::CaseInsensitive)) {
        for (const Json& option : HtmlUtil::getTags("option", form)) {
            all_.append(option);
            if (option.has("selected")) selected_.append(option);
        }
    }

    // The last one that is selected, else the first.
    Json chosenIn(const Json& select) const {
        // Both lists keep the order of the form, so back() is the last selected option and front()
        // the first of the select.
        const auto selected = inside(select, selected_), all = inside(select, all_);
        return !selected.empty() ? selected.back() : all.empty() ? Json() : all.front();
    }

private:
    // A select with too few closing tags ends at the last.
    std::span<const Json> inside(const Json& select, const QList<Json>& options) const {
        const auto firstFrom = [&](qint64 place) {
            // The binary search needs options sorted by place, which holds because getTags answers
            // them in the order of their opening tags.
            return std::ranges::lower_bound(options, place, {},
                                            [](const Json& option) { return option["tagStartLoc"].toInt(); });
        };
        const qint64 start = select["tagStartLoc"].toInt(), end = select["tagEndLoc"].toInt();
        // For a select from 10 to 500 and a last closing tag at 300, the options from 10 up to 300
        // count. If no closing tag follows its start, its own end is used.
        return {firstFrom(start), firstFrom(lastClosing_ > start ? std::min(end, lastClosing_) : end)};
    }

    const qint64 lastClosing_;
    QList<Json> all_, selected_;
};

// What the form would send, by name.
Json controlsOf(const QString& form) {
    Json controls = Json::dict();
    const auto add = [&controls](const Json& control) {
        if (control.has("name")) controls.set(control["name"].toText(), control);
    };
    for (const Json& button : HtmlUtil::getTags("button", form))
        if (button.has("value")) add(button);
    for (const Json& input : HtmlUtil::getTags("input", form))
        if (input.has("checked") || (input["type"] != "radio" && input["type"] != "checkbox")) add(input);
    for (const Json& area : HtmlUtil::getTags("textarea", form)) add(area);
    const Options options(form);
    // The "@" makes tagEndLoc cover the content. With a plain "select" it would lie just after the
    // opening tag, and no option would fall inside. The select is stored with the value of its
    // chosen option.
    for (Json select : HtmlUtil::getTags("@select", form))
        if (const Json option = options.chosenIn(select); !option.isAbsent()) add(select.set("value", option["value"]));
    return controls;
}

}  // namespace

TagFinder::TagFinder(const QString& selector, TextScanner& scanner)
    : selector_(selector), scanner_(scanner), html_(scanner.text()) {
    scanner.setPosition(0);
    scanner.setSkipped(std::nullopt);
    scanner.setIgnoresCase(true);
}

Json TagFinder::next() {
    while (const std::optional<Opening> opening = nextOpening()) {
        const Json tag = match(*opening);
        // match() may have read far ahead. Going back to this tag's ">" is what lets elements
        // inside it be found next.
        scanner_.setPosition(opening->end);
        if (!tag.isAbsent()) return tag;
    }
    return {};
}

std::optional<TagFinder::Opening> TagFinder::nextOpening() {
    if (!skipToName()) return std::nullopt;
    const qsizetype afterName = scanner_.position();
    // Values are skipped as a whole, so the ">" in title="x>y" does not end the tag. A tag that
    // the text breaks off ends the walk.
    while (true) {
        scanner_.readUpToAnyOf(u"=>");
        // opening() includes the "<" and, for some names, a blank, so its length leads back to the
        // start.
        if (scanner_.read(u">"))
            return Opening{afterName - selector_.opening().size(), afterName, scanner_.position() - 1};
        if (!scanner_.read(u"=")) return std::nullopt;
        skipAttributeValue(scanner_);
    }
}

// "A" means links only: taken as a prefix it would make an <article> a link that never closes.
bool TagFinder::skipToName() {
    while (scanner_.skipPast(selector_.opening())) {
        const QStringView rest = QStringView(html_).sliced(scanner_.position());
        if (selector_.name != u"A" || rest.isEmpty() || !rest.front().isLetter()) return true;
    }
    return false;
}

Json TagFinder::match(const Opening& opening) {
    const QStringView source = QStringView(html_).sliced(opening.start, opening.end - opening.start);
    const QStringList wanted = selector_.attributes.split(u',', Qt::SkipEmptyParts);
    // Works on the raw tag, before the attributes are parsed. One wanted word is enough, and one
    // excluded word refuses: "a>href!nofollow" skips a link that has nofollow anywhere in its tag.
    if ((!wanted.isEmpty() && !containsAny(source, wanted)) || containsAny(source, selector_.excluded)) return {};

    Json tag = attributesOf(opening);
    // A bare `selected` or `checked` has no "=" and is missed by parseTag, yet Options and
    // controlsOf ask for it.
    if (source.contains(u"selected") && !tag.has("selected"))
        tag.set("selected", "");
    else if (source.contains(u"checked") && !tag.has("checked"))
        tag.set("checked", "");
    // The attribute part is looked up as one name, so a value goes with a single attribute:
    // "div>class>note" takes a div whose class contains "note".
    const Json attribute = tag[selector_.attributes];
    if (selector_.value && (attribute.isAbsent() || !attribute.toText().contains(*selector_.value))) return {};

    // Parsing the attributes has moved the scanner; the content starts just after the ">". That is
    // also the tag's end until addContent sets a later one.
    scanner_.setPosition(opening.end + 1);
    tag.set("tagStartLoc", opening.start).set("tagEndLoc", opening.end + 1);
    if (selector_.content != TagSelector::Content::None && !addContent(tag)) return {};
    if (selector_.isForm() && !addControls(tag)) return {};
    if (selector_.parent && !addParent(tag, opening)) return {};
    return tag;
}

Json TagFinder::attributesOf(const Opening& opening) {
    scanner_.setPosition(opening.afterName);
    return HtmlUtil::parseTag(scanner_, opening.end);
}

bool TagFinder::addContent(Json& tag) {
    QString content = readContent();
    // Empty content becomes one blank, so a selector that reads content gets a text for an empty
    // element too. The wanted inner text is compared after tags have been stripped.
    if (content.isEmpty()) content = " ";
    if (selector_.content == TagSelector::Content::Text) content = TextUtil::skipHTMLTag(content);
    tag.set("innerText", content).set("tagEndLoc", scanner_.position());
    return selector_.innerText.isEmpty() || content.contains(selector_.innerText);
}

// Leaves the scanner after the closing tag that belongs to the element, or at the end.
QString TagFinder::readContent() {
    if (!contents_) contents_.emplace(html_, selector_.opening(), selector_.closing());
    const ElementContents::Content content = contents_->from(scanner_.position());
    scanner_.setPosition(content.end);
    return content.text;
}

bool TagFinder::addControls(Json& tag) {
    const QString form = scanner_.readUpTo(u"</form>");
    if (const Json controls = controlsOf(form); controls.count() > 0) tag.set("#els", controls);
    // An empty form is refused, while one without usable controls still matches and has no "#els".
    return !form.isEmpty();
}

bool TagFinder::addParent(Json& tag, const Opening& opening) {
    const std::optional<Opening> parent = parentOpening(tag, opening);
    if (parent) tag.set("parentElement", attributesOf(*parent));
    // A missing parent refuses the tag only if the selector requires one; otherwise
    // "parentElement" is left out.
    return parent || !selector_.parent->isRequired;
}

std::optional<TagFinder::Opening> TagFinder::parentOpening(const Json& tag, const Opening& opening) const {
    const TagSelector::Parent& parent = *selector_.parent;
    const qsizetype start = html_.lastIndexOf('<' + parent.name, opening.start, Qt::CaseInsensitive);
    if (start < 0 || (!parent.isAnywhere && start < opening.start - parentReach)) return std::nullopt;

    const qsizetype closed = html_.indexOf("</" + parent.name + '>', start, Qt::CaseInsensitive);
    // The nearest candidate must still be open: a closing tag between it and the element means it
    // is not the parent.
    if (closed >= 0 && closed < opening.start) {
        log("no the wanna parent tag");
        log(format("noMatchTag:%@", tag));
        return std::nullopt;
    }
    const qsizetype end = html_.indexOf(parent.end + '>', start, Qt::CaseInsensitive);
    if (end < 0) return std::nullopt;
    // parent.end is text that must stand right before the ">", so its length is added to reach the
    // ">" itself. When it is empty, the first ">" after the start counts.
    return Opening{start, start + 1 + parent.name.size(), end + parent.end.size()};
}
