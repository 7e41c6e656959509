// What stood in a value's field, and what was selected there, when something began that ends with a new text for it.
#pragma once

#include "Control/ValueEntry/RealEditCtrlBase.h"

#include <algorithm>

struct QVxSavedSelection
{
    explicit QVxSavedSelection(const QVxRealEditCtrlBase& edit)
    {
        edit.GetWindowText_Base(text);
        edit.GetSel_Base(start, end);
    }

    // The field's text with another one in place of the selection.
    CString Replace(const CString& replacement) const
    {
        if (start < 0)
            return replacement;
        const int from = std::min(start, text.GetLength());
        const int to = std::clamp(end, from, text.GetLength());
        return text.Left(from) + replacement + text.Mid(to);
    }

    CString text;
    int start = -1, end = -1; // -1: the field has no selection
};
