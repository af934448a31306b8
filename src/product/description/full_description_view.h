#pragma once

#include "platform/json/json.h"
#include "toolkit/view/view.h"

class DescriptionPhotos;
class ImageView;

// A product's whole description, drawn by the app: its texts, pictures, tables and films, then the button that saves
// the product and the box that shares it.
class FullDescriptionView : public View {
public:
    FullDescriptionView(const Json& product, const Ref<View>& shareBox);

    Callback<> onClose;
    // A picture or a table has learnt its height.
    Callback<> onResize;
    Callback<void(const QString& target)> onLink;

    // Stacks the pieces, and takes their height.
    void arrange();
    void stopDownloads();
    void startDownloads();

private:
    void didMoveToWindow() override;
    // Of hundreds of pictures only those that the customer sees, or soon will, take up memory.
    void showWhatIsNear();
    void addText(const QString& html);
    void addPicture(const QString& url);
    void addTable(const QString& html);
    void addFilm(const QString& url);
    void addCloseBar();
    void drawSaveProdAfterDesc(const Json& product);
    double pieceWidth() const { return width() - 20; }

    struct Film {
        Ref<ImageView> still;
        QString code;
    };

    Ref<View> content_;
    QStringList detailEmbedImgs_;
    QList<Film> films_;
    Ref<DescriptionPhotos> photos_;
    bool isStopped_ = false;
};
