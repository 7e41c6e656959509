/*
 * Turns what the user picked into a point and a reference to the geometry behind it.
 * GetPointSelFromSet unwraps a single pick for GetPointSel, which asks GetReference what was hit
 * and gives up when that is no point. The point is first brought into the edited part and then,
 * while a part is edited in place, on to the root scene. Orthonormalize stands apart and works on
 * axes alone.
 */
#include "Command/UCS/UCSUtilities.h"

#include "Command/UCS/TriadSceneUtil.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

namespace {
QVxCGUCSReference GetReference(const VOxSelection& selection)
{
    if (const auto* entity = dynamic_cast<const QIxBodyNodeSelection*>(&selection)) {
        const bool isPoint = selection.IsKindOf(QIxVertexSelection::SelectionTypeID()) ||
                             selection.IsKindOf(QIxEdgeMidpointSelection::SelectionTypeID());
        // The kind is tested first because the entity may be cast to an edge only then. An
        // elliptical edge stands for a point; a straight one gives an empty reference, and so no
        // pick.
        const bool isRound = selection.IsKindOf(QIxEdgeSelection::SelectionTypeID()) &&
                             vyx::is_ellipse(vyx::get_curve_equation(VYxEDGE(entity->GetEntity())));
        return isPoint || isRound
                   ? QVxCGUCSReference{.entity = entity->GetEntity(), .body = entity->GetBodyNode()->GetBody()}
                   : QVxCGUCSReference();
    }
    if (const auto* point = dynamic_cast<const QVxWorkpointSelection*>(&selection))
        return {.node = point->GetWorkpoint()};
    // A sketch point that is seen through an occurrence of its sketch gives no reference.
    if (const auto* point = dynamic_cast<const WUxPointSelection*>(&selection))
        return point->GetSketchOccPath().IsEmpty() ? QVxCGUCSReference{.node = point->GetPoint()} : QVxCGUCSReference();
    if (const auto* point = dynamic_cast<const J4xPointSelection*>(&selection))
        return {.node = point->GetPoint()};
    return {};
}
} // namespace

std::optional<CGUCSUtilities::PickedPoint> CGUCSUtilities::GetPointSel(const SmartPtr<VOxSelection>& selection,
                                                                       bool isInPart)
{
    const QVxCGUCSReference reference = selection ? GetReference(*selection) : QVxCGUCSReference();
    const std::optional<PkGePoint3d> point = reference.IsPresent() ? reference.GetPoint() : std::nullopt;
    if (!point)
        return {};
    PickedPoint picked{QVxTriadSceneUtil::GetXformInEditedPart(selection.get()) * *point, reference, isInPart};
    // The caller's isInPart stands outside in-place editing, when the edited document isn't a
    // part, and when no owner is found. IsInPlaceEditing has already checked the document and its
    // editor, so they are used without a test below.
    if (IsInPlaceEditing()) {
        const ZOxSceneDoc* edited = KAxDocUtil::GetActiveDocument()->GetInPlaceEditor()->GetServerDocument();
        if (edited->GetDocumentType() == QOxDocument::PartDocument) {
            const ZOxSceneDoc* owner =
                reference.node ? KAxDocUtil::DocumentOf(reference.node) : KAxDocUtil::DocumentOf(reference.body);
            // Elsewhere the same part would be referred to, but not where the user picks it.
            if (owner)
                picked.isInPart = owner == edited &&
                                  KAxDocUtil::GetActiveDocument()->GetEditContext()->IsInScope(selection->GetPath());
            picked.point = QVxTriadSceneUtil::GetXformFromEditedPartToRoot() * picked.point;
        }
    }
    return picked;
}

std::optional<CGUCSUtilities::PickedPoint>
CGUCSUtilities::GetPointSelFromSet(const SmartPtr<ZOxSelectionSet>& selections, bool isInPart)
{
    // Two or more picks are refused just like none, rather than taking the first.
    if (!selections || selections->GetCount() != 1)
        return {};
    return GetPointSel(VOxToSceneSelection(selections->GetFirst()), isInPart);
}

void CGUCSUtilities::Orthonormalize(const PkGeVector3d& fixed, PkGeVector3d& second, PkGeVector3d& third)
{
    // With fixed = X, second = Y and third = (0.6, 0, 0.8), third leans more towards fixed (0.6 >
    // 0), so it is made anew as X × Y = Z, and second = Z × X = Y. On a tie the other branch runs.
    // In both, second × third points along fixed, even if the axes came in left-handed. The axis
    // that is kept for the first product must not be parallel to fixed, or the product has no
    // direction.
    if (std::abs(fixed.dotProduct(third)) > std::abs(fixed.dotProduct(second))) {
        third = fixed.crossProduct(second).normal();
        second = third.crossProduct(fixed).normal();
    } else {
        second = third.crossProduct(fixed).normal();
        third = fixed.crossProduct(second).normal();
    }
}

bool CGUCSUtilities::IsInPlaceEditing()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const ZOxInPlaceEditor* editor = document ? document->GetInPlaceEditor() : nullptr;
    return editor && editor->IsConnected();
}
