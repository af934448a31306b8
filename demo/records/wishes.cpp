#include "demo/records/wishes.h"

QStringList DemoWishes::productIds(const QString& groupId) const {
    QStringList ids;
    for (const Wish& wish : wishes_)
        if (groupId == allGroups || wish.groupId == groupId) ids.append(wish.productId);
    return ids;
}

QString DemoWishes::groupOf(const QString& productId) const {
    const auto found = std::ranges::find(wishes_, productId, &Wish::productId);
    return found == wishes_.end() ? QString() : found->groupId;
}

void DemoWishes::add(const QString& productId, const QString& groupId) {
    remove(productId);
    wishes_.prepend({productId, findGroup(groupId) ? groupId : QString(defaultGroup)});
}

void DemoWishes::remove(const QString& productId) {
    wishes_.removeIf([&](const Wish& wish) { return wish.productId == productId; });
}

bool DemoWishes::move(const QStringList& productIds, const QString& groupId) {
    if (!findGroup(groupId)) return false;
    for (Wish& wish : wishes_)
        if (productIds.contains(wish.productId)) wish.groupId = groupId;
    return true;
}

bool DemoWishes::hasPriceAlert(const QString& productId) const {
    const auto found = std::ranges::find(wishes_, productId, &Wish::productId);
    return found != wishes_.end() && found->hasPriceAlert;
}

void DemoWishes::setPriceAlert(const QString& productId, bool isOn) {
    if (isOn && groupOf(productId).isEmpty()) add(productId);
    for (Wish& wish : wishes_)
        if (wish.productId == productId) wish.hasPriceAlert = isOn;
}

QString DemoWishes::addGroup(const QString& name) {
    groups_.append({QString::number(++lastGroupId_), name});
    return groups_.last().id;
}

bool DemoWishes::renameGroup(const QString& id, const QString& name) {
    Group* group = findGroup(id);
    if (group) group->name = name;
    return group;
}

std::optional<QStringList> DemoWishes::removeGroup(const QString& id) {
    if (id == defaultGroup || !findGroup(id)) return {};
    const QStringList gone = productIds(id);
    for (const QString& productId : gone) remove(productId);
    groups_.removeIf([&](const Group& group) { return group.id == id; });
    return gone;
}

void DemoWishes::takeOver(DemoWishes& other) {
    while (!other.wishes_.isEmpty()) {
        const QString productId = other.wishes_.takeLast().productId;
        if (groupOf(productId).isEmpty()) add(productId);
    }
}

DemoWishes::Group* DemoWishes::findGroup(const QString& id) {
    const auto found = std::ranges::find(groups_, id, &Group::id);
    return found == groups_.end() ? nullptr : &*found;
}
