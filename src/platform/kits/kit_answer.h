/*
 * Carries how a call ended; the three factories keep the fields in step, with a value for a done
 * call and an error text for a failed one.
 */
#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// How a call to an outside service ended.
struct KitAnswer {
    enum class Kind { Done, Cancelled, Failed };

    static KitAnswer done(const Json& value = true) { return {Kind::Done, value, {}}; }
    static KitAnswer cancelled() { return {Kind::Cancelled, {}, {}}; }
    static KitAnswer failed(const QString& error) { return {Kind::Failed, {}, error}; }

    bool isDone() const { return kind == Kind::Done; }
    bool isCancelled() const { return kind == Kind::Cancelled; }
    bool isFailed() const { return kind == Kind::Failed; }

    // An answer that nobody filled in counts as failed, not as a success.
    Kind kind = Kind::Failed;
    Json value;
    QString error;
};

using KitCompletion = Callback<void(const KitAnswer&)>;
