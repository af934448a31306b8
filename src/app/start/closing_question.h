#pragma once

class QWidget;

// Closing the window asks about what she is writing, and about a payment in a web page, as any other way past them
// does.
struct ClosingQuestion {
    static void watch(QWidget& window);
};
