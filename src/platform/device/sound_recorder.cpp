/*
 * Gathers 16-bit samples in memory and writes them behind a WAV header when the recording stops.
 * Samples come from `feed` or from the desktop's microphone, and both ways lead to `hear`, which
 * also measures the peak. `stop` ends both sources before it takes the samples, and leaves the
 * recorder ready for another start.
 */
#include "platform/device/sound_recorder.h"

#include <QAudioSource>
#include <QDataStream>
#include <QFile>
#include <QMediaDevices>
#include <QtEndian>

#include "platform/core/listeners.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/kits/stand_in.h"
#include "platform/queues/clock.h"
#include "platform/store/whole_file.h"

namespace {

constexpr int sampleRate = 16000;
constexpr int sampleSize = sizeof(qint16);
constexpr double loudest = 32768;
constexpr double silence = -160;

PerApp<Listeners<const QByteArray&>> fedRecorders;

QByteArray waveHeader(quint32 dataSize) {
    // 36 bytes follow the size field before the samples: 4 for "WAVE", 8 for the name and size of
    // the format, 16 for the format, 8 for the name and size of the data. One second has 32,000
    // bytes of samples, so 32,036 is written.
    constexpr quint32 restOfHeader = 36, formatSize = 16;
    constexpr quint16 uncompressed = 1, channels = 1;
    QByteArray header;
    QDataStream out(&header, QIODevice::WriteOnly);
    out.setByteOrder(QDataStream::LittleEndian);
    out.writeRawData("RIFF", 4);
    out << restOfHeader + dataSize;
    out.writeRawData("WAVEfmt ", 8);
    // The stream writes as many bytes as each type has, so the casts set the layout.
    out << formatSize << uncompressed << channels << quint32(sampleRate) << quint32(sampleRate * sampleSize)
        << quint16(sampleSize) << quint16(8 * sampleSize);
    out.writeRawData("data", 4);
    out << dataSize;
    return header;
}

}  // namespace

SoundRecorder::SoundRecorder(const QString& file) : file_(file) {}

SoundRecorder::~SoundRecorder() = default;

bool SoundRecorder::start() {
    if (startTime_) return true;
    const Device& device = Device::current();
    // With a fed microphone the real one is not opened, so the two never mix.
    const bool hears = device.hasFedMicrophone || (device.reachesDesktop && openMicrophone());
    if (!hears && !StandIn::isWanted("speech.recognize")) return false;
    fedRecorders->add(this, &SoundRecorder::hear);
    startTime_ = Clock::monotonic();
    return true;
}

bool SoundRecorder::stop() {
    if (!startTime_) return false;
    startTime_.reset();
    microphone_.reset();
    fedRecorders->remove(this);
    peak_ = 0;

    const QByteArray samples = std::exchange(samples_, {});
    return WholeFile::write(file_, waveHeader(samples.size()) + samples);
}

void SoundRecorder::deleteFile() {
    QFile::remove(file_);
}

double SoundRecorder::time() const {
    return startTime_ ? Clock::monotonic() - *startTime_ : 0;
}

double SoundRecorder::peakPower() const {
    // A peak of 16384 is half the loudest and gives about -6. Zero is kept out because its
    // logarithm is minus infinity.
    return peak_ > 0 ? 20 * std::log10(peak_ / loudest) : silence;
}

void SoundRecorder::feed(const QList<qint16>& samples) {
    (*fedRecorders)(QByteArray(reinterpret_cast<const char*>(samples.constData()), samples.size() * sampleSize));
}

bool SoundRecorder::openMicrophone() {
    const QAudioDevice input = QMediaDevices::defaultAudioInput();
    if (input.isNull()) return false;

    QAudioFormat format;
    format.setSampleRate(sampleRate);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    microphone_ = std::make_unique<QAudioSource>(input, format);
    QIODevice* stream = microphone_->start();
    if (!stream) return false;
    QObject::connect(stream, &QIODevice::readyRead, microphone_.get(), [this, stream] { hear(stream->readAll()); });
    return true;
}

void SoundRecorder::hear(const QByteArray& samples) {
    samples_ += samples;
    // Starts over with each batch, so that the peak falls again when it gets quieter.
    peak_ = 0;
    // Takes whole samples only: of 5 bytes it measures two samples and leaves the last byte out.
    // The widening to int lets -32768 become 32768, which 16 bits cannot hold.
    for (qsizetype i = 0; i + sampleSize <= samples.size(); i += sampleSize)
        peak_ = std::max(peak_, std::abs(int(qFromUnaligned<qint16>(samples.constData() + i))));
}
