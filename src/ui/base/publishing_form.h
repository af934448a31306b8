#pragma once

#include "ui/base/kelb_view_controller.h"

class PlaceOfPost;

// A form for what others will read: a post, a reply or a review. She may leave it, or open something over it, before
// the shop has answered. Then she hears the answer all the same, and what lists her words loads anew; but nothing that
// she reads by now moves or is covered.
class PublishingForm : public KelbViewController {
public:
    void viewDidAppear(bool animated) override;
    void didLeave() override;

    // The shop has taken it, or may have: for a page that offers to write it.
    Callback<> onPosted;

protected:
    // Closes the form on the shop's yes. A refusal is shown and leaves it as it is.
    void publish(const QString& path, const Json& fields);

    // Her own words, as they are listed once they are published.
    virtual QStringList texts() const = 0;
    // Where they are listed then: opens over the form when the shop's answer was lost.
    virtual Ref<PlaceOfPost> placeOfPost() const = 0;
    // On the shop's yes: tells her.
    virtual void didPublish(const Json& reply);
    // She comes back from the form, and a list below it may move to show her words.
    virtual void showInLists();

private:
    void takeYes(const Json& reply);
    void didLoseAnswer();
    void openPlaceOfPost();
    void close();
    void reloadLists(bool isBackFromForm);

    bool mayBeListed_ = false;
    // The answer was lost while something else lay over the form.
    bool owesPlaceOfPost_ = false;
};
