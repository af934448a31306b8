/*
 * Draws a bordered box with an icon and a text field, and announces the typed words when the
 * return key is pressed. The owner calls active() after showing the view and deActive() before
 * hiding it, which moves the keyboard focus in and out.
 */
#include "community/filter/communtity_search_view.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "ui/style/decoration.h"
#include "ui/widgets/fix_ui_text_field.h"

CommuntitySearchView::CommuntitySearchView(QRectF frame) : View(frame) {
    setBackground(Qt::white);
    const auto box = addSubview(make<View>(QRectF(10, 0, width() - 20, 30)));
    box->border(1, Decoration::hairlineColor, 2);
    box->addIcon("search", {8, 4, 22, 22});

    // The icon ends at 30, so the field starts 12 after it and takes the rest of the box.
    searchTextField_ = box->addSubview(make<FixUITextField>(QRectF(42, 4, box->width() - 42, 22)));
    searchTextField_->setIdentifier("ForumSearchField");
    searchTextField_->setFont(Font(14));
    searchTextField_->setAlignment(Alignment::Left);
    searchTextField_->setPlaceholder(KQLanguage::get("FILTER.KEYWORDS"));
    searchTextField_->setClearButton(TextField::ClearButton::WhileEditing);
    searchTextField_->capitals = Capitals::None;
    searchTextField_->returnKey = ReturnKey::Search;
    searchTextField_->onReturn = {this, &CommuntitySearchView::textFieldShouldReturn};
    // Comes last, as it works on the children that the box has by then.
    box->rtlChilds();
}

void CommuntitySearchView::active() {
    searchTextField_->focus();
}

void CommuntitySearchView::deActive() {
    searchTextField_->blur();
}

void CommuntitySearchView::textFieldShouldReturn() {
    // Gives up the focus but does not close the box. The words stay in the field and are posted as
    // they are, without trimming.
    deActive();
    Notifications::post(Notify::communityFilterSearchKey, searchTextField_->text());
}
