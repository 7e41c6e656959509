#include "ky/Part/SolidFeature.h"

#include "Vy-Qoj/Curvature.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Description.h"
#include "ky/Part/Extrusion.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxSolidFeature, KYxBodyFeature)

namespace {

struct Shape
{
    const wchar_t* name;
    size_t dimensions;
    std::array<size_t, 2> fewer{}; // may be given too
};

const Shape& ShapeOf(KYxSolidFeature::EShape shape)
{
    static constexpr Shape shapes[] = {{L"Box", 3},   {L"Cylinder", 2}, {L"Cone", 3},  {L"Sphere", 1},
                                       {L"Prism", 1}, {L"Sheet", 0},    {L"Torus", 2}, {L"Hole", 4, {1, 2}}};
    // A file or a transcript may say anything.
    static constexpr Shape unknown{L"Solid", SIZE_MAX};
    const auto index = static_cast<size_t>(shape);
    return index < std::size(shapes) ? shapes[index] : unknown;
}

} // namespace

KYxSolidFeature::KYxSolidFeature() = default;

size_t KYxSolidFeature::CountDimensions(EShape shape)
{
    return ShapeOf(shape).dimensions;
}

JAxResult KYxSolidFeature::Create(const TQuRef<KYxPart>& part, const Definition& definition,
                                  TQuRef<KYxSolidFeature>* created)
{
    const Shape& shape = ShapeOf(definition.shape);
    if (shape.dimensions == SIZE_MAX || definition.operation > EOperation::Intersect) // nor could a file hold it
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {shape.name});
    const size_t given = definition.dimensions.size();
    if (given != shape.dimensions && (!given || !std::ranges::count(shape.fewer, given)))
        return JAxResult(MSG_KY_DIMENSION_COUNT, {std::to_wstring(shape.dimensions), std::to_wstring(given)});
    const bool isNew = definition.operation == EOperation::NewBody;
    const TQuRef<KYxBody>& target = definition.target;
    if (target ? target->GetPart() != part || !target->GetGeometry()
               : !isNew && !(definition.findsTarget && FindBodyAt(*part, {})))
        return JAxResult(MSG_KY_NO_TARGET_BODY);

    std::vector<std::wstring> texts = definition.dimensions;
    texts.resize(shape.dimensions, L"0 cm");
    std::vector<TQuRef<KYxReal>> parameters;
    for (const std::wstring& text : texts) {
        TQuRef<KYxReal> parameter;
        const JAxResult error =
            part->GetFragment()->NewDimension(text, part->GetUnitManager()->System().Length(), parameter);
        if (error.IsError())
            return error;
        parameter->SetInternal(parameters.size() >= given);
        parameters.push_back(parameter);
    }

    TQuRef<KYxBody> body = isNew ? part->NewBody() : target;
    const auto feature = part->NewFeature<KYxSolidFeature>(shape.name);
    feature->m_shape = definition.shape;
    feature->m_operation = definition.operation;
    feature->m_origin = definition.origin;
    feature->m_axis = definition.axis;
    feature->m_profile = definition.profile;
    feature->m_parameters = parameters;
    feature->m_face = definition.face;
    feature->m_wanted = feature->GetGround().inverse() * definition.origin;
    if (!body)
        body = FindBodyAt(*part, feature->GetTool());
    std::vector<TQuRef<KYxNode>> dependencies(parameters.begin(), parameters.end());
    const TQuRef<KYxFeature> last = isNew ? nullptr : body->GetLastModifierBefore(*feature);
    if (last)
        dependencies.push_back(last);
    for (const uint32_t maker : vyx::get_features(definition.face.entity))
        if (const TQuRef<KYxFeature> step = part->GetFeature(maker); step && step != last)
            dependencies.push_back(step);
    feature->SetDependencies(dependencies);
    feature->WorkOn(body);
    if (!isNew && definition.findsTarget)
        feature->WorkOnAll();
    if (created)
        *created = feature;
    return part->Update();
}

bool KYxSolidFeature::Uses(const KYxFeature& other) const
{
    return std::ranges::count(vyx::get_features(m_face->entity), other.GetNodeId()) != 0;
}

bool KYxSolidFeature::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return KYxBodyFeature::IsLostWithout(gone) || m_face->IsLostWithout(gone);
}

void KYxSolidFeature::ChangeReferences(const std::function<void(KYxWorkReference&)>& change)
{
    if (!m_face->node)
        return;
    KYxWorkReference face = m_face;
    change(face);
    if (face == m_face.Get())
        return;
    m_face = face;
    m_wanted = GetGround().inverse() * m_origin.Get();
}

