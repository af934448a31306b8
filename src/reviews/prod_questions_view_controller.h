#pragma once

#include "ui/base/kelb_view_controller.h"

class ForumSelector;
class PagedTable;

// The questions that customers have asked about a product, with their answers; or the topics of a forum. The line
// above the list switches between them.
class ProdQuestionsViewController : public KelbViewController {
public:
    static Ref<ProdQuestionsViewController> withProdJson(const Json& product);
    static Ref<ProdQuestionsViewController> withForumId(const QString& forumId);

    void viewDidLoad() override;
    // Closes an open forum selector first.
    void doBackPrev() override;

private:
    void drawIt();
    void drawBigHeaderView();
    QString headerHtml() const;
    Ref<CloudFuture> requestPage(int page, const Finish& finish);
    void showHideForumSelector();
    void jumpToForum(const QString& forumId);
    void backToProduct();
    void switchList();
    void didLoadFirstPage();
    void onProdQuestionRefresh(const QString& productId);
    void doOptions();

    // Absent when the page was opened on a forum.
    Json prodJson_;
    // Stays ticked in the selector while the product's questions are shown.
    QString lastJumpForumId_;
    bool showsForum_ = false;
    // The header is still that of the former list.
    bool isSwitching_ = true;

    Ref<PagedTable> table_;
    Ref<View> bigHeaderView_;
    Ref<ForumSelector> forumSelector_;
};
