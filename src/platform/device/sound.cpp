/*
 * Notes each request in the kit, then plays the bytes through Qt if there is a speaker. Both
 * public ways to play end in `play`, which holds a single `playback`.
 */
#include "platform/device/sound.h"

#include <QAudioDevice>
#include <QAudioOutput>
#include <QBuffer>
#include <QMediaDevices>
#include <QMediaPlayer>

#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/kits/kit.h"
#include "platform/store/resources.h"

namespace {

// The player uses the buffer and the output, so it is declared last and ends first.
struct Playback {
    explicit Playback(const QByteArray& data) {
        buffer.setData(data);
        buffer.open(QIODevice::ReadOnly);
        player.setAudioOutput(&output);
        player.setSourceDevice(&buffer);
        player.play();
    }

    QBuffer buffer;
    QAudioOutput output;
    QMediaPlayer player;
};

PerApp<std::optional<Playback>> playback;

void play(const QByteArray& data) {
    // `emplace` destroys the old playback before it builds the new one, which ends the last sound.
    // Empty data leaves that sound playing.
    if (!data.isEmpty() && Sound::hasSpeaker()) playback->emplace(data);
}

}  // namespace

bool Sound::hasSpeaker() {
    return Device::current().reachesDesktop && !QMediaDevices::defaultAudioOutput().isNull();
}

void Sound::playResource(const QString& name, const QString& type) {
    Kit::note("sound.playResource", {{"name", name}, {"type", type}});
    play(Resources::data(name, type));
}

void Sound::playData(const QByteArray& data) {
    Kit::note("sound.playData", {{"size", data.size()}});
    play(data);
}
