/*
 * Takes text, alignment, colour and place from its field at each layout, fading and rising as the
 * field gets a text.
 */
#include "toolkit/controls/floating_caption.h"

#include "toolkit/motion/animation.h"
#include "toolkit/text/text_input.h"

FloatingCaption::FloatingCaption() {
    setFont(Font(11));
    setAlpha(0);
}

void FloatingCaption::follow(const TextInput& input, QRectF place) {
    setText(input.placeholder());
    setAlignment(input.shownAlignment());
    setColor(input.isEditing() ? editingColor : idleColor);

    const double goal = input.text().isEmpty() ? 0 : 1;
    const auto move = [&] {
        setAlpha(goal);
        setFrame(place.translated(0, (1 - goal) * room / 2));
    };
    // The alpha tells what was shown last, so only a change during editing is animated; a text set
    // from code shows its caption at once.
    if (goal != alpha() && input.isEditing())
        animate(Timing{.seconds = 0.2, .curve = Curve::EaseOut}, move);
    else
        move();
}
