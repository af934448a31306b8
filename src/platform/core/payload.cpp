#include "platform/core/payload.h"

#include "platform/core/record.h"

Json Payload::json() const {
    const Ref<Record> record = object<Record>();
    return record ? record->json : json_;
}
