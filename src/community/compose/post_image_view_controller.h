#pragma once

#include "community/compose/post_form.h"

class PhotoUploader;
class TextView;

// The form for a post with photos of a product. Without a product it lets the customer pick one that they bought.
class PostImageViewController : public PostForm {
public:
    // A post with photos belongs to its product, never to a forum.
    explicit PostImageViewController(const QString& forumId = {}, const Json& product = {},
                                     const QString& orderId = {});
    ~PostImageViewController() override;

    void didLeave() override;
    bool isHalfWritten() const override;

private:
    void drawIt() override;
    // Answers where the rows begin.
    double drawNeedLogin();
    void redrawMediaBox();
    void drawPhoto(int index, QPointF place);
    void setPostProd(const Json& product);
    void doSubmit() override;
    QStringList texts() const override;
    void didPublish(const Json& reply) override;

    const Json prodJson_;
    const QString orderId_;
    const Ref<PhotoUploader> photos_;
    Json selectedProdObj_;
    Ref<TextView> textContent_;
    Ref<View> mediaBox_;
};
