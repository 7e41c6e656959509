// What is said of the interfaces of components: by them a component knows how it wants to be assembled.
#pragma once

#include <cstdint>

struct KYxInterfaceUtil
{
    enum EConstraintType : uint32_t // how an interface holds the component; other modules have more of them
    {
        Mate = 1,
        Angle = 3,
        Composite = 8, // by several interfaces at once
        Any = 10,      // what a filter admits
    };
};
