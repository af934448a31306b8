#include "routing/route_handler.h"
#include "toolkit/controls/spinner.h"
#include "ui/style/decoration.h"

namespace {

constexpr double loaderSide = 40;

Ref<Spinner> addSpinner(View& parent, SpinnerStyle style, int tag = 0) {
    const auto spinner = parent.addSubview(make<Spinner>(style));
    spinner->setTag(tag);
    spinner->alignCenter();
    spinner->start();
    return spinner;
}

Ref<Spinner> addMaskedSpinner(View& parent, SpinnerStyle style, QColor color, double marginTop = 0) {
    const auto mask = parent.addSubview(make<View>(QRectF(0, marginTop, parent.width(), parent.height() - marginTop)));
    mask->setBackground(color);
    mask->setTag(ViewTag::spinner);
    mask->onTap(&RouteHandler::doNothingMask);
    return addSpinner(*mask, style);
}

void setAlphaOfChildren(const View& view, double alpha) {
    for (const auto& child : view.subviews()) child->setAlpha(alpha);
}

void addLoaderGlyph(View& parent, QColor color) {
    Decoration::addGlyph(parent, {0, 0, loaderSide, loaderSide}, Glyph::picture, 35, color);
}

}  // namespace

Ref<Spinner> View::addSpin() {
    return addSpinner(*this, SpinnerStyle::Gray, ViewTag::spinner);
}

Ref<Spinner> View::addSpinAndHideSubs() {
    setAlphaOfChildren(*this, 0);
    return addSpin();
}

void View::removeSpin() {
    removeChildByTag(ViewTag::spinner);
}

void View::removeSpinAndShowSubs() {
    removeSpin();
    setAlphaOfChildren(*this, 1);
}

bool View::isHasRunningSpin() const {
    return bool(viewWithTag(ViewTag::spinner));
}

Ref<Spinner> View::addSpinWithMask(QColor color, double marginTop) {
    return addMaskedSpinner(*this, SpinnerStyle::Gray, color, marginTop);
}

Ref<Spinner> View::addSpinWithMaskWhite() {
    return addSpinWithMask(Qt::white);
}

Ref<Spinner> View::addWhiteSpinWithMask(QColor color) {
    return addMaskedSpinner(*this, SpinnerStyle::White, color);
}

Ref<Spinner> View::addWhiteLargeSpinWithMask(QColor color) {
    return addMaskedSpinner(*this, SpinnerStyle::LargeWhite, color);
}

void View::showLoadingSpin(bool shown) {
    const auto spinner = childWithTag(ViewTag::loadingSpinner);
    if (shown && !spinner) addSpinner(*this, SpinnerStyle::Gray, ViewTag::loadingSpinner);
    if (!shown && spinner) spinner->removeFromSuperview();
}

void View::addLoading() {
    removeLoading();
    const QPointF origin(std::trunc((width() - loaderSide) / 2), std::trunc((height() - loaderSide) / 2));
    const auto box = addSubview(make<View>(QRectF(origin, QSizeF(loaderSide, loaderSide))));
    box->setTag(ViewTag::loader);
    addLoaderGlyph(*box, {0xf3, 0xf3, 0xf3});

    const auto filling = box->addSubview(make<View>(QRectF(0, 0, 0, loaderSide)));
    filling->setTag(ViewTag::loaderFilling);
    filling->setClips(true);
    addLoaderGlyph(*filling, {0xfd, 0x52, 0x00});
}

void View::updateProgress(double progress) {
    const auto box = viewWithTag(ViewTag::loader);
    const auto filling = box ? box->childWithTag(ViewTag::loaderFilling) : nullptr;
    if (filling && !std::isnan(progress)) filling->setWidth(std::trunc(box->width() * std::clamp(progress, 0.0, 1.0)));
}

void View::updateProgress(qint64 total, qint64 received) {
    if (total > 0 && received > 0) updateProgress(double(received) / double(total));
}

void View::removeLoading() {
    removeChildByTag(ViewTag::loader);
}
