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
    // What a developer types, in hexadecimal digits. It is only ever compared with the numbers that were given out.
    static bool IsAddressOf(const TQuIDed& object, const std::wstring& text);
    static void AddToDump(const PkGeMatrix3d& place, std::vector<std::pair<std::wstring, std::wstring>>& values);
};
