#pragma once

#include <QHash>
#include <optional>
#include <vector>

#include "ui/view/cell.h"
#include "ui/view/scroll_view.h"

class Record;
class RecordList;

// A place in a list. A number alone is a row of the first section, or an item of a collection.
struct IndexPath {
    IndexPath(int row = 0) : row(row) {}
    IndexPath(int section, int row) : section(section), row(row) {}

    auto operator<=>(const IndexPath&) const = default;

    int section = 0;
    int row = 0;
};

enum class RowAnimation { None, Fade, Bottom, Automatic };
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

    // ---- The shop's way to change a screen's rows and the first section together. The bodies stand in src/ui/style.

    void appendDatas(const Ref<RecordList>& rows, const Json& newRows);
    // Shares the records.
    void appendDatas(const Ref<RecordList>& rows, const Ref<RecordList>& newRows);
    void appendDataToHeader(const Ref<RecordList>& rows, const Ref<Record>& newRow);
    void deleteItemsAtIndexPath(int index, const Ref<RecordList>& rows);

protected:
    explicit ListView(QRectF frame);

private:
    QHash<QString, Callback<Ref<Cell>(QRectF)>> makers_;
};
