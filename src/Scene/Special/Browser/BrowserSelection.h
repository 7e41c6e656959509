// The base of selections of what only the model browser shows: they have the path of their entry and no place in the
// scene.
#pragma once

#include "KU/Selection.h"
#include "QE/Entry.h"
#include "pkge232/BBox.h"

class QVxBrowserSelection : public ZOxSelection
{
public:
    const QExAbsPath& GetBrowserPath() const { return m_path; }
    BBox BoundingBox() const { return {}; }

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override; // of the same class and the same entry
    std::wstring GetTypeName() const override { return GetTypeNameString(m_name); }
    int32_t GetSelectionType() const override { return m_type; }

protected:
    QVxBrowserSelection(int32_t type, uint32_t name, const QExAbsPath& path) : m_type(type), m_name(name), m_path(path)
    {
    }

private:
    int32_t m_type;
    uint32_t m_name; // the message that tells the user what is selected
    QExAbsPath m_path;
};
