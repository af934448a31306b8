#include <gmock/gmock.h>
#include <sanitizer/common_interface_defs.h>

#include <QApplication>
#include <QTemporaryDir>

#include "platform/core/per_app.h"
#include "platform/queues/process.h"
#include "platform/store/folders.h"
#include "platform/store/secret_store.h"

// The web engine frees some objects with another size than it made them with, and keeps others to the end.
// Memory that was given back to the system is dear to touch again.
extern "C" const char* __asan_default_options() {
    return "new_delete_type_mismatch=0:detect_leaks=1:handle_abort=1:allocator_release_to_os_interval_ms=-1";
}

extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}

extern "C" const char* __lsan_default_suppressions() {
    return "leak:libQt6WebEngineCore\n"
           "leak:libavutil\n"
           "leak:libfontconfig\n"
           // The web engine makes one to learn the graphics card's vendor.
           "leak:newFallbackSurface\n"
           // libproxy forgets what it has made of an address, and only GLib is seen to ask for that memory. The program
           // itself has none from GLib.
           "leak:libglib\n";
}

extern "C" const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}

// The last line after a crash, an abort or a call on an absent object. The tests after this one have not run.
static void nameRunningTest() {
    if (const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info())
        fprintf(stderr, "\n%s.%s ended the program.\n", test->test_suite_name(), test->name());
}

int main(int argc, char** argv) {
    // A forked copy of a process with threads can hang: death tests start the program anew.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    testing::InitGoogleMock(&argc, argv);
    __sanitizer_set_death_callback(&nameRunningTest);
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // Where there is a desktop, the web engine would look for its graphics card, whose drivers leak.
    for (const char* desktop : {"DISPLAY", "WAYLAND_DISPLAY"}) qunsetenv(desktop);
    prepareProcess();
    const QApplication application(argc, argv);

    // A test without a fixture must not reach the developer's own files and secrets either.
    const QTemporaryDir root;
    Folders::setRoot(root.path());
    SecretStore::setCurrent(std::make_shared<MemorySecretStore>());

    const int result = RUN_ALL_TESTS();
    closeApp();
    // A leak is found when GoogleTest has gone.
    __sanitizer_set_death_callback(nullptr);
    return result;
}
