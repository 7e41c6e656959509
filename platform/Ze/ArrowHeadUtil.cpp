/*
 * Finds names and pictures of arrowheads in the resources, and tells which types have a height.
 */
#include "Ze/ArrowHeadUtil.h"

#include "JAx/Message.h"
#include "Windows/System/Resource.h"
#include "Ze/Resources.h"

UINT ZExArrowHeadUtil::GetArrowId(ArrowType type)
{
    // The ids follow the order of ArrowType: Slash, which is 4, has IDS_ZE_ARROW_FILLED + 4. Count
    // and beyond give 0.
    return type < Count ? IDS_ZE_ARROW_FILLED + UINT(type) : 0;
}

UINT ZExArrowHeadUtil::GetBitmap(ArrowType type)
{
    return type < Count ? IDB_ZE_ARROW_FILLED + UINT(type) : 0;
}

bool ZExArrowHeadUtil::HasHeight(ArrowType type)
{
    constexpr ArrowType kWithout[] = {RightAngle,  Slash,        Dot,    SmallDot, Circle,
                                      SmallCircle, FilledSquare, Square, None};
    return type < Count && !std::ranges::count(kWithout, type);
}

std::wstring ZExResourceUtil::LoadStringW(UINT id, HMODULE module)
{
    return std::wstring(FindResourceString(module ? module : GetPlatformResources(), id));
}
