/*
 * Decides what a pick becomes when a tweak needs an origin, and how that origin is drawn. A pick
 * goes first to the base class, then to the presentation of the document, and is at last kept as
 * it is if the fallback is on. The mode chosen by the caller governs the rest: which faces are
 * valid, where on an edge the origin lies, and what is drawn on selection and deselection. It
 * should therefore be set before picks are inferred.
 */
#include "Interfaces/TweakOriginInferenceEngine.h"

#include "Command/Triad/TriadSelection.h"
#include "QvSrv/Document/Presentation.h"
#include "Scene/Selector/SelectorState.h"
#include "Util/KeyboardUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/SceneDoc.h"

// The owner is kept as a plain pointer and used when the presentation is asked, so it has to
// outlive the engine.
QVxTweakOriginInferenceEngine::QVxTweakOriginInferenceEngine(QVxSelectorState* owner) : m_owner(owner)
{
    // Faces of parts are on from the start; EnableFaceAndEdgeInference names the other geometry as
    // well.
    SetFlag(PartFaces);
}

void QVxTweakOriginInferenceEngine::UseAxisPointMode(const PkGePoint3d& reference)
{
    m_mode = Mode::AxisPoint;
    m_reference = reference;
}

// --- What becomes of a pick ------------------------------------------------------------------------------------------

bool QVxTweakOriginInferenceEngine::InferSelections(const SmartPtr<VOxSelection>& pick, const Set& candidates) const
{
    // The order matters: the presentation is asked only if the base class inferred nothing, so
    // ordinary geometry takes precedence.
    if (QVxOriginInferenceEngine::InferSelections(pick, candidates) || InferFromPresentation(pick, candidates))
        return true;
    if (!IsFlagOn(SelectionFallback))
        return false;
    candidates->Add(pick);
    return true;
}

bool QVxTweakOriginInferenceEngine::InferFromPresentation(const SmartPtr<VOxSelection>& pick,
                                                          const Set& candidates) const
{
    // Without the flag the owner isn't even asked, and the null document ends the search for a
    // presentation.
    const ZOxSceneDoc* document = IsFlagOn(TweakInference) ? m_owner->GetDocument() : nullptr;
    auto* presentation =
        document ? document->GetTQuDb().Interfaces().Find<QOxPresentation>(JAxGuidForQOxPresentation) : nullptr;
    if (!presentation)
        return false;
    const SmartPtr<ZOxSelectionSet>& selected = m_owner->GetSelectionSet();
    // The presentation also gets what is selected already, or an empty list if there is no set,
    // and the state of Ctrl and Shift at this moment.
    return presentation->InferTweakSelection(pick, candidates,
                                             selected ? selected->GetSelections() : ZOxSelectionSet::List(),
                                             {QVxKeyboardUtil::IsCTRLKeyDown(), QVxKeyboardUtil::IsSHIFTKeyDown()});
}

bool QVxTweakOriginInferenceEngine::AcceptSelection(const SmartPtr<VOxSelection>& pick, const Set& candidates) const
{
    if (!m_acceptsTriads || !pick->IsA<QVxTriadSelection>())
        return false;
    candidates->Add(pick);
    return true;
}

bool QVxTweakOriginInferenceEngine::IsValidFaceSelection(const QIxFaceSelection& pick) const
{
    // Faces of type OtherSurface, which the base class may refuse, are let in for the modes other
    // than SnapPoint.
    return QVxOriginInferenceEngine::IsValidFaceSelection(pick) ||
           (m_mode != Mode::SnapPoint && pick.GetGeomType() == VOxBodyDLEntityEnums::OtherSurface);
}

SmartPtr<QVxOriginFaceSelectionBase>
QVxTweakOriginInferenceEngine::MakeFaceSelection(const QIxFaceSelection& pick) const
{
    return MakeCounted<QVxTweakFaceSelection>(pick.GetBodyNode(), pick.Face(), pick.GetPath(), pick.ClosestPoint());
}

