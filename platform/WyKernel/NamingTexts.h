// Expressions that no parameter has now, such as those of other model states. An attribute that keeps them for the
// owner of the parameters derives from this beside TQuIDed.
#pragma once

#include "WyKernel/NodeSet.h"

#include <functional>
#include <string>

class KYxReal;
class KYxScalar;

class KYxNamingTexts
{
public:
    // Each expression becomes what it is answered. Where the parameter is known for which it is, it comes along.
    using Change = std::function<std::wstring(const std::wstring& text, const KYxReal* parameter)>;
    virtual void ChangeExpressions(const Change& change) = 0;
    // Whether an expression does that isn't about one of the nodes.
    virtual bool Names(const std::wstring& parameter, const KYxNodeSet& without) const = 0;
    // Whether the user has given the parameter values there, which would go with it.
    virtual bool HasValuesOf(const KYxScalar&) const { return false; }

protected:
    ~KYxNamingTexts() = default;
};
