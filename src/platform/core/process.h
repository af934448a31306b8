#pragma once

// What must be set before the application object is made, in the app and in the tests alike.
void prepareProcess();
