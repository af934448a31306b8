#pragma once

// Makes the table of the saved list styles.
class SqlHandler {
public:
    // At every start; does its work until it has succeeded once. Main thread.
    static void onAppStartCheck();
};
