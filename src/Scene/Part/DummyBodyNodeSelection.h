// Selections of the browser's entries that stand for bodies outside the folder of bodies. They can only be pointed at.
#pragma once

#include "KU/Selection.h"
#include "QE/AbsPath.h"

class QIxDummyBodyNodeSelection : public ZOxSelection
{
public:
    explicit QIxDummyBodyNodeSelection(const QExAbsPath& path) : m_path(path) {}

    static int32_t SelectionTypeID() { return 354; }

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override; // whatever their entries
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;
    std::wstring GetTypeName() const override;
    int32_t GetSelectionType() const override { return SelectionTypeID(); }

private:
    QExAbsPath m_path;
};
