/*
 * Sorts what was picked into a main type, a sub type and a geometry type, and makes its point,
 * curve, surface, value or exact shape on request. SetTypes reads the types from the measured
 * entity and form. MakeValue, MakeShape and CanMeasureAgainst go by the main type, so the types
 * must be set before these are used. SelectionAllowed tests the mouse either by a new pick or by
 * the distance to the exact shape.
 */
#include "QvSrv/Selection/GeometrySelection.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Shape.h"
#include "ZrkYU/Event.h"
#include "ky/Browser/BrowserUtil.h"

#include <algorithm>

constinit const VOxSelectionRecord QVxMeasureableSelection::kRecord{.type = 588};

constinit const VOxSelectionRecord QVxObjectSelection::kRecord{.type = 612};

constinit const VOxSelectionRecord QVxGeometrySelection::kRecord{.type = 577};

std::unique_ptr<PkGeLinearEnt3d> QVxMeasureableSelection::MakeLine(bool inNode) const
{
    std::unique_ptr<PkGeCurve3d> curve = MakeCurve(MeasuredCurve, inNode);
    auto* line = dynamic_cast<PkGeLinearEnt3d*>(curve.get());
    // Ownership moves only if the cast succeeds. Otherwise the curve is freed at the end of the
    // method and the result is null.
    if (line)
        curve.release();
    return std::unique_ptr<PkGeLinearEnt3d>(line);
}

VYxShape QVxMeasureableSelection::MakeShape() const
{
    // A point has no curve and is made into a shape by itself. Anything else without a curve gives
    // an empty shape.
    if (m_mainType == MeasuredPoint)
        return VYxShape(PkGePosition3d(MakePoint()));
    const std::unique_ptr<PkGeCurve3d> curve = MakeCurve(MeasuredCurve);
    return curve ? VYxShape(*curve) : VYxShape();
}

bool QVxMeasureableSelection::CanMeasureAgainst(const SmartPtr<VOxSelection>& other) const
{
    // The cast gives null for a null selection as well as for one that can't be measured.
    const auto* measured = dynamic_cast<const QVxMeasureableSelection*>(other.get());
    return measured && m_mainType != NotMeasured && measured->m_mainType != NotMeasured;
}

bool QVxMeasureableSelection::SelectionAllowed(const YUxEvent& event) const
{
    VOxSceneView* view = VOxSceneUtil::GetView(&event);
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target)
        return false;
    // This runs whenever the mouse moves, and their exact shape may be large: they are picked again instead.
    const bool isWhole = m_mainType == MeasuredPart || m_mainType == MeasuredComponent;
    // A face is picked again too, but needs a hit equal to itself. For a part or component, a hit
    // on anything with the same root path will do.
    if (isWhole || m_mainType == MeasuredFace) {
        const auto hits = MakeCounted<ZOxSelectionSet>();
        view->Select(VOxSceneUtil::GetPoint3dFromEvent(&event), hits, nullptr);
        return std::ranges::any_of(hits->GetSelections(), [&](const SmartPtr<ZOxSelection>& hit) {
            const SmartPtr<VOxSelection> selection = VOxToSceneSelection(hit);
            return selection && (isWhole ? selection->GetPath().HasSameRootPath(GetPath()) : IsEqual(selection));
        });
    }
    const VOxToleranceFigurer tolerance = view->GetToleranceFigurer();
    // The mouse becomes a line into the scene. In perspective it runs from the eye through the
    // mouse, so its direction changes with the position; in a parallel view it is the same
    // everywhere.
    const PkGePoint3d mouse = target->DeviceToWorld(PkGePoint3d(event.Position().x, event.Position().y, 0));
    const PkGeVector3d direction =
        tolerance.IsPerspective() ? mouse - tolerance.GetEyePoint() : tolerance.GetViewDirection();
    const auto distance = VYxShape(PkGeLine3d(mouse, direction)).GetMinDistance(MakeShape());
    // The tolerance is asked for at the place found, not once for the view. With a tolerance of
    // 0.5 there, distances of 0.3 and 0.5 are allowed and 0.6 isn't; without a distance the answer
    // is no.
    return distance && distance->value <= tolerance.GetTolerance(distance->there);
}

bool QVxObjectSelection::IsHealthy() const
{
    return QVxPatientUtil::IsHealthy(GetSelectionObject());
}

bool QVxObjectSelection::AllowInFolder() const
{
    // An object that isn't a KYxNode reaches the check as an empty reference.
    return KYxBrowserUtil::CanBeInFolder(TQuRefCast<KYxNode>(GetSelectionObject()));
}

// --- By the form -----------------------------------------------------------------------------------------------------

