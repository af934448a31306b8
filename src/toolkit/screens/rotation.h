#pragma once

// The customer turns the device. Answers no when the root screen does not turn along.
bool turnDevice(bool toLandscape);
