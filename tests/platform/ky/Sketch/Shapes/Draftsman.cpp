#include "Draftsman.h"

#include "RandomRun.h"
#include "Text.h"
#include "tqu/TxnMgr.h"

#include <fmt/format.h>

namespace {

using Type = KYxConstraint2Type;

double AsTyped(double length)
{
    return std::round(length * 1e9) / 1e9 + 0.0; // nobody types -0
}

PkGePoint2d AsTyped(const PkGePoint2d& place)
{
    return {AsTyped(place.x), AsTyped(place.y)};
}

// What a distance to the side is measured to.
TQuRef<KYxGeometry2> GetMeasured(const TQuRef<KYxCurve2>& side)
{
    const auto circle = TQuRefCast<KYxArc2>(side);
    return circle ? TQuRef<KYxGeometry2>(circle->GetCenter()) : side;
}

std::string Name(const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    std::string names;
    for (const TQuRef<KYxGeometry2>& each : geometries)
        names += (names.empty() ? "" : " and ") + ToUtf8(each->GetName());
    return names;
}

std::string WriteValue(double value)
{
    return fmt::format("{} cm", AsTyped(value));
}

} // namespace

Draftsman::Draftsman(const std::filesystem::path& steps) : m_steps(steps)
{
    m_steps << "part\nsketch \"XY Plane\"\n";
}

void Draftsman::Draw(const Shape& shape)
{
    for (const Side& side : shape) {
        const PkGePoint2d start = AsTyped(side.start), end = AsTyped(side.end), center = AsTyped(side.center);
        const double radius = AsTyped(side.GetRadius());
        if (side.kind == Side::Line) {
            m_steps << fmt::format("line {} {}  {} {}\n", start.x, start.y, end.x, end.y);
            m_sides.push_back(m_pen.Line(start.x, start.y, end.x, end.y));
        } else if (side.kind == Side::Arc) {
            m_steps << fmt::format("arc {} {}  {} {}  {} {}\n", center.x, center.y, start.x, start.y, end.x, end.y);
            m_sides.push_back(m_pen.Arc(center, start, end));
        } else {
            m_steps << fmt::format("circle {} {}  {}\n", center.x, center.y, radius);
            m_sides.push_back(m_pen.Circle(center.x, center.y, radius));
        }
    }
    Change([] { return JAxResult(); });
}

void Draftsman::MakeEqual(const ShapeSize& sides)
{
    const Geometries lines{m_sides[sides.side], m_sides[sides.other]};
    m_steps << "constrain equal " << Name(lines) << "\n";
    Change([&] { return m_pen.sketch->NewConstraint(Type::Equal, lines); });
}

TQuRef<KYxReal> Draftsman::Measure(const ShapeSize& size, double value)
{
    const TQuRef<KYxCurve2> side = m_sides[size.side], other = m_sides[size.other];
    const bool isRadius = side == other && TQuRefCast<KYxArc2>(side);
    const Geometries measured = side == other ? Geometries{side} : Geometries{GetMeasured(side), GetMeasured(other)};
    m_steps << "dimension " << (isRadius ? "radius " : "distance ") << Name(measured) << "  " << WriteValue(value)
            << "\n";
    TQuRef<KYxDimensionConstraint2> dimension;
    Change([&] {
        return m_pen.sketch->NewDimension(isRadius ? Type::Radius : Type::Distance, measured,
                                          {.text = FromUtf8(WriteValue(value))}, &dimension);
    });
    return dimension->GetParameter();
}

void Draftsman::Set(const TQuRef<KYxReal>& parameter, double value)
{
    m_steps << "text QVxEditParameter " << ToUtf8(parameter->GetName()) << " \"" << WriteValue(value) << "\"\n";
    Change([&] { return parameter->SetEquation(FromUtf8(WriteValue(value))); });
}

Shape Draftsman::Read() const
{
    Shape shape;
    for (const TQuRef<KYxCurve2>& curve : m_sides) {
        const std::string name = ToUtf8(curve->GetName());
        const auto arc = TQuRefCast<KYxArc2>(curve);
        if (arc && arc->IsCircle()) {
            const PkGePoint2d center = arc->GetCenter()->GetPosition(), right = center + PkGeVector2d{arc->GetRadius()};
            shape.push_back({Side::Circle, right, right, center, name});
            continue;
        }
        const PkGePoint2d start = curve->GetStartPoint()->GetPosition(), end = curve->GetEndPoint()->GetPosition();
        if (arc)
            shape.push_back({Side::Arc, start, end, arc->GetCenter()->GetPosition(), name});
        else
            shape.push_back({Side::Line, start, end, start + (end - start) * 0.5, name});
    }
    return shape;
}

// As a request does it: what is refused changes nothing.
void Draftsman::Change(const std::function<JAxResult()>& change)
{
    m_steps.flush(); // they are there after a crash too
    uint32_t id = 0;
    EXPECT_TRUE(TQuTxnMgr::StartTxn(&m_database, L"change", id).IsOk());
    const bool isDone = change().IsOk() && m_part->Update().IsOk();
    EXPECT_TRUE((isDone ? TQuTxnMgr::CommitTxn(id) : TQuTxnMgr::AbortTxns(id)).IsOk());
    if (!isDone)
        throw Fault("the last step is refused");
}
