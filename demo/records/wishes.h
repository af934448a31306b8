#pragma once

#include <QList>
#include <QStringList>

// A wish list: every product stands in one group.
class DemoWishes {
public:
    struct Group {
        QString id;
        QString name;
    };

    static constexpr auto allGroups = "all";
    static constexpr auto defaultGroup = "0";

    // The newest first.
    QStringList productIds(const QString& groupId = allGroups) const;
    // "" for a product that is not wished.
    QString groupOf(const QString& productId) const;
    // A product that is there already moves to the front and into that group. An unknown group is the default one.
    void add(const QString& productId, const QString& groupId = defaultGroup);
    void remove(const QString& productId);
    // Each keeps its place and its alert. No change for an unknown group.
    bool move(const QStringList& productIds, const QString& groupId);
    // A product with a price alert is wished too, and loses the alert with the wish.
    bool hasPriceAlert(const QString& productId) const;
    void setPriceAlert(const QString& productId, bool isOn);

    // The default group first.
    const QList<Group>& groups() const { return groups_; }
    QString addGroup(const QString& name);
    bool renameGroup(const QString& id, const QString& name);
    // Answers the products that went with it; nothing for an unknown group and the default one, which stays.
    std::optional<QStringList> removeGroup(const QString& id);

    // Those of its products that are not here yet join the default group.
    void takeOver(DemoWishes& other);

private:
    struct Wish {
        QString productId;
        QString groupId;
        bool hasPriceAlert = false;
    };

    Group* findGroup(const QString& id);

    QList<Wish> wishes_;
    QList<Group> groups_{{defaultGroup, "My Wishlist"}};
    int lastGroupId_ = 0;
};
