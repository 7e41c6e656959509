/*
 * Creates sketches in a plane or in space, and draws, constrains and dimensions in them. Execution
 * first settles the cases that make a new sketch, then finds the sketch to change and hands it to
 * Change as its concrete type. Change checks that enough arguments are there, then passes on to
 * Draw for curves, points and handles or to Bind for constraints and dimensions. These are
 * templates that serve both kinds of sketch, with small overloads taking up the differences.
 */
#include "steps/Sketch/SketchRequest.h"

#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"
#include "QvSrv/Dimension/EditDimensionReqs.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch/Spline2.h"
#include "ky/Sketch3d/Geometry3.h"
#include "steps/Part/Resources.h"
#include "steps/Sketch/Resources.h"

#include <ranges>

IMPLEMENT_CHANGE_REQUEST(SketchRequest, ZOxChangeRequest, L"Sketch")

SketchRequest::SketchRequest(Definition definition)
    : ZOxChangeRequest(MSG_SKETCH, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult SketchRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    const auto part = TQuRefCast<KYxPart>(component);
    // The part may be null from here on for a sketch in a plane, which is made from the component
    // alone.
    if (!component || (!part && m_definition.what == EWhat::SpaceSketch)) // an assembly has them in the plane only
        return JAxResult(MSG_NO_PART);
    // A face takes precedence over the name of a plane.
    if (m_definition.what == EWhat::Sketch && m_definition.face.node)
        return KYxPlanarSketch::Create(component, m_definition.face);
    if (m_definition.what == EWhat::Sketch) {
        const auto features = component->GetWorkFeatures();
        const auto plane = std::ranges::find(features, m_definition.plane,
                                             [](const TQuRef<KYxGeometry3>& each) { return each->GetName(); });
        // A name that matches no work feature becomes a null node, and Create's result is then the
        // answer.
        return KYxPlanarSketch::Create(component, {.node = plane == features.end() ? nullptr : *plane});
    }
    if (m_definition.what == EWhat::SpaceSketch)
        return KYxSketch3d::Create(part) ? part->Update() : JAxResult(MSG_NO_SKETCH);
    const TQuRef<KYxFeature> sketch = m_definition.sketch ? m_definition.sketch : FindNewest(*document);
    if (const auto inPlane = TQuRefCast<KYxPlanarSketch>(sketch))
        return Change(*inPlane);
    const auto inSpace = TQuRefCast<KYxSketch3d>(sketch);
    return inSpace ? Change(*inSpace) : JAxResult(MSG_NO_SKETCH);
}

// The first sketch found in edit state wins, whichever kind it is.
TQuRef<KYxFeature> SketchRequest::FindSketch(const ZOxSceneDoc& document)
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb()))
        for (const TQuRef<KYxFeature>& each : component->GetAllFeatures()) {
            const auto inPlane = TQuRefCast<KYxPlanarSketch>(each);
            const auto inSpace = TQuRefCast<KYxSketch3d>(each);
            if ((inPlane && inPlane->HasState(KYxPlanarSketch::Edited)) ||
                (inSpace && inSpace->HasState(KYxSketch3d::Edited)))
                return each;
        }
    return FindNewest(document);
}

TQuRef<KYxFeature> SketchRequest::FindNewest(const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    TQuRef<KYxFeature> sketch;
    // The last sketch in feature order wins, but a truncated one never replaces one that is not.
    // With A in force and B truncated after it, A stays; if both are truncated, B is taken. Block
    // definitions are planar sketches by type as well, so they are left out explicitly.
    for (const TQuRef<KYxFeature>& each : component ? component->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
        if (TQuRefCast<KYxSketch3d>(each) ||
            (TQuRefCast<KYxPlanarSketch>(each) && !TQuRefCast<KYxSketchRigidSetDef>(each)))
            if (!sketch || sketch->IsTruncated() || !each->IsTruncated()) // one behind the end of the part waits there
                sketch = each;
    return sketch;
}

// A minimum, not an exact number: a spline may have more. Draw and Bind index the places without
// checking again, so a kind that reads more places there needs a higher count here.
size_t SketchRequest::CountPlaces() const
{
    switch (m_definition.what) {
    case EWhat::Point:
    case EWhat::Circle:
    case EWhat::Dimension:
        return 1;
    case EWhat::Line:
    case EWhat::Spline:
    case EWhat::Handle:
        return 2;
    case EWhat::Arc:
        return 3;
    default:
        return 0;
    }
}

template <class Sketch> JAxResult SketchRequest::Change(Sketch& sketch)
{
    // Names the first place that is lacking: a line with one place reports Place2.
    if (m_definition.places.size() < CountPlaces())
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_ARGUMENT, {L"Place" + std::to_wstring(m_definition.places.size() + 1)});
    // Draw takes the first name as the handle's spline, so the list must not be empty.
    if (m_definition.what == EWhat::Handle && m_definition.geometry.empty())
        return JAxResult(MSG_ZO_TRANSCRIPT_NO_ARGUMENT, {L"Geometry1"});
    return m_definition.what == EWhat::Constraint || m_definition.what == EWhat::Dimension ? Bind(sketch)
                                                                                           : Draw(sketch);
}