// From the coordinates of the sketch whose outline the face belongs to. Others have those of the part.
PkGeMatrix3d KYxSolidFeature::GetGround() const
{
    for (const uint32_t maker : vyx::get_features(m_face->entity))
        if (const auto extrusion = TQuRefCast<KYxExtrusion>(GetPart()->GetFeature(maker));
            extrusion && extrusion->GetSketch())
            return extrusion->GetSketch()->GetTransform();
    return {};
}

namespace {
// Somewhere on that circle, or in its middle.
bool IsHollow(const VYxFACE& face, const PkGePoint3d& center, const PkGeVector3d& axis, double radius)
{
    constexpr double kFlat = 1e-9;
    const PkGeVector3d aside = axis.perpVector() * radius, across = axis.crossProduct(aside);
    return std::ranges::any_of(
        std::initializer_list<PkGeVector3d>{{}, aside, across, -aside, -across},
        [&](const PkGeVector3d& way) { return vyx::get_curvatures(face, center + way).least < -kFlat; });
}
} // namespace

// It stays where it was when the part has lost the face. What other holes do elsewhere is no matter.
void KYxSolidFeature::FollowFace()
{
    const auto body = TQuRefCast<KYxBody>(m_face->node);
    const KYxBodyResult::Ptr before = body ? body->GetResultBefore(*this) : nullptr;
    const VYxBODY ground = before ? before->GetFor(vyx::BooleanOp::Subtract) : VYxBODY();
    if (ground && GoInto(VYxFACE(vyx::find_entity({&ground, 1}, m_face->entity))) && !before->MayMissWorkAt(m_origin))
        m_hasLostFace = false;
    else if (body)
        m_hasLostFace = !GoInto(VYxFACE(body->FindEntity(m_face->entity, this)));
}

bool KYxSolidFeature::GoInto(const VYxFACE& face)
{
    const std::unique_ptr<PkGeSurface> surface = vyx::make_surface(face);
    if (!surface)
        return false;
    m_origin = surface->closestPointTo(GetGround() * m_wanted.Get());
    m_axis = -surface->normalAt(m_origin);
    const auto sizeOf = [&](size_t i) { return m_parameters.Get()[i]->GetValue(); };
    m_isFaceHollow = !vyx::is_PlanarFace(face) && IsHollow(face, m_origin, m_axis, std::max(sizeOf(0), sizeOf(2)) / 2);
    return true;
}

JAxResult KYxSolidFeature::Compute()
{
    if (m_shape == EShape::Hole)
        FollowFace();
    if (m_operation == EOperation::NewBody) {
        const VYxBODY tool = GetTool();
        SetResult(tool);
        return tool ? JAxResult() : JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    }
    const Work work{m_operation == EOperation::Join  ? vyx::BooleanOp::Unite
                    : m_operation == EOperation::Cut ? vyx::BooleanOp::Subtract
                                                     : vyx::BooleanOp::Intersect,
                    [&](const VYxBODY& body) { return std::vector{GetToolFor(body)}; }};
    return Change({&work, 1});
}

VYxBODY KYxSolidFeature::GetTool() const
{
    return GetToolFor(GetTarget());
}

VYxBODY KYxSolidFeature::GetToolFor(const VYxBODY& body, const PkGeVector3d& away, const KYxFeature* step) const
{
    std::vector<double> sizes;
    for (const TQuRef<KYxReal>& parameter : m_parameters.Get())
        if (parameter)
            sizes.push_back(parameter->GetValue());
    if (sizes.size() != CountDimensions(m_shape))
        return {};
    const PkGePoint3d& origin = m_origin;
    const PkGeVector3d& axis = m_axis;
    const VYxMaker maker = GetMaker();
    switch (m_shape) {
    case EShape::Box:
        return vyx::create_box(origin, origin + PkGeVector3d{sizes[0], sizes[1], sizes[2]}, maker);
    case EShape::Cylinder:
        return vyx::create_cylinder(origin, axis, sizes[0], sizes[1], maker);
    case EShape::Cone:
        return vyx::create_cone(origin, axis, sizes[0], sizes[1], sizes[2], maker);
    case EShape::Sphere:
        return vyx::create_sphere(origin, sizes[0], maker);
    case EShape::Prism:
        return vyx::create_prism(m_profile.Get(), axis.normal() * sizes[0], maker);
    case EShape::Sheet:
        return vyx::create_sheet(m_profile.Get(), maker);
    case EShape::Torus:
        return vyx::create_torus(origin, axis, sizes[0], sizes[1], maker);
    case EShape::Hole:
        if (GoesThrough())
            sizes[1] = body ? FindWayThrough(body, away, sizes[0], step ? *step : *this) + sizes[0] : 0;
        return MakeHole(sizes, body, away);
    }
    return {};
}

