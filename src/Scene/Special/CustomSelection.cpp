/*
 * Makes browser entries selectable by wrapping the path of the entry in the browser tree.
 * GenerateFromTarget finds that path for the active document and has an interface build the
 * selection, while the factory builds one directly from a path and can give it members. The path
 * supplies identity, entry and target; the members serve for drawing and for the bounding box.
 * Deleting and renaming only prepare a change request for the caller.
 */
#include "Scene/Special/CustomSelection.h"

#include "JAx/Message.h"
#include "KU/SelectionGenerator.h"
#include "MFC/String.h"
#include "QE/DocManager.h"
#include "QE/GlobalManager.h"
#include "QvSrv/Document/CustomNodeRequests.h"
#include "QvSrv/Document/Resources.h"
#include "Scene/Special/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

constinit const VOxSelectionRecord RxCustomSelection::kRecord{
    .type = 404, .name = MSG_CUSTOM_OBJECT, .word = L"custom object"};

namespace {

constexpr KUx::ObjectTypeEnum kBrowserEntry = 0x300D100;
const KUxSelectionGenerator s_customGenerators[] = {
    {QOxDocument::AssemblyDocument, kBrowserEntry, RxCustomSelection::GenerateFromTarget},
    {QOxDocument::DrawingDocument, kBrowserEntry, RxCustomSelection::GenerateFromTarget},
    {QOxDocument::PartDocument, kBrowserEntry, RxCustomSelection::GenerateFromTarget},
};

// In the browser of the document that the user edits; empty when it isn't there.
QExAbsPath FindPath(const TQuRef<QExEntry>& entry)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    // An entry can have several paths; the first that starts at this browser's root is taken.
    // Without a browser or an entry the loop is skipped and the path is empty.
    if (browser && entry)
        for (const QExAbsPath& path : entry->BuildPaths())
            if (path.GetEntries().front() == browser->GetRoot())
                return path;
    return {};
}

const QExAbsPath* BrowserPathOf(const SmartPtr<ZOxSelection>& selection)
{
    // The cast relies on the request: a selection asked for QExAbsPath has to answer with that
    // type or with null.
    return selection ? static_cast<const QExAbsPath*>(selection->GetHierPath(typeid(QExAbsPath))) : nullptr;
}

} // namespace

JAxSelection* RxCustomSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto entry = named ? TQuRefCast<QExEntry>(named->ObjectRef()) : nullptr;
    // A target without an entry needs no test of its own: FindPath gives an empty path for null,
    // and the last line turns that into null.
    const QExAbsPath path = FindPath(entry);
    const auto* modules = TQu::StaticInterfaceSet().Find<QOxXLayerUIUtil>(JAxGuidForQOxXLayerUIUtil);
    return modules && !path.IsEmpty() ? modules->MakeSelection(entry, QExContext(path)) : nullptr;
}

TQuRef<QExExternalEntry> RxCustomSelection::GetEntry() const
{
    return m_path.IsValid() ? TQuRefCast<QExExternalEntry>(m_path.Entry()) : nullptr;
}

const JAxHierPath* RxCustomSelection::GetHierPath(const std::type_info& type, bool)
{
    // The pointer leads into this selection, so it must not be kept longer than the selection
    // itself.
    return type == typeid(QExAbsPath) && m_path.IsValid() ? &m_path : nullptr;
}

bool RxCustomSelection::CanDelete() const
{
    if (m_canDelete)
        return *m_canDelete;
    // Only an answer of the interface is stored. As long as the entry or the interface can't be
    // found, the next call tries again; once stored, the answer is returned without asking.
    const TQuRef<QExExternalEntry> entry = GetEntry();
    const auto* modules = TQu::StaticInterfaceSet().Find<QOxXLayerUtil>(JAxGuidForQOxXLayerUtil);
    if (!entry || !modules)
        return false; // maybe not for long
    m_canDelete = modules->IsDeletable(entry, QOxXLayerUtil::kBeforeAnyChange);
    return *m_canDelete;
}

JAxResult RxCustomSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    const TQuRef<QExExternalEntry> entry = GetEntry();
    // On failure the request is left as it came in, so the result has to be checked before the
    // request is used.
    if (!entry)
        return JAxResult(MSG_QV_NOT_THERE);
    request = MakeCounted<QVxDeleteCustomNodeRequest>(entry);
    return {};
}

JAxResult RxCustomSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    const TQuRef<QExExternalEntry> entry = GetEntry();
    if (!entry)
        return JAxResult(MSG_QV_NOT_THERE);
    request = MakeCounted<QVxRenameCustomNodeRequest>(entry, name);
    return {};
}

bool RxCustomSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const QExAbsPath* path = BrowserPathOf(other);
    // A selection whose path isn't valid equals nothing, itself included.
    return path && m_path.IsValid() && *path == m_path;
}

bool RxCustomSelection::IsComponentOf(const SmartPtr<ZOxSelection>& whole) const
{
    const QExAbsPath* path = BrowserPathOf(whole);
    return path && m_path.IsValid() &&
           std::ranges::find(path->GetEntries(), m_path.Entry()) != path->GetEntries().end();
}

void RxCustomSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    for (const SmartPtr<JAxSelection>& member : m_members)
        if (const auto shown = DynamicCast<VOxSelection>(member))
            shown->Draw(context, isPreview);
}

BBox RxCustomSelection::BoundingBox() const
{
    BBox box;
    // Members that aren't scene selections add nothing, and without members the box stays as
    // constructed.
    for (const SmartPtr<JAxSelection>& member : m_members)
        if (const auto shown = DynamicCast<VOxSelection>(member))
            box.Extend(shown->BoundingBox());
    return box;
}

KUxPathedObject RxCustomSelection::OnTarget() const
{
    if (!m_path.IsValid())
        return {};
    // Uses the same object type as the generator table, and wraps the entry in a KUxIDedObject
    // because GenerateFromTarget looks for it there.
    return {KUxPath(TQu::DatabaseOf(m_path.Entry())), MakeCounted<KUxIDedObject>(m_path.Entry(), kBrowserEntry)};
}

SmartPtr<VOxSelection> RxCustomSelFactory::CreateCustomSelection(const QExAbsPath& path)
{
    return MakeCounted<RxCustomSelection>(path);
}

bool RxCustomSelFactory::SetSelections(const SmartPtr<JAxSelection>& selection,
                                       const RxCustomSelection::Members& members)
{
    const auto custom = DynamicCast<RxCustomSelection>(selection);
    // Another kind of selection is left untouched, and the false that follows is the only sign
    // that the members weren't taken.
    if (custom)
        custom->SetSelections(members);
    return custom != nullptr;
}

bool RxCustomSelectionFilter::GetString(CString& text)
{
    text = JAxUtil::LoadJAxMessage(MSG_CUSTOM_OBJECTS);
    return !text.empty();
}

bool RxCustomSelectionFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return DynamicCast<RxCustomSelection>(selection) != nullptr;
}
