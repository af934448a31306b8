#pragma once

#include "toolkit/lists/table_view.h"

// Choices of which one is marked. A tap marks another and posts its value.
class PostFilterView : public TableView, public TableViewDelegate {
public:
    struct Choice {
        QString name;
        QString value;
    };
    struct Group {
        QString title;
        QList<Choice> choices;
    };

    // Without a value the first.
    void mark(const QString& value);

protected:
    PostFilterView(QRectF frame, const QList<Group>& groups, int fontSize);

    int sectionCount(TableView&) override { return int(groups_.size()); }
    int rowCount(TableView&, int section) override { return int(groups_[section].choices.size()); }
    QString sectionHeaderTitle(TableView&, int section) override { return groups_[section].title; }
    std::optional<double> sectionHeaderHeight(TableView&, int) override { return TableView::rowHeight(); }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;
    void didSelectRow(TableView& table, IndexPath path) override;

private:
    const QList<Group> groups_;
    const int fontSize_;
    QString currentFilter_;
};

// Pictures and films by category.
class MultimediaFilterView : public PostFilterView {
public:
    explicit MultimediaFilterView(QRectF frame);
};

// Topics by forum.
class TextTopicFilterView : public PostFilterView {
public:
    explicit TextTopicFilterView(QRectF frame);
};

// The customer's own posts by kind.
class MyPostFilterView : public PostFilterView {
public:
    explicit MyPostFilterView(QRectF frame);
};
