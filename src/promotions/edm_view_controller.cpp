#include "promotions/edm_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "routing/web/html_util.h"
#include "routing/web/web_pages.h"
#include "toolkit/screens/screen_registry.h"

SCREEN(EDMViewController);

EDMViewController::EDMViewController()
    : WebViewController(IContext::getCtx()->envs->hostServer.get() + "/index.php?com=index&t=whatshot",
                        KQLanguage::get("WHAT.HOT")) {}

void EDMViewController::loadPage() {
    loadPrepared([](const QString& html) { return HtmlUtil::killTag(html, "@div>headlink_layout"); });
    WebPages::reportVisit(url(), url());
}
