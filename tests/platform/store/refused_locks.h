#pragma once

#include <fcntl.h>
#include <sqlite3.h>

#include <cerrno>

// While this lives, the drive gives SQLite no locks, like one on a network without a lock service.
class RefusedLocks {
public:
    RefusedLocks() { set(reinterpret_cast<sqlite3_syscall_ptr>(&refuse)); }
    ~RefusedLocks() { set(nullptr); }

private:
    static void set(sqlite3_syscall_ptr call) {
        sqlite3_vfs* system = sqlite3_vfs_find("unix");
        system->xSetSystemCall(system, "fcntl", call);
    }

    static int refuse(int, int command, ...) {
        if (command == F_GETFD || command == F_SETFD) return 0;
        errno = ENOLCK;
        return -1;
    }
};
