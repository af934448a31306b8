#include "promotions/bestselling_view_controller.h"

#include "platform/core/pending.h"

BestsellingViewController::BestsellingViewController(const QString& cateId, bool isTrendMode)
    : cateId_(cateId), isTrendMode_(isTrendMode) {
    PENDING("BestsellingViewController::BestsellingViewController");
}
