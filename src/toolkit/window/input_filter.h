#pragma once

class QWidget;

// Leads mouse, fingers and wheel of the native window to Touches. Only what hits a hosted widget goes on to Qt, and
// keys only to one that a tap could reach; otherwise an answer to a question would reach the payment page under it.
void installInputFilter(QWidget& native);
