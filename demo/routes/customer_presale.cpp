#include "demo/records/details.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

DemoReply alertMe(DemoCall& request) {
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("pid"));
    if (!product) return noSuchProduct();
    if (!product->isPresale) return refusal("This product is on sale already.");
    if (!request.param("email").contains('@')) return refusal("Please enter your e-mail address.");
    const Json thanks{{"en", "We will write to you when it goes on sale."},
                      {"de", "Wir schreiben Ihnen zum Verkaufsstart."},
                      {"ja", "発売時にメールでお知らせします。"},
                      {"ar", "سنراسلك عند طرحه للبيع."}};
    return success(inLanguage(thanks, request));
}

const ComRoutes routes("customer", {{"AddPre", alertMe}});

}  // namespace
