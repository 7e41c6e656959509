/*
 * Answers what a browser entry does when it is clicked, double-clicked or pointed at. Modules add
 * helpers to one shared table, which is searched by the entry's class. Where no helper is found,
 * activation goes to the entry itself, and a selection is made from the entry's object.
 */
#include "QvQeObjects/BrowserHelper.h"

#include "QE/ExternalEntry.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"

namespace {
QVxBrowserHelper::Table& Helpers()
{
    static QVxBrowserHelper::Table helpers;
    return helpers;
}
} // namespace

SmartPtr<ZOxSelection> QVxBrowserHelper::SelectNode(const TQuRef<KYxNode>& node, VOxScenePath component)
{
    // The kind of the object supplies the function that makes the selection; without a node or
    // such a function the result is null.
    const auto select = node ? QVxObjectKinds::Get(*node, &QVxObjectKind::select) : nullptr;
    return select ? select(node, std::move(component)) : nullptr;
}

void QVxBrowserHelper::RegisterBrowserHelper(const Table& table)
{
    Helpers().insert(Helpers().end(), table.begin(), table.end());
}

void QVxBrowserHelper::UnregisterBrowserHelper(const Table& table)
{
    // Records are matched by helper, not by class. The table must therefore hold the same helper
    // objects that were registered, and a helper that serves several classes is removed for all of
    // them.
    for (const Record& record : table)
        std::erase_if(Helpers(), [&](const Record& each) { return each.helper == record.helper; });
}

const QVxBrowserHelper::QVxBrowserHelperInterface* QVxBrowserHelper::FindHelper(const TQuMetaType* entryClass)
{
    // The class must match exactly, so a derived class of entry needs its own record. With two
    // records for one class the earlier registration wins.
    const auto found = std::ranges::find(Helpers(), entryClass, &Record::entryClass);
    return found == Helpers().end() ? nullptr : found->helper.get();
}

bool QVxBrowserHelper::Activate(const QExAbsPath& path)
{
    if (!path.IsValid())
        return false;
    const TQuRef<QExEntry> entry = path.Entry();
    const QVxBrowserHelperInterface* helper = FindHelper(entry->GetMeta());
    return (helper && helper->Activate(entry, QExContext(path))) || entry->Activate(path);
}

std::wstring QVxBrowserHelper::GetTooltip(const QExAbsPath& path)
{
    const QVxBrowserHelperInterface* helper = path.IsValid() ? FindHelper(path.Entry()->GetMeta()) : nullptr;
    return helper ? helper->GetTooltip(path.Entry()) : std::wstring();
}

SmartPtr<ZOxSelection> QVxBrowserHelper::MakeSelection(const QExAbsPath& path)
{
    const TQuRef<QExEntry> entry = path.Entry();
    if (!entry)
        return nullptr;
    // Helpers and the path conversion below want the path to the parent, without the entry itself.
    QExAbsPath parent = path;
    parent.Pop();
    // Once a helper exists its answer is final: if it makes no selection, the result is null and
    // the ways below aren't tried.
    if (const QVxBrowserHelperInterface* helper = FindHelper(entry->GetMeta())) {
        SmartPtr<JAxSelection> selection;
        helper->BuildSelection(selection, entry, parent); // a folder's helper may make one and yet say no
        return DynamicCast<ZOxSelection>(selection);
    }
    if (TQuRefCast<QExExternalEntry>(entry)) {
        const auto* util = TQu::StaticInterfaceSet().Find<QOxXLayerUIUtil>(JAxGuidForQOxXLayerUIUtil);
        return DynamicCast<ZOxSelection>(
            SmartPtr<JAxSelection>(util ? util->MakeSelection(entry, QExContext(path)) : nullptr));
    }
    const auto node = TQuRefCast<KYxNode>(entry->GetObject());
    VOxScenePath component;
    // PathToPath has to succeed first, as it fills in the component that SelectNode needs.
    return node && QVxPathUtil::PathToPath(parent, component) ? SelectNode(node, component) : nullptr;
}
