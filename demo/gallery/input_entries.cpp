// What the customer sets, picks or types with.

#include "demo/gallery/gallery.h"
#include "toolkit/controls/animated_check_box.h"
#include "toolkit/controls/completing_field.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/controls/date_picker.h"
#include "toolkit/controls/draggable.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/controls/floating_text_view.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/controls/keypad.h"
#include "toolkit/controls/segments.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/controls/switch.h"
#include "toolkit/controls/text_picker.h"
#include "toolkit/pictures/image_view.h"

namespace {

constexpr auto say = &Gallery::say;

// Shared by the entries that show text fields. Field needs the setters used here and a constructor
// that takes a frame. The width of 0 is replaced when the page places the field, while the height
// of 50 stays.
template <class Field>
Ref<Field> addField(GalleryPage& page, const QString& placeholder, const QString& text = {}) {
    const Ref<Field> field = page.add(make<Field>(QRectF(0, 0, 0, 50)));
    field->setBorderStyle(TextField::BorderStyle::Rounded);
    field->setFont(Font(16));
    field->setPlaceholder(placeholder);
    field->setText(text);
    return field;
}

// The function runs when the page's view loads, not when the entry is constructed. So say()
// chooses the language at that time, here and in the other entries.
const GalleryEntry segments("Segments", [](GalleryPage& page) {
    page.add(
            make<Segments>(QStringList{say("Unused", "غير مستخدمة"), say("Used", "مستخدمة"), say("Expired", "منتهية")}))
        ->setSelectedIndex(0);
    const auto tinted = page.add(make<Segments>(QStringList{
        say("My questions", "أسئلتي"), say("Answers that I have written", "الإجابات التي كتبتها للعملاء الآخرين")}));
    tinted->setTint(ControlLook::accent);
    tinted->setSelectedIndex(1);
});

const GalleryEntry switches("Switch", [](GalleryPage& page) {
    page.addRow(say("Order updates", "تحديثات الطلب"), make<Switch>())->setOn(true);
    page.addRow(say("Newsletter", "النشرة البريدية"), make<Switch>());
    const auto locked = page.addRow(say("Locked", "مقفل"), make<Switch>());
    locked->setTint(ControlLook::accent);
    locked->setOn(true);
    locked->setEnabled(false);
});

const GalleryEntry checkBox("AnimatedCheckBox", [](GalleryPage& page) {
    // Gives four rows: for each shape one box that is on and one left as it was made.
    for (const auto shape : {AnimatedCheckBox::Shape::Square, AnimatedCheckBox::Shape::Round}) {
        const QRectF frame(0, 0, 24, 24);
        page.addRow(say("Shipping insurance", "تأمين الشحن"), make<AnimatedCheckBox>(frame, shape))->setOn(true);
        page.addRow(say("Gift wrapping", "تغليف هدية"), make<AnimatedCheckBox>(frame, shape));
    }
});

const GalleryEntry stepper("Stepper", [](GalleryPage& page) {
    page.addRow(say("At its minimum", "عند الحد الأدنى"), make<Stepper>());
    const auto typed = page.addRow(say("Editable", "قابل للتحرير"), make<Stepper>());
    typed->setEditable(true);
    // Raised before the value is set, so that 1200 lies within the range at that moment.
    typed->setMaximum(9999);
    typed->setValue(1200);
});

const GalleryEntry textPicker("TextPicker", [](GalleryPage& page) {
    page.addOpener(say("Your height", "طولك"), [] {
        QStringList rows;
        // Gives 15 rows, from 140 to 210 in steps of 5. Counted from 0, row 6 is 170 cm.
        for (int height = 140; height <= 210; height += 5) rows.append(say("%1 cm", "%1 سم").arg(height));
        const auto picker = make<TextPicker>(say("Your height", "طولك"), rows, 6);
        picker->onDone = [](int, const QString& text) { Gallery::tell(text); };
        picker->show();
    });
});

// Shared by the picker in the page and the one over it, so both answer a pick in the same way. The
// month counts from 1, as in QDate: 2017, 4 and 27 are told as 2017-04-27.
Ref<DatePicker> makeDatePicker(QRectF frame) {
    const auto picker = make<DatePicker>(frame);
    picker->onPick = [](int year, int month, int day) { Gallery::tell(QDate(year, month, day).toString(Qt::ISODate)); };
    return picker;
}

const GalleryEntry datePicker("DatePicker", [](GalleryPage& page) {
    const auto picker = page.add(makeDatePicker({0, 0, 0, 352}));
    picker->setCornerRadius(ControlLook::cardRadius);
    // Fixed dates in place of the clock's, so the page shows the same month on whatever day it is
    // opened.
    picker->setToday({2017, 4, 12});
    picker->setSelected({2017, 4, 27});
    page.addOpener(say("Over the page", "فوق الصفحة"),
                   {&page, [&page] {
                        // The width is read at the tap, not when the page is filled. It leaves 16
                        // on either side: on a page 375 wide the picker is 343 wide. Each tap
                        // makes a new picker.
                        makeDatePicker({16, 64, page.view()->width() - 32, 352})->showOver(page.view());
                    }});
});

const GalleryEntry draggable("Draggable", [](GalleryPage& page) {
    // Goes straight into the page's view and not through add(), so it lies above the column, keeps
    // its own frame and does not move the place of later views.
    const auto ball = page.view()->addSubview(make<ImageView>(QRectF(40, 40, 64, 64), Gallery::picture(3)));
    // Half of the side of 64, which makes the square picture a circle once it is clipped.
    ball->setCornerRadius(32);
    ball->setClips(true);
    Draggable::attach(ball)->setKeptInsideParent(true);
});

const GalleryEntry floatingFields("FloatingField, FloatingTextView", [](GalleryPage& page) {
    addField<FloatingField>(page, say("First name", "الاسم الأول"), say("Mara", "مريم"));
    addField<FloatingField>(page, say("Last name", "اسم العائلة"));
    addField<FloatingField>(page, say("Password", "كلمة المرور"), "long enough")->setSecure(true);
    const auto note = page.add(make<FloatingTextView>(QRectF(0, 0, 0, 130)));
    note->setBackground(Qt::white);
    note->setCornerRadius(8);
    note->setFont(Font(16));
    note->setPlaceholder(say("Your message", "رسالتك"));
    note->setText(Gallery::longText());
});

// Completes the part of an address behind the @ with one fixed host. It is Counted so that the
// page can keep it.
class MailEndings : public Counted, public CompletionSource {
public:
    // Returns just the rest that is still to be typed. For "mara@m" the begun part is "m" and the
    // answer "ail.example"; for "mara@" it is the whole host. The answer is empty without an @,
    // when the begun part does not match the host, and when the host is already complete. The
    // comparison heeds case, so "mara@M" gets nothing.
    QString completion(CompletingField&, const QString& typed, bool) override {
        const QString host = "mail.example", begun = typed.section('@', 1);
        return typed.contains('@') && host.startsWith(begun) ? host.mid(begun.size()) : QString();
    }
};

const GalleryEntry completingField("CompletingField", [](GalleryPage& page) {
    const auto field = addField<CompletingField>(page, say("E-mail address", "البريد الإلكتروني"));
    // The page keeps the source, so it lives as long as the page does.
    field->setSource(page.keep(make<MailEndings>()));
    page.addOpener(say("Begin an address", "ابدأ عنوانًا"), [field] {
        // Emptied first, so that a second tap starts from the same state as the first instead of
        // adding to what was typed and completed before. The focus comes before the typing, as it
        // would with a customer.
        field->setText({});
        field->focus();
        field->type("mara@m");
    });
});

const GalleryEntry keypad("Keypad, KeyboardScrollView", [](GalleryPage& page) {
    // Made first because the opener's action captures it, but placed last, below all the other
    // fields.
    const auto price = make<TextField>(QRectF(0, 0, 120, 36));
    page.addOpener(say("Edit the last field", "حرّر الحقل الأخير"), [price] { price->focus(); });
    // Pushes the price field down. The opener takes 16 to 66 and the seven fields 78 to 500, so
    // the row with the price starts at 512.
    for (int number = 1; number <= 7; ++number) addField<TextField>(page, say("Line %1", "السطر %1").arg(number));
    const auto keys = make<Keypad>(Keypad::Keys::WithDecimalPoint);
    keys->setFunctionTitle(ControlWords::done());
    // addRow() hands back the control and not the row around it, so the keypad is set on the field
    // itself.
    page.addRow(say("Highest price", "أعلى سعر"), price)->setInputView(keys);
    price->setBorderStyle(TextField::BorderStyle::Rounded);
    price->setText("49.90");
});

const GalleryEntry htmlLabel("HtmlLabel", [](GalleryPage& page) {
    const auto label = page.add(make<HtmlLabel>());
    label->setFont(Font(15));
    label->setLines(0);
    label->setHtml(
        say("<b>Free shipping</b> from <font color='#ff6600'>US$ 30</font>. See our <a href='terms'>terms</a>.",
            "<b>شحن مجاني</b> من <font color='#ff6600'>30 دولارًا</font>. راجع <a href='terms'>الشروط</a>.") +
        "<br>" + Gallery::longText());
    // Measured after the font, the number of lines and the text are set, since the result depends
    // on them. The label already has its width from add(), and the text is wrapped to it.
    label->setHeight(label->sizeThatFits(label->size()).height());
    label->setUserInteraction(true);
    label->onLink = [](Label&, const QString& target) { Gallery::tell(target); };
});

}  // namespace
