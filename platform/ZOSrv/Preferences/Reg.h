// Values that were typed lately, kept in the registry, beside the plain values of preferences.
#pragma once

#include "JAx/PrefReg.h"

#include <string>
#include <string_view>
#include <vector>

class ZOxReg : public JAxPref_Reg
{
public:
    // Puts the value first in the list of that key and name; the oldest ones are forgotten.
    static void SetMRU(std::wstring_view key, std::wstring_view name, std::wstring_view value);
    static std::vector<std::wstring> GetMRUs(std::wstring_view key, std::wstring_view name); // newest first
};
