#pragma once

#include "toolkit/view/view.h"

class Font;
class Json;
class TextField;
struct PlaceOrderRecord;

// What the places that show or take a coupon have in common. Nothing is mirrored in its parent yet.
class CouponLook {
public:
    static constexpr double ticketRowHeight = 140;

    // A coupon of the customer's list, with its code, across a row of that height.
    // That much room stays free at the end of the code.
    static Ref<View> addTicket(View& row, const Json& coupon, double tagRoom = 0);

    // A card with a framed box, grey once it is spent. Whoever fills it mirrors the card's children.
    struct Ticket {
        // Name, minimum order and description.
        void describe(const Json& coupon) const;
        Ref<Label> addExpiry(const Json& coupon) const;

        void addHeading(double y, double height, const QString& font, const QString& text) const;
        void addSmallPrint(const QString& text) const;
        Ref<Label> addFootnote(QRectF frame, const QString& text) const;

        Ref<View> card, box;
        bool isSpent = false;
    };
    static Ticket addBlankTicket(View& row, bool isSpent);

    // For a code or a number of points.
    static Ref<TextField> addField(View& parent, QRectF frame, const Font& font, QColor color, const QString& hint);
    // The framed "USE" beside such a field.
    static Ref<Label> addUseButton(View& parent, QRectF frame);
    // What an order uses or could use.
    static QString usedCouponHtml(const PlaceOrderRecord& order);
    static QString usedPointsHtml(const PlaceOrderRecord& order);
    static QString usableHtml(const PlaceOrderRecord& order);
    static QString getUsingCouponDescription(const PlaceOrderRecord& order);

    static QString withoutLineBreaks(QString text) { return text.remove(u'\r').remove(u'\n'); }
};