// --- What differs between sketches in the plane and in space ---------------------------------------------------------

namespace {
// Overloads such as these let the templates below treat both kinds of sketch alike, as the type of
// the sketch picks the right one at compile time. In a plane the z coordinate is dropped.
PkGePoint2d In(const KYxPlanarSketch&, const PkGePoint3d& place)
{
    return {place.x, place.y};
}

PkGePoint3d In(const KYxSketch3d&, const PkGePoint3d& place)
{
    return place;
}

PkGePoint2d PlaceOf(const KYxPoint2& point)
{
    return point.GetPosition();
}

PkGePoint3d PlaceOf(const KYxPoint3& point)
{
    return point.GetPoint();
}

void AddCircle(KYxPlanarSketch& sketch, const TQuRef<KYxPoint2>& center, double radius)
{
    sketch.NewCircle(center, radius);
}

void AddCircle(KYxSketch3d& sketch, const TQuRef<KYxPoint3>& center, double radius)
{
    // The normal is fixed, so a circle in space lies parallel to the XY plane.
    sketch.NewCircle(center, PkGeVector3d::kZAxis, radius);
}

void AddSpline(KYxPlanarSketch& sketch, const std::vector<TQuRef<KYxPoint2>>& points)
{
    sketch.NewGeometry<KYxSpline2>(L"Spline")->Define(points);
}

void AddSpline(KYxSketch3d& sketch, const std::vector<TQuRef<KYxPoint3>>& points)
{
    sketch.NewSpline(points);
}

bool AddHandle(KYxPlanarSketch& sketch, const TQuRef<KYxGeometry2>& curve, const TQuRef<KYxPoint2>& fitPoint,
               const PkGePoint2d& start)
{
    const auto spline = TQuRefCast<KYxSpline2>(curve);
    // Checked before any point is made, so a refusal adds nothing to the sketch.
    if (!spline)
        return false;
    const PkGePoint2d middle = fitPoint->GetPosition();
    // The end mirrors the start about the fit point: with the fit point at (2, 1) and the start at
    // (1, 1) it lies at (3, 1).
    const auto tip = sketch.NewPoint(start), end = sketch.NewPoint(middle + (middle - start));
    sketch.NewGeometry<KYxHandle2>(L"Handle")->Define(spline, fitPoint, tip, end);
    return true;
}

bool AddHandle(KYxSketch3d& sketch, const TQuRef<KYxGeometry3>& curve, const TQuRef<KYxPoint3>& fitPoint,
               const PkGePoint3d& start)
{
    const auto spline = TQuRefCast<KYxSpline3>(curve);
    return spline && sketch.NewHandle(spline, fitPoint, start);
}

// Without scaling, the text goes straight into the new dimension. With scaling, the dimension is
// first made without a text, then the sketch is scaled if that is wanted for it, and last the text
// is entered as an edit. An error at any step ends the sequence.
JAxResult AddDimension(KYxPlanarSketch& sketch, uint32_t type, const std::vector<TQuRef<KYxGeometry2>>& bound,
                       const KYxPlanarSketch::Dimension& dimension, bool scales)
{
    const auto add = [&](const std::wstring& text) {
        return sketch.NewDimension(static_cast<KYxPlanarSketch::ConstraintType>(type), bound,
                                   {.text = text, .textPoint = dimension.textPoint});
    };
    if (dimension.text.empty() || !scales)
        return add(dimension.text);
    // As if the size were typed over one that is there already.
    if (const JAxResult result = add({}); result.IsError())
        return result;
    // Relies on the new constraint being the last in the list, so nothing may be added between
    // making it and this line.
    const auto made = TQuRefCast<KYxDimensionConstraint2>(sketch.GetConstraints().back());
    ZOxSceneDoc& document = *KAxDocUtil::DocumentOf(made);
    if (QVxAutoScaleWithFirstDimensionEditReq::IsWantedFor(*made))
        if (const JAxResult result = document.ProcessChangeRequest(
                *MakeCounted<QVxAutoScaleWithFirstDimensionEditReq>(made, dimension.text));
            result.IsError())
            return result;
    return document.ProcessChangeRequest(*MakeCounted<QVxEditDimensionReq>(
        QVxEditDimensionReq::Place{made->GetPlanarSketch(), made}, made->GetParameter(), dimension.text));
}

JAxResult AddDimension(KYxSketch3d& sketch, uint32_t type, const std::vector<TQuRef<KYxGeometry3>>& bound,
                       const KYxSketch3d::Dimension& dimension, bool)
{
    const auto line = bound.size() == 2 ? TQuRefCast<KYxLine3>(bound[0]) : nullptr;
    const auto other = bound.size() == 2 ? TQuRefCast<KYxLine3>(bound[1]) : nullptr;
    // A bend needs exactly two lines; with anything else bound, the type goes to NewDimension like
    // the others. Scaling plays no part in space.
    if (type == KYxConstraint3::Bend && line && other)
        return sketch.NewBend(line, other, dimension);
    return sketch.NewDimension(static_cast<KYxSketch3d::ConstraintType>(type), bound, dimension);
}

// An arc that was drawn by eye may end a little further from its centre than it starts. Its ends stay, so that it
// closes an outline, and what is there already: the centre gives way.
template <class Place> Place FindCenter(const Place& drawn, const Place& start, const Place& end)
{
    const auto chord = end - start;
    const double square = chord.dotProduct(chord);
    // Moves the centre along the chord until it is equally far from both ends. For a start at (0,
    // 0), an end at (4, 0) and a centre drawn at (2.1, 3), the factor is 4 * -0.1 / 16 = -0.025,
    // which shifts the centre by -0.1 to (2, 3). Ends that coincide have no chord to divide by, so
    // the centre stays as drawn.
    return square > 0 ? drawn + chord * (chord.dotProduct(start + chord * 0.5 - drawn) / square) : drawn;
}

template <class Sketch>
std::vector<TQuRef<typename Sketch::Geometry>> FindByName(const Sketch& sketch, const std::vector<std::wstring>& names)
{
    const auto all = sketch.GetGeometries();
    std::vector<TQuRef<typename Sketch::Geometry>> geometries;
    for (const std::wstring& name : names) {
        const auto found = std::ranges::find(all, name, [](const auto& each) { return each->GetName(); });
        // Unknown names leave a null in their position, so the result keeps the length and order
        // of the names. Bind needs that to tell which name is missing.
        geometries.push_back(found == all.end() ? nullptr : *found);
    }
    return geometries;
}
} // namespace

