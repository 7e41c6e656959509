// The edit of the common dialogs, whose text a preset can remember and set.
#pragma once

#include "MFC/Edit.h"

class JEVxEditableInterface
{
public:
    virtual ~JEVxEditableInterface() = default;

    virtual bool SetText(const CString& text) = 0;
    virtual bool GetText(CString& text) const = 0;
};

class JEVxPresetEdit : public CEdit, public JEVxEditableInterface
{
public:
    bool SetText(const CString& text) override
    {
        SetWindowText(text);
        return true;
    }
    bool GetText(CString& text) const override
    {
        GetWindowText(text);
        return true;
    }
};