namespace {
struct MeasuredTypes
{
    int mainType, subType, geomType;
};

MeasuredTypes GetTypes(const PkGeCurve3d& curve)
{
    using Type = QVxMeasureableSelection;
    switch (curve.type()) {
    // An endless line and a segment differ in sub type but share the geometry type, so code that
    // needs just a direction can treat them alike.
    case PkGeEntity3d::kLine:
        return {Type::MeasuredCurve, Type::EndlessLine, Type::LineGeom};
    case PkGeEntity3d::kLineSeg:
        return {Type::MeasuredCurve, Type::StraightCurve, Type::LineGeom};
    case PkGeEntity3d::kCircArc:
        // Only closure tells a circle from an arc: a full turn is a CircleCurve, three quarters of
        // one an ArcCurve. Both are RoundGeom.
        return {Type::MeasuredCurve, curve.isClosed() ? Type::CircleCurve : Type::ArcCurve, Type::RoundGeom};
    case PkGeEntity3d::kEllipArc:
        return {Type::MeasuredCurve, Type::EllipseCurve, Type::OtherCurveGeom};
    default:
        return {Type::MeasuredCurve, Type::FreeCurve, Type::OtherCurveGeom};
    }
}

MeasuredTypes GetTypes(const VYxSurface& surface)
{
    using Type = QVxMeasureableSelection;
    using Kind = vyx::SurfaceEquation::Kind;
    switch (surface.GetEquation().kind) {
    case Kind::Cylinder:
        return {Type::MeasuredFace, Type::CylinderFace, Type::OtherGeom};
    case Kind::Cone:
        return {Type::MeasuredFace, Type::ConeFace, Type::OtherGeom};
    case Kind::Sphere:
        return {Type::MeasuredFace, Type::SphereFace, Type::OtherGeom};
    case Kind::Torus:
        return {Type::MeasuredFace, Type::TorusFace, Type::OtherGeom};
    // Planes of kind kPlane are sorted out by the overload below before it comes here, so this is
    // for the remaining surfaces.
    default:
        return {Type::MeasuredFace, Type::OtherFace, Type::OtherGeom};
    }
}

MeasuredTypes GetTypes(const PkGeEntity3d* form)
{
    using Type = QVxMeasureableSelection;
    // The null test comes first because the form is dereferenced next. A form that is no point,
    // plane, curve or VYxSurface ends up as NotMeasured too.
    if (!form)
        return {Type::NotMeasured, 0, Type::OtherGeom};
    if (form->isKindOf(PkGeEntity3d::kPoint))
        return {Type::MeasuredPoint, Type::OtherPoint, Type::PointGeom};
    if (form->isKindOf(PkGeEntity3d::kPlane))
        return {Type::MeasuredFace, Type::EndlessPlane, Type::EndlessPlaneGeom};
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(form))
        return GetTypes(*curve);
    const auto* surface = dynamic_cast<const VYxSurface*>(form);
    return surface ? GetTypes(*surface) : MeasuredTypes{Type::NotMeasured, 0, Type::OtherGeom};
}
} // namespace

void QVxGeometrySelection::SetTypes()
{
    const VYxENTITY entity = GetMeasuredEntity();
    // A loop is known by its entity alone, so no form is made for it.
    if (entity.GetKind() == VYxENTITY::Kind::Loop) {
        SetTypes(MeasuredLoop, 0, OtherGeom);
        return;
    }
    const MeasuredTypes types = GetTypes(AllocMeasuredForm().get());
    // The form of a flat face is a plane without bounds, the same as that of a plane which is no
    // face. The entity decides: with a face it becomes PlanarFace, otherwise it stays
    // EndlessPlane.
    if (types.geomType == EndlessPlaneGeom && entity.GetKind() == VYxENTITY::Kind::Face)
        SetTypes(MeasuredFace, PlanarFace, PlaneGeom);
    else
        SetTypes(types.mainType, types.subType, types.geomType);
}

std::unique_ptr<PkGeEntity3d> QVxGeometrySelection::MakeForm(bool inNode) const
{
    std::unique_ptr<PkGeEntity3d> form = AllocMeasuredForm();
    // The measured form is in the node's coordinates, and is left in them if the caller asks for
    // that.
    if (form && !inNode)
        form->transformBy(GetGeometryXform());
    return form;
}

PkGePoint3d QVxGeometrySelection::MakePoint(bool inNode) const
{
    const std::unique_ptr<PkGeEntity3d> form = MakeForm(inNode);
    const auto* point = dynamic_cast<const PkGePosition3d*>(form.get());
    // Anything but a point gives the origin, which looks like a real result, so callers have to
    // check the main type first.
    return point ? point->point3d() : PkGePoint3d();
}

// The number of the wanted curve is ignored, since there is one form and so at most one curve.
std::unique_ptr<PkGeCurve3d> QVxGeometrySelection::MakeCurve(int, bool inNode) const
{
    std::unique_ptr<PkGeEntity3d> form = MakeForm(inNode);
    auto* curve = dynamic_cast<PkGeCurve3d*>(form.get());
    if (curve)
        form.release();
    return std::unique_ptr<PkGeCurve3d>(curve);
}

std::unique_ptr<PkGeSurface> QVxGeometrySelection::MakeSurface(bool inNode) const
{
    std::unique_ptr<PkGeEntity3d> form = MakeForm(inNode);
    auto* surface = dynamic_cast<PkGeSurface*>(form.get());
    // As with curves, the form is released only to a new owner. A form that is no surface is freed
    // here.
    if (surface)
        form.release();
    return std::unique_ptr<PkGeSurface>(surface);
}

double QVxGeometrySelection::MakeValue() const
{
    // One number stands for each type: the area of a face, the length of a loop or of a curve with
    // ends.
    if (GetMainType() == MeasuredFace)
        return MakeShape().GetArea();
    if (GetMainType() == MeasuredLoop)
        return MakeShape().GetLength();
    const std::unique_ptr<PkGeCurve3d> curve = MakeCurve(MeasuredCurve, true);
    // An endless line has no ends and gives 0, as does a point, which has no curve.
    return curve && curve->hasEnds() ? VYxShape(*curve).GetLength() : 0;
}

VYxShape QVxGeometrySelection::MakeShape() const
{
    // The entity is preferred because it has bounds: a flat face of 2 by 3 gives an area of 6,
    // while its form is an endless plane.
    if (GetMainType() == MeasuredFace || GetMainType() == MeasuredLoop)
        if (const VYxENTITY entity = GetMeasuredEntity())
            return VYxShape(entity, GetGeometryXform());
    // A face without an entity falls back on its surface. Points and curves, and a face without a
    // surface, go on to the base.
    const std::unique_ptr<PkGeSurface> surface = GetMainType() == MeasuredFace ? MakeSurface() : nullptr;
    return surface ? VYxShape(*surface) : QVxObjectSelection::MakeShape();
}
