// How the transcript tells a place: by the points at which the origin and the ends of the first two axes come to lie.
#pragma once

#include "pkge232/Geometry3d.h"

#include <string>

class ZOxRequestArguments;

// The number follows the names of the arguments, where a line tells several places.
void ExchangePosition(ZOxRequestArguments& arguments, PkGeMatrix3d& position, const std::wstring& number = {});
