// Pickers whose entries are selected by index and have unique names, so that a preset can remember and set them.
#pragma once

#include "MFC/String.h"

class JEVxSelectableInterface
{
public:
    virtual ~JEVxSelectableInterface() = default;

    virtual bool SetSelected(int index) = 0;
    virtual int GetSelected() const = 0;
    virtual int NumberOfSelections() const = 0;
    virtual CString GetUniqueIdOfSelected(int index) const = 0;
};
