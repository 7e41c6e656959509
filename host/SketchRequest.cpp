/*
 * Makes one change to the sketches of a part: a new sketch on a work plane, points and curves, or
 * a constraint or dimension. _Execute finds the part, then either creates the sketch or hands the
 * last one in the feature order to Draw or Bind. All of them read the definition, which comes from
 * the constructor or through ExchangeArguments.
 */
#include "SketchRequest.h"

#include "Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Geometry3.h"
#include "ky/Part.h"
#include "ky/SketchRigidSetDef.h"

IMPLEMENT_CHANGE_REQUEST(SketchRequest, ZOxChangeRequest, L"Sketch")

SketchRequest::SketchRequest(Definition definition)
    : ZOxChangeRequest(MSG_SKETCH, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult SketchRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_NO_PART);
    if (m_definition.what == EWhat::Sketch) {
        const auto features = part->GetWorkFeatures();
        // A name that no work feature has is not refused here: Create then gets a null node.
        const auto plane = std::ranges::find(features, m_definition.plane,
                                             [](const TQuRef<KYxGeometry3>& each) { return each->GetName(); });
        return KYxPlanarSketch::Create(part, {.node = plane == features.end() ? nullptr : *plane});
    }
    TQuRef<KYxPlanarSketch> sketch; // the newest
    for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
        if (const auto each = TQuRefCast<KYxPlanarSketch>(feature); each && !TQuRefCast<KYxSketchRigidSetDef>(each))
            sketch = each;
    if (!sketch)
        return JAxResult(MSG_NO_SKETCH);
    // This rests on the order of EWhat: whatever is drawn must stand before Constraint, and
    // Dimension after it.
    return m_definition.what < EWhat::Constraint ? Draw(*sketch) : Bind(*sketch);
}

// What is drawn to a point that is there already shares it.
JAxResult SketchRequest::Draw(KYxPlanarSketch& sketch)
{
    // Runs parallel to the places: points[i] belongs to places[i]. A line needs two of them, a
    // circle one and an arc three.
    std::vector<TQuRef<KYxPoint2>> points;
    for (const PkGePoint3d& place : m_definition.places) {
        TQuRef<KYxPoint2> found;
        // The geometries are fetched again for each place. Of several points within the tolerance
        // the last one is taken.
        for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
            if (const auto point = TQuRefCast<KYxPoint2>(geometry))
                if (point->GetPosition().distanceTo({place.x, place.y}) < PkGeContext::gTol.equalPoint())
                    found = point;
        points.push_back(found ? found : sketch.NewPoint({place.x, place.y}));
    }
    if (m_definition.what == EWhat::Line)
        sketch.NewLine(points[0], points[1]);
    else if (m_definition.what == EWhat::Circle)
        sketch.NewCircle(points[0], m_definition.radius);
    else if (m_definition.what == EWhat::Arc)
        sketch.NewArc(points[0], points[1], points[2]);
    // One update after all is drawn; its result is that of the request.
    return sketch.GetPart()->Update();
}

JAxResult SketchRequest::Bind(KYxPlanarSketch& sketch)
{
    const std::vector<TQuRef<KYxGeometry2>> all = sketch.GetGeometries();
    // Keeps the order of the names. One that is not found leaves a null in its position.
    std::vector<TQuRef<KYxGeometry2>> bound;
    for (const std::wstring& name : m_definition.geometry) {
        const auto found = std::ranges::find(all, name, [](const auto& each) { return each->GetName(); });
        bound.push_back(found == all.end() ? nullptr : *found);
    }
    const auto type = static_cast<KYxPlanarSketch::Constraint2Type>(m_definition.type);
    if (m_definition.what == EWhat::Constraint)
        return sketch.NewConstraint(type, bound);
    // A dimension needs a place even if nobody chose one; at() throws when the list is empty.
    const PkGePoint3d& place = m_definition.places.at(0);
    return sketch.NewDimension(type, bound, {.text = m_definition.text, .textPoint = {place.x, place.y}});
}

// Only "What" is exchanged as a plain argument; the single values after it are optional, and lists
// give each element a numbered name.
void SketchRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"What", m_definition.what);
    arguments.Optional(L"Plane", m_definition.plane);
    arguments.List(L"Place", m_definition.places,
                   [&](PkGePoint3d& place, const std::wstring& number) { arguments(L"Place" + number, place); });
    arguments.Optional(L"Radius", m_definition.radius);
    arguments.Optional(L"Type", m_definition.type);
    arguments.List(L"Geometry", m_definition.geometry,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"Geometry" + number, name); });
    arguments.Optional(L"Text", m_definition.text);
}
