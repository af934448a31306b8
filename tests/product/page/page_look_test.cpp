// The page in several languages and on a pad: nothing is cut off, and nothing in the price row overlaps.

#include "platform/device/device.h"
#include "product/page/detail_price_row.h"
#include "tests/product/page/page_test.h"
#include "tests/support/sight.h"

namespace {

class PageLook : public PageTest {
protected:
    // The picture is taken first, so it is there to look at when one of the checks below fails.
    void look(const QString& name) {
        SCOPED_TRACE(qPrintable(name));
        app.keepPicture(name);
        for (const Sight::Item& item : Sight().items) {
            const Ref<Label> label = item.view.as<Label>();
            // Labels of several lines and those among the options are left out; the others have to
            // fit their one line.
            if (!label || label->lines() != 1 || label->isInside(app.find("ProdOptions"))) continue;
            EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
        }
        // Text that starts with ID10 has to be visible over its full width once it is in sight;
        // 0.01 allows for rounding.
        for (const Sight::Item& item : Sight().items)
            if (item.isInSight() && item.view->shownText().startsWith(u"ID10"))
                EXPECT_NEAR(item.visible.width(), item.frame.width(), 0.01);
        QList<QRectF> frames;
        // Each part is compared with those before it, so each pair is checked once. A part with
        // alpha 0 cannot be seen and may share its place.
        for (const Ref<View>& part : app.top()->view()->viewWithTag(DetailPriceRow::viewTag)->subviews()) {
            if (part->alpha() == 0) continue;
            for (const QRectF& other : frames) EXPECT_FALSE(other.intersects(part->frame()));
            frames.append(part->frame());
        }
    }

    void lookAtProducts(const QString& prefix) {
        // Without this setting the page shows no ShippingMethod to tap below.
        context().remoteConfig->remoteConfigIsShowShipMethod = true;
        for (const QString id : {"1001", "1003", "1008", "1015", "1025", "1017", "1044", "1047"}) {
            open(id);
            look(prefix + "-" + id + "-a");
            scrollTo(480);
            look(prefix + "-" + id + "-b");
            leave();
        }
        open("1002");
        app.tap("ShippingMethod");
        clock.advance(1);
        look(prefix + "-shipping");
        app.tap("SizeChartLink");
        scrollTo(list()->contentOffset().y() + 500);
        look(prefix + "-sizes");
        // The place is converted into the list's own coordinates, which scrollTo needs, and 150 is
        // taken off to show what stands above it.
        scrollTo(app.find("AskAQuestion")->convert(QPointF(), list()).y() - 150);
        look(prefix + "-related");
        for (int page = 0; page < 2; ++page) app.scrollToEnd(listName);
        app.keepPicture(prefix + "-end");
    }
};

TEST_F(PageLook, InEnglishForACustomer) {
    startAsCustomer();
    lookAtProducts("en");
}

TEST_F(PageLook, InGermanForAGuest) {
    app.start({.userDefaults = {{UserKey::language, "de-DE"}}});
    lookAtProducts("de");
}

TEST_F(PageLook, InArabic) {
    startAsCustomer({.userDefaults = {{UserKey::language, "ar-AR"}}});
    lookAtProducts("ar");
}

TEST_F(PageLook, OnAPad) {
    app.start({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    open("1001");
    look("pad");
}

}  // namespace
