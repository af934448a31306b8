/*
 * Names its constructor to PENDING whenever a player is made.
 */
#include "ui/controls/video_player.h"

#include "platform/core/pending.h"

VideoPlayer::VideoPlayer(const QString& videoId) {
    PENDING("VideoPlayer::VideoPlayer");
}
