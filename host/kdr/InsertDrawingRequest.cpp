/*
 * Draws lines, circles and points into a sketch as one change of the model, either directly or as
 * a block with an instance. _Execute picks the way and Draw makes the geometry; ExchangeArguments
 * ties the parts of the definition to the named arguments of the request. Only x and y of the
 * places are used.
 */
#include "InsertDrawingRequest.h"

#include "Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/RigidSetInstance2.h"

IMPLEMENT_CHANGE_REQUEST(InsertDrawingRequest, ZOxChangeRequest, L"InsertDrawing")

InsertDrawingRequest::InsertDrawingRequest(Definition definition)
    : ZOxChangeRequest(MSG_INSERT_DRAWING, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult InsertDrawingRequest::_Execute(ZOxSceneDoc*)
{
    const TQuRef<KYxPlanarSketch>& sketch = m_definition.sketch;
    if (!sketch)
        return JAxResult(MSG_DRAWING_WITHOUT_SKETCH);
    const PkGePoint3d& corner = m_definition.corner;
    if (m_definition.isBlock) {
        const TQuRef<KYxSketchRigidSetDef> block = KYxSketchRigidSetDef::Create(sketch, {});
        // The block is drawn around its own origin and the instance carries the corner, which
        // would otherwise be added twice. With a corner of 10, 5 a point at 20, 0 stays there in
        // the block; drawn directly it goes to 30, 5.
        Draw(*block, {});
        KYxRigidSetInstance2::Create(*sketch, block, {corner.x, corner.y});
    } else
        Draw(*sketch, corner);
    return KYxComponent::Of(*sketch)->Update();
}

void InsertDrawingRequest::Draw(KYxPlanarSketch& sketch, const PkGePoint3d& corner) const
{
    // Keyed by the exact coordinates in the drawing, before the corner is added: ends that differ
    // in the last digit stay apart.
    std::map<std::pair<double, double>, TQuRef<KYxPoint2>> ends;
    const auto newPoint = [&](const PkGePoint3d& place) {
        return sketch.NewPoint({corner.x + place.x, corner.y + place.y});
    };
    const auto getEnd = [&](const PkGePoint3d& place) {
        if (!m_definition.joinsEnds)
            return newPoint(place);
        TQuRef<KYxPoint2>& end = ends[{place.x, place.y}];
        if (!end)
            end = newPoint(place);
        return end;
    };
    using Constraint = KYxPlanarSketch::Constraint2Type;
    for (const auto& [start, end] : m_definition.lines) {
        const TQuRef<KYxPoint2> first = getEnd(start), second = getEnd(end);
        const TQuRef<KYxLine2> line = sketch.NewLine(first, second);
        // The comparison is exact, so a line that is off by the smallest amount gets no
        // constraint.
        if (m_definition.joinsEnds && m_definition.constrains && (start.x == end.x || start.y == end.y))
            sketch.NewConstraintOf<KYxConstraint2>(start.y == end.y ? Constraint(KYxConstraint2Type::Horizontal)
                                                                    : Constraint(KYxConstraint2Type::Vertical),
                                                   {line});
    }
    // Centres always get a point of their own, even where a line ends.
    for (const auto& [center, radius] : m_definition.circles)
        sketch.NewCircle(newPoint(center), radius);
    // With joinsEnds, a point at the end of a line is that end and isn't made twice.
    for (const PkGePoint3d& point : m_definition.points)
        getEnd(point);
}

void InsertDrawingRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_definition.sketch);
    arguments(L"Corner", m_definition.corner);
    arguments.List(L"Start", m_definition.lines, [&](Definition::Line& line, const std::wstring& number) {
        // The two ends of a line share a number, which holds them together.
        arguments(L"Start" + number, line.start);
        arguments(L"End" + number, line.end);
    });
    arguments.List(L"Center", m_definition.circles, [&](Definition::Circle& circle, const std::wstring& number) {
        arguments(L"Center" + number, circle.center);
        arguments(L"Radius" + number, circle.radius);
    });
    arguments.List(L"Point", m_definition.points,
                   [&](PkGePoint3d& point, const std::wstring& number) { arguments(L"Point" + number, point); });
    arguments.Optional(L"JoinsEnds", m_definition.joinsEnds, true);
    arguments.Optional(L"Constrains", m_definition.constrains);
    arguments.Optional(L"IsBlock", m_definition.isBlock);
}
