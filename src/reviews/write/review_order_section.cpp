/*
 * Gives a section its box in the container, with no height yet, and logs the section's name when
 * it is destroyed.
 */
#include "reviews/write/review_order_section.h"

#include "app/core/i_context.h"

ReviewOrderSection::ReviewOrderSection(const char* name, View& container, double posY)
    : box_(container.addSubview(make<View>(QRectF(0, posY, container.width(), 0)))), name_(name) {}

ReviewOrderSection::~ReviewOrderSection() {
    IContext::debugLog(QString(name_) + " dealloc");
}
