/*
 * Makes selections of the browser's folders and of the end marker, and gathers what a folder
 * holds. User folders and the marker are compared by the object behind them, not by their path as
 * in the base. The marker can also be turned into a target by OnTarget and found again by
 * GenerateFromTarget, which looks directly below the root first and then in the form of the part
 * that is shown.
 */
#include "Scene/Special/Browser/FolderSelection.h"

#include "KU/SelectionGenerator.h"
#include "QE/DocManager.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvQeObjects/ComponentEntry.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// OnTarget gives the marker this type, and the generator is built with the same one; the two have
// to match.
constexpr KUx::ObjectTypeEnum kStopNode = 0x5014600;

const KUxSelectionGenerator s_generator(QOxDocument::PartDocument, kStopNode, QIxStopNodeSelection::GenerateFromTarget);
} // namespace

QVxOriginFolderSelection::QVxOriginFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_ORIGIN_FOLDER, path)
{
}

QVxPluvoBrowserFolderSelection::QVxPluvoBrowserFolderSelection(const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_IMPORTED_BUILDINGS, path)
{
}

namespace {
void AddContents(const QExAbsPath& folder, const SmartPtr<ZOxSelectionSet>& selections)
{
    // Folders are replaced by their contents, in browser order: a folder with A and a subfolder of
    // B and C adds A, B and C. An empty folder adds nothing, and neither does an entry for which
    // no selection is made.
    for (const QExAbsPath& child : QExBrowserUtil::GetBrowserChildrenPaths(folder))
        if (dynamic_cast<const IQExFolderEntry*>(child.Entry().get()))
            AddContents(child, selections);
        else if (const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(child))
            selections->Add(selection);
}
} // namespace

void QVxPluvoBrowserFolderSelection::BuildNonFolderSelectionSetRecursively(
    const SmartPtr<ZOxSelectionSet>& selections) const
{
    // Adds to what the set already holds; it isn't cleared first.
    AddContents(GetBrowserPath(), selections);
}

// --- The user's folders ----------------------------------------------------------------------------------------------

QVxQIxFolderEntrySelection::QVxQIxFolderEntrySelection(const TQuRef<KYxBrowserFolder>& folder, const QExAbsPath& path,
                                                       EFolderType type)
    : QVxBrowserSelection(SelectionTypeID(), MSG_USER_FOLDER, path), m_folder(folder), m_type(type)
{
}

bool QVxQIxFolderEntrySelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto folder = DynamicCast<QVxQIxFolderEntrySelection>(other);
    // Neither the path nor the folder type is compared, so the same folder reached by another path
    // is equal.
    return folder && folder->m_folder == m_folder;
}

JAxResult QVxQIxFolderEntrySelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxRenameDesignNodeRequest>(m_folder, name);
    return {};
}

// --- The end marker --------------------------------------------------------------------------------------------------

QIxStopNodeSelection::QIxStopNodeSelection(const TQuRef<KYxStopNode>& stopNode, const QExAbsPath& path)
    : QVxBrowserSelection(SelectionTypeID(), MSG_STOP_NODE, path), m_stopNode(stopNode)
{
}

bool QIxStopNodeSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto marker = DynamicCast<QIxStopNodeSelection>(other);
    // A part can show the marker in two places, so the node is compared and not the path.
    return marker && marker->m_stopNode == m_stopNode;
}

KUxPathedObject QIxStopNodeSelection::OnTarget() const
{
    if (!m_stopNode)
        return {};
    return {KUxPath(TQu::DatabaseOf(m_stopNode)), MakeCounted<KUxIDedObject>(m_stopNode, kStopNode)};
}

namespace {
QExAbsPath FindMarker(const QExAbsPath& path)
{
    // Looks only at direct children. The marker is pushed onto a copy, so the caller's path stays
    // as it was, and an empty path means there is none.
    for (const TQuRef<QExEntry>& child : path.Entry()->GetChildren())
        if (TQuRefCast<QIxEndOfComputeEntry>(child)) {
            QExAbsPath marker = path;
            marker.Push(child);
            return marker;
        }
    return {};
}

// A part with a flat pattern has a marker in each of its two forms.
QExAbsPath FindMarkerOfShownForm(const QExAbsPath& root)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(root.Entry());
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    // Without the flat pattern interface this is false, so the form that isn't flat is searched.
    const bool isFlat = flatPatterns && flatPatterns->IsShowingFlatPattern(document);
    // While the flat pattern is shown, isFlat is true and the other form is skipped along with its
    // marker.
    for (const TQuRef<QExEntry>& child : root.Entry()->GetChildren())
        if (const auto form = TQuRefCast<QIxPartEntry>(child); form && form->IsFlatPattern() == isFlat) {
            QExAbsPath path = root;
            path.Push(form);
            // A matching form without a marker doesn't end the search; the next child is tried.
            if (QExAbsPath marker = FindMarker(path); !marker.IsEmpty())
                return marker;
        }
    return {};
}
} // namespace

JAxSelection* QIxStopNodeSelection::GenerateFromTarget(KUxPathedObject object)
{
    const auto named = DynamicCast<KUxIDedObject>(object.Object());
    const auto stopNode = named ? TQuRefCast<KYxStopNode>(named->ObjectRef()) : nullptr;
    const TQuDatabase* database = TQu::DatabaseOf(stopNode);
    const QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    if (!browser)
        return nullptr;
    const QExAbsPath root({browser->GetRoot()});
    // Only when the root has no marker of its own are the forms of the part searched.
    QExAbsPath path = FindMarker(root);
    if (path.IsEmpty())
        path = FindMarkerOfShownForm(root);
    // The path is found by the kind of entry while the node comes from the target, so this relies
    // on the shown form having a single marker.
    return path.IsEmpty() ? nullptr : new QIxStopNodeSelection(stopNode, path);
}
