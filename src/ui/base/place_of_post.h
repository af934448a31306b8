#pragma once

#include "ui/base/kelb_view_controller.h"

class PagedRows;

// A list in which a post, a reply or a review appears once the shop has taken it. When the shop's answer to one was
// lost the list opens over the form, since she would publish it twice if she sent it again.
class PlaceOfPost : public KelbViewController {
public:
    // The form stays below with all that she has written. `onListed`, which closes it, runs as soon as these texts are
    // listed here as hers.
    void openOverForm(const QStringList& texts, const Callback<>& onListed);

protected:
    // Each list in which it may appear.
    void lookIn(PagedRows& list);
    // A row that is not listed yet.
    void lookAt(const Json& row);
    bool isLooking() const { return bool(onListed_); }

private:
    bool isHers(const Json& row) const;

    QStringList texts_;
    Callback<> onListed_;
};
