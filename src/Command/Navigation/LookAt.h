// The camera that looks straight at an object: at the front of a plane, or across an edge.
#pragma once

#include "Jo/Camera.h"
#include "KU/Selection.h"

#include <optional>

// As far from the object as the camera is. None when there is no such view: the object has no sides, or the camera
// looks along the edge. Where the user wants views to turn no farther than they must, a plane may be seen from behind,
// and any of its sides may be up.
std::optional<JOxWorldCamera> LookAt(const JOxWorldCamera& camera, const SmartPtr<ZOxSelection>& selection);