// Through the body, and through others that stand so close behind it that the drill would meet them.
double KYxSolidFeature::FindWayThrough(const VYxBODY& body, const PkGeVector3d& away, double diameter,
                                       const KYxFeature& step) const
{
    double way = FindWayToCorner(vyx::get_entity_box(body), away, m_axis);
    for (bool goesOn = WorksOnAll(); goesOn;) {
        const double length = way + diameter;
        const VYxBODY drill = vyx::create_cylinder(m_origin.Get() + away, m_axis, diameter / 2, length);
        goesOn = false;
        for (const TQuRef<KYxBody>& other : GetPart()->GetBodies()) {
            const KYxBodyResult::Ptr before = other->GetResultBefore(step);
            const BBox box = before ? before->GetReach() : BBox();
            const double wayThere = box.IsEmpty() ? 0 : FindWayToCorner(box, away, m_axis);
            if (wayThere <= way || !drill || vyx::AreApart(box, vyx::get_entity_box(drill)) ||
                !vyx::combine(before->Get(), drill, vyx::BooleanOp::Intersect))
                continue;
            way = wayThere;
            goesOn = true;
        }
    }
    return way;
}

// From its place to the last corner of the box, as that direction counts it.
double KYxSolidFeature::FindWayToCorner(const BBox& box, const PkGeVector3d& away, const PkGeVector3d& way) const
{
    const PkGeVector3d toMiddle = box.Center() - (m_origin.Get() + away), half = (box.Max() - box.Min()) / 2;
    const double toCorner = std::abs(way.x) * half.x + std::abs(way.y) * half.y + std::abs(way.z) * half.z;
    return std::max(toMiddle.dotProduct(way) + toCorner, 0.0);
}

// Where it begins above its place, so that nothing is left over it: a hollow face is higher around it, and the body may
// be so where a copy stands.
double KYxSolidFeature::FindRise(const VYxBODY& body, const PkGeVector3d& away, double radius) const
{
    constexpr double kInside = 1e-5, kMore = 0.05;
    constexpr int kPlaces = 16;
    const PkGeVector3d out = -m_axis.Get(), across = out.perpVector(), other = out.crossProduct(across);
    const auto findWayOut = [&](const PkGeVector3d& aside) { // 0: there is no body
        const PkGePoint3d start = m_origin.Get() + away + aside - out * kInside;
        double way = 0;
        VYxENTITY hit;
        const bool leaves = vyx::ray_test_entity(start, out, vyx::get_resabs(), body, way, hit) &&
                            vyx::face_normal(VYxFACE(hit), start + out * way).dotProduct(out) > 0;
        return leaves && way > 2 * kInside ? way : 0;
    };
    if (FindWayToCorner(vyx::get_entity_box(body), away, out) <= kInside)
        return 0;
    const double middle = away.isZeroLength() || !m_face->node ? 0 : findWayOut({});
    if (!m_isFaceHollow && middle == 0)
        return 0;
    double highest = middle;
    for (int i = 0; i < kPlaces; ++i) {
        const double angle = 2 * std::numbers::pi * i / kPlaces;
        const double way = findWayOut((across * std::cos(angle) + other * std::sin(angle)) * radius);
        if (way <= middle + radius) // otherwise it is a wall beside the hole
            highest = std::max(highest, way);
    }
    return highest + (highest - middle) * kMore;
}

VYxBODY KYxSolidFeature::MakeHole(const std::vector<double>& sizes, const VYxBODY& body, const PkGeVector3d& away) const
{
    const VYxMaker maker = GetMaker();
    const auto drill = [&](double diameter, double depth, const VYxMaker& by) {
        const double rise = body && depth > 0 ? FindRise(body, away, diameter / 2) : 0;
        return vyx::create_cylinder(m_origin.Get() - m_axis.Get() * rise, m_axis, diameter / 2, depth + rise, by);
    };
    const VYxBODY bore = drill(sizes[0], sizes[1], maker);
    if (m_parameters.Get()[2]->IsInternalParameter())
        return bore;
    const VYxMaker counterbore{maker.feature, maker.owner, "counterbore "};
    return vyx::combine(bore, drill(sizes[2], sizes[3], counterbore), vyx::BooleanOp::Unite);
}

