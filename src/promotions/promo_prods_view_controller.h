/*
 * Carries a collection id and a fashion flag for a pending screen; the constructor sets both, and
 * from outside they can only be read.
 */
#pragma once

#include "toolkit/view/pending_screen.h"

// The products of one collection.
class PromoProdsViewController : public PendingScreen {
public:
    explicit PromoProdsViewController(const QString& collectionId, bool isFashionMode = false);

    QString collectionId() const { return collectionId_; }
    bool isFashionMode() const { return isFashionMode_; }

private:
    QString collectionId_;
    bool isFashionMode_;
};
