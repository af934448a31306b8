/*
 * Parses a page with libxml2 and hands out its elements, by XPath or from parent to child. The
 * nodes belong to the document, so each Element carries a share in it beside the bare node
 * pointer, and the tree is freed with the last holder.
 */
#include "platform/text/html_tree.h"

#include <libxml/HTMLparser.h>
#include <libxml/xpath.h>

namespace {

QString textOf(const xmlChar* text) {
    return QString::fromUtf8(reinterpret_cast<const char*>(text));
}

// For strings that libxml2 allocates for the caller; borrowed ones, such as a node's name, go
// through textOf() alone. A missing attribute comes as null and gives an empty text.
QString takeText(xmlChar* owned) {
    const QString text = textOf(owned);
    xmlFree(owned);
    return text;
}

}  // namespace

QString HtmlTree::Element::name() const {
    return node_ ? textOf(node_->name) : QString();
}

QString HtmlTree::Element::text() const {
    return takeText(xmlNodeGetContent(node_));
}

QString HtmlTree::Element::attribute(const QString& name) const {
    return takeText(xmlGetProp(node_, BAD_CAST name.toUtf8().constData()));
}

QList<HtmlTree::Element> HtmlTree::Element::children(const QString& name) const {
    QList<Element> children;
    for (xmlNode* child = xmlFirstElementChild(node_); child; child = xmlNextElementSibling(child))
        if (name.isEmpty() || textOf(child->name) == name) children.append({document_, child});
    return children;
}

HtmlTree::Element HtmlTree::Element::firstChild(const QString& name) const {
    return children(name).value(0);
}

HtmlTree::HtmlTree(const QString& html) {
    // The text goes in as UTF-8, so a different character set declared inside the page must be
    // ignored, or the parser would decode it wrongly.
    constexpr int options =
        HTML_PARSE_RECOVER | HTML_PARSE_NONET | HTML_PARSE_NOERROR | HTML_PARSE_NOWARNING | HTML_PARSE_IGNORE_ENC;
    const QByteArray utf8 = html.toUtf8();
    document_.reset(htmlReadMemory(utf8.data(), utf8.size(), nullptr, "UTF-8", options), xmlFreeDoc);
}

QList<HtmlTree::Element> HtmlTree::find(const QString& xpath) const {
    if (!document_) return {};
    xmlXPathContext* context = xmlXPathNewContext(document_.get());
    xmlXPathObject* found = xmlXPathEval(BAD_CAST xpath.toUtf8().constData(), context);
    // There is no object for a faulty expression, and no node set for one that yields a number or
    // a text. Both count as zero nodes below.
    const xmlNodeSet* nodes = found ? found->nodesetval : nullptr;

    QList<Element> elements;
    for (int i = 0; i < xmlXPathNodeSetGetLength(nodes); ++i)
        if (nodes->nodeTab[i]->type == XML_ELEMENT_NODE) elements.append({document_, nodes->nodeTab[i]});
    // Frees the list of results only; the elements in it stay with the document.
    xmlXPathFreeObject(found);
    xmlXPathFreeContext(context);
    return elements;
}
