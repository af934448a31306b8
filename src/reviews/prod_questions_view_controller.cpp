/*
 * Lists the questions about a product or the topics of a forum, in one table that switches between
 * the two. showsForum_ chooses the address, parameters, header and refresh rule, so it is set
 * before a list is loaded. A link in the header opens the forum selector or goes back to the
 * product; both ways run through switchList(), and the header is redrawn only when the new list's
 * page arrives. The page starts from withProdJson() or withForumId().
 */
#include "reviews/prod_questions_view_controller.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/compose/post_topic_view_controller.h"
#include "community/posts/forums_handler.h"
#include "community/topic/text_topic_view_controller.h"
#include "platform/text/html.h"
#include "reviews/questions/forum_selector.h"
#include "reviews/questions/question_row.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/lists/cell.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/paged_table.h"
#include "ui/drawer/rtl_helper.h"

namespace {

constexpr int speechBubbleIcon = 203;
constexpr QColor blue{0x00, 0x7a, 0xff};
// From the icon font, since none of the app's fonts has emoji.
constexpr auto bulb = "<font face='FontAwesome' color='#f5a623'>&#xf0eb;</font>";
constexpr auto pin = "<font face='FontAwesome' color='#e5393c'>&#xf041;</font>";

}  // namespace

Ref<ProdQuestionsViewController> ProdQuestionsViewController::withProdJson(const Json& product) {
    const auto page = make<ProdQuestionsViewController>();
    page->prodJson_ = product;
    return page;
}

// A page opened this way has no product, so its header offers no way back to one.
Ref<ProdQuestionsViewController> ProdQuestionsViewController::withForumId(const QString& forumId) {
    const auto page = make<ProdQuestionsViewController>();
    page->lastJumpForumId_ = forumId;
    page->showsForum_ = true;
    return page;
}

void ProdQuestionsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Customer_QA");
    StatboxTracker::sharedIntance()->trackCall("", className());
    if (const auto ask = addRightMenuWithIcon(
            speechBubbleIcon, [this] { doOptions(); }, blue, 24))
        ask->setIdentifier("QuestionOption");
    Notifications::observe(Notify::discussRefresh, this, &ProdQuestionsViewController::onProdQuestionRefresh);
    // A restored page has neither product nor forum, so nothing is drawn and table_ stays null.
    // The observer above is already in place, which is why onProdQuestionRefresh() checks the
    // table.
    if (isInitByRestoration()) return;
    setNaviTitle(KQLanguage::get(showsForum_ ? "FORUM" : "QUESTIONS"));
    drawIt();
    table_->loadFirstPage(PagedRows::Wait::PageLoading);
}

void ProdQuestionsViewController::drawIt() {
    table_ = containerView()->addSubview(make<PagedTable>(
        containerView()->bounds(), *this, PagedRows::Request(this, &ProdQuestionsViewController::requestPage)));
    table_->setIdentifier("QuestionList");
    table_->setSeparator({});
    table_->insertion = RowAnimation::Fade;
    // Height and drawing both come from a QuestionRow of the same topic and width. If the widths
    // differed, the content would not fit its cell.
    table_->heightFor = {this, [this](const Json& topic) { return QuestionRow(topic, table_->width()).height(); }};
    table_->setCell<Cell>({this, [this](Cell& cell, const Ref<Record>& row) {
                               cell.setSelectionStyle(Cell::SelectionStyle::None);
                               // Cells are reused, so the drawing of an earlier topic has to go
                               // first.
                               cell.content()->removeAllSubviews();
                               QuestionRow(row->json, table_->width()).renderCellNew(*cell.content());
                           }});
    table_->onSelect = {
        this, [this](const Ref<Record>& row) {
            if (const auto stack = navigationController())
                stack->push(make<TextTopicViewController>(row->json.safeString("forum_topic_id"), row->json));
        }};
    // Called for later pages too; didLoadFirstPage() itself tells by isSwitching_ whether there is
    // anything to do.
    table_->onPage = {this, [this](const PagedRows::Page&) { didLoadFirstPage(); }};
    table_->useNoDatasView();
    table_->enablePull();
    table_->followPublished();
}

Ref<CloudFuture> ProdQuestionsViewController::requestPage(int page, const Finish& finish) {
    Json params = showsForum_ ? Json{{"forum_id", lastJumpForumId_}} : Json{{"products_id", prodJson_.kq_productId()}};
    // The first page is asked for without a number in a forum and when switching to a product.
    // Loading a product's list again outside a switch sends page 1, and from page 2 on the number
    // is sent in each case.
    const bool isProductRefresh = !showsForum_ && !isSwitching_;
    if (page > 1 || isProductRefresh) params.set("page", page);
    return httpGet(showsForum_ ? "/index.php?com=forum&t=getCurrentPostTopic&type=text"
                               : "/index.php?com=review&t=getProductTopic",
                   params, finish);
}

