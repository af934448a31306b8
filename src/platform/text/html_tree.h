#pragma once

#include <QList>
#include <QString>
#include <memory>

struct _xmlDoc;
struct _xmlNode;

// A page parsed as a browser would, however broken it is. Nothing is fetched.
class HtmlTree {
public:
    // Keeps its tree alive. An empty one answers empty.
    class Element {
    public:
        Element() = default;
        explicit operator bool() const { return node_; }

        QString name() const;
        // Of all that lies inside it.
        QString text() const;
        QString attribute(const QString& name) const;
        // Direct children; all of them for an empty name.
        QList<Element> children(const QString& name = {}) const;
        Element firstChild(const QString& name = {}) const;

    private:
        friend class HtmlTree;
        Element(std::shared_ptr<_xmlDoc> document, _xmlNode* node) : document_(std::move(document)), node_(node) {}

        std::shared_ptr<_xmlDoc> document_;
        _xmlNode* node_ = nullptr;
    };

    explicit HtmlTree(const QString& html);

    QList<Element> find(const QString& xpath) const;

private:
    std::shared_ptr<_xmlDoc> document_;
};
