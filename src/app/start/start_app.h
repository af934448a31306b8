#pragma once

struct LaunchOptions;

// Starts one run of the app, for main() and for tests alike. closeApp() ends it.
void startApp(const LaunchOptions& options);
