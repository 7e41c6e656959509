/*
 * Measures up to three picks and tells the results as numbers and texts. Measure clears the record
 * and describes each pick in m_values[1] to m_values[3]; what lies between the first two goes to
 * m_values[0], as does the wanted value of a single pick in some modes. Distances are taken
 * between shapes, angles between sides that start at a common corner. UpdateXYZAndDelta then adds
 * differences and places along the axes of m_system. The getters read the first record that
 * exists, and Write puts values into the units of the document.
 */
#include "QvSrv/Measure/Measurement.h"

#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Shape.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/SizeText.h"
#include "ky/Component/MassProperties.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <numbers>

namespace {
using Values = QVxMeasureValues;
using Measured = QVxMeasureableSelection;

// --- Units -----------------------------------------------------------------------------------------------------------

enum class Quantity
{
    None,
    Length,
    Angle,
    Area,
    Volume,
    Mass,
};

Quantity GetQuantity(int result)
{
    switch (result) {
    case Values::Angle:
    case Values::TotalAngle:
        return Quantity::Angle;
    case Values::Area:
    case Values::TotalArea:
        return Quantity::Area;
    case Values::Volume:
    case Values::TotalVolume:
        return Quantity::Volume;
    case Values::Mass:
    case Values::TotalMass:
        return Quantity::Mass;
    case Values::Intersection:
    case Values::NoProperties:
    case Values::ThreadDesignation:
    case Values::ThreadClass:
    case Values::ThreadDirection:
        return Quantity::None;
    default:
        // Results with three numbers have no cases for Y and Z, such as 9 and 10 after MinDelta.
        // The range from 3 to 44 therefore counts as lengths, once the cases above have taken out
        // what isn't one.
        return result >= Values::CenterDistance && result <= Values::TotalDistance ? Quantity::Length : Quantity::None;
    }
}

KYxUnitComplex GetUnit(const KYxUnitSystem& system, Quantity quantity)
{
    switch (quantity) {
    case Quantity::Angle:
        return system.Angle();
    case Quantity::Mass:
        return system.Mass();
    default: {
        // Starts as a length. Combined with a length to the power 1 it measures areas, to the
        // power 2 volumes.
        KYxUnitComplex unit(system.Length());
        if (quantity != Quantity::Length)
            unit.Combine(system.Length(), quantity == Quantity::Area ? 1 : 2);
        return unit;
    }
    }
}

// --- What a pick is by itself ----------------------------------------------------------------------------------------

double GetLength(const PkGeCurve3d& curve)
{
    return VYxShape(curve).GetLength();
}

void TellRound(Values& values, double radius)
{
    values.Set(Values::Radius, radius);
    values.Set(Values::Diameter, 2 * radius);
}

void TellEllipse(Values& values, const PkGeEllipArc3d& ellipse)
{
    // The half axes may lean; their squares and the area between them are those of the upright ones.
    const PkGeVector3d one = ellipse.evalPoint(0) - ellipse.center(),
                       other = ellipse.evalPoint(std::numbers::pi / 2) - ellipse.center();
    const double squares = one.lengthSqrd() + other.lengthSqrd(), twice = 2 * one.crossProduct(other).length();
    // With half axes a and b, squares is a² + b² and twice is 2ab, so the roots are a + b and a −
    // b. For 5 and 3 that is 34 and 30, hence 8 and 2, and from these 5 and 3 again. For a circle
    // the difference is 0, and rounding could take it below.
    const double sum = std::sqrt(squares + twice), difference = std::sqrt(std::max(squares - twice, 0.0));
    values.Set(Values::MajorRadius, (sum + difference) / 2);
    values.Set(Values::MinorRadius, (sum - difference) / 2);
    values.Set(Values::MajorDiameter, sum + difference);
    values.Set(Values::MinorDiameter, sum - difference);
}

void TellCurve(Values& values, const QVxGeometry& pick)
{
    const std::unique_ptr<PkGeCurve3d> curve = pick.MakeCurve();
    // An endless curve, such as a work axis, has no length to tell.
    if (!curve || !curve->hasEnds())
        return;
    const double length = GetLength(*curve);
    if (pick.IsRadius()) {
        // The line itself is the radius or the diameter: 10 as a diameter gives the radius 5, and
        // 10 as a radius gives the diameter 20. No Length is told for such a line, so the method
        // ends here.
        const bool isDiameter = pick.GetSubKind() == Measured::DiameterLine;
        TellRound(values, isDiameter ? length / 2 : length);
        values.SetMainType(isDiameter ? Values::Diameter : Values::Radius);
        return;
    }
    values.Set(Values::Length, length);
    values.SetMainType(Values::Length);
    if (const auto* arc = dynamic_cast<const PkGeCircArc3d*>(curve.get())) {
        TellRound(values, arc->radius());
        // Replaces Length as the result that is told first: a full circle goes by its diameter, an
        // arc by its radius. Only the arc has an angle.
        values.SetMainType(arc->isClosed() ? Values::Diameter : Values::Radius);
        if (!arc->isClosed())
            values.Set(Values::Angle, std::abs(arc->endAng() - arc->startAng()));
    } else if (const auto* ellipse = dynamic_cast<const PkGeEllipArc3d*>(curve.get())) {
        TellEllipse(values, *ellipse);
    }
}

void TellFace(Values& values, const QVxGeometry& pick, const VYxShape& shape)
{
    if (!pick.HasArea())
        return;
    values.Set(Values::Area, shape.GetArea());
    values.Set(Values::Perimeter, shape.GetLength());
    values.SetMainType(Values::Area);
    const std::unique_ptr<PkGeSurface> form = pick.MakeSurface();
    const auto* surface = dynamic_cast<const VYxSurface*>(form.get());
    // Area and perimeter are there already. Only the radii need the equation, which no other class
    // of surface gives here.
    if (!surface)
        return;
    const vyx::SurfaceEquation equation = surface->GetEquation();
    // A cone is left out, since its radius changes along the axis.
    if (pick.GetSubKind() == Measured::CylinderFace || pick.GetSubKind() == Measured::SphereFace)
        TellRound(values, equation.radius);
    if (pick.GetSubKind() == Measured::TorusFace) {
        values.Set(Values::MajorRadius, equation.radius);
        values.Set(Values::MinorRadius, equation.minorRadius);
    }
}

// The centre of what is round, or the axis about which it turns; a point is its own. Null for everything else.
std::unique_ptr<PkGeEntity3d> FindCenter(const QVxGeometry& pick)
{
    if (pick.IsPoint())
        return std::make_unique<PkGePosition3d>(pick.MakePoint());
    const std::unique_ptr<PkGeCurve3d> curve = pick.IsCurve() ? pick.MakeCurve() : nullptr;
    if (const auto* round = dynamic_cast<const PkGeEllipArc3d*>(curve.get()))
        return std::make_unique<PkGePosition3d>(round->center());
    const std::unique_ptr<PkGeSurface> form = pick.MakeSurface();
    const auto* surface = dynamic_cast<const VYxSurface*>(form.get());
    if (!surface)
        return nullptr;
    const vyx::SurfaceEquation equation = surface->GetEquation();
    // Spheres and tori have a point for a centre, cylinders and cones only an axis. Describe tells
    // points alone, whereas MeasureDistances can measure from either.
    switch (pick.GetSubKind()) {
    case Measured::SphereFace:
    case Measured::TorusFace:
        return std::make_unique<PkGePosition3d>(equation.origin);
    case Measured::CylinderFace:
    case Measured::ConeFace:
        return std::make_unique<PkGeLine3d>(equation.origin, equation.axis);
    default:
        return nullptr;
    }
}

// Of a component, a part or a body, as the user has set them; in the coordinates of the scene.
VYxMassPropState GetMassProperties(const Measured& pick)
{
    constexpr int kExact = VYxMassPropRequestor::kAccuracyLevels;
    // Selections of whole documents are asked first. One with a path is measured as that
    // occurrence, one without as the component itself.
    if (const auto* document = dynamic_cast<const QVxDocSelection*>(&pick)) {
        const KYxOccurrencePath path = document->GetOccurrencePath();
        if (!path.IsEmpty())
            return kyx::MeasureMass(path, kExact);
        const TQuRef<KYxComponent> component = document->GetComponent();
        return component ? kyx::MeasureMass(*component, 0, kExact) : VYxMassPropState();
    }
    const auto* ofPart = dynamic_cast<const QIxPartSelectionBase*>(&pick);
    const TQuRef<KYxPart> part = ofPart ? ofPart->GetPart() : nullptr;
    if (!part)
        return {};
    const auto* body = dynamic_cast<const QIxBodySelection*>(&pick);
    const auto solid = body ? TQuRefCast<KYxBody>(body->GetSelectionObject()) : nullptr;
    // Without a picked body the id is 0, for the whole part. The result is in the coordinates of
    // the part, and the transform of the occurrence takes it into the scene.
    return kyx::Place(kyx::MeasureMass(*part, solid ? solid->GetNodeId() : 0, kExact), ofPart->GetOccNetXForm());
}

// The result for which the mode asks, when there is one pick.
int FindWantedResult(const Values& values, QVxMeasurement::EDistAngleType mode)
{
    // The first result that is there wins, so the lists below are orders of preference. For
    // LoopLength a face answers with its perimeter and an open curve with its length.
    const auto firstOf = [&](std::initializer_list<int> results) {
        const auto found = std::ranges::find_if(results, [&](int result) { return values.Has(result); });
        return found == results.end() ? int(Values::Nothing) : *found;
    };
    switch (mode) {
    case QVxMeasurement::Angle:
        // An arc answers with its angle. Anything without one falls back on its main result, and
        // on Nothing when it has none.
        return firstOf({Values::Angle, values.GetMainType()});
    case QVxMeasurement::LoopLength:
        return firstOf({Values::LoopLength, Values::Perimeter, Values::Length});
    case QVxMeasurement::Area:
        return firstOf({Values::Area});
    default:
        return values.GetMainType();
    }
}

// --- Angles ----------------------------------------------------------------------------------------------------------

// A straight line or a plane, and where it was picked: that tells the side which is meant.
struct Side
{
    std::unique_ptr<PkGeLinearEnt3d> line;
    std::unique_ptr<PkGePlane> plane;
    PkGePoint3d picked, middle; // on it

