#pragma once

// Looks after the local database. Both take their time: not on the main thread.
class DBService {
public:
    // Makes each group of tables once in an installation; later runs clean up. The shipped file has them all, so the
    // start-up only cleans up.
    static void onAppStartCheck();
    // Drops the recommendations that were stored more than 93 days ago, and gives their space back. What she has looked
    // at stays until she clears it.
    static void cleanUp();
};
