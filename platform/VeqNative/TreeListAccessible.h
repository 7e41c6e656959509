// A tree list as assistive programs see it: its shown rows, and in each the cells with their texts. Invoking a cell is
// a click on it, invoking a row opens or closes it.
#pragma once

#include "QojUia/ControlAccessible.h"
#include "VeqNative/XtraTreeList.h"

#include <map>

class VEQxTreeListAccessible : public UiaControlAccessible<CWnd>
{
public:
    explicit VEQxTreeListAccessible(const CWnd& window);

    bool IsValid() const override { return GetList() != nullptr; }
    EControlType GetControlTypeId() const override { return TreeControl; }
    size_t GetChildCount() const override;
    UiaAccessibleBase* GetChild(size_t index) const override; // made when somebody asks for it

    VEQxXtraTreeList* GetList() const;

private:
    mutable std::map<int, UiaAccessibleBase*> m_rows; // by their nodes
    mutable uint32_t m_generation = 0;                // of these
};
