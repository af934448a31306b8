/*
 * Stacks three rows of stars that can be tapped and a fourth that shows their mean. A tap writes
 * the grade into its field, and the mean is then computed afresh from the three fields and passed
 * to the last row.
 */
#include "reviews/write/review_grades_view.h"

#include "app/core/kq_language.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/clickable_star_view.h"

ReviewGradesView::ReviewGradesView(QRectF frame, QPointF indent) : View(frame), indent_(indent) {
    addGrade(0, "LABEL.WRITEREVIEW.VALUEPRICE", "GradePrice", pointPrice_);
    addGrade(1, "LABEL.WRITEREVIEW.QUALITY", "GradeQuality", pointQuality_);
    addGrade(2, "LABEL.WRITEREVIEW.APPEARANCE", "GradeAppearance", pointAppearance_);

    starOverall_ = addRow(3, KQLanguage::getColon("LABEL.WRITEREVIEW.OVERALL"), "14,#000000");
    // The mean is derived, so this row takes no taps. Its settings come before it is drawn.
    starOverall_->notTaped = true;
    starOverall_->starColor = QColor(0xfd, 0x52, 0x00);
    starOverall_->drawIt();
    rtlChilds();
}

Ref<ClickableStarView> ReviewGradesView::addRow(int row, const QString& caption, const char* style) {
    addLabel(QRectF(indent_.x(), 40 * row, 120, 40), style, caption)->setLines(2);
    return addSubview(make<ClickableStarView>(QRectF(140, 40 * row + indent_.y(), 138, 30)));
}

// `grade` must be a field of this view, since the handler keeps the reference and writes to it on
// later taps.
void ReviewGradesView::addGrade(int row, const QString& captionKey, const QString& identifier, float& grade) {
    const auto stars = addRow(row, KQLanguage::getColon(captionKey), "14,#7b7f82");
    stars->setIdentifier(identifier);
    stars->onStarChange = {this, [this, &grade](float given) {
                               grade = given;
                               updateOverall();
                           }};
    stars->drawIt();
}

// Grades not yet given count as 0: a first grade of 5 shows 5 / 3, about 1.67, and 4, 5 and 3 show
// 4.
void ReviewGradesView::updateOverall() {
    starOverall_->setStar(float(points()));
}

// A given grade is above 0, so 0 marks a missing one. The customer sees an error as a side effect.
bool ReviewGradesView::checkAllGiven() const {
    const bool isComplete = pointPrice_ > 0 && pointQuality_ > 0 && pointAppearance_ > 0;
    if (!isComplete) AlertUtils::error(KQLanguage::get("ERRMSG.WRITEREVIEW.NOGRADE"));
    return isComplete;
}
