/*
 * Reads `--open` and `--push` from the command line, skips other arguments, and stops at the first
 * bad value with a message in `error`.
 */
#include "platform/device/application_delegate.h"
#include "platform/store/whole_file.h"

std::optional<LaunchOptions> LaunchOptions::fromArguments(const QStringList& arguments, QString& error) {
    LaunchOptions options;
    for (qsizetype i = 0; i < arguments.size(); ++i) {
        const QString option = arguments[i].section(u'=', 0, 0);
        if (option != "--open" && option != "--push") continue;

        // "--open=a=b" gives "a=b". "--open x" takes the next argument and moves `i` past it; at
        // the end of the list `value()` gives an empty text, refused below.
        const QString value = arguments[i] == option ? arguments.value(++i) : arguments[i].section(u'=', 1);
        if (value.isEmpty() || value.startsWith("--")) {
            error = option + (option == "--open" ? " needs an address." : " needs a file.");
            return {};
        }
        if (option == "--open") {
            options.address = value;
            continue;
        }
        options.push = Json::parse(WholeFile::read(value));
        if (!options.push.isDict()) {
            error = value + " cannot be read as a push: it must hold one JSON dictionary.";
            return {};
        }
    }
    return options;
}
