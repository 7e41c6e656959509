// The objects of one class in a list of references.
#pragma once

#include "tqu/Ref.h"

#include <vector>

// Without those that are gone.
template <class T, class References> std::vector<TQuRef<T>> TQuRefsOf(const References& references)
{
    std::vector<TQuRef<T>> found;
    for (const auto& each : references)
        if (const auto ref = TQuRefCast<T>(each))
            found.push_back(ref);
    return found;
}
