// A screen's rows and the list that shows them, changed together.

#include "platform/json/record.h"
#include "toolkit/lists/list_view.h"

void ListView::appendDatas(const Ref<RecordList>& rows, const Json& newRows) {
    appendDatas(rows, make<RecordList>(newRows));
}

void ListView::appendDatas(const Ref<RecordList>& rows, const Ref<RecordList>& newRows) {
    if (!newRows || newRows->isEmpty()) return;
    rows->records += newRows->records;
    // Counted from what is shown: the screen may have added rows before without telling the list.
    const int shown = count();
    change([&](ListChanges& changes) {
        for (int row = shown; row < rows->count(); ++row) changes.inserted.append(row);
    });
}

void ListView::appendDataToHeader(const Ref<RecordList>& rows, const Ref<Record>& newRow) {
    if (!newRow) return;
    rows->insert(0, newRow);
    change([](ListChanges& changes) { changes.inserted.append(0); });
}

void ListView::deleteItemsAtIndexPath(int index, const Ref<RecordList>& rows) {
    if (!rows->at(index)) return;
    rows->removeAt(index);
    change([index](ListChanges& changes) { changes.deleted.append(index); });
}

Image ScrollView::captureScrollView() {
    return contentPicture(1);
}
