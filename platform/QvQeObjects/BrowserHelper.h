// What the user gets from an entry of the model browser: the selection for a click, what a double click does, a tip.
// The kind of an object knows what is selected (QVxObjectKind); for classes of entries that are more than their object,
// modules register helpers.
#pragma once

#include "KU/Selection.h"
#include "QE/Context.h"
#include "VOData/ScenePath.h"

class KYxNode;
struct QExContext;

namespace QVxBrowserHelper {

class QVxBrowserHelperInterface
{
public:
    virtual ~QVxBrowserHelperInterface() = default;

    // What a double click does; the context ends with the entry. False: the entry is asked itself.
    virtual bool Activate(const TQuRef<QExEntry>& /*entry*/, const QExContext& /*context*/) const { return false; }

    // Makes the selection of the entry, which stands below the path. Null in it: the entry can't be selected.
    virtual bool BuildSelection(SmartPtr<JAxSelection>& selection, const TQuRef<QExEntry>& entry,
                                const QExAbsPath& parent) const = 0;

    virtual std::wstring GetTooltip(const TQuRef<QExEntry>& /*entry*/) const { return {}; }

    // What else the entry offers, by number.
    virtual void DoEntryAction(const TQuRef<QExEntry>& /*entry*/, const QExContext& /*context*/, int /*action*/) const
    {
    }
    virtual bool IsEntryActionEnabled(const TQuRef<QExEntry>& /*entry*/, const QExContext& /*context*/,
                                      int /*action*/) const
    {
        return false;
    }
};

struct Record
{
    const TQuMetaType* entryClass; // of this very class
    std::shared_ptr<const QVxBrowserHelperInterface> helper;
};
using Table = std::vector<Record>;

void RegisterBrowserHelper(const Table& table);
void UnregisterBrowserHelper(const Table& table);
const QVxBrowserHelperInterface* FindHelper(const TQuMetaType* entryClass); // null: nobody helps this class

// Of the entry in which the path ends.
SmartPtr<ZOxSelection> MakeSelection(const QExAbsPath& path); // or null
bool Activate(const QExAbsPath& path);                        // the helper is asked before the entry
std::wstring GetTooltip(const QExAbsPath& path);

// As a pick in the scene would give it. The path leads to the component to which the node belongs.
SmartPtr<ZOxSelection> SelectNode(const TQuRef<KYxNode>& node, VOxScenePath component);

} // namespace QVxBrowserHelper
