#pragma once

#include "platform/core/callback.h"

// Turns recorded speech into text. The desktop has no recogniser: a script supplies one ("speech.recognizer") and
// its results ("speech.recognize": a text, or a list of texts whose last is the final one). In the demo a stand-in
// offers a few texts.
class Speech : public Counted {
public:
    struct Result {
        QString text;
        bool isFinal = false;
        QString error;
    };

    static Ref<Speech> recognizer(const QString& locale);

    // Asks for the permission first. Tells interim texts, then the final one; or an error.
    void recognize(const QString& file, const Callback<void(const Result&)>& onResult);
};
