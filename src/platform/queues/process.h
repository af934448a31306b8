#pragma once

#include <QtGlobal>

// What must be set before the application object is made, in the app and in the tests alike.
void prepareProcess();

// Prints as Qt does, but for its remarks on what prepareProcess() chooses on purpose: Qt has no switch for them.
void printQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message);
