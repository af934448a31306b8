#pragma once

// Reports the time that each reader of strangers' texts takes for 100 KB of what suits it worst, and their memory.
void measureHostileTexts();