    explicit Side(const QVxGeometry& pick)
    {
        line = pick.MakeLineSeg();
        const std::unique_ptr<PkGeSurface> surface = pick.MakeSurface();
        // The side needs either a line or a plane, because OnIt takes the plane when there is no
        // line. MeasureAngle sees to this by letting only linear picks through that aren't points.
        if (const auto* flat = dynamic_cast<const PkGePlane*>(surface.get()))
            plane = std::make_unique<PkGePlane>(*flat);
        const VYxShape shape = static_cast<const Measured&>(*pick.GetSelection()).MakeShape();
        const auto nearest = VYxShape(PkGePosition3d(pick.GetSelectionPoint())).GetMinDistance(shape);
        // The pick may lie beside the geometry, so the nearest place on the shape is used. If no
        // distance can be found, the point of the pick has to do.
        picked = middle = nearest ? nearest->there : pick.GetSelectionPoint();
        // Only a shape that has ends has a middle. For an endless or empty one, middle stays the
        // same as picked.
        if (!shape.IsEndless() && !shape.IsEmpty())
            middle = OnIt(shape.GetBox().Center());
    }

    PkGePoint3d OnIt(const PkGePoint3d& point) const
    {
        // The line is made endless, because the closest point on a segment would stop at its ends.
        return line ? PkGeLine3d(line->pointOnLine(), line->direction()).closestPointTo(point)
                    : plane->closestPointTo(point);
    }
    // From where they meet to the picked side.
    template <class Meeting> PkGeVector3d From(const Meeting& meeting) const
    {
        // A pick right at the meeting tells no side, so the middle of the geometry is asked
        // instead. That can be there too, and the way is then as good as zero; MakeCorner deals
        // with it.
        const PkGeVector3d way = picked - meeting(picked);
        return way.length() > vyx::get_resabs() ? way : middle - meeting(middle);
    }
};

struct Corner
{
    PkGePoint3d vertex;
    PkGeVector3d one, other; // the sides from there
};

// A side that was picked where both meet has no direction of its own: it then takes the one that gives the smaller
// angle.
Corner MakeCorner(const PkGePoint3d& vertex, PkGeVector3d one, const PkGeVector3d& alongOne, PkGeVector3d other,
                  const PkGeVector3d& alongOther)
{
    const bool isOneOpen = one.length() <= vyx::get_resabs(), isOtherOpen = other.length() <= vyx::get_resabs();
    if (isOneOpen)
        one = alongOne;
    if (isOtherOpen)
        other = alongOther;
    // One open side may be turned round freely. If it runs along (1, 0, 0) and the other along
    // (−1, 1, 0), the product is −1; turned to (−1, 0, 0) the angle is 45° and not 135°. When both
    // are open, turning one is enough.
    if ((isOneOpen || isOtherOpen) && one.dotProduct(other) < 0)
        (isOneOpen ? one : other).negate();
    return {vertex, one, other};
}

std::optional<Corner> FindCorner(const Side& one, const Side& other)
{
    if (one.line && other.line) {
        PkGePoint3d here, there;
        if (!one.line->closestPoints(*other.line, here, there))
            return {};
        // Lines that pass each other in space have two closest points. Each side starts from its
        // own, and the vertex is the one on the first line.
        return MakeCorner(here, one.From([&](const PkGePoint3d&) { return here; }), one.line->direction(),
                          other.From([&](const PkGePoint3d&) { return there; }), other.line->direction());
    }
    if (one.plane && other.plane) {
        PkGeLine3d edge;
        if (!one.plane->intersectWith(*other.plane, edge))
            return {};
        // Each point is taken from its own foot on the edge. Both ways are then perpendicular to
        // the edge, and the angle between them is that of the planes.
        const auto meeting = [&](const PkGePoint3d& point) { return edge.closestPointTo(point); };
        return MakeCorner(meeting(one.picked), one.From(meeting), one.plane->normal().crossProduct(edge.direction()),
                          other.From(meeting), other.plane->normal().crossProduct(edge.direction()));
    }
    // A plane followed by a line is the case below with the roles exchanged. The sides are swapped
    // back, so that the first still belongs to the first pick.
    if (one.plane) {
        std::optional<Corner> corner = FindCorner(other, one);
        if (corner)
            std::swap(corner->one, corner->other);
        return corner;
    }
    // Made endless, since a segment needn't reach the plane.
    const PkGeLine3d line(one.line->pointOnLine(), one.line->direction());
    PkGePoint3d vertex;
    if (!line.intersectWith(*other.plane, vertex))
        return {};
    const auto meeting = [&](const PkGePoint3d&) { return vertex; };
    const auto inPlane = [&](const PkGeVector3d& way) {
        const PkGeVector3d normal = other.plane->normal();
        return way - normal * way.dotProduct(normal);
    };
    // The angle between a line and a plane is that to the line's own shadow in it, on the picked side.
    PkGeVector3d shadow = inPlane(line.direction());
    // A line that stands upright on the plane has no shadow. Every direction in the plane is then
    // at a right angle to it, so one is as good as another.
    if (shadow.length() <= vyx::get_resabs())
        shadow = other.plane->normal().perpVector();
    // The sign tells on which half of the shadow the plane was picked. Close to 0 it tells
    // nothing, and the zero vector leaves it to MakeCorner to take the smaller angle.
    const double side = other.From(meeting).dotProduct(shadow);
    const PkGeVector3d below = std::abs(side) <= vyx::get_resabs() ? PkGeVector3d() : side < 0 ? -shadow : shadow;
    return MakeCorner(vertex, one.From(meeting), line.direction(), below, shadow);
}
} // namespace

