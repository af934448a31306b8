/*
 * Hands out one visit, made on demand; looking and making share a lock, so racing threads get the
 * same one.
 */
#include "platform/core/visit.h"

#include "platform/core/per_app.h"
#include "platform/core/shared.h"

namespace {

PerApp<Shared<Ref<Visit>>> present;

}  // namespace

Ref<Visit> Visit::now() {
    return present->change([](Ref<Visit>& visit) { return visit ? visit : visit = make<Visit>(); });
}

void Visit::beginNext() {
    *present = nullptr;
}
