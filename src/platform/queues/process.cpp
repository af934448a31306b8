#include "platform/queues/process.h"

#include <QCoreApplication>
#include <QImageReader>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace {

// The program draws without a graphics card, loads the web engine late, and reaches a Wayland desktop by way of X where
// Qt's plug-in for it is missing. Qt remarks on these as if something were broken, and without a display it asks for a
// library that is there. Whole categories stay on, since any other remark tells why a page stays white, say: these are
// known by their beginnings.
constexpr const char* remarks[] = {
    "Could not find the Qt platform plugin \"wayland\"",
    "From 6.5.0, xcb-cursor0 or libxcb-cursor0 is needed",
    "QXcbIntegration: Cannot create platform",
    "Qt WebEngine seems to be initialized from a plugin",
    "Attribute Qt::AA_ShareOpenGLContexts must be set",
    "QRhiGles2: Failed to create",
    "Failed to create RHI for backend",
    "Failed to create Vulkan instance",
    "Failed to create platform Vulkan instance",
    "QVulkanInstance: Failed to initialize Vulkan",
    "This plugin does not support createPlatformVulkanInstance",
    "GBM is not supported with the current configuration",
    "GPUInfo not initialized",
    "Unable to detect GPU vendor",
    "No suitable graphics backend found",
    ">>>> listing codecs",
};

}  // namespace

void printQtMessage(QtMsgType type, const QMessageLogContext& context, const QString& message) {
    for (const char* start : remarks)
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
