// What tells the customer something or asks for a choice.

#include "demo/gallery/gallery.h"
#include "platform/kits/stand_in.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/overlays/message_banner.h"
#include "toolkit/overlays/popup_menu.h"
#include "toolkit/overlays/share_sheet.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/text/text_field.h"
#include "toolkit/view/button.h"

namespace {

constexpr auto say = &Gallery::say;

// Makes an action that tells a text later. The text is copied into it, so the caller's string may
// be gone by the time of the tap.
Callback<> telling(const QString& text) {
    return [text] { Gallery::tell(text); };
}

void showQuestion() {
    const auto alert = make<Alert>(say("Remove this item?", "إزالة هذا المنتج؟"),
                                   say("You can find it again in your history.", "يمكنك العثور عليه مجددًا في السجل."));
    alert->addCancel(ControlWords::cancel());
    // The sole action here with something to do: cancelling gets no callback, so no toast follows
    // it.
    alert->addAction(say("Remove", "إزالة"), telling(say("Removed", "تمت الإزالة")), ActionStyle::Destructive);
    alert->show();
}

void showFieldAlert() {
    const auto alert = make<Alert>(say("Name of the list", "اسم القائمة"), "");
    const Ref<TextField> field = alert->addField(say("Birthday", "عيد الميلاد"));
    alert->addCancel(ControlWords::cancel());
    // Holds the field itself and reads it at the tap, so the toast shows what was typed and not
    // the text from when the alert was built.
    alert->addAction(say("Rename", "إعادة تسمية"), [field] { Gallery::tell(field->text()); });
    alert->show();
}

void showPictureAlert() {
    const auto alert = make<Alert>(say("Follow your parcel", "تتبّع طردك"), Gallery::longText());
    // The picture is drawn in the very size in which it is shown, so it needs no scaling.
    alert->setPicture(Gallery::picture(0, {260, 140}), {260, 140});
    alert->setClosesOnTapOutside(true);
    alert->addCancel(say("Not now", "ليس الآن"));
    alert->addAction(say("Allow notifications", "السماح بإرسال الإشعارات"));
    alert->show();
}

const GalleryEntry alert("Alert", [](GalleryPage& page) {
    page.addOpener(say("Message", "رسالة"), [] { Alert::show("", Gallery::longText(), say("OK", "حسنًا")); });
    // The alerts need nothing from the page, so plain functions serve as actions. Each tap builds
    // a new alert.
    page.addOpener(say("Question", "سؤال"), &showQuestion);
    page.addOpener(say("With a field", "مع حقل"), &showFieldAlert);
    page.addOpener(say("With a picture", "مع صورة"), &showPictureAlert);
    page.addOpener(say("Too long", "طويل جدًا"), [] {
        // The blank line is inside the brackets and is repeated too, so the nine copies stand
        // apart as paragraphs. Two further choices come with the cancel button.
        Alert::show(say("Terms", "الشروط"), (Gallery::longText() + "\n\n").repeated(9), ControlWords::cancel(),
                    {say("Accept", "موافق"), say("Read later", "القراءة لاحقًا")});
    });
});

const GalleryEntry actionSheet("ActionSheet", [](GalleryPage& page) {
    page.addOpener(say("With a title", "مع عنوان"), [] {
        const auto sheet = make<ActionSheet>(say("Change your picture", "تغيير صورتك"));
        // Each title serves twice, as the text of the choice and as the toast after it. telling()
        // copies it, since the list ends with the loop while the sheet stays.
        for (const QString& title : {say("Take a photo", "التقاط صورة"), say("Choose from album", "اختيار من الألبوم")})
            sheet->addAction(title, telling(title));
        sheet->addAction(say("Delete picture", "حذف الصورة"), {}, ActionStyle::Destructive);
        sheet->show();
    });
    page.addOpener(say("Many long choices", "خيارات طويلة كثيرة"), [] {
        const auto sheet = make<ActionSheet>();
        // The choices grow longer from one to the next. The third ends in
        // "offer-3/offer-3/offer-3/"; the fourteenth repeats its 9 characters 14 times, which
        // makes 126 behind the host. So one sheet shows short and very long titles, and many of
        // them.
        for (int number = 1; number <= 14; ++number)
            sheet->addAction(
                QString("https://www.shop.example/%1").arg(QString("offer-%1/").arg(number).repeated(number)), {});
        sheet->show();
    });
});

const GalleryEntry toast("Toast", [](GalleryPage& page) {
    page.addOpener(say("Short", "قصير"), telling(say("Added to your cart", "أُضيف إلى سلتك")));
    page.addOpener(say("Two at once", "اثنان معًا"), [] {
        // The second toast is asked for right after the first, without waiting for it to go. A
        // short one comes first and a long one after it.
        Gallery::tell(ControlWords::done());
        Gallery::tell(Gallery::longText());
    });
});

const GalleryEntry progressOverlay("ProgressOverlay", [](GalleryPage& page) {
    // Nothing else in this entry takes the overlay away, so hideAfter() has to be called here and
    // in the action below.
    page.addOpener(say("Spinner", "مؤشر انتظار"), [] { ProgressOverlay::show()->hideAfter(2); });
    page.addOpener(say("Progress", "تقدّم"), [] {
        const auto overlay = ProgressOverlay::show(nullptr, true, ProgressOverlay::Mode::Progress);
        overlay->setText(say("Uploading", "جارٍ الرفع"));
        overlay->setDetail(say("2 of 3 pictures", "صورتان من ثلاث"));
        // Matches the detail above: 2 of 3 pictures is about 0.66. The overlay is already up, and
        // these calls change it in place.
        overlay->setProgress(0.66);
        overlay->setSquare(true);
        overlay->hideAfter(2);
    });
});

const GalleryEntry messageBanner("MessageBanner", [](GalleryPage& page) {
    using Tone = MessageBanner::Tone;
    page.addOpener(say("With a picture", "مع صورة"), [] {
        // No tone is given, so this banner has the default of Message. The loop below names one
        // for each of its banners.
        MessageBanner::post({say("On its way", "في الطريق إليك"), Gallery::longText(), Gallery::picture(2)});
    });
    // The first pair spells out its type, and the braced ones after it take that type over. A list
    // of braces alone would not compile.
    for (const auto& [tone, title] : {std::pair(Tone::Message, say("Message", "رسالة")),
                                      {Tone::Success, say("Success", "نجاح")},
                                      {Tone::Warning, say("Warning", "تحذير")},
                                      {Tone::Error, say("Error", "خطأ")}}) {
        // Built outside the action, which then holds a copy of the whole message. The title is
        // both the button's text and the banner's.
        const MessageBanner::Message message{title, say("Tap to put it away.", "اضغط للإخفاء."), {}, tone};
        page.addOpener(title, [message] { MessageBanner::post(message); });
    }
});

// The content of a form sheet. It is told its size up front and lays itself out from that, so it
// does not depend on the frame its view has when it loads.
class SheetContent : public ViewController {
public:
    explicit SheetContent(QSizeF size) : size_(size) {}

