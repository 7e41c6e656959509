// Which modifier keys are held now, for interactors.
#pragma once

#include "Util/KeyboardUtil.h"

class WAxKeyboardUtil
{
public:
    static bool IsCTRLKeyDown() { return QVxKeyboardUtil::IsCTRLKeyDown(); }
    static bool IsSHIFTKeyDown() { return QVxKeyboardUtil::IsSHIFTKeyDown(); }
};
