// What must be true of a shape that was changed. A Fault tells what is wrong, and names the sides as the model does.
#pragma once

#include "Change.h"

void ExpectKept(const ShapeChange& change, const Shape& came);
void ExpectAsDrawn(const Shape& drawn, const Shape& came);
