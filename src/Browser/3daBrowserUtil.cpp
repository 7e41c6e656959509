/*
 * Turns the browser's annotation entries into selections and starts an annotation's dialog on a
 * double click. The entry helpers at the end receive the clicks and pass them on to
 * QVx3daBrowserUtil. They get a path that ends with the entry, while the Build functions expect a
 * context that ends above it, so the helpers pop the entry and the functions push it again.
 * QVx3daKind supplies both the dialog and the selection for a type of annotation.
 */
#include "Browser/3daBrowserUtil.h"

#include "KU/SelectionSet.h"
#include "QvQeObjects/AnnotationEntry.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "Scene/Annotation/3daKinds.h"
#include "Scene/Annotation/3daRecordSelections.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/WorkFeature/Plane.h"

namespace {
constexpr UINT kNoDialog = 0;

// Datum collectors aren't annotations and carry no type of their own here, so it is derived: with
// a datum id they count as identifiers, without one as targets. Other objects keep None. A type
// for which no kind is found gives kNoDialog.
UINT GetDialogOf(const TQuRef<KYxNode>& object)
{
    ZEx3daType type = ZEx3daType::None;
    if (const auto annotation = TQuRefCast<ZEx3DAnnotation>(object))
        type = annotation->GetAnnotationType();
    else if (const auto collector = TQuRefCast<ZEx3daDatumCollector>(object))
        type = collector->HasDatumId() ? ZEx3daType::DatumIdentifier : ZEx3daType::DatumTarget;
    const QVx3daKind* kind = QVx3daKind::Find(type);
    return kind ? kind->dialog : kNoDialog;
}

// While one of these three contexts is active in the edited document, a double click opens no
// dialog.
bool IsInSpecialEnvironment(ZOxSceneDoc& document)
{
    using enum ZOxSceneDoc::ECommandContext;
    return document.FindActiveContext(RepairEnvironment) || document.FindActiveContext(SurfaceRepair) ||
           document.FindActiveContext(TSpline);
}

// A selection that is no VOxSelection counts as one without a manipulator.
bool HasManipulator(const SmartPtr<ZOxSelection>& selection)
{
    const auto scene = DynamicCast<VOxSelection>(selection);
    return scene && scene->GetManipulator();
}
} // namespace

bool QVx3daBrowserUtil::Activate(const QExEntry* entry, const QExContext& context)
{
    ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument();
    const ZOxSceneDoc* shownIn = DocumentOf(context);
    // TQuRef takes a pointer that isn't const, hence the cast; the entry is just read here.
    const TQuRef<QExEntry> known(const_cast<QExEntry*>(entry));
    if (!edited || !shownIn || !known || IsInSpecialEnvironment(*edited) ||
        !(IsInScope(context) || CanEditOutOfScope(known, context)))
        return false;
    // The selection belongs to the document in whose browser the entry is shown, which need not be
    // the edited one. The environments above are asked of the edited one.
    const SmartPtr<ZOxSelectionSet> selected = shownIn->GetPreSelectionSet();
    const UINT dialog = GetDialogOf(TQuRefCast<KYxNode>(known->GetObject()));
    // The dialog comes from the entry that was clicked, but the manipulator is looked for on the
    // first selected object. With nothing selected no dialog starts, since it would have no
    // annotation to work on.
    if (!selected->IsEmpty() && !HasManipulator(selected->GetFirst()) && dialog != kNoDialog)
        StartInFrame(dialog);
    return false;
}

SmartPtr<QVxAnnotationFolderSelection> QVx3daBrowserUtil::BuildAnnotationFolderSelection(const TQuRef<QExEntry>& entry,
                                                                                         const QExContext& context)
{
    // A copy is extended, so the caller's context still ends above the entry.
    QExAbsPath path = context.path;
    path.Push(entry);
    return MakeCounted<QVxAnnotationFolderSelection>(path);
}

SmartPtr<VOxSelection> QVx3daBrowserUtil::BuildAnnotationSelection(const TQuRef<QVx3DAnnotationNode>& node,
                                                                   const QExAbsPath& path, ZEx3daType type)
{
    // The node is tested first because Of dereferences it. A given type wins over the node's own;
    // a null node or an unknown kind ends in null.
    const QVx3daKind* kind = !node                      ? nullptr
                             : type == ZEx3daType::None ? QVx3daKind::Of(*node)
                                                        : QVx3daKind::Find(type);
    return kind ? kind->choose(node.get(), path) : nullptr;
}

SmartPtr<ZOxSelection> QVx3daBrowserUtil::BuildAnnotationSelection(const TQuRef<QExEntry>& entry,
                                                                   const QExContext& context)
{
    QExAbsPath path = context.path;
    path.Push(entry);
    const TQuRef<TQuIDed> object = entry->GetObject();
    // Annotations are selected through their scene node, which the tag map finds for the data
    // object. If it finds none, the overload for nodes gets null and returns null. The records
    // below need no scene node: the path alone makes their selection.
    if (const auto annotation = TQuRefCast<ZEx3DAnnotation>(object))
        return BuildAnnotationSelection(VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(annotation), path,
                                        annotation->GetAnnotationType());
    if (TQuRefCast<ZEx3daDatumCollector>(object))
        return MakeCounted<QVx3daDatumCollectorSelection>(path);
    if (TQuRefCast<ZEx3daToleranceFeature>(object))
        return MakeCounted<QVx3daToleranceFeatureSelection>(path);
    if (TQuRefCast<ZEx3daDRF>(object))
        return MakeCounted<QVx3daDrfSelection>(path);
    // Planes and lines become ordinary work feature selections, made from the geometry and the
    // component on the path instead of the path itself.
    if (TQuRefCast<KYxPlane>(object) || TQuRefCast<KYxLine3>(object))
        return QVxWorkFeatureSelection::Make(TQuRefCast<KYxGeometry3>(object), ComponentOf(path));
    return nullptr;
}

// --- In the browser --------------------------------------------------------------------------------------------------

namespace {
// A template, so that annotation entries and record entries share one behaviour although their
// classes differ.
template <class Entry> class AnnotationEntryHelper : public QVxEntryHelper<Entry>
{
public:
    bool Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const override
    {
        return QVx3daBrowserUtil::Activate(entry.get(), context);
    }

protected:
    SmartPtr<JAxSelection> Select(const TQuRef<Entry>& entry, const QExAbsPath& path) const override
    {
        // For a path A, B, entry the context becomes A, B, and BuildAnnotationSelection pushes the
        // entry again. Without the Pop the entry would be in the selection's path twice.
        QExContext above(path);
        above.path.Pop();
        return QVx3daBrowserUtil::BuildAnnotationSelection(entry, above);
    }
};

// Folders have a selection but no dialog, so Activate is left as the base class has it.
class AnnotationFolderHelper : public QVxEntryHelper<QVx3daFolderEntry>
{
protected:
    SmartPtr<JAxSelection> Select(const TQuRef<QVx3daFolderEntry>& entry, const QExAbsPath& path) const override
    {
        QExContext above(path);
        above.path.Pop();
        return QVx3daBrowserUtil::BuildAnnotationFolderSelection(entry, above);
    }
};

// Nothing else in this file names the helper classes with their entries, so a further helper has
// to be added to this list.
const QVxEntryHelperTable<AnnotationEntryHelper<QVx3daEntry>, AnnotationEntryHelper<QVx3daRecordEntry>,
                          AnnotationFolderHelper>
    s_annotationEntries;
} // namespace
