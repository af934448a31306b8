#pragma once

// Notes in the journal (service "pending") that something was called which is not built yet.
void notePending(const char* what);

#define PENDING(what) notePending(what)