    void viewDidLoad() override {
        // Leaves 20 on either side: a sheet 335 wide gives 295 for the texts and the button.
        const double width = size_.width() - 40;
        const auto title = ControlLook::label(say("Delivery", "التوصيل"), Font::bold(17), ControlLook::ink);
        const auto text = ControlLook::label(Gallery::longText(), Font(14), ControlLook::quietInk, Alignment::Natural);
        // The title has to be stacked first, because the text below starts from its bottom edge.
        ControlLook::stack(*view()->addSubview(title), 20, 20, width);
        ControlLook::stack(*view()->addSubview(text), 20, title->bottom(), width, 10);
        // The content knows no sheet; closeSheetOf() finds the one it is in. So makeSheet() can
        // make the content before the sheet exists.
        const auto done = ControlLook::filledButton(ControlWords::done(), Qt::white, ControlLook::accent,
                                                    {this, [this] { FormSheet::closeSheetOf(this); }});
        // Measured from the bottom, whatever the texts above take. In a sheet 220 high the button
        // lies from 156 to 200, with 20 left below.
        view()->addSubview(done)->setFrame({20, size_.height() - 64, width, 44});
    }

private:
    QSizeF size_;
};

// Content and sheet get the same size, or the content's layout would not fit its sheet. The sheet
// is returned unopened, so that the caller can still change it before open().
Ref<FormSheet> makeSheet(double width, FormSheet::Entrance entrance) {
    const QSizeF size(width, 220);
    const auto sheet = make<FormSheet>(make<SheetContent>(size), size);
    sheet->setEntrance(entrance);
    sheet->setClosesOnBackgroundTap(true);
    return sheet;
}

const GalleryEntry formSheet("FormSheet", [](GalleryPage& page) {
    using Entrance = FormSheet::Entrance;
    // Read once, when the page is filled, and copied into the actions. The sheets keep to this
    // size even if the page changes later.
    const QSizeF screen = page.view()->size();
    page.addOpener(say("At the bottom", "في الأسفل"), [screen] {
        const Ref<FormSheet> sheet = makeSheet(screen.width(), Entrance::FromBottom);
        // Needs the sheet's own height, so it follows makeSheet(), and it comes before open(). On
        // a page 667 high the inset is 667 - 20 - 220 = 427.
        sheet->setTopInset(screen.height() - 20 - sheet->size().height());
        sheet->setCornerRadius(1);
        sheet->open();
    });
    for (const auto& [entrance, title] : {std::pair(Entrance::FromTop, say("From the top", "من الأعلى")),
                                          {Entrance::Drop, say("Dropping", "سقوط")},
                                          {Entrance::Bounce, say("Bouncing", "ارتداد")}})
        page.addOpener(title, [screen, entrance = entrance] { makeSheet(screen.width() - 40, entrance)->open(); });
});

const GalleryEntry popupMenu("PopupMenu", [](GalleryPage& page) {
    // Makes the action for a button that does not exist yet, since addOpener() creates it from
    // this very action. So the action carries an index and looks the button up at the tap.
    const auto opener = [&page](int index, const QStringList& titles) {
        return Callback<>(&page, [&page, index, titles] {
            QList<PopupAction> items;
            for (const QString& title : titles) items.append({title, telling(title)});
            const Ref<View> button = page.openers()[index];
            // The menu is given the button's bounds, in the button's own coordinates, together
            // with the button itself.
            PopupMenu::show(items, button->bounds(), button);
        });
    };
    // The index is the button's place in openers(), so 0 for the first addOpener() and 1 for the
    // second. An opener put before these moves them, and the numbers have to move along, or the
    // menu would come up at another button.
    page.addOpener(say("Two items", "عنصران"), opener(0, {ControlWords::copy(), say("Share", "مشاركة")}));
    page.addOpener(say("Long items", "عناصر طويلة"),
                   opener(1, {ControlWords::copy(), say("Share with friends", "مشاركة مع الأصدقاء"),
                              say("Translate", "ترجمة النص"), say("Open the links", "فتح الروابط")}));
});

const GalleryEntry shareSheet("ShareSheet", [](GalleryPage& page) {
    page.addOpener(say("A product", "منتج"), [] {
        // One list mixes a text, a picture and a link. The opener below shares a single text.
        ShareSheet::show({say("Desk lamp with a warm, dimmable light", "مصباح مكتب بإضاءة دافئة قابلة للتعتيم"),
                          Gallery::picture(1), "https://www.shop.example/desk-lamp-p-1042.html"});
    });
    page.addOpener(say("A text", "نص"), [] { ShareSheet::show({Gallery::longText()}); });
});

const GalleryEntry mailComposer("MailComposer", [](GalleryPage& page) {
    page.addOpener(say("Write to the shop", "راسل المتجر"), [] {
        MailComposer::compose({"service@shop.example", say("My order", "طلبي"), Gallery::longText()},
                              [](MailComposer::Result result) {
                                  // Tells two cases apart: Failed, and every other result, which
                                  // is told as handed over.
                                  Gallery::tell(result == MailComposer::Result::Failed
                                                    ? say("There is no mail program.", "لا يوجد برنامج بريد.")
                                                    : say("Handed to the mail program", "سُلّمت إلى برنامج البريد"));
                              });
    });
});

const GalleryEntry standIn("StandInScreen", [](GalleryPage& page) {
    page.addOpener(say("Card form", "نموذج البطاقة"), [] {
        // Value and error are joined into one toast, so it has something to say whichever of the
        // two is filled.
        StandIn::ask("card.form", {{"summaryTitle", say("Order 40021", "الطلب 40021")}, {"amount", "US$ 48.90"}},
                     [](const KitAnswer& answer) { Gallery::tell(answer.value.toText() + answer.error); });
    });
});

}  // namespace
