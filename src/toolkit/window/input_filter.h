#pragma once

class QWidget;

// Leads mouse, fingers and wheel of the native window to Touches. Only what hits a hosted widget goes on to Qt;
// otherwise a tap on an overlay would reach the payment page under it.
void installInputFilter(QWidget& native);
