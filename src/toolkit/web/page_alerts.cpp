#include "toolkit/web/page_alerts.h"

#include <QDialog>
#include <QDialogButtonBox>
#include <QEventLoop>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollArea>
#include <QVBoxLayout>

#include "platform/device/device.h"
#include "toolkit/controls/control_words.h"

namespace {

constexpr int turnsForEachTap = 3;

QLabel* plainLabel(const QString& text) {
    auto* label = new QLabel(text);
    label->setTextFormat(Qt::PlainText);
    label->setWordWrap(true);
    return label;
}

// The desktop cuts a dialogue's title off. A long name breaks at its dots, since its end says whose it is.
QLabel* siteLabel(QString site) {
    QLabel* label = plainLabel(site.replace('.', ".\u200b"));
    QFont font = label->font();
    font.setBold(true);
    label->setFont(font);
    return label;
}

// Under a long text the buttons would otherwise leave the screen. The focus is for the field and the buttons.
QScrollArea* scrolled(QWidget* content) {
    auto* area = new QScrollArea;
    area->setWidget(content);
    area->setWidgetResizable(true);
    area->setFrameShape(QFrame::NoFrame);
    area->setFocusPolicy(Qt::NoFocus);
    return area;
}

}  // namespace

PageAlerts::~PageAlerts() {
    if (shown_) shown_->close();
    if (question_) question_->reject();
}

bool PageAlerts::takeTurn() {
    return turnsTaken_ < turnsForEachTap && ++turnsTaken_;
}

void PageAlerts::show(QWidget& page, const QString& site, const QString& message) {
    if (!takeTurn()) return;
    waiting_.append({site, message});
    if (!pause_) {
        pause_ = std::make_unique<QObject>();
        showNext();
    }
    if (!Device::current().reachesDesktop) return;
    // Never seen: whoever takes the page away ends its dialogues first, and waits for them.
    QDialog unread(&page);
    QEventLoop reading;
    QObject::connect(pause_.get(), &QObject::destroyed, &unread, &QDialog::reject);
    QObject::connect(&unread, &QDialog::finished, &reading, &QEventLoop::quit);
    reading.exec();
}

bool PageAlerts::ask(QWidget& page, const QString& site, const QString& message, QString* answer) {
    if (!takeTurn()) return false;
    QDialog dialogue(&page);
    dialogue.setWindowTitle(site);
    dialogue.setLayoutDirection(View::defaultDirection() == Direction::RightToLeft ? Qt::RightToLeft : Qt::LeftToRight);

    auto* field = new QLineEdit(answer ? *answer : QString(), &dialogue);
    field->selectAll();
    field->setVisible(answer);
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel, &dialogue);
    buttons->button(QDialogButtonBox::Cancel)->setText(ControlWords::cancel());
    QObject::connect(buttons, &QDialogButtonBox::accepted, &dialogue, &QDialog::accept);
    QObject::connect(buttons, &QDialogButtonBox::rejected, &dialogue, &QDialog::reject);
    auto* column = new QVBoxLayout(&dialogue);
    for (QWidget* part :
         std::initializer_list<QWidget*>{siteLabel(site), scrolled(plainLabel(message)), field, buttons})
        column->addWidget(part);

    question_ = &dialogue;
    // These messages may end meanwhile, so nothing of theirs is used after it.
    if (dialogue.exec() != QDialog::Accepted) return false;
    if (answer) *answer = field->text();
    return true;
}

QString PageAlerts::askForPlace(QWidget& page, const QString& site, const QString& folder, const QString& name) {
    if (!takeTurn()) return {};
    QFileDialog dialogue(&page, site, folder);
    dialogue.setAcceptMode(QFileDialog::AcceptSave);
    dialogue.selectFile(name);
    question_ = &dialogue;
    return dialogue.exec() == QDialog::Accepted ? dialogue.selectedFiles().value(0) : QString();
}

void PageAlerts::showNext() {
    if (waiting_.isEmpty()) return pause_.reset();
    const Message next = waiting_.takeFirst();
    shown_ = Alert::show(next.site, next.text, ControlWords::done(), {}, {this, &PageAlerts::showNext});
}
