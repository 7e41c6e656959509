// The base of what the library adds to the entries of the model browser, a class of helpers for each class of entries.
#pragma once

#include "QvQeObjects/BrowserHelper.h"

class ZOxSceneDoc;

class QVxEntryHelperBase : public QVxBrowserHelper::QVxBrowserHelperInterface
{
protected:
    static ZOxSceneDoc* DocumentOf(const QExContext& context); // whose browser it is
    static bool IsInScope(const QExContext& context);          // the entry belongs to the component that is edited
    // It belongs to another one, and can be changed all the same.
    static bool CanEditOutOfScope(const TQuRef<QExEntry>& entry, const QExContext& context);

    static VOxScenePath ComponentOf(QExAbsPath path); // in which the entry stands

    // The command starts after the double click, with what that has selected.
    static bool StartInView(const QExContext& context, UINT command); // false when there is no view
    static void StartInFrame(UINT command);
};

template <class EntryClass> class QVxEntryHelper : public QVxEntryHelperBase
{
public:
    using Entry = EntryClass;

    bool BuildSelection(SmartPtr<JAxSelection>& selection, const TQuRef<QExEntry>& entry,
                        const QExAbsPath& parent) const override
    {
        const auto known = TQuRefCast<Entry>(entry);
        QExAbsPath path = parent;
        path.Push(entry);
        const SmartPtr<JAxSelection> made = known ? Select(known, path) : nullptr;
        if (made)
            selection = made;
        return bool(made);
    }

protected:
    virtual SmartPtr<JAxSelection> Select(const TQuRef<Entry>& /*entry*/, const QExAbsPath& /*path*/) const
    {
        return nullptr;
    }
};

// For entries of which only the place in the browser counts.
template <class EntryClass, class Selection> class QVxFolderEntryHelper : public QVxEntryHelper<EntryClass>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<EntryClass>&, const QExAbsPath& path) const override
    {
        return MakeCounted<Selection>(path);
    }
};

// Registers helpers as long as it exists.
template <class... Helpers> class QVxEntryHelperTable
{
public:
    QVxEntryHelperTable() { QVxBrowserHelper::RegisterBrowserHelper(m_table); }
    QVxEntryHelperTable(const QVxEntryHelperTable&) = delete;
    QVxEntryHelperTable& operator=(const QVxEntryHelperTable&) = delete;
    ~QVxEntryHelperTable() { QVxBrowserHelper::UnregisterBrowserHelper(m_table); }

private:
    const QVxBrowserHelper::Table m_table{{Helpers::Entry::_GetMeta(), std::make_shared<Helpers>()}...};
};