// --- Measuring -------------------------------------------------------------------------------------------------------

void QVxMeasurement::SetPlace(QVxMeasureValues& values, int result, const PkGeVector3d& place) const
{
    const auto set = [&](int which, double value) {
        values.Set(which, std::abs(value) < vyx::get_resabs() ? 0 : value); // never "-0"
    };
    set(result, place.x);
    set(result + 1, place.y);
    // A sheet has no Z. Its key stays unset instead of holding 0, so that Has tells the two apart.
    if (!m_isOnSheet)
        set(result + 2, place.z);
}

SmartPtr<QVxMeasureValues> QVxMeasurement::Describe(const QVxGeometry& pick) const
{
    auto values = MakeCounted<QVxMeasureValues>(GetTitleForSelection(pick.GetSelection()));
    // The cast isn't checked. Measure only comes here with picks whose kind isn't NotMeasured.
    const auto& measured = static_cast<const Measured&>(*pick.GetSelection());
    const auto setPoint = [&](int result, const PkGePoint3d& point) {
        SetPlace(*values, result, (m_system * point).asVector());
    };
    switch (pick.GetKind()) {
    case Measured::MeasuredPoint:
        setPoint(Values::Position, pick.MakePoint());
        break;
    case Measured::MeasuredCurve:
        TellCurve(*values, pick);
        break;
    case Measured::MeasuredFace:
        TellFace(*values, pick, measured.MakeShape());
        break;
    case Measured::MeasuredLoop:
        // The one value of a loop is its area when it has one, and its length otherwise.
        values->Set(pick.HasArea() ? Values::Area : Values::LoopLength, measured.MakeValue());
        values->SetMainType(pick.HasArea() ? Values::Area : Values::LoopLength);
        if (pick.HasArea())
            values->Set(Values::Perimeter, measured.MakeShape().GetLength());
        break;
    default: {
        VYxMassPropState mass = GetMassProperties(measured);
        if (!mass.unweighed.empty())
            mass = {}; // a part of it would be taken for all
        // The area of the mass properties is preferred. The shape stands in when they have none,
        // also after they were emptied above, so an area can be told without a mass.
        const bool knowsArea = mass.Has(VYxMassPropState::Area) && mass.area > 0;
        const double area = knowsArea ? mass.area : measured.MakeShape().GetArea();
        if (area > 0) {
            values->Set(Values::Area, area);
            values->SetMainType(Values::Area);
        }
        // The record holds a thousandth of the mass in the state: 2500 there is 2.5 here.
        if (mass.mass > 0)
            values->Set(Values::Mass, mass.mass / 1000);
        if (mass.Has(VYxMassPropState::Volume) && mass.volume > 0) {
            values->Set(Values::Volume, mass.volume);
            // Set after the area, and so takes its place as the result that is told first.
            values->SetMainType(Values::Volume);
            setPoint(Values::VolumeCenterPosition, mass.center);
        }
    }
    }
    // A point has told its position already. For a cylinder or cone FindCenter gives an axis,
    // which the cast below leaves out.
    const std::unique_ptr<PkGeEntity3d> center = pick.IsPoint() || pick.IsRadius() ? nullptr : FindCenter(pick);
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(center.get()))
        setPoint(Values::CenterPosition, point->point3d());
    return values;
}

