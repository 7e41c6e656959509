/*
 * Runs a selection step that turns a picked line, face or point into a direction, and works out
 * how a triad has to turn to follow it. OnActivate prepares the filter, the display list and the
 * observer that the other handlers rely on, and OnTerminate drops them. While the user points at
 * things, OnChangeSelect draws the direction that ProcessSelection finds; OnAccept uses the same
 * method and stores the result in m_direction. That value outlives the step until the next
 * activation, so PreciseAlignAxis can be called afterwards.
 */
#include "Command/Sketch/PreciseAlignAxisTool.h"

#include "Command/Sketch/PreciseInput/Resources.h"
#include "QvSrv/Input/GetVectorReq.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

namespace {
// How long what was picked is, so that the line stands out of it.
double GetLength(const VOxSelection& selection, const PkGeVector3d& direction)
{
    if (const auto* edge = dynamic_cast<const QIxEdgeSelection*>(&selection))
        return vyx::edge_length(edge->Edge());
    const bool isFace = dynamic_cast<const QIxFaceSelection*>(&selection);
    if (isFace || selection.IsKindOf(QVxWorkplaneSelection::SelectionTypeID()) ||
        selection.IsKindOf(QVxWorkaxisSelection::SelectionTypeID())) {
        const BBox box = selection.BoundingBox();
        const PkGeVector3d diagonal = box.IsEmpty() ? PkGeVector3d() : box.Max() - box.Min();
        return isFace ? std::abs(direction.dotProduct(diagonal.normal())) : diagonal.length();
    }
    const auto* geometry = dynamic_cast<const QVxGeometrySelection*>(&selection);
    const std::unique_ptr<PkGeEntity3d> entity = geometry ? geometry->AllocPkGeRep() : nullptr;
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(entity.get());
    // Curves count by the distance between their ends, so an arc gives its chord and a closed
    // curve 0. Points and endless lines give 0 too; the margin in OnChangeSelect still leaves
    // something to draw.
    return curve && curve->hasEnds() ? curve->startPoint().distanceTo(curve->endPoint()) : 0;
}
} // namespace

QVxPreciseAlignAxisTool::QVxPreciseAlignAxisTool(const PkGeMatrix3d& base, EAxisType axis)
    : QVxSelectorState(MakeCounted<ZOxSelectionSet>(), &m_ownFilter, SelectOne | SamePickPoint), m_base(base),
      m_axis(axis)
{
}

QVxPreciseAlignAxisTool::~QVxPreciseAlignAxisTool()
{
    // m_ownFilter is destroyed before the base class, which was given its address, so the base has
    // to let go of it first.
    SetFilter(nullptr);
}

YUxEventTarget* QVxPreciseAlignAxisTool::OnActivate()
{
    // Emptied first, so that a repeated activation doesn't add the filters twice.
    m_ownFilter.Clear();
    m_ownFilter.Add(MakeCounted<WUxPointFilter>());
    m_ownFilter.Add(MakeCounted<J4xPointFilter>());
    m_ownFilter.Add(MakeCounted<WUxCurveFilter>());
    m_ownFilter.Add(MakeCounted<J4xCurveFilter>());
    m_ownFilter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::AnyCurve | QIxEdgeFilter::SurfaceBodies |
                                               QIxEdgeFilter::SurfaceBodiesAmongOthers));
    m_ownFilter.Add(
        MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies | QIxVertexFilter::SurfaceBodiesAmongOthers));
    m_ownFilter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::Cylinder | QIxFaceFilter::Cone |
                                               QIxFaceFilter::Torus | QIxFaceFilter::SurfaceBodies |
                                               QIxFaceFilter::CompositeBodies));
    m_ownFilter.Add(MakeCounted<QVxWorkplaneFilter>());
    m_ownFilter.Add(MakeCounted<QVxWorkaxisFilter>());
    m_ownFilter.Add(MakeCounted<QVxWorkpointFilter>());

    if (!m_displayList) {
        m_displayList = TQuOwned(new VOxDisplayList);
        // Keeps the line in the nearest tenth of the depth range, so that the model doesn't hide
        // it.
        m_displayList->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1));
        m_displayList->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{1, 1, 0, 1}));
        const auto& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
        m_displayList->PushAttribute(
            MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = float(scheme.GetThinLineWidth())}));
    }
    m_observer = std::make_unique<VOxDLViewObserver>();
    m_observer->SetDisplayList(m_displayList);
    // Forgets the pick of an earlier run; until a new one, PreciseAlignAxis returns false.
    m_direction = {};
    SetStatusText(MSG_ALIGN_TRIAD_AXIS);
    return QVxSelectorState::OnActivate();
}

void QVxPreciseAlignAxisTool::OnTerminate(int64_t reason)
{
    GetSelectionSet()->RemoveAll();
    QVxSelectorState::OnTerminate(reason);
    m_ownFilter.Clear();
    // The observer goes before the list that it shows. From here GetViewObserver returns null.
    m_observer.reset();
    m_displayList.reset();
}

// --- What is picked --------------------------------------------------------------------------------------------------

YUxTargetStatus QVxPreciseAlignAxisTool::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                  const SmartPtr<ZOxSelectionSet>& highlight)
{
    // A candidate that gives neither a direction nor a point doesn't reach the base class. The
    // returned status is the same in both cases.
    if (QVxGetVectorReq::IsSelectionOk(candidate) || QVxGetPointReq::IsSelectionOk(candidate))
        QVxSelectorState::OnSelect(candidate, highlight);
    return {};
}

