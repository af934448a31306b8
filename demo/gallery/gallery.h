#pragma once

#include "toolkit/screens/view_controller.h"

class ScrollView;

// The page of one control. Its entry adds examples from top to bottom.
class GalleryPage : public ViewController {
public:
    using Fill = void (*)(GalleryPage& page);

    GalleryPage(const QString& title, Fill fill);

    // Between the page's margins, as high as it is.
    template <class T>
    Ref<T> add(Ref<T> view) {
        place(view);
        return view;
    }
    // In its own size, at the end of a row with a caption.
    template <class T>
    Ref<T> addRow(const QString& caption, Ref<T> control) {
        placeInRow(caption, control);
        return control;
    }
    // Over the whole page.
    template <class T>
    Ref<T> addFilling(Ref<T> whole) {
        placeFilling(whole);
        return whole;
    }
    // A button that brings something up. The test of the gallery taps each one and draws what follows.
    void addOpener(const QString& title, Callback<> action);
    QList<Ref<View>> openers() const { return openers_; }
    // For a delegate, which nothing else holds.
    template <class T>
    Ref<T> keep(Ref<T> object) {
        kept_.append(object);
        return object;
    }

    void viewDidLoad() override;

private:
    void place(const Ref<View>& view);
    void placeInRow(const QString& caption, const Ref<View>& control);
    void placeFilling(const Ref<View>& whole);

    Fill fill_;
    Ref<ScrollView> column_;
    QList<Ref<View>> openers_;
    QList<Ref<Counted>> kept_;
};

// Registers itself: `const GalleryEntry alert("Alert", [](GalleryPage& page) { … });`
class GalleryEntry {
public:
    GalleryEntry(const char* name, GalleryPage::Fill fill);

    // By name.
    static QList<const GalleryEntry*> all();

    const char* const name;
    const GalleryPage::Fill fill;
};

// Every control, in English or in Arabic.
class Gallery {
public:
    // Puts the list of entries into the app's window, in place of what was there.
    static void open(Direction direction = Direction::LeftToRight);

    // For the entries: the text for the direction in which the gallery runs, a long one, a picture, and a toast.
    static QString say(const QString& english, const QString& arabic);
    static QString longText();
    static Image picture(int number, QSizeF size = {120, 120});
    static void tell(const QString& text);
};
