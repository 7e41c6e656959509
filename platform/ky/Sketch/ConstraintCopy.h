// Makes a constraint of copied geometry anew, in plane sketches and in those in space.
#pragma once

#include "JAx/Result.h"
#include "WyKernel/Real.h"
#include "ky/Sketch/AngleSide.h"

#include <algorithm>
#include <vector>

namespace kyx {

// Nothing is made when something that it binds wasn't copied, or when it is of none of the kinds. A dimension gets a
// parameter of its own.
template <class Dimension, class... Kinds, class Sketch, class Constraint, class CopyOf, class Way>
JAxResult CopyConstraint(Sketch& target, const Constraint& original, const CopyOf& copyOf, const Way& way)
{
    auto bound = original.GetGeometries();
    std::ranges::transform(bound, bound.begin(), copyOf);
    if (bound.empty() || std::ranges::count(bound, nullptr))
        return {};
    TQuRef<Constraint> copy;
    const auto makeIfSame = [&]<class Kind>() {
        if (original.GetMeta() == Kind::_GetMeta())
            copy = target.template NewConstraintOf<Kind>(original.GetType(), bound);
    };
    (makeIfSame.template operator()<Kinds>(), ...);

    const auto dimension = TQuRefCast<Dimension>(copy);
    if (!dimension)
        return {};
    const auto& measured = static_cast<const Dimension&>(original);
    TakeAngleOf(*dimension, measured);
    const KYxReal& parameter = *measured.GetParameter();
    // Another model has other parameters, even when they have the same names.
    const bool isKnown = original.GetFragment() == target.GetFragment() || parameter.GetDependencies().empty();
    const bool keepsText = isKnown && !measured.IsReference();
    if (JAxResult error =
            dimension->MakeParameter(keepsText ? parameter.GetEquation() : std::wstring(), measured.IsReference());
        error.IsError())
        return error;
    if (JAxResult error = dimension->GetParameter()->SetTolerance(parameter.GetTolerance()); error.IsError())
        return error;
    dimension->GetParameter()->SetLengthDisplay(parameter.GetLengthDisplay());
    dimension->SetTextPoint(measured.GetTextPoint() + way);
    return {};
}

} // namespace kyx