void QVxMeasurement::MeasureDistances(const QVxGeometry& first, const QVxGeometry& second)
{
    const VYxShape here = static_cast<const Measured&>(*first.GetSelection()).MakeShape(),
                   there = static_cast<const Measured&>(*second.GetSelection()).MakeShape();
    // Keeps the two end points for UpdateXYZAndDelta and the value for the texts. A distance that
    // couldn't be found leaves both unset.
    const auto note = [&](EDistance which, int result, const std::optional<VYxShape::Distance>& distance) {
        if (!distance)
            return;
        m_distances[which] = {true, distance->here, distance->there};
        m_values[0]->Set(result, distance->value);
    };
    const auto smallest = here.GetMinDistance(there);
    note(Minimum, Values::MinDistance, smallest);
    // A mark that the picks meet. Its presence counts, and the 0 is no measured value.
    if (smallest && smallest->value <= vyx::get_resabs())
        m_values[0]->Set(Values::Intersection, 0);
    // Two points have only one distance, so the other kinds would repeat it.
    if (first.IsPoint() && second.IsPoint())
        return;
    // Relies on the order of the kinds: those from MeasuredPart on get the smallest distance only.
    if (m_mode != Distance || first.GetKind() >= Measured::MeasuredPart || second.GetKind() >= Measured::MeasuredPart)
        return;
    // An axis counts as a centre too, so two cylinders are measured from axis to axis. Both picks
    // need one.
    if (const auto center = FindCenter(first), otherCenter = FindCenter(second); center && otherCenter)
        note(CenterToCenter, Values::CenterDistance, VYxShape(*center).GetMinDistance(VYxShape(*otherCenter)));
    note(Maximum, Values::MaxDistance, here.GetMaxDistance(there));
}

