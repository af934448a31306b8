#pragma once

#include "toolkit/pictures/image_view.h"

// Adds the picture that a reply names: by a web address, or by the bare name of one of the app's own.
Ref<ImageView> addReplyPicture(View& parent, QRectF frame, const QString& addressOrName,
                               ContentMode mode = ContentMode::Stretch);
