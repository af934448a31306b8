#pragma once

#include "community/compose/post_form.h"

class ChannelUploader;
class TextField;

// The form for a post with a film about a product. The shop keeps only the film's address at the video service: the
// customer types it, or it comes from an upload.
class PostVideoViewController : public PostForm {
public:
    // Without a product the customer picks one that they bought.
    explicit PostVideoViewController(const Json& product = {}, const QString& orderId = {});
    ~PostVideoViewController() override;

    void didLeave() override;
    bool isHalfWritten() const override;

private:
    void drawIt() override;
    Ref<TextField> addField(const Ref<View>& page, int y, const char* placeholderKey, const QString& text);
    void drawEnterView(double y, const QString& url);
    // Answers its bottom.
    double drawAgreement(double y);
    void agreementClick(Button* box);
    void drawMediaBox();
    void placeRows();

    void tapMediaAdd();
    void showVideoURL();
    void setPostProd(const Json& product);
    void drawUpladedSuccessResult(const QString& videoId);
    void drawMediaAddBox();
    void doSubmit() override;
    QStringList texts() const override;
    void didPublish(const Json& reply) override;

    const Json prodJson_;
    const QString orderId_;
    const Ref<ChannelUploader> channel_;
    QString postProdId_;
    Json selectedProdObj_;
    QString lastUploadedVCode_;
    bool isAgreement_ = true;
    bool showsURL_ = false;
    Ref<TextField> textTitle_, textURL_;
    // The row of the address, and all that moves when it opens.
    Ref<View> enterView_, lowerRows_;
    Ref<View> mediaBox_;
};
