// Expressions that no parameter has now, such as those of other model states. An attribute that keeps them for the
// owner of the parameters derives from this beside TQuIDed.
#pragma once

#include "WyKernel/NodeSet.h"

#include <string>

class KYxNamingTexts
{
public:
    virtual void FollowName(const std::wstring& old, const std::wstring& name) = 0; // or got its first name
    // Whether an expression does that isn't about one of the nodes.
    virtual bool Names(const std::wstring& parameter, const KYxNodeSet& without) const = 0;

protected:
    ~KYxNamingTexts() = default;
};