SmartPtr<QVxOriginEdgeSelectionBase>
QVxTweakOriginInferenceEngine::MakeEdgeSelection(const QIxEdgeSelection& pick) const
{
    return MakeCounted<QVxTweakEdgeSelection>(pick.GetBodyNode(), pick.Edge(), pick.GetPath(), pick.ClosestPoint());
}

void QVxTweakOriginInferenceEngine::UpdateEdgePointInfo(QVxOriginEdgeSelectionBase& origin) const
{
    const vyx::CurveEquation curve = vyx::get_curve_equation(origin.Edge());
    // Only an ellipse has a centre to offer; for other curves the nearest snap point is looked for
    // instead.
    UpdatePointInfo(origin, origin, vyx::is_ellipse(curve) ? std::optional(curve.origin) : std::nullopt);
}

void QVxTweakOriginInferenceEngine::UpdateMeshEdgePointInfo(QVxOriginMeshEdgeSelection& origin) const
{
    UpdatePointInfo(origin, origin, {});
}

void QVxTweakOriginInferenceEngine::UpdatePointInfo(const VOxSelection& selection, QVxOriginSelectionInterface& origin,
                                                    const std::optional<PkGePoint3d>& center) const
{
    switch (m_mode) {
    case Mode::SnapPoint:
    case Mode::KeepGeometry:
        Snap(selection, origin);
        break;
    case Mode::AxisPoint:
        if (center)
            origin.SetAxisPoint(*center);
        else {
            // Without a centre, the axis goes through the snap point that lies near enough to the
            // pick.
            const std::vector<PkGePoint3d> points = origin.SnapPoints();
            double distance = 0;
            const int index = SnapHelper()->Snap(selection.ClosestPoint(), points, selection, distance);
            // The distance may be negative, hence the absolute value: at a tolerance of 5, a
            // distance of -6 is too far. Leaving here sets neither axis point nor pick point, and
            // ShowSelected then still draws the geometry.
            if (index < 0 || std::abs(distance) > SnapHelper()->GetSnapTol())
                return;
            origin.SetAxisPoint(points[index]);
        }
        // The origin stays at the reference given with the mode; the edge supplies only the axis
        // point.
        origin.SetPickPoint(m_reference);
        break;
    case Mode::GeometryOnly:
        break;
    }
}

// --- How origins show ------------------------------------------------------------------------------------------------

void QVxTweakOriginInferenceEngine::UpdateSelectionDisplay(const SmartPtr<ZOxSelection>& selection,
                                                           bool isSelected) const
{
    if (auto* origin = dynamic_cast<QVxOriginSelectionInterface*>(selection.get()))
        isSelected ? ShowSelected(*origin) : ShowDeselected(*origin);
}

void QVxTweakOriginInferenceEngine::ShowSelected(QVxOriginSelectionInterface& origin) const
{
    // Geometry is hidden in one case only: the mode is AxisPoint and an axis point was found.
    origin.SetDrawGeometry(!(m_mode == Mode::AxisPoint && origin.HasAxisPoint()));
    if (m_mode == Mode::AxisPoint)
        origin.SetDrawSnapPoints(false);
    if (m_mode == Mode::SnapPoint || m_mode == Mode::KeepGeometry) {
        origin.SetDrawSnapPoints(true);
        origin.SetDrawOriginGlyph(true);
        origin.SetDrawOriginPoint(true);
    }
}

void QVxTweakOriginInferenceEngine::ShowDeselected(QVxOriginSelectionInterface& origin) const
{
    // SnapPoint clears everything at once, while KeepGeometry switches off three flags and doesn't
    // touch the origin point. The other two modes leave the flags alone.
    if (m_mode == Mode::SnapPoint)
        origin.SetDrawNothing();
    if (m_mode == Mode::KeepGeometry) {
        origin.SetDrawOriginGlyph(false);
        origin.SetDrawGeometry(false);
        origin.SetDrawSnapPoints(false);
    }
}
