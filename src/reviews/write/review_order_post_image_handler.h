#pragma once

#include "reviews/write/review_order_section.h"

class PhotoUploader;

// The photos of a review: their thumbnails, the tile that adds more, and the terms of uploading.
class ReviewOrderPostImageHandler : public ReviewOrderSection {
public:
    ReviewOrderPostImageHandler(View& container, const QString& postProdId, double posY);

    void drawIt() override;
    // Yes when there is a photo. It says nothing, since a review needs none.
    bool isDataLegitimacy() const override;
    // Also while the first is on its way.
    bool isAnyPicked() const;
    // The names of the uploaded photos.
    QStringList postImgDatas() const;

    // The section was drawn with photos, and may have another height.
    Callback<> postImageSucceed;

private:
    void drawPhoto(int index, QPointF place);
    void drawAddTile(QPointF place);
    void drawAgreement();

    const Ref<PhotoUploader> photos_;
};
