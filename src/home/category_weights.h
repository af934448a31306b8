#pragma once

#include <QString>

// How much the customer cares for the categories visited last, as the shop wants it for its recommendations:
// "ID,WEIGHT|ID,WEIGHT". Empty for a customer without any.
QString categoryWeights();
