/*
 * Draws everything from one generator behind a lock, so a seed fixes all that follows as long as
 * the draws come in the same order.
 */
#include "platform/core/random.h"

#include <QRandomGenerator>

#include "platform/core/shared.h"
#include "platform/queues/internals.h"

namespace {

struct Chance {
    // Unpredictable until setSeed() replaces it.
    Shared<QRandomGenerator> generator = QRandomGenerator::securelySeeded();
};

}  // namespace

int Random::below(int limit) {
    if (limit <= 0) return 0;
    return detail::lasting<Chance>().generator.change([limit](QRandomGenerator& next) { return next.bounded(limit); });
}

QString Random::text(int length) {
    // These are 62 characters, so each one costs a draw of below(62).
    const QLatin1String alphabet("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789");
    QString text;
    while (text.size() < length) text += alphabet[below(int(alphabet.size()))];
    return text;
}

void Random::setSeed(unsigned seed) {
    detail::lasting<Chance>().generator = QRandomGenerator(seed);
}
