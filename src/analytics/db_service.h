#pragma once

// Looks after the tables of the local database. The shipped file has them all, so the start-up does not call it.
class DBService {
public:
    // Makes each group of tables once in an installation; on later runs drops stored products older than 93 days.
    static void onAppStartCheck();
};