// --- What they share -------------------------------------------------------------------------------------------------

// What is drawn to a point that is there already shares it.
template <class Sketch> JAxResult SketchRequest::Draw(Sketch& sketch)
{
    using Point = std::remove_reference_t<decltype(*sketch.NewPoint({}))>;
    // Taken before anything is added, so that what this call draws can be told from what was
    // there.
    const size_t before = sketch.GetGeometries().size();
    std::vector<TQuRef<Point>> points;
    // Of a handle, just the fit point is looked up or made here; its second place goes to
    // AddHandle as a bare coordinate.
    const size_t shared = m_definition.what == EWhat::Handle ? 1 : m_definition.places.size();
    for (size_t i = 0; i < shared; ++i) {
        auto place = In(sketch, m_definition.places[i]);
        if (m_definition.what == EWhat::Arc && i == 0)
            place = FindCenter(place, In(sketch, m_definition.places[1]), In(sketch, m_definition.places[2]));
        TQuRef<Point> found;
        // The geometries are read afresh for each place, so a point made for an earlier place is
        // found too. That is how two places within tolerance of each other end up as the same
        // point. If several points match, the last one is used.
        for (const auto& geometry : sketch.GetGeometries())
            if (const auto point = TQuRefCast<Point>(geometry))
                if (PlaceOf(*point).distanceTo(place) < PkGeContext::gTol.equalPoint())
                    found = point;
        points.push_back(found ? found : sketch.NewPoint(place));
    }
    // Neighbouring places that share one point would give a piece without length. For an arc the
    // comparison covers its start and end, not its centre. A spline may return to its first point,
    // as in 0 0, 2 1, 0 0, because those two are not neighbours.
    const size_t firstEnd = m_definition.what == EWhat::Arc ? 1 : 0; // after the centre
    const bool isPoint = m_definition.what == EWhat::Circle && m_definition.radius <= PkGeContext::gTol.equalPoint();
    if (isPoint || (shared > 1 && std::adjacent_find(points.begin() + firstEnd, points.end()) != points.end()))
        return JAxResult(MSG_NO_LENGTH);
    // A lone point has no branch here: the loop above has already found or made it.
    if (m_definition.what == EWhat::Line)
        sketch.NewLine(points[0], points[1]);
    else if (m_definition.what == EWhat::Circle)
        AddCircle(sketch, points[0], m_definition.radius);
    else if (m_definition.what == EWhat::Arc)
        sketch.NewArc(points[0], points[1], points[2]);
    else if (m_definition.what == EWhat::Spline)
        AddSpline(sketch, points);
    else if (m_definition.what == EWhat::Handle && !AddHandle(sketch, FindByName(sketch, m_definition.geometry).at(0),
                                                              points[0], In(sketch, m_definition.places.at(1))))
        return JAxResult(MSG_NO_SKETCH);
    if constexpr (std::is_same_v<Sketch, KYxPlanarSketch>) // nobody draws by eye in space
        for (const TQuRef<KYxGeometry2>& drawn : sketch.GetGeometries() | std::views::drop(before))
            drawn->SetGeomFlag(KYxGeometry2::DrawnByEye, m_definition.isByEye);
    return KYxComponent::Of(sketch)->Update();
}

