// What the user selects by a click on an entry of the model browser. The kind of an object knows it
// (QVxObjectKind); for classes of entries that are more than their object, modules register helpers.
#pragma once

#include "KU/Selection.h"
#include "QE/Entry.h"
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
};

struct Record
{
    const TQuMetaType* entryClass; // of this very class
    std::shared_ptr<const QVxBrowserHelperInterface> helper;
};
using Table = std::vector<Record>;

void RegisterBrowserHelper(const Table& table);
void UnregisterBrowserHelper(const Table& table);

SmartPtr<ZOxSelection> MakeSelection(const QExAbsPath& path); // of the entry in which it ends, or null
bool Activate(const QExAbsPath& path);                        // a double click: false when it does nothing
// As a pick in the scene would give it. The path leads to the component to which the node belongs.
SmartPtr<ZOxSelection> SelectNode(const TQuRef<KYxNode>& node, VOxScenePath component);

} // namespace QVxBrowserHelper
