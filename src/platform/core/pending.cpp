/*
 * Writes the call into the journal under the service "pending", and nothing more.
 */
#include "platform/core/pending.h"

#include "platform/core/journal.h"

void notePending(const char* what) {
    Journal::note("pending", what);
}
