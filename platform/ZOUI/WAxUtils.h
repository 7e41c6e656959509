// What the user has switched on in the inputs of commands.
#pragma once

#include <cstdint>

class WAxUtils
{
public:
    enum EUIOption : uint32_t
    {
        LinearRuler = 8, // beside the dragged arrow of a triad
        AngularRuler = 16,
    };

    static bool IsUIOptionSet(EUIOption option);
    static void SetUIOption(EUIOption option, bool on);
};
