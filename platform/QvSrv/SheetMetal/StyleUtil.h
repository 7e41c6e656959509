// What the styles of sheet-metal parts and of their markings have in common.
#pragma once

#include <string_view>

class QVxSheetMetalStyleUtil
{
public:
    // Whether drawings can have a layer of this name.
    static bool IsValidExportLayerName(std::wstring_view name);
};
