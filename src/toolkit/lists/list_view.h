#pragma once

#include <QHash>
#include <optional>
#include <vector>

#include "toolkit/lists/cell.h"
#include "toolkit/lists/list_changes.h"
#include "toolkit/lists/scroll_view.h"

class Record;
class RecordList;

// Nearest: just far enough to show the row whole.
enum class ScrollPosition { None, Nearest, Top, Middle, Bottom };

// What tables and collections share: sizes for all items, cells only for those near the screen, changes in batches.
class ListView : public ScrollView {
public:
    ~ListView() override;

    // T is made with its frame.
    template <class T>
    void registerCell(const QString& identifier) {
        makers_[identifier] = [](QRectF frame) -> Ref<Cell> { return make<T>(frame); };
    }
    // Nothing when no class is registered and no cell is free; the cell made then is pooled under that identifier.
    Ref<Cell> dequeue(const QString& identifier, IndexPath path);
    template <class T>
    Ref<T> dequeue(const QString& identifier, IndexPath path) {
        return dequeue(identifier, path).template as<T>();
    }

    void reload();
    // Asks all sizes again and keeps cells and offset.
    void invalidateLayout();
    // Collects the changes made inside; the data are asked once, at the end.
    void batch(const Callback<>& changes);
    // After each reload and each batch.
    Listeners<> onReload;

    bool isLoaded() const { return loaded_; }
    // What is shown, not what the data hold.
    int sectionCount();
    int count(int section = 0);
    bool isEmpty();
    QRectF frameOf(IndexPath path);
    std::optional<IndexPath> pathAt(QPointF point);
    std::optional<IndexPath> pathOf(const Ref<Cell>& cell) const;
    // Nothing for an item that is not near the screen.
    Ref<Cell> cellAt(IndexPath path) const;
    QList<Ref<Cell>> visibleCells();

    void select(IndexPath path, ScrollPosition position = ScrollPosition::None);
    void deselect(IndexPath path, bool animated = false);
    // Behind the cells; it scrolls along and may lie above the top.
    void sendBehind(const Ref<View>& view);
    void setItemTransform(const Transform& transform) override;

    void touchesBegan(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;

    // ---- The shop's way to change a screen's rows and the first section together. The bodies stand in src/ui/style.

    void appendDatas(const Ref<RecordList>& rows, const Json& newRows);
    // Shares the records.
    void appendDatas(const Ref<RecordList>& rows, const Ref<RecordList>& newRows);
    void appendDataToHeader(const Ref<RecordList>& rows, const Ref<Record>& newRow);
    void deleteItemsAtIndexPath(int index, const Ref<RecordList>& rows);

protected:
    struct Item {
        IndexPath path;
        std::optional<QSizeF> size;
        QRectF frame;
        Ref<Cell> cell;
        bool selected = false;
    };

    explicit ListView(QRectF frame);

    // One number for each section.
    virtual QList<int> askCounts() = 0;
    virtual QSizeF askSize(IndexPath path) = 0;
    virtual Ref<Cell> askCell(IndexPath path) = 0;
    // Headers and footers, after a reload or a change of sections.
    virtual void askBands() = 0;
    // Gives each item its frame, none beginning before the one in front of it, and answers the size of the content.
    virtual QSizeF place(std::vector<Item>& items) = 0;
    virtual Qt::Orientation axis() const { return Qt::Vertical; }
    virtual void layoutBands(QRectF near) = 0;
    virtual void willShow(Cell& cell, IndexPath path) = 0;
    virtual void didTap(IndexPath path) = 0;

    void layoutSubviews() override;
    void offsetChanged() override { setNeedsLayout(); }

    void setNeedsReload();
    // Places the items again with the sizes that are known.
    void rearrange();
    // Writes one change into the running batch, or into one of its own.
    void change(const Callback<void(ListChanges&)>& write, RowAnimation animation = RowAnimation::None);
    void scrollToPath(IndexPath path, ScrollPosition position, bool animated, double coveredAtTop = 0);
    std::optional<IndexPath> selectedPath() const;
    // The cells that are made, also those just outside the screen.
    QList<Ref<Cell>> nearCells() const;

private:
    void loadIfNeeded();
    void setCounts(const QList<int>& counts);
    bool reloadIfShrunk();
    bool measure();
    void keepOffsetInside();
    void apply(const ListChanges& changes);
    QList<Ref<Cell>> carryOver(const ListChanges::Origins& origins, const QList<int>& counts);
    // Nothing for a path outside the list.
    std::optional<int> indexOf(IndexPath path) const;

    QRectF nearRect() const;
    std::vector<int> indexesIn(QRectF rect) const;
    void updateCells();
    void show(int index);
    int countBehind();
    void rearrangeAnimated(RowAnimation animation);
    void dismiss(const Ref<Cell>& cell, RowAnimation animation);
    void recycle(const Ref<Cell>& cell);
    void setSelected(IndexPath path, bool selected, bool animated);
    Ref<Cell> releasePressedCell();

    QHash<QString, Callback<Ref<Cell>(QRectF)>> makers_;
    QHash<QString, QList<Ref<Cell>>> pool_;
    QString lastDequeued_;

    QList<int> counts_;
    // All sections in a row, and those among them that have a cell.
    std::vector<Item> items_;
    std::vector<int> shown_;
    double longestItem_ = 0;
    QSizeF placedFor_;
    QList<Weak<View>> behind_;
    bool loaded_ = false;
    // Grows when the items are replaced, which any call to the delegate may do.
    int generation_ = 0;
    int batchDepth_ = 0;
    ListChanges changes_;

    Weak<Cell> pressed_;
    Timer highlight_;
};
