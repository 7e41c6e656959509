// What the user can touch in the view to name a parameter in a value edit.
#pragma once

#include "KU/SelectionFilter.h"
#include "Windows/Types.h"
#include "WyKernel/Real.h"

#include <string>

class QVxRVECTouchHandler
{
public:
    virtual ~QVxRVECTouchHandler() = default;

    virtual void AddFilters(ZOxSelectionFilter& filter) = 0;
    // Empty when the pick is of another kind; the parameter is that of the name.
    virtual std::wstring GetParameterName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>& parameter) = 0;
    // Over such a pick; 0 for others.
    virtual UINT GetCursorId(const SmartPtr<ZOxSelection>& pick) = 0;
    virtual uint32_t GetPromptMessage(const SmartPtr<ZOxSelection>& pick) = 0;
};
