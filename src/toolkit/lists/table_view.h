#pragma once

#include "toolkit/lists/list_view.h"

class RowSwipe;
class TableView;

// Gives a table its rows and hears what happens to them.
class TableViewDelegate : public virtual ScrollViewDelegate {
public:
    virtual int sectionCount(TableView& table) { return 1; }
    virtual int rowCount(TableView& table, int section) { return 0; }
    // The table's rowHeight() unless replaced.
    virtual double rowHeight(TableView& table, IndexPath path);
    virtual Ref<Cell> rowCell(TableView& table, IndexPath path) { return nullptr; }

    // A view wins over a title. Without a height the view keeps its own.
    virtual Ref<View> sectionHeader(TableView& table, int section) { return nullptr; }
    virtual QString sectionHeaderTitle(TableView& table, int section) { return {}; }
    virtual std::optional<double> sectionHeaderHeight(TableView& table, int section) { return {}; }
    virtual Ref<View> sectionFooter(TableView& table, int section) { return nullptr; }
    virtual QString sectionFooterTitle(TableView& table, int section) { return {}; }
    virtual std::optional<double> sectionFooterHeight(TableView& table, int section) { return {}; }

    virtual void willDisplayRow(TableView& table, Cell& cell, IndexPath path) {}
    // No refuses the tap.
    virtual bool willSelectRow(TableView& table, IndexPath path) { return true; }
    virtual void didSelectRow(TableView& table, IndexPath path) {}
    virtual void didDeselectRow(TableView& table, IndexPath path) {}
};

// Rows as wide as the view, in sections.
class TableView : public ListView {
public:
    // In a plain table section headers stick to the top; in a grouped one they scroll.
    enum class Kind { Plain, Grouped };

    explicit TableView(QRectF frame = {}, Kind kind = Kind::Plain);
    ~TableView() override;

    void setDelegate(const Weak<TableViewDelegate>& delegate);
    bool isPlainTable() const override;

    double rowHeight() const { return rowHeight_; }
    void setRowHeight(double height) { rowHeight_ = height; }
    // A light grey at first; a colour that is not valid draws none.
    QColor separator() const { return separator_; }
    void setSeparator(QColor color);
    // They scroll with the rows. Set them again after a change of their height.
    void setHeaderView(const Ref<View>& view);
    void setFooterView(const Ref<View>& view);

    void insertRows(const QList<IndexPath>& paths, RowAnimation animation = RowAnimation::None);
    void deleteRows(const QList<IndexPath>& paths, RowAnimation animation = RowAnimation::None);
    void reloadRows(const QList<IndexPath>& paths, RowAnimation animation = RowAnimation::None);
    void insertSection(int section, RowAnimation animation = RowAnimation::None);
    void deleteSection(int section, RowAnimation animation = RowAnimation::None);
    void reloadSection(int section, RowAnimation animation = RowAnimation::None);

    std::optional<IndexPath> selectedRow() const;
    void scrollToRow(IndexPath path, ScrollPosition position, bool animated);

    // With a text, a row swiped sideways shows a button that calls onDelete.
    void setDeleteTitle(const QString& title);
    Callback<void(IndexPath)> onDelete;
    bool editing() const;
    // No closes the swiped row.
    void setEditing(bool editing);

protected:
    QList<int> askCounts() override;
    QSizeF askSize(IndexPath path) override;
    Ref<Cell> askCell(IndexPath path) override;
    void askBands() override;
    QSizeF place(std::vector<Item>& items) override;
    void layoutBands(QRectF near) override;
    void willShow(Cell& cell, IndexPath path) override;
    void didTap(IndexPath path) override;

private:
    // The header or footer of a section. With a known height its view is asked for only when it comes near.
    struct Band {
        double y = 0;
        double height = 0;
        Ref<View> view;
        bool isAsked = false;
    };
    struct Section {
        Band header, footer;
    };
    enum class BandKind { Header, Footer };

    Band askBand(int section, BandKind kind);
    Ref<View> askBandView(int section, BandKind kind);
    void layoutBand(int section, BandKind kind, QRectF near);
    double placeEndView(const Ref<View>& view, double y);
    void replaceEndView(Ref<View>& slot, const Ref<View>& view);

    Weak<TableViewDelegate> delegate_;
    Kind kind_;
    double rowHeight_ = 44;
    QColor separator_{0xe8, 0xe8, 0xec};
    Ref<View> headerView_;
    Ref<View> footerView_;
    QList<Section> sections_;
    Ref<RowSwipe> swipe_;
};