void QVxMeasurement::MeasureAngle(const QVxGeometry& first, const QVxGeometry& second)
{
    std::optional<Corner> corner;
    if (m_usesVertexPoint) {
        // With a vertex, the angle is that between the ways from it to two points. A point that
        // lies on the vertex has no direction, and no angle is told.
        if (!first.IsPoint() || !second.IsPoint())
            return;
        corner = {m_vertexPoint, first.MakePoint() - m_vertexPoint, second.MakePoint() - m_vertexPoint};
        if (corner->one.isZeroLength() || corner->other.isZeroLength())
            return;
    } else {
        if (first.IsPoint() || second.IsPoint() || !first.IsLinear() || !second.IsLinear())
            return;
        corner = FindCorner(Side(first), Side(second));
    }
    // The angle is in radians. Without a corner it is 0 and still counts as a result, while the
    // three points keep their cleared values.
    m_values[0]->Set(Values::Angle, corner ? corner->one.angleTo(corner->other) : 0); // parallel ones have none
    if (corner) {
        m_anglePoints[0] = corner->vertex;
        m_anglePoints[1] = corner->vertex + corner->one;
        m_anglePoints[2] = corner->vertex + corner->other;
    }
}

bool QVxMeasurement::Measure(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second,
                             const SmartPtr<VOxSelection>& vertex)
{
    RemoveMeasureResult();
    QVxGeometry picks[3];
    const SmartPtr<VOxSelection>* selections[] = {&first, &second, &vertex};
    for (int i = 0; i < 3; ++i) {
        if (!*selections[i])
            continue;
        picks[i].SetSelection(*selections[i]);
        // One pick that can't be measured spoils the whole: what was noted for the picks before it
        // goes as well.
        if (picks[i].GetKind() == Measured::NotMeasured) {
            RemoveMeasureResult();
            return false;
        }
        m_picks[i] = *selections[i];
        m_values[i + 1] = Describe(picks[i]);
    }
    if (m_picks[0] && m_picks[1]) {
        m_values[0] = MakeCounted<QVxMeasureValues>();
        // With a vertex point only the angle is wanted.
        if (IsDistance(m_mode) && !m_usesVertexPoint)
            MeasureDistances(picks[0], picks[1]);
        // Tried in the distance modes too. It adds nothing when the picks have no angle, as with a
        // point and a line.
        MeasureAngle(picks[0], picks[1]);
        // Set even if there is neither, which is why the next test looks at the values and not at
        // the main type.
        m_values[0]->SetMainType(m_values[0]->Has(Values::MinDistance) ? Values::MinDistance : Values::Angle);
        if (m_values[0]->GetAll().empty()) {
            RemoveMeasureResult();
            return false;
        }
        UpdateXYZAndDelta();
    } else if (const SmartPtr<QVxMeasureValues>& only = m_values[m_picks[0] ? 1 : 2]) {
        // Keeps the record from being empty, so that whoever reads it learns that there is nothing
        // to tell of the pick.
        if (only->GetAll().empty())
            only->Set(Values::NoProperties, 0);
        only->SetMainType(FindWantedResult(*only, m_mode));
        // The wanted value is copied into m_values[0], where GetMainValues looks first. In the
        // other modes that stays null for a single pick, and the pick's own record answers.
        if (m_mode == LoopLength || m_mode == Area) {
            m_values[0] = MakeCounted<QVxMeasureValues>();
            m_values[0]->SetMainType(only->GetMainType());
            m_values[0]->SetMainValue(only->GetMainValue());
        }
    }
    // A vertex that is picked alone is enough for a result.
    return m_values[1] || m_values[2] || m_values[3];
}

