/*
 * The marker colours have components below 0, so they equal neither a real colour nor each other.
 */
#include "JOData/Color.h"

const JOxColor JOxColor::notAColor{-1, -1, -1, -1};
const JOxColor JOxColor::notAColor2{-2, -2, -2, -1};
const JOxColor JOxColor::specialColor2{-3, -3, -3, -1};