// In the coordinates of the scene. A point gives the way to it.
std::optional<QVxPreciseAlignAxisTool::Reference>
QVxPreciseAlignAxisTool::ProcessSelection(const SmartPtr<ZOxSelection>& selection) const
{
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    if (!picked || !KAxDocUtil::GetActiveEditingDocument())
        return {};
    // Directions are tried first, so something that could be read both ways counts as a direction
    // and not as a point.
    if (const auto line = QVxGetVectorReq::GetRequestFromSelection(picked); line && line->IsValid())
        return Reference{line->GetDirection(), line->GetTransform() * line->GetBasePoint()};
    const auto point = QVxGetPointReq::GetRequestFromSelection(picked);
    if (!point)
        return {};
    // m_base is in the coordinates of the edited part and the picked point in those of the scene,
    // so the origin has to be converted before the subtraction.
    const PkGePoint3d origin =
        QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * (PkGePoint3d::kOrigin + m_base.translation());
    const PkGeVector3d way = point->GetPoint() - origin;
    // The way isn't normalized, and the reference point lies in its middle. With the origin at 0
    // and a point at 4 on the X axis, the way is 4 long and the middle is at 2.
    return Reference{way, origin + way * 0.5};
}

void QVxPreciseAlignAxisTool::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    constexpr double kMargin = 2;
    // The old line goes first, so nothing is shown when there is no usable candidate.
    m_displayList->RemoveAll();
    const SmartPtr<VOxSelection> candidate =
        highlight && !highlight->IsEmpty() ? VOxToSceneSelection(highlight->GetFirst()) : nullptr;
    if (const std::optional<Reference> reference = ProcessSelection(candidate)) {
        // This is half of the line, which runs both ways from the reference point. An edge of
        // length 10 with a unit direction gives 12 to each side.
        const PkGeVector3d way = reference->direction * (GetLength(*candidate, reference->direction) + kMargin);
        m_displayList->Add(
            TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(reference->point - way, reference->point + way)));
    }
}

YUxTargetStatus QVxPreciseAlignAxisTool::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    const SmartPtr<ZOxSelection> first = pick && !pick->IsEmpty() ? pick->GetFirst() : nullptr;
    // Worked out before the selection set is emptied. An unusable pick leaves m_direction alone
    // and the step goes on.
    const std::optional<Reference> reference = ProcessSelection(first);
    GetSelectionSet()->RemoveAll(); // what can't be used mustn't end the step
    if (!reference)
        return {};
    GetSelectionSet()->Add(first);
    m_direction = reference->direction;
    return yux::kDone;
}

// --- Turning the axis ------------------------------------------------------------------------------------------------

bool QVxPreciseAlignAxisTool::PreciseAlignAxis(const PkGeMatrix3d& frame, PkGeMatrix3d& aligned) const
{
    // The null vector means that nothing was picked. The range check also keeps the index below
    // within 0 to 2.
    if (m_direction.isZeroLength() || m_axis < WAxTriadTypes::XAxis || m_axis > WAxTriadTypes::ZAxis)
        return false;
    PkGePoint3d origin;
    PkGeVector3d axes[3];
    m_base.getCoordSystem(origin, axes[0], axes[1], axes[2]);
    const size_t index = m_axis - WAxTriadTypes::XAxis;
    // The other two axes follow in cyclic order, for Y they are Z and X, so the cross products
    // below keep a right-handed triad right-handed. These are references: assigning to them
    // changes the array that setCoordSystem gets.
    PkGeVector3d &turned = axes[index], &second = axes[(index + 1) % 3], &third = axes[(index + 2) % 3];

    PkGeVector3d direction = (frame.inverse() * m_direction).normal();
    // Parallel vectors, in the same or opposite sense, have no cross product to serve as the
    // normal. The output is left untouched.
    if (direction.isParallelTo(turned))
        return false;
    // Of the two senses the nearer one is taken, so the axis turns by 90 degrees at most. For an X
    // axis of (1, 0, 0), a direction of (−0.6, 0.8, 0) becomes (0.6, −0.8, 0).
    if (direction.dotProduct(turned) < 0)
        direction.negate();

    // The triad turns about the other axis that is nearer to the normal of the turn.
    const PkGeVector3d normal = direction.crossProduct(turned).normal();
    // Taken now, because both vectors are overwritten below and should keep their lengths.
    const double secondLength = second.length(), thirdLength = third.length();
    if (std::abs(second.dotProduct(normal)) > std::abs(third.dotProduct(normal))) {
        second = normal * std::copysign(secondLength, second.dotProduct(normal));
        third = direction.crossProduct(second).normal() * thirdLength;
    } else {
        // The axis nearer to the normal is laid on it with its own sign, so it doesn't flip, and
        // the remaining one follows from the cross product. With unit axes, turning X to (0.6,
        // 0.8, 0) gives the normal (0, 0, −1); Z stays (0, 0, 1) and Y becomes (−0.8, 0.6, 0). A
        // tie ends up here as well.
        third = normal * std::copysign(thirdLength, third.dotProduct(normal));
        second = third.crossProduct(direction).normal() * secondLength;
    }
    turned = direction;
    // The origin is that of m_base, so the triad turns in place.
    aligned.setCoordSystem(origin, axes[0], axes[1], axes[2]);
    return true;
}
