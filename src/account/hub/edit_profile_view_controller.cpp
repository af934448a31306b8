/*
 * Draws portrait and form when the profile has been loaded, then follows two separate paths. A tap
 * on the portrait goes through the action sheet and a picker to uploadPortrait, which posts the
 * cropped image as a notification. The fields wait for save, which sends them and updates the user
 * in memory when the shop has accepted them.
 */
#include "account/hub/edit_profile_view_controller.h"

#include "account/address/country_select_view.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "routing/route_handler.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/media/image_picker.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/widgets/avatar_view.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

SCREEN(EditProfileViewController);

namespace {

constexpr double largestPortrait = 400;

// The square in the middle.
Image portraitOf(const Image& photo) {
    const QSizeF size = photo.size();
    const double side = std::min(size.width(), size.height());
    // side * scale() is the length in pixels, and the result has scale 1. A 3000 x 2000 photo of
    // scale 1 is cropped from x = 500 to 2000 x 2000 and sent as 400 x 400; one with a side of 300
    // pixels is not enlarged.
    const double sent = std::min(side * photo.scale(), largestPortrait);
    return photo.cropped({(size.width() - side) / 2, (size.height() - side) / 2, side, side}).resized({sent, sent}, 1);
}

void uploadPortrait(const QList<ImagePicker::Item>& items) {
    // Counts on at least one item. The edited image, if there is one, goes before the original.
    const ImagePicker::Item& item = items.first();
    if (const Image photo = item.edited ? item.edited : item.original)
        Notifications::post(Notify::userPhotoImageUpload, portraitOf(photo));
    else
        AlertUtils::error(ControlWords::notLoaded());
}

}  // namespace

void EditProfileViewController::viewDidLoad() {
    KelbFlowsViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("PROFILE.TITLE"));
    loadPage(Assumed::path("profile"), Json::dict(), [this](const Json& reply) {
        drawPortrait();
        drawForm(reply.result());
        fitFlowsContentHeight();
    });
}

bool EditProfileViewController::isHalfWritten() const {
    // country_ is null until the form is drawn, and fields() needs both inputs. As fields() trims
    // the nickname, blanks around it do not count as a change.
    return country_ && fields() != untouched_;
}

void EditProfileViewController::drawPortrait() {
    const Ref<View> block = addFlowContainer();
    block->setCss("#page");
    block->setHeight(150);
    block->addSubview(make<AvatarView>(QRectF(block->width() / 2 - 44, 20, 88, 88), ctx->user->avatar, true));
    block->addLabel({15, 116, block->width() - 30, 20}, "13,#accent,center", KQLanguage::get("PROFILE.CHANGE.PHOTO"));
    block->addLineDown();
    block->onTap(this, &EditProfileViewController::tapPortrait);
}

void EditProfileViewController::drawForm(const Json& profile) {
    const Ref<View> form = addFlowContainer();
    nickname_ = UIUtil::insertFloatTextFieldFullWidth(KQLanguage::get("PROFILE.NICKNAME"), form, 5);
    nickname_->setIdentifier("ProfileNickname");
    nickname_->setText(profile.safeString(Assumed::field("profileNickname")));
    country_ = form->addSubview(make<CountrySelectView>(profile.safeString(Assumed::field("profileCountry"))));
    country_->setY(nickname_->bottom() + 1);
    // Read back from the inputs and not from the profile: a country the row does not know gives an
    // empty id there, which would otherwise look like an edit. It must follow the filling of both.
    untouched_ = fields();

    // The country row was made without a zone id, so its height stays that of one line and this
    // position holds whatever country is chosen.
    const auto password = form->addSubview(make<View>(QRectF(0, country_->bottom(), form->width(), 50)));
    password->addLabel({15, 0, form->width() - 50, 50}, "14,#ink", KQLanguage::get("PAGE.TITLE.CHANGPWD"));
    password->addArrow();
    password->addLineDown();
    password->rtlChilds();
    password->onTap([] { RouteHandler::loginThenGo("ChangePwdViewController"); });

    const auto button =
        form->addSubview(UIUtil::createFullWidthBtn(KQLanguage::get("SAVE"), int(password->bottom()) + 20));
    button->onTap(this, &EditProfileViewController::save);
    form->setHeight(button->bottom() + 20);
}

void EditProfileViewController::tapPortrait() {
    const auto sheet = make<ActionSheet>();
    sheet->addAction(KQLanguage::get("LABEL.ACCOUNT.USE.CAMERA"),
                     {this, [this] { pickPortrait(ImagePicker::camera(true)); }});
    sheet->addAction(KQLanguage::get("LABEL.ACCOUNT.USE.ALBUM"),
                     {this, [this] { pickPortrait(ImagePicker::photos()); }});
    sheet->show();
}

void EditProfileViewController::pickPortrait(const Ref<ImagePicker>& picker) {
    picker->onPick = &uploadPortrait;
    ctx->rootNavController->present(picker);
}

Json EditProfileViewController::fields() const {
    return {{Assumed::field("profileNickname"), nickname_->text().trimmed()},
            {Assumed::field("profileCountry"), country_->getSelectedCountryId()}};
}

void EditProfileViewController::save() {
    // Copied before sending, so the name kept on success is the one that was sent, even if the
    // field changes meanwhile.
    const QString nickname = nickname_->text().trimmed();
    if (nickname.isEmpty()) return void(AlertUtils::error(KQLanguage::get("PROFILE.NO.NICKNAME")));
    view()->endEditing();
    const auto takeName = [this, nickname] {
        // Set before the notification, because the account hub answers it by redrawing from this
        // user.
        ctx->user->nickname = nickname;
        Notifications::post(Notify::userInfoUpdate);
        closeScreen(*this);
    };
    // Saving it again changes nothing.
    change(Assumed::path("profileSave"), fields(),
           {.done = takeName, .refused = tellRefusal, .unknown = tellAnswerLost, .always = [hud = showSending()] {
                // showSending() runs while the options are put together, so the overlay is up
                // before the request starts. Hiding it here covers all three outcomes.
                hud->hide();
            }});
}
