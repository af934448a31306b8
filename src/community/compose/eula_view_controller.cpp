#include "community/compose/eula_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/widgets/ui_util.h"

SCREEN(EULAViewController);

EULAViewController::EULAViewController()
    : WebScreen(QString(IContext::getCtx()->envs->hostServer) + "/index.php?com=setting&t=showEULA") {}

void EULAViewController::viewDidLoad() {
    WebScreen::viewDidLoad();
    setNaviTitle("EULA");
    addWebView(frameBelowBar().adjusted(0, 0, 0, -40));
    loadURL(link());

    const auto bar = view()->addSubview(make<View>(QRectF(0, webView()->bottom(), webView()->width(), 40)));
    UIUtil::addLine(bar, 0);
    const int half = int(bar->width()) / 2;
    for (const auto& [x, answer] : {std::pair{0, "Disagree"}, {half, "Agree"}})
        bar->addLabel(QRectF(x, 0, half, 40), "18,#000000,center", answer)
            ->onTap(this, &EULAViewController::doBackPrev);
}

bool EULAViewController::mayLoad(const QUrl& url, WebNavigation) {
    if (url.scheme() != u"cancel") return true;
    close();
    return false;
}
