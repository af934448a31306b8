/*
 * Shows the photos of a review as tiles, with a tile for adding more and the terms of uploading
 * below. The uploader owns the photos; this section holds none itself and redraws from nothing
 * whenever the uploader reports a change. Taps go back to the uploader by index, which closes the
 * circle. The queries at the end read the uploader too, so they do not depend on what is drawn.
 */
#include "reviews/write/review_order_post_image_handler.h"

#include "app/core/kq_language.h"
#include "reviews/photos/photo_uploader.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/view_controller.h"
#include "ui/labels/linked_text.h"
#include "ui/style/decoration.h"

namespace {

constexpr QSizeF tileSize{80, 80};
constexpr double firstTileX = 15;
constexpr double tileStep = 95;
constexpr int minusCircleIcon = 81;

}  // namespace

ReviewOrderPostImageHandler::ReviewOrderPostImageHandler(View& container, const QString& postProdId, double posY)
    : ReviewOrderSection("ReviewOrderPostImageHandler", container, posY), photos_(make<PhotoUploader>(postProdId)) {
    photos_->onChange = {this, &ReviewOrderPostImageHandler::drawIt};
}

void ReviewOrderPostImageHandler::drawIt() {
    // Every change leads here again, so the old tiles have to go first.
    box_->removeAllSubviews();
    QPointF place(firstTileX, 0);
    for (int index = 0; index < photos_->count(); ++index) {
        drawPhoto(index, place);
        place.rx() += tileStep;
        // Wraps when another full step would not fit. In a box 375 wide, tiles stand at 15, 110
        // and 205; at 300 just 75 are left, so the fourth goes to 15 on the next line, 90 lower.
        if (box_->width() - place.x() < tileStep) place = {firstTileX, place.y() + 90};
    }
    // `place` is now the first free spot after the photos. At the limit there is no tile, so no
    // more can be added.
    if (photos_->count() < PhotoUploader::mostPhotos) drawAddTile(place);
    if (photos_->count() == 0)
        box_->addLabel(QRectF(100, 30, 100, 20), "14,#bbbec5", KQLanguage::get("LABEL.POSTIMAGE.ADD"))
            ->autoMaxWidth(150);
    // The terms are placed at the box's height, so it must fit the tiles before they are drawn,
    // and is fitted again to take them in.
    box_->resizeHightToFitSubviews();
    drawAgreement();
    box_->resizeHightToFitSubviews();
    box_->rtlChilds();
    // Runs on every redraw that has a photo, not once per upload.
    if (photos_->count() > 0) postImageSucceed();
}

void ReviewOrderPostImageHandler::drawPhoto(int index, QPointF place) {
    const auto photo = box_->addSubview(make<ImageView>(QRectF(place, tileSize), Image(), ContentMode::Fill));
    photo->setIdentifier(format("UploadedPhoto%i", index));
    photo->setClips(true);
    photo->setBorder(Decoration::hairline(), Decoration::hairlineColor);
    photo->setImageWithURL(photos_->address(index), SpinnerStyle::Gray);
    // The index holds until the next redraw, which makes new tiles and handlers.
    photo->onTap(this, [this, index] { photos_->tapImg(index); });

    // Added to the box and not to the photo, which clips its contents: the mark reaches 6 beyond
    // the tile's top and right edges.
    const auto mark = Decoration::addGlyph(*box_, QRectF(place + QPointF(70, -6), QSizeF(16, 16)),
                                           iconGlyph(minusCircleIcon), 12, QColor(0xff, 0x17, 0x44));
    mark->setIdentifier(format("RemovePhoto%i", index));
    mark->onTap(this, [this, index] { photos_->tapRemoveImg(index); });
}

void ReviewOrderPostImageHandler::drawAddTile(QPointF place) {
    const auto tile = box_->addIcon("mediaAdd.png", QRectF(place, tileSize));
    tile->setIdentifier("MediaAdd");
    tile->onTap(this, [this] { photos_->tapMediaAdd(box_->controller()->view()); });
}

void ReviewOrderPostImageHandler::drawAgreement() {
    const QRectF frame(10, box_->height(), box_->width() - 20, 0);
    const auto terms = addLinkedText(*box_, frame, 12, 1.5, KQLanguage::get("LABEL.UPLOADING.PHOTO.AGREEMENT"));
    terms->setColor({0x9e, 0x9e, 0x9e});
    // Leaves 10 free below the terms when the box is fitted.
    terms->setHeight(terms->height() + 10);
}

bool ReviewOrderPostImageHandler::isDataLegitimacy() const {
    return photos_->count() > 0;
}

// Unlike the check above, this is also true while a first photo is still being uploaded.
bool ReviewOrderPostImageHandler::isAnyPicked() const {
    return photos_->count() > 0 || photos_->isUploading();
}

QStringList ReviewOrderPostImageHandler::postImgDatas() const {
    return photos_->imageNames();
}
