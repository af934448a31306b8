#include "platform/queues/process.h"

#include <QCoreApplication>
#include <QImageReader>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

// The beginnings of what Qt says of this program's own choices: no OpenGL, and web pages from a plug-in. The newer web
// engine looks for a graphics card all the same.
constexpr const char* knownMessages[] = {
    "QXcbIntegration: Cannot create platform",
    "Qt WebEngine seems to be initialized from a plugin",
    "Attribute Qt::AA_ShareOpenGLContexts must be set",
    "QRhiGles2: Failed to create",
    "Failed to create Vulkan instance",
    "Failed to create platform Vulkan instance",
    "QVulkanInstance: Failed to initialize Vulkan",
    "This plugin does not support createPlatformVulkanInstance",
    "Unable to detect GPU vendor",
    "No suitable graphics backend found",
    ">>>> listing codecs",
};

}  // namespace

void printQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    for (const char* start : knownMessages)
        if (message.startsWith(QLatin1String(start))) return;
    std::fprintf(stderr, "%s\n", qUtf8Printable(qFormatLogMessage(type, context, message)));
}

void prepareProcess() {
    QCoreApplication::setApplicationName("kelbrin");
    qInstallMessageHandler(&printQtMessage);

#ifdef __GLIBC__
    // With a heap for each worker, each keeps the room of the most pictures it ever held: 20 MB after a long list.
    mallopt(M_ARENA_MAX, 2);
#endif

    // The default backend crashes at the first sound or film where GStreamer's plug-ins are missing.
    qputenv("QT_MEDIA_BACKEND", "ffmpeg");

    // In megabytes. Qt's own limit refuses photos from 34 megapixels up.
    QImageReader::setAllocationLimit(256);
    // For the layers of a JPEG that comes in several, which are all kept until the last has been read.
    qputenv("JPEGMEM", "80M");

    // With OpenGL the first web page rebuilds the window, and every later frame of ours takes five times as long.
    qputenv("QT_XCB_GL_INTEGRATION", "none");
}