void QVxMeasurement::UpdateXYZAndDelta()
{
    if (!m_values[0])
        return;
    // Stands in the order of m_distances. A different one would tell a difference with the wrong
    // distance.
    constexpr int kDeltas[] = {Values::CenterDelta, Values::MinDelta, Values::MaxDelta};
    for (int i = 0; i < 3; ++i)
        if (m_distances[i].isKnown)
            SetPlace(*m_values[0], kDeltas[i], m_system * (m_distances[i].there - m_distances[i].here));

    // The smallest distance takes over when the one that is asked for isn't known, for example the
    // one between centres when a pick has none.
    const Span& span = m_distances[m_distances[m_reference].isKnown ? m_reference : Minimum];
    // A span is only known when both picks were described, so both records exist here. A pick with
    // a Position is a point and needs no second place.
    for (int i = 0; span.isKnown && i < 2; ++i)
        if (!m_values[i + 1]->Has(Values::Position))
            SetPlace(*m_values[i + 1], Values::PointPosition,
                     (m_system * (i == 0 ? span.here : span.there)).asVector());
}

void QVxMeasurement::RemoveMeasureResult()
{
    // Only results go. The mode, the units, the precisions and the vertex point stay for the next
    // measurement.
    std::ranges::fill(m_picks, nullptr);
    std::ranges::fill(m_values, nullptr);
    std::ranges::fill(m_distances, Span());
    std::ranges::fill(m_anglePoints, PkGePoint3d());
}

