/*
 * Builds a sheet with three ways to contribute about a product, and an entry to cancel. A form is
 * created only when its entry is tapped, and is then handed to the login step.
 */
#include "reviews/write/review_writing.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "community/compose/post_image_view_controller.h"
#include "community/compose/post_video_view_controller.h"
#include "platform/device/device.h"
#include "reviews/write/write_review_view_controller.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/action_sheet.h"

void ReviewWriting::showChoices(ViewController& screen, const QString& productId, const Json& prodJson,
                                const QString& orderId) {
    const auto sheet = make<ActionSheet>(TextUtil::killHtmlTags(KQLanguage::get("TIPS.BUYED")));
    // The actions run after this method has returned, so they capture copies of the ids and the
    // product: references to the parameters could be dead by then.
    sheet->addAction(KQLanguage::get("WRITE.A.REVIEW"),
                     [=] { RouteHandler::loginThenGoToVC(make<WriteReviewViewController>(productId, orderId)); });
    sheet->addAction(KQLanguage::get("POST.U.IMAGES"), [=] {
        RouteHandler::loginThenGoToVC(make<PostImageViewController>(QString(), prodJson, orderId));
    });
    sheet->addAction(KQLanguage::get("POST.U.VIDEOS"),
                     [=] { RouteHandler::loginThenGoToVC(make<PostVideoViewController>(prodJson, orderId)); });
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(Device::current().isPad() ? screen.view() : nullptr);
}
