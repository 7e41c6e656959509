// The font that the user has chosen for the rows of tree lists; without such a choice that of their window.
#pragma once

#include "VeqNative/TreeListNodes.h"

VEQxFont GetApplicationFontNameAndSize();
