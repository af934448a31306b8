#include "ui/view/desktop.h"

#include <QApplication>

namespace {

// Qt aborts when it cannot reach a display, and advises to reinstall the program.
void explainMissingDisplay(QtMsgType type, const QMessageLogContext&, const QString& message) {
    if (type == QtWarningMsg) std::fprintf(stderr, "%s\n", qPrintable(message));
    if (type != QtFatalMsg) return;
    std::fputs(
        "There is no display to open the window on. Start this from a desktop (DISPLAY names it), or draw the "
        "first screen into a file with --picture FILE.\n",
        stderr);
    std::_Exit(1);
}

bool needsDisplay(const QByteArrayList& arguments) {
    return std::ranges::none_of(arguments, [](const QByteArray& argument) {
        return argument.startsWith("--picture") || argument.startsWith("--help") || argument == "-h";
    });
}

}  // namespace

std::unique_ptr<QCoreApplication> Desktop::makeApplication(int& argc, char** argv) {
    if (!needsDisplay({argv + 1, argv + argc})) qputenv("QT_QPA_PLATFORM", "offscreen");
    const QtMessageHandler usual = qInstallMessageHandler(explainMissingDisplay);
    auto application = std::make_unique<QApplication>(argc, argv);
    qInstallMessageHandler(usual);
    return application;
}
