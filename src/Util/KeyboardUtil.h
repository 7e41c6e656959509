// Which modifier keys are held now.
#pragma once

#include "JAxShared/Util.h"
#include "Windows/Input.h"

class QVxKeyboardUtil
{
public:
    static bool IsCTRLKeyDown() { return JAxSharedUtil::IsKeyPressed(VK_CONTROL); }
    static bool IsSHIFTKeyDown() { return JAxSharedUtil::IsKeyPressed(VK_SHIFT); }
};
