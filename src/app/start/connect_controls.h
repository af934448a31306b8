#pragma once

// Gives the controls the app's texts, and the kits their stand-in screens. It holds for one run of the app.
void connectControls();
