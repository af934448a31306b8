/*
 * Reads the data from the Record when the payload holds one, otherwise the Json it was given.
 */
#include "platform/core/payload.h"

#include "platform/json/record.h"

Json Payload::json() const {
    const Ref<Record> record = object<Record>();
    return record ? record->json : json_;
}
