#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"

// What the campaign link that opened the app asks for.
struct ADParams : Counted {
    // Ids of the products that the home screen is to recommend.
    Shared<QString> customRecPids;
    // Ids of the categories that it has ranked first.
    Shared<QString> customRecCates;
};