// --- What came out ---------------------------------------------------------------------------------------------------

const QVxMeasureValues* QVxMeasurement::GetMainValues() const
{
    // What lies between the picks comes before the picks themselves, and these follow in their
    // order.
    for (const SmartPtr<QVxMeasureValues>& values : m_values)
        if (values)
            return values.get();
    return nullptr;
}

double QVxMeasurement::GetDoubleValue() const
{
    const QVxMeasureValues* values = GetMainValues();
    return values ? values->GetMainValue() : 0;
}

std::wstring QVxMeasurement::GetFullPrecisionString() const
{
    const QVxMeasureValues* values = GetMainValues();
    return values ? Write(values->GetMainType(), values->GetMainValue(), true) : std::wstring();
}

std::wstring QVxMeasurement::GetFullPrecisionDiameterString() const
{
    const QVxMeasureValues* values = GetMainValues();
    if (!values)
        return {};
    // An arc has the radius as its main result but tells its diameter here: 10 for a radius of 5.
    const int result = values->Has(Values::Diameter) ? int(Values::Diameter) : values->GetMainType();
    return Write(result, values->Get(result), true);
}

// --- Texts -----------------------------------------------------------------------------------------------------------

TQuRef<KYxUnitManager> QVxMeasurement::GetUnitManager() const
{
    // Units that were set win over those of the active document. With neither the result is null,
    // and Write then gives an empty text.
    const ZOxSceneDoc* document = m_units ? nullptr : KAxDocUtil::GetActiveServerDocument();
    return document ? KYxUnitManager::Of(document->GetTQuDb()) : m_units;
}

