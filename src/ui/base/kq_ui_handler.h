#pragma once

#include <QColor>

#include "platform/core/ref.h"

class CollectionView;
class Json;
class ProgressOverlay;
class Record;
class ScrollView;
class View;
class ViewController;
struct TextStyle;

// Small services that list screens share.
class KQUIHandler {
public:
    // Each call adds a picture and a text; each removal takes one pair.
    static void drawNoDatas(const Ref<View>& view);
    static void removeNoDatas(const Ref<View>& view);

    // The shop's ring in place of the usual spinner. The list must have its control already.
    static void customInfiniteScrollingView(const Ref<ScrollView>& list);
    static void customInfiniteScrollingView(const Ref<ScrollView>& list, QColor color);
    static void customPullScrollingView(const Ref<ScrollView>& list, QColor color);

    // Without a view: over the whole of the screen that she looks at, and it goes when she leaves that one. The caller
    // hides it.
    static Ref<ProgressOverlay> showHUD(const Ref<View>& view = nullptr);
    // Over that screen, or else the one on top; its bar stays free.
    static Ref<ProgressOverlay> showHUDFullScreen(const Ref<ViewController>& screen = nullptr);

    // What shows above the content when the list is pulled down.
    static void addBackgroundToCollectionView(const Ref<CollectionView>& list);
    static void addBlackBackgroundToCollectionView(const Ref<CollectionView>& list);

    // Height by width of a product's picture; 1 when its size is missing or cannot be true.
    static float pictureSlimness(const Json& product);
    // Writes "width" and "height" of the product's picture on a card into the item.
    static void assertHeightWidthItem(Record& item);
    // Product pictures fade in for that long.
    static void setAniProdShowNextTime(double seconds);
    static bool isKeyboardShowing();
};

class KQUI {
public:
    static TextStyle linkAttributes(int fontSize, QColor color);
};
