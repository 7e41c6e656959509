// How developer tools name what is in a scene.
#pragma once

#include "pkge232/Geometry3d.h"
#include "tqu/IDed.h"

class VOxSceneNodeUtil
{
public:
    static const std::wstring& GetPointerClassName(const TQuIDed& object) { return object.GetMeta()->GetName(); }
    // A number that the object keeps, given out when it is first asked for. So it is the same in every run.
    static uint32_t GetAddress(const TQuIDed& object);
    static bool IsAt(const TQuIDed& object, uint64_t address); // not when nobody has asked for its number yet
    static void AddToDump(const PkGeMatrix3d& place, std::vector<std::pair<std::wstring, std::wstring>>& values);
};
