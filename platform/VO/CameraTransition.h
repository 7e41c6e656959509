// The way of a picture from one camera to another.
#pragma once

#include "Jo/Camera.h"

// At a part of the way between 0 and 1: turns by the shortest way, while target and field change evenly.
JOxWorldCamera CameraBetween(const JOxWorldCamera& start, const JOxWorldCamera& end, double part);
