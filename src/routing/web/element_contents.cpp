/*
 * Finds where nested elements end without walking the text again for each. The constructor notes
 * the opening and closing tags and copies the text without the blanks after closing tags; from()
 * then needs only searches in sorted lists and one slice.
 */
#include "routing/web/element_contents.h"

namespace {

// As sliced(), but a long piece stays in the memory of the whole.
QString sharedSlice(QString whole, qsizetype from, qsizetype to) {
    constexpr qsizetype worthSharing = 256;
    if (to - from < worthSharing) return whole.sliced(from, to - from);
    // The string came by value, so moving its start and length leaves the caller's alone, while it
    // still holds the shared buffer.
    whole.data_ptr().ptr += from;
    whole.data_ptr().size = to - from;
    return whole;
}

}  // namespace

ElementContents::ElementContents(const QString& html, const QString& opening, const QString& closing)
    : html_(html), closingLength_(closing.size()) {
    for (qsizetype at = html.indexOf(opening); at >= 0; at = html.indexOf(opening, at + opening.size()))
        openings_.append(at);
    for (qsizetype from = 0, at; (at = html.indexOf(closing, from, Qt::CaseInsensitive)) >= 0;) {
        tight_ += QStringView(html).sliced(from, at - from);
        // Depth is openings less closings so far. In "<b><b></b></b>" the closing tags get depths
        // 2 and 1.
        closingsByDepth_[openingsBefore(at) - closings_.size()].append(closings_.size());
        closings_.append({at, tight_.size()});
        tight_ += closing;
        from = afterBlanks(at + closingLength_);
    }
}

ElementContents::Content ElementContents::from(qsizetype start) const {
    start = afterBlanks(start);
    const auto first = std::ranges::lower_bound(closings_, start, {}, &Closing::inHtml);
    if (first == closings_.end()) return {sharedSlice(html_, start, html_.size()), html_.size()};

    // In that example from(3) has one opening and no closing before it, so depth 1: the second
    // closing tag is its own.
    const qsizetype number = first - closings_.begin();
    const QList<qsizetype> sameDepth = closingsByDepth_.value(openingsBefore(start) - number);
    const auto own = std::ranges::lower_bound(sameDepth, number);
    const bool isClosed = own != sameDepth.end();
    const Closing& last = isClosed ? closings_[*own] : closings_.last();
    // No blanks are dropped between start and the next closing tag, so that distance is equal in
    // both texts. An element never closed holds the text up to the last closing tag, but ends with
    // the whole.
    return {sharedSlice(tight_, first->inTight - (first->inHtml - start), last.inTight),
            isClosed ? last.inHtml + closingLength_ : html_.size()};
}

qsizetype ElementContents::openingsBefore(qsizetype place) const {
    return std::ranges::lower_bound(openings_, place) - openings_.begin();
}

qsizetype ElementContents::afterBlanks(qsizetype place) const {
    while (place < html_.size() && html_[place].isSpace()) ++place;
    return place;
}