std::vector<KYxFeatureDimInfo> KYxSolidFeature::GetDimensions() const
{
    std::vector<double> sizes;
    for (const TQuRef<KYxReal>& parameter : m_parameters.Get())
        if (parameter)
            sizes.push_back(parameter->GetValue());
    if (sizes.empty() || sizes.size() != CountDimensions(m_shape))
        return {};

    std::vector<KYxFeatureDimInfo> dimensions;
    const auto add = [&](KYxFeatureDimInfo::EKind kind, const PkGePlane& plane, const std::vector<PkGePoint3d>& points,
                         const PkGePoint3d& text) {
        dimensions.emplace_back(kind, m_parameters.Get()[dimensions.size()]).PlaceIn(plane, points, text);
    };
    const double largest = std::abs(std::ranges::max(sizes, {}, [](double size) { return std::abs(size); }));
    const double margin = largest * 0.2; // between the solid and its dimensions
    const PkGePoint3d& origin = m_origin;
    const auto addLength = [&](const PkGePoint3d& from, const PkGeVector3d& way, const PkGeVector3d& aside) {
        add(KYxFeatureDimInfo::Aligned, PkGePlane(from, aside.normal(), way.normal()), {from, from + way},
            from + way / 2 + aside.normal() * margin);
    };
    if (m_shape == EShape::Box) {
        const PkGeVector3d x{sizes[0], 0, 0}, y{0, sizes[1], 0}, z{0, 0, sizes[2]};
        addLength(origin, x, -y);
        addLength(origin + x, y, x);
        addLength(origin + x, z, x);
        return dimensions;
    }

    const PkGeVector3d axis = m_axis.Get().normal(), across = axis.perpVector(), other = axis.crossProduct(across);
    const auto addRadius = [&](const PkGePoint3d& center, double radius, const PkGeVector3d& second) {
        add(KYxFeatureDimInfo::Radius, PkGePlane(center, across, second), {center, center + across * radius},
            center + (across + second).normal() * (radius + margin));
    };
    const auto addHole = [&] {
        const std::vector<TQuRef<KYxReal>>& values = m_parameters;
        const KYxFeatureHoleDimInfo note{values[0], values[1], values[2], values[3]};
        const size_t count = values[2]->IsInternalParameter() ? 2 : 4;
        for (size_t i = 0; i < count; i += 2) {
            const double radius = sizes[i] / 2, distance = std::max(sizes[0], sizes[2]) / 2 + 3 * margin;
            const PkGeVector3d aside = i ? -across : across;
            add(KYxFeatureDimInfo::Diameter, PkGePlane(origin, aside, other), {origin, origin + aside * radius},
                origin + (i ? other : -other) * distance * 1.5); // away from the text of the depth
            if (GoesThrough())
                break;
            add(KYxFeatureDimInfo::Aligned, PkGePlane(origin, aside, axis),
                {origin + aside * radius, origin + aside * radius + axis * sizes[i + 1]},
                origin + aside * distance + axis * (sizes[i + 1] / 2));
        }
        for (KYxFeatureDimInfo& each : dimensions)
            each.note = note;
    };
    switch (m_shape) {
    case EShape::Cylinder:
        addRadius(origin, sizes[0], other);
        addLength(origin + across * sizes[0], axis * sizes[1], across);
        break;
    case EShape::Cone:
        addRadius(origin, sizes[0], other);
        addRadius(origin + axis * sizes[2], sizes[1], other);
        addLength(origin + across * std::max(sizes[0], sizes[1]), axis * sizes[2], across);
        break;
    case EShape::Sphere:
        addRadius(origin, sizes[0], other);
        break;
    case EShape::Prism:
        addLength(m_profile.Get().front(), axis * sizes[0], across);
        break;
    case EShape::Torus:
        addRadius(origin, sizes[0], other);
        addRadius(origin + across * sizes[0], sizes[1], axis);
        break;
    case EShape::Hole:
        addHole();
        break;
    default:
        break;
    }
    return dimensions;
}

std::wstring KYxSolidFeature::Describe() const
{
    static constexpr const wchar_t* kShapes[] = {L"box",   L"cylinder", L"cone",  L"sphere",
                                                 L"prism", L"sheet",    L"torus", L"hole"};
    KYxDescription description(kShapes[static_cast<size_t>(m_shape.Get())], GetName());
    for (const TQuRef<KYxReal>& parameter : m_parameters.Get())
        if (!parameter->IsInternalParameter())
            description.Add(parameter->GetName(), parameter->GetNominalValue());
    return description;
}