template <class Sketch> JAxResult SketchRequest::Bind(Sketch& sketch)
{
    const auto bound = FindByName(sketch, m_definition.geometry);
    // Must come before the geometries are used, since FindByName reports unknown names as nulls.
    // The position of the null gives the name for the message.
    if (const auto missing = std::ranges::find(bound, nullptr); missing != bound.end())
        return JAxResult(MSG_NO_SUCH_GEOMETRY, {m_definition.geometry[missing - bound.begin()]});
    if (m_definition.what == EWhat::Constraint)
        return sketch.NewConstraint(static_cast<typename Sketch::ConstraintType>(m_definition.type), bound);
    // Change has made sure of one place for a dimension, which is where its text goes.
    return AddDimension(sketch, m_definition.type, bound,
                        {.text = m_definition.text, .textPoint = In(sketch, m_definition.places.at(0))},
                        m_definition.scales);
}

void SketchRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // The kind alone is required. Whether the other arguments suffice depends on it, which Change
    // checks when the request is executed. Its messages use the names Place and Geometry from
    // here, so they have to change together.
    arguments(L"What", m_definition.what);
    arguments.Optional(L"Sketch", m_definition.sketch);
    arguments.Optional(L"Plane", m_definition.plane);
    arguments.Optional(L"Body", m_definition.face.node);
    arguments.Optional(L"Face", m_definition.face.entity);
    arguments.List(L"Place", m_definition.places,
                   [&](PkGePoint3d& place, const std::wstring& number) { arguments(L"Place" + number, place); });
    arguments.Optional(L"Radius", m_definition.radius);
    arguments.Optional(L"Type", m_definition.type);
    arguments.List(L"Geometry", m_definition.geometry,
                   [&](std::wstring& name, const std::wstring& number) { arguments(L"Geometry" + number, name); });
    arguments.Optional(L"Text", m_definition.text);
    arguments.Optional(L"Scales", m_definition.scales);
    arguments.Optional(L"ByEye", m_definition.isByEye);
}
