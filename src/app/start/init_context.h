#pragma once

// The first step of the start-up: makes the context and restores the language, the brands and the customer.
void initContext();