void ProdQuestionsViewController::didLoadFirstPage() {
    // Reading the flag also clears it, so only the first page after a switch rebuilds the header
    // and scrolls to the top.
    if (!std::exchange(isSwitching_, false)) return;
    // The selector was made for the former forum and the former header's height. The next tap on
    // the link creates a new one.
    if (forumSelector_) std::exchange(forumSelector_, nullptr)->removeFromSuperview();
    drawBigHeaderView();
    table_->setContentOffset({0, 0});
}

void ProdQuestionsViewController::drawBigHeaderView() {
    bigHeaderView_ = make<View>(QRectF(0, 0, table_->width(), 0));
    bigHeaderView_->setCss("#f3f3f3");
    const auto line = bigHeaderView_->addSubview(make<HtmlLabel>(QRectF(10, 5, table_->width() - 20, 0)));
    line->setIdentifier("QuestionHeader");
    line->setCss("14,#aaaaaa,lh1.5,line0");
    line->setLinkCss(14, blue, Qt::blue);
    line->setHtml(headerHtml());
    line->setUserInteraction(true);
    // The targets are the href words written by headerHtml(), not addresses, and must match them.
    line->onLink = {this, [this](Label&, const QString& target) {
                        if (target == "forumSelect") showHideForumSelector();
                        if (target == "backProduct") backToProduct();
                    }};
    // The height follows from the text: 21 for the line gives 31, with 5 above and 5 below. It
    // must be set before the table takes the view as its header.
    bigHeaderView_->setHeight(line->MDAutoHeight() + 10);
    bigHeaderView_->addLineDown();
    bigHeaderView_->rtlChilds();
    table_->setHeaderView(bigHeaderView_);
}

QString ProdQuestionsViewController::headerHtml() const {
    // The id is placed inside markup, so it is escaped first.
    const QString productId = Html::escape(prodJson_.kq_productId());
    const auto forumLink = [](const QString& name) { return format("<a href='forumSelect'>%@</a>", name); };
    if (showsForum_) {
        const QString back = prodJson_.isDict() ? format("%@ <a href='backProduct'>ID%@</a>  ", pin, productId) : "";
        return format("%@%@ %@", back, bulb, forumLink(ForumsHandler::forumTitle(lastJumpForumId_)));
    }
    const QString forum = forumLink(KQLanguage::get("FORUM.4"));
    // For right-to-left languages the id, forum link and bulb are written in the opposite order.
    return RTLHelper::isRTL() ? format("%@ :ID %@ %@", productId, forum, bulb)
                              : format("%@ %@ > ID%@", bulb, forum, productId);
}

void ProdQuestionsViewController::showHideForumSelector() {
    if (!forumSelector_) {
        // Needs the header, which is there because only its link leads here. The selector covers
        // the space below, so the link stays in reach to close it again.
        const QRectF belowHeader = containerView()->bounds().adjusted(0, bigHeaderView_->height(), 0, 0);
        forumSelector_ = containerView()->addSubview(make<ForumSelector>(belowHeader, lastJumpForumId_));
        forumSelector_->onChoose = {this, &ProdQuestionsViewController::jumpToForum};
    }
    forumSelector_->toggle();
}

void ProdQuestionsViewController::jumpToForum(const QString& forumId) {
    showsForum_ = true;
    lastJumpForumId_ = forumId;
    switchList();
}

// lastJumpForumId_ is kept, so the selector and a new post still start from the forum visited
// last.
void ProdQuestionsViewController::backToProduct() {
    showsForum_ = false;
    switchList();
}

void ProdQuestionsViewController::switchList() {
    // Set before loading, because requestPage() reads it for the parameters and didLoadFirstPage()
    // for the header.
    isSwitching_ = true;
    table_->loadFirstPage(PagedRows::Wait::Hud);
}

void ProdQuestionsViewController::onProdQuestionRefresh(const QString& productId) {
    // The notice carries a product's id, or an empty one that concerns the forum list. A notice
    // for another product leaves this table alone.
    if (table_ && productId == (showsForum_ ? QString() : prodJson_.kq_productId())) table_->refresh();
}

void ProdQuestionsViewController::doOptions() {
    // From a forum list the post is started without a product, even if the page was opened for
    // one.
    RouteHandler::loginThenGoToVC(make<PostTopicViewController>(lastJumpForumId_, showsForum_ ? Json() : prodJson_));
}

void ProdQuestionsViewController::doBackPrev() {
    // While the selector is open, going back closes it, and only the next time leaves the page.
    if (forumSelector_ && forumSelector_->isOpen()) return forumSelector_->toggle();
    KelbViewController::doBackPrev();
}
