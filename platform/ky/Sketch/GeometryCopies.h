// What geometry of a sketch is told when it draws its copy: where that belongs, and which copies are there already.
#pragma once

#include "tqu/Ref.h"

#include <map>
#include <vector>

namespace kyx {

template <class Sketch, class Geometry, class Vector> struct GeometryCopies
{
    Sketch* target = nullptr;                              // in which they are drawn; not owned
    Vector way{};                                          // from the originals
    std::map<TQuRef<Geometry>, TQuRef<Geometry>> copies{}; // by originals

    template <class Kind> TQuRef<Kind> Of(const TQuRef<Kind>& original) const // empty when it wasn't copied
    {
        const auto found = copies.find(original);
        return found == copies.end() ? nullptr : TQuRefCast<Kind>(found->second);
    }
    template <class Kind> std::vector<TQuRef<Kind>> Of(const std::vector<TQuRef<Kind>>& originals) const
    {
        std::vector<TQuRef<Kind>> found;
        for (const TQuRef<Kind>& original : originals)
            found.push_back(Of(original));
        return found;
    }
};

} // namespace kyx
