// The base of selections of what only the model browser shows, and of which every entry is another one.
#pragma once

#include "QE/Entry.h"
#include "Scene/Special/EntrySelections.h"
#include "pkge232/BBox.h"

class QVxBrowserSelection : public QVxEntrySelection
{
public:
    const QExAbsPath& GetBrowserPath() const { return GetPath(); }

    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override; // of the same class and the same entry
    std::wstring GetTypeName() const override { return GetTypeNameString(m_name); }
    int32_t GetSelectionType() const override { return m_type; }

    // --- For other modules
    BBox BoundingBox() const { return {}; }

protected:
    QVxBrowserSelection(int32_t type, uint32_t name, const QExAbsPath& path)
        : QVxEntrySelection(path), m_type(type), m_name(name)
    {
    }

private:
    int32_t m_type;
    uint32_t m_name; // the message that tells the user what is selected
};
