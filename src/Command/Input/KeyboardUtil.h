// Which modifier keys are held now, for interactors.
#pragma once

#include "Util/KeyboardUtil.h"

class WAxKeyboardUtil // for other modules
{
public:
    static bool IsCTRLKeyDown() { return QVxKeyboardUtil::IsCTRLKeyDown(); }
    static bool IsSHIFTKeyDown() { return QVxKeyboardUtil::IsSHIFTKeyDown(); }
};
