/*
 * Tells whether a document or a selection has an appearance of its own, and lets a filter admit
 * only such picks. In an assembly it looks up the place of the pick and climbs from there to the
 * nearest painted component. In other documents it resolves the selection to paint targets, of
 * which one painted is enough. The filter qualifies picks by the same test, then may exchange a
 * body or a cached face for the component around it.
 */
#include "Command/Material/AppearanceOverrides.h"

#include "KU/Document.h"
#include "QvSrv/Appearance/PaintTargets.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>

namespace {
bool IsPainted(const ZOxSceneDoc& document, const KYxPaintTarget& target)
{
    return !KYxAppearances::Get(document.GetTQuDb(), target).IsEmpty();
}

// The nearest component around what is selected, or that itself, which has an appearance of its own.
bool FindPaintedPlace(ZOxSceneDoc& assembly, const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& place)
{
    if (!QVxFindPlace(assembly, selection, place))
        return false;
    // Climbs one level at a time. If of A/B/C only A is painted, C and B are popped and the place
    // ends as A. If none is, the path runs empty and the answer is false.
    while (!place.IsEmpty() && !IsPainted(assembly, KYxPaintTarget::Of(place)))
        place.Pop();
    return !place.IsEmpty();
}

// Counts only an appearance given to this body at this place, not one of a component around it. A
// body that lies in no component has an empty place and gives false.
bool IsPaintedBody(ZOxSceneDoc& assembly, const SmartPtr<QIxBodySelection>& selection)
{
    KYxOccurrencePath place;
    return QVxFindPlace(assembly, selection, place) && !place.IsEmpty() &&
           IsPainted(assembly, KYxPaintTarget::Of(place, selection->BodyNode()->GetBody()));
}

bool HasOverrideInAssembly(ZOxSceneDoc& assembly, const SmartPtr<ZOxSelection>& selection)
{
    KYxOccurrencePath place;
    if (const auto body = DynamicCast<QIxBodySelection>(selection))
        return IsPaintedBody(assembly, body) || FindPaintedPlace(assembly, selection, place);
    if (selection->IsA<QIxCacheFaceSelection>()) // cached graphics have no bodies
        return FindPaintedPlace(assembly, selection, place);
    // A component has to be painted itself. If A is painted and B inside it isn't, picking B gives
    // false, though a body in B gives true above.
    return selection->IsA<WOxOccurrenceSelection>() && QVxFindPlace(assembly, selection, place) && !place.IsEmpty() &&
           IsPainted(assembly, KYxPaintTarget::Of(place));
}
} // namespace

bool DocumentHasAppearanceOverrides(ZOxSceneDoc& document)
{
    return !QVxSelectPainted(document).empty();
}

// A null selection is allowed and gives false.
bool SelectionHasAppearanceOverride(ZOxSceneDoc& document, const SmartPtr<ZOxSelection>& selection)
{
    if (!selection)
        return false;
    if (document.GetDocumentType() == QOxDocument::AssemblyDocument)
        return HasOverrideInAssembly(document, selection);
    // Other kinds are turned down before anything is looked up.
    if (!selection->IsA<QIxFaceSelection, QIxFeatureSelection, QIxBrowserCollectorSelection, QIxClientFeatureSelection,
                        QIxBodySelection, QVxMeshFeatureSelection, QIxPartSelection, QVxDocSelection>())
        return false;
    // Mesh features count only where the document is edited by itself, not from within another
    // one.
    if (selection->IsA<QVxMeshFeatureSelection>() && KAxDocUtil::GetEditingDocument(&document) != &document)
        return false;
    // One selection may stand for several targets, such as a folder with its features; a single
    // painted one will do.
    return std::ranges::any_of(QVxFindPaintTargets(document, {selection}),
                               [&](const KYxPaintTarget& target) { return IsPainted(document, target); });
}

// --- The filter ------------------------------------------------------------------------------------------------------

QVxAppearanceOverrideSelFilter::QVxAppearanceOverrideSelFilter(ZOxSceneDoc* document)
    : ZOxEntityFilterItem(nullptr, true), m_document(document)
{
}

bool QVxAppearanceOverrideSelFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    return SelectionHasAppearanceOverride(*m_document, selection);
}

bool QVxAppearanceOverrideSelFilter::TranslateSelection(const SmartPtr<ZOxSelection>& accepted,
                                                        SmartPtr<ZOxSelection>& result)
{
    const auto body = DynamicCast<QIxBodySelection>(accepted);
    // False, with result untouched, means that the pick stays: outside assemblies, for a body
    // painted itself, and for anything that is neither a body nor a cached face.
    if (m_document->GetDocumentType() != QOxDocument::AssemblyDocument ||
        (body ? IsPaintedBody(*m_document, body) : !accepted->IsA<QIxCacheFaceSelection>()))
        return false;
    // One is the full path to the component that holds the pick, the other the same path cut back
    // to the painted one. It is never longer, so the difference of the counts below can't wrap.
    KYxOccurrencePath whole, place;
    if (!QVxFindPlace(*m_document, accepted, whole) || !FindPaintedPlace(*m_document, accepted, place))
        return false;
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(accepted);
    VOxScenePath path = picked->GetPath();
    // Pops nodes until the painted component is on top, counting only component nodes. With 3
    // levels in whole and 1 in place it starts at 3: the two inner components take it to 1, the
    // outer one to 0. With equal lengths it starts at 1 and the first component met is the one.
    for (size_t above = whole.GetCount() - place.GetCount() + 1; !path.IsEmpty(); path.Pop())
        if (TQuRefCast<WOxComponentInstanceNode>(path.Top()) && --above == 0)
            break;
    // The closest point is given at the picked node, so it is moved by the transform between that
    // node and the shortened path.
    const PkGePoint3d point = picked->GetPath().MakeRelativeTo(path).NetXform() * picked->ClosestPoint();
    result = MakeCounted<WOxOccurrenceSelection>(path, point);
    return true;
}