std::wstring QVxMeasurement::Write(int result, double value, bool isExact) const
{
    const TQuRef<KYxUnitManager> manager = GetUnitManager();
    const Quantity quantity = GetQuantity(result);
    if (!manager || quantity == Quantity::None)
        return {};
    const KYxUnitContext units(manager);
    const KYxUnitComplex unit = GetUnit(units.System(), quantity);
    const bool isAngle = quantity == Quantity::Angle;
    // Areas, volumes and masses with decimals. Exact texts skip this and the next two cases and
    // end up in WriteExactly.
    if (!isExact && m_hasDecimals && !isAngle && quantity != Quantity::Length)
        return KYxUnitUtil::DisplayQuantity(units, unit, value, m_precision);
    // Angles come here even when decimals are off, and have a precision of their own.
    if (!isExact && (isAngle || m_hasDecimals))
        return KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, unit, value,
                                                    isAngle ? m_anglePrecision : m_precision);
    // Lengths only get this far when decimals are off. In an imperial system they are then written
    // with fractions, in inches alone or in feet and inches.
    if (!isExact && quantity == Quantity::Length && QVxUnitUtil::IsImperialCurrentUnitSystem(units))
        return WriteLength(value, units.System().Length().Code() == KYxUnitSimple::Inch ? KYxUnit::Fractional
                                                                                        : KYxUnit::FeetAndInches);
    constexpr double kNoise = 1e-9; // of computed values
    return QVxUnitUtil::WriteExactly(units, value, unit, kNoise);
}

std::wstring QVxMeasurement::WriteLength(double length, KYxUnit::EnglishLengthDisplay display) const
{
    constexpr int kFinest = 7;      // 128ths
    constexpr double kNoise = 1e-7; // of a computed length that is such a fraction
    const double inch = KYxUnitSimple(KYxUnitSimple::Inch).InternalFactor();
    // Rounds to the nearest fraction of an inch whose denominator is 2 to the power of halvings.
    // With 3, a length of 2.3 inches becomes 18.4 eighths, then 18, which is 2.25 inches.
    const auto round = [&](int halvings) {
        return std::ldexp(KYxUnitUtil::Round(std::ldexp(length / inch, halvings)), -halvings) * inch;
    };
    KYxUnitContext units(GetUnitManager());
    uint16_t& decimals = units.DisplaySettings()->linearPrecision;
    // A negative precision leaves the one that the units bring with them.
    if (m_precision >= 0)
        decimals = uint16_t(m_precision);
    // With decimals on, a length that is a 128th but for the noise still counts as a fraction:
    // half an inch is 64 of them.
    const bool isFraction = !m_hasDecimals || std::abs(round(kFinest) - length) < kNoise;
    const int halvings = isFraction ? kFinest : ZExPrecision{decimals}.GetFraction(length, inch);
    // Below 0 there is no fraction to round to, and the length is written as it is.
    return KYxUnitUtil::FormatLength(units, halvings < 0 ? length : round(halvings), display);
}

bool QVxMeasurement::GetMeasureResultbyKey(const QVxMeasureValues& values, int result, bool isForCell,
                                           std::wstring& text) const
{
    text.clear();
    if (!values.Has(result))
        return false;
    text = Write(result, values.Get(result), false);
    // A cell may stay empty. A result without a unit, such as Intersection, therefore succeeds
    // there and fails elsewhere.
    return isForCell || !text.empty();
}

bool QVxMeasurement::GetMeasureInternalValuebyKey(const QVxMeasureValues& values, int result, double& value) const
{
    // A missing result gives 0 as well, so only the return value tells it from a measured 0.
    value = values.Get(result);
    return values.Has(result);
}

bool QVxMeasurement::GetMeasureResultbyValue(int result, double value, std::wstring& text) const
{
    text = Write(result, value, false);
    // The text is empty when there are no units or the result has no quantity, and that counts as
    // a failure.
    return !text.empty();
}

std::wstring QVxMeasurement::GetTitleForSelection(const SmartPtr<VOxSelection>& pick)
{
    return pick ? pick->GetTypeName() : std::wstring();
}
