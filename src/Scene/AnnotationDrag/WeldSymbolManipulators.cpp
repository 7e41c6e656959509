/*
 * Lets the anchor of a weld symbol slide along the seams of the welds that the symbol shows, and
 * settles when the annotation plane is displayed. GetSeams is what the rest relies on: Move puts
 * the anchor on these segments and AddGuides draws the same ones. Both ask for them anew at each
 * call, so no stored copy has to be kept up to date.
 */
#include "Scene/AnnotationDrag/WeldSymbolManipulators.h"

#include "Fusari/WeldFeature.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"

QVxWeldSymbolAnchorPointManipulator::QVxWeldSymbolAnchorPointManipulator(VOxSelection* selection,
                                                                         const TQuRef<QVx3DAnnotationNode>& node,
                                                                         VOxSelection::EClass rank)
    : QVx3daAnchorPointManipulator(selection, node, rank)
{
    // The anchor is held by the seams and not by the plane of the annotation.
    SetShowAnnotationPlane(false);
}

// Shown nodes that are no weld features are passed over. Without an annotation or a weld the
// result is empty; then Move refuses each step and AddGuides draws nothing.
std::vector<PkGeLineSeg3d> QVxWeldSymbolAnchorPointManipulator::GetSeams() const
{
    std::vector<PkGeLineSeg3d> seams;
    if (const TQuRef<ZEx3DAnnotation> symbol = GetAnnotation())
        for (const TQuRef<KYxNode>& each : symbol->GetState()->GetShown())
            if (const auto weld = TQuRefCast<KYxWeldFeature>(each))
                for (const auto& [start, end] : weld->GetSeam())
                    seams.emplace_back(start, end);
    return seams;
}

bool QVxWeldSymbolAnchorPointManipulator::Move(const PkGeLine3d& ray)
{
    constexpr double kNear = 0.1; // centimetres
    for (const PkGeLineSeg3d& seam : GetSeams()) {
        PkGePoint3d onRay;
        // The point lies on the seam and onRay is its counterpart on the ray, so their distance
        // tells how far the ray misses the seam. A miss by 0.08 moves the anchor, one by 0.12 goes
        // on to the next seam. The first within reach is taken.
        const PkGePoint3d point = seam.closestPointTo(ray, onRay);
        if (point.distanceTo(onRay) > kNear)
            continue;
        GetUtil().MoveAnchor(size_t(GetAnchor()), point);
        return true;
    }
    // No seam is within reach: the anchor has not been touched and stays at its last place.
    return false;
}

void QVxWeldSymbolAnchorPointManipulator::AddGuides(VOxDisplayList& list) const
{
    constexpr float kWidth = 3;
    JOxLineStyle thick;
    thick.width = kWidth;
    for (const PkGeLineSeg3d& seam : GetSeams()) {
        const TQuRef<VOxDisplayListItem> line(new VOxDisplayListLine(seam.startPoint(), seam.endPoint()));
        line->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{0, 1, 0, 1}));
        line->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(thick));
        list.Add(line);
    }
}

QVxWeldSymbolOriginPointManipulator::QVxWeldSymbolOriginPointManipulator(VOxSelection* selection,
                                                                         const TQuRef<QVx3DAnnotationNode>& node,
                                                                         VOxSelection::EClass rank)
    : QVx3daRootPointManipulator(selection, node, rank)
{
    // The cast gives null for a null selection as well as for one of another class, and the plane
    // is hidden in both cases.
    const auto* symbol = dynamic_cast<const QVxWeldSymbolSelection*>(selection);
    SetShowAnnotationPlane(symbol && symbol->IsDumbWeldingSymbol());
}
