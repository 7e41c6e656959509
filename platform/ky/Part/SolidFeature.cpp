/*
 * Builds a basic solid, a sheet or a hole from its sizes and joins it to a body, cuts it out,
 * intersects the two or starts a new body. Create checks the definition, makes the parameters and
 * the feature, and updates the part. Compute first lets FollowFace move the origin, and a hole's
 * axis, along with the face, then has GetToolFor make the tool. The wanted place is kept relative
 * to the step that made the face, so StandAt must follow when the face or the place is set anew.
 * Sizes are read by position, in the order of the enums below.
 */
#include "ky/Part/SolidFeature.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Description.h"
#include "ky/Part/Extrusion.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/HoleGeometry.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/SketchGround.h"
#include "tqu/ValueImpl.h"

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
    // Indexed by the value of EShape, so both must keep the same order. A hole takes 4 sizes, or
    // just the first one or two: a diameter, or a diameter and a depth.
    static constexpr Shape shapes[] = {{L"Box", 3},   {L"Cylinder", 2}, {L"Cone", 3},  {L"Sphere", 1},
                                       {L"Prism", 1}, {L"Sheet", 0},    {L"Torus", 2}, {L"Hole", 4, {1, 2}}};
    // A file or a transcript may say anything.
    static constexpr Shape unknown{L"Solid", SIZE_MAX};
    const auto index = static_cast<size_t>(shape);
    return index < std::size(shapes) ? shapes[index] : unknown;
}

// Where the sizes of a shape stand among its parameters.
namespace BoxSize {
enum : size_t
{
    Length,
    Width,
    Height
};
}
namespace CylinderSize {
enum : size_t
{
    Radius,
    Height
};
}
namespace ConeSize {
enum : size_t
{
    Radius,
    EndRadius,
    Height
};
}
namespace SphereSize {
enum : size_t
{
    Radius
};
}
namespace PrismSize {
enum : size_t
{
    Height
};
}
namespace TorusSize {
enum : size_t
{
    RingRadius,
    TubeRadius
};
}
namespace HoleSize {
// A short list of sizes is filled up at its end, so those that may be left out must stand last.
enum : size_t
{
    Diameter,
    Depth,
    CounterboreDiameter,
    CounterboreDepth
};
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
    // An empty list is ruled out first, because the unused places in fewer are 0 and would match
    // it. Three sizes for a hole are refused.
    if (given != shape.dimensions && (!given || !std::ranges::count(shape.fewer, given)))
        return JAxResult(MSG_KY_DIMENSION_COUNT, {std::to_wstring(shape.dimensions), std::to_wstring(given)});
    const bool isNew = definition.operation == EOperation::NewBody;
    const TQuRef<KYxBody>& target = definition.target;
    // A given target must be of this part and have geometry. Without one, only a new body goes on,
    // or a search in a part where some body can be found.
    if (target ? target->GetPart() != part || !target->GetGeometry()
               : !isNew && !(definition.findsTarget && FindBodyAt(*part, {})))
        return JAxResult(MSG_KY_NO_TARGET_BODY);

    std::vector<std::wstring> texts = definition.dimensions;
    // Sizes left out still get parameters, so that positions hold. A hole given only a diameter
    // gets three more of 0 cm, marked internal below; GoesThrough and HasCounterbore read that
    // mark, not the value.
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
    feature->StandAt(definition.origin);
    // Only now can the tool be made, from the parameters, face and origin set above, to find the
    // body where it lies.
    if (!body)
        body = FindBodyAt(*part, feature->GetTool());
    std::vector<TQuRef<KYxNode>> dependencies(parameters.begin(), parameters.end());
    const TQuRef<KYxFeature> last = isNew ? nullptr : body->GetLastModifierBefore(*feature);
    if (last)
        dependencies.push_back(last);
    // The steps that made the face may be others than the body's last modifier, and this feature
    // depends on them too. That modifier is in the list already.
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
    // Only a hole is lost along with its face; other solids can stand without it.
    return KYxBodyFeature::IsLostWithout(gone) || (IsHole() && m_face->IsLostWithout(gone));
}

void KYxSolidFeature::ChangeReferences(const std::function<void(KYxWorkReference&)>& change)
{
    if (!m_face->node)
        return;
    // Changed on a copy, so that an untouched reference leaves the noted face and place alone. A
    // changed one is noted afresh from the present origin, which doesn't move by this.
    KYxWorkReference face = m_face;
    change(face);
    if (face == m_face.Get())
        return;
    m_face = face;
    StandAt(m_origin);
}

// Whose outline the face belongs to.
TQuRef<KYxExtrusion> KYxSolidFeature::FindExtrusion() const
{
    for (const uint32_t maker : vyx::get_features(m_face->entity))
        if (const auto extrusion = TQuRefCast<KYxExtrusion>(GetPart()->GetFeature(maker));
            extrusion && extrusion->GetSketch())
            return extrusion;
    return {};
}

// From the coordinates of that sketch, or from the place of a solid that follows a face itself. Others have those of
// the part.
PkGeMatrix3d KYxSolidFeature::GetGround() const
{
    if (const TQuRef<KYxExtrusion> extrusion = FindExtrusion())
        return extrusion->GetSketch()->GetTransform() * PkGeMatrix3d().setToTranslation(m_faceWay);
    // With the other solid at (0, 0, 5), a place at (1, 1, 7) is kept as (1, 1, 2); when that
    // solid goes to (0, 0, 8), the place becomes (1, 1, 10).
    for (const uint32_t maker : vyx::get_features(m_face->entity))
        if (const auto solid = TQuRefCast<KYxSolidFeature>(GetPart()->GetFeature(maker));
            solid && !solid->IsHole() && !solid->m_face->entity.IsEmpty())
            return PkGeMatrix3d().setToTranslation(solid->m_origin.Get().asVector());
    return {};
}

// Makes this the place to keep. NoteFace records the face as it is now and clears the shift, so
// the ground holds no old shift when the place is brought into its coordinates.
void KYxSolidFeature::StandAt(const PkGePoint3d& place)
{
    NoteFace();
    m_wanted = GetGround().inverse() * place;
}

// As the extrusion has made it: empty when it has made none.
kyx::FaceSide KYxSolidFeature::FindSide() const
{
    const TQuRef<KYxExtrusion> extrusion = FindExtrusion();
    if (!extrusion)
        return {};
    const VYxBODY made = extrusion->GetTool();
    const PkGeMatrix3d toGround = extrusion->GetSketch()->GetTransform().inverse();
    return m_roundWall->IsEmpty() ? kyx::FindSide(made, m_face->entity, toGround)
                                  : kyx::FindAxis(made, m_roundWall, toGround);
}

void KYxSolidFeature::NoteFace()
{
    m_roundWall = _GeomId();
    if (const TQuRef<KYxExtrusion> extrusion = FindExtrusion())
        for (const kyx::RoundWall& wall : kyx::FindRoundWalls(extrusion->GetTool(), m_face->entity))
            if (wall.middle.distanceTo(m_origin) < kyx::byEye::kRoundCenter * wall.radius)
                m_roundWall = wall.name;
    m_faceSide = FindSide();
    // Moves the shift into the wanted place, so that the solid stays put: wanted (2, 0, 0) and way
    // (1, 0, 0) become (3, 0, 0) and zero.
    m_wanted = m_wanted.Get() + m_faceWay.Get();
    m_faceWay = PkGeVector3d();
}

void KYxSolidFeature::FollowWholeFace()
{
    const kyx::FaceSide side = FindSide();
    // The way is found anew from the noted side each time rather than added up, so repeated
    // updates with the same face give the same place.
    if (!side.reach.IsEmpty() && !m_faceSide->reach.IsEmpty())
        m_faceWay = kyx::FindWay(m_faceSide, side, m_wanted);
    else if (!m_roundWall->IsEmpty() && FindExtrusion() && FindExtrusion()->GetTool())
        NoteFace(); // its round end got another outline
}

// It stays where it was when the part has lost the face. What holes do elsewhere is no matter.
void KYxSolidFeature::FollowFace()
{
    FollowWholeFace();
    const auto body = TQuRefCast<KYxBody>(m_face->node);
    const KYxBodyResult::Ptr before = body ? body->GetResultBefore(*this) : nullptr;
    const VYxBODY ground = before ? before->GetFor(vyx::BooleanOp::Subtract) : VYxBODY();
    // GoTo comes before MayMissWorkAt, which is asked about the origin that GoTo sets. If either
    // fails, the face is looked up through the body itself, and only when that fails too does it
    // count as lost.
    if (ground && GoTo(VYxFACE(vyx::find_entity({&ground, 1}, m_face->entity))) && !before->MayMissWorkAt(m_origin))
        m_hasLostFace = false;
    else if (body)
        m_hasLostFace = !GoTo(VYxFACE(body->FindEntity(m_face->entity, this)));
    if (body && ground && !m_hasLostFace)
        m_hasLostFace = HasLostBore(ground);
}

// Its counterbore may still reach there.
bool KYxSolidFeature::HasLostBore(const VYxBODY& body) const
{
    const std::vector<double> sizes = GetSizes();
    // As its step made it: an earlier hole may be there already.
    const VYxENTITY made = TQuRefCast<KYxBody>(m_face->node)->FindAsMade(vyx::get_whole(m_face->entity));
    const VYxFACE face(made ? made : vyx::find_entity({&body, 1}, m_face->entity));
    // Nothing counts as lost without a counterbore, with sizes missing, or while the origin lies
    // on the face as it was made. Past this check the bore alone must share something with the
    // body.
    if (!HasCounterbore() || sizes.size() != CountDimensions(m_shape) || vyx::is_point_on_face(m_origin, face))
        return false;
    const VYxBODY bore =
        vyx::create_cylinder(m_origin, m_axis, sizes[HoleSize::Diameter] / 2, sizes[HoleSize::Depth], GetMaker());
    return !vyx::combine(body, bore, vyx::BooleanOp::Intersect);
}

bool KYxSolidFeature::GoTo(const VYxFACE& face)
{
    const std::unique_ptr<PkGeSurface> surface = vyx::make_surface(face);
    // Nothing has been changed yet, so origin and axis stay as they were when the face gives no
    // surface.
    if (!surface)
        return false;
    m_origin = surface->closestPointTo(GetGround() * m_wanted.Get());
    if (!IsHole())
        return true;
    // A hole turns with its face and drills against the normal there; other solids have returned
    // above and keep their axis.
    m_axis = -surface->normalAt(m_origin);
    const auto sizeOf = [&](size_t i) { return m_parameters.Get()[i]->GetValue(); };
    const double largest = std::max(sizeOf(HoleSize::Diameter), sizeOf(HoleSize::CounterboreDiameter));
    m_isFaceHollow = kyx::IsHollow(face, {m_origin, m_axis}, largest / 2);
    return true;
}

JAxResult KYxSolidFeature::Compute()
{
    // Must come first: the tool is built at the origin and along the axis that this sets.
    FollowFace();
    if (m_operation == EOperation::NewBody) {
        const VYxBODY tool = GetTool();
        SetResult(tool);
        return tool ? JAxResult() : JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    }
    // The tool is made on request for the body at hand, since the depth of a hole can depend on
    // the body it goes through.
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

// Missing parameters are skipped, which moves the later sizes forward, so they may be read by
// position only after their count was compared with CountDimensions.
std::vector<double> KYxSolidFeature::GetSizes() const
{
    std::vector<double> sizes;
    for (const TQuRef<KYxReal>& parameter : m_parameters.Get())
        if (parameter)
            sizes.push_back(parameter->GetValue());
    return sizes;
}

// The body matters only to holes, which measure their rise and the way through on it. The same
// goes for away and step; without a step the hole takes this feature itself.
VYxBODY KYxSolidFeature::GetToolFor(const VYxBODY& body, const PkGeVector3d& away, const KYxFeature* step) const
{
    const std::vector<double> sizes = GetSizes();
    if (sizes.size() != CountDimensions(m_shape))
        return {};
    const PkGePoint3d& origin = m_origin;
    const PkGeVector3d& axis = m_axis;
    const VYxMaker maker = GetMaker();
    switch (m_shape) {
    case EShape::Box:
        return vyx::create_box(
            origin, origin + PkGeVector3d{sizes[BoxSize::Length], sizes[BoxSize::Width], sizes[BoxSize::Height]},
            maker);
    case EShape::Cylinder:
        return vyx::create_cylinder(origin, axis, sizes[CylinderSize::Radius], sizes[CylinderSize::Height], maker);
    case EShape::Cone:
        return vyx::create_cone(origin, axis, sizes[ConeSize::Radius], sizes[ConeSize::EndRadius],
                                sizes[ConeSize::Height], maker);
    case EShape::Sphere:
        return vyx::create_sphere(origin, sizes[SphereSize::Radius], maker);
    case EShape::Prism:
        // The axis is brought to unit length, so that the size alone gives the height.
        return vyx::create_prism(m_profile.Get(), axis.normal() * sizes[PrismSize::Height], maker);
    case EShape::Sheet:
        return vyx::create_sheet(m_profile.Get(), maker);
    case EShape::Torus:
        return vyx::create_torus(origin, axis, sizes[TorusSize::RingRadius], sizes[TorusSize::TubeRadius], maker);
    case EShape::Hole:
        return MakeHole(sizes, body, away, step ? *step : *this);
    }
    return {};
}

VYxBODY KYxSolidFeature::MakeHole(const std::vector<double>& sizes, const VYxBODY& body, const PkGeVector3d& away,
                                  const KYxFeature& step) const
{
    // A hole may be covered only when it refers to a face and has either lost it or is asked for
    // at a shifted place.
    const bool mayBeCovered = m_face->node && (m_hasLostFace || !away.isZeroLength());
    const kyx::DrillPlace place{m_origin.Get() + away, m_axis, m_isFaceHollow, mayBeCovered, away};
    const auto drill = [&](double diameter, double depth, const VYxMaker& maker) {
        // The rise lengthens the cylinder backwards and leaves its bottom where it was: depth 5
        // and rise 2 start 2 before the origin and run 7, ending 5 beyond it.
        const double rise = body && depth > 0 ? kyx::FindRise(place, diameter / 2, body) : 0;
        return vyx::create_cylinder(m_origin.Get() - m_axis.Get() * rise, m_axis, diameter / 2, depth + rise, maker);
    };
    const double diameter = sizes[HoleSize::Diameter];
    double depth = sizes[HoleSize::Depth];
    if (GoesThrough()) {
        std::vector<KYxBodyResult::Ptr> others;
        if (WorksOnAll())
            for (const TQuRef<KYxBody>& other : GetPart()->GetBodies())
                others.push_back(other->GetResultBefore(step));
        // The way found gets one diameter more, so 3 with a diameter of 0.5 gives 3.5. Without a
        // body there is nothing to measure and the depth is 0.
        depth = body ? kyx::FindWayThrough(place, diameter, body, others) + diameter : 0;
    }
    const VYxMaker maker = GetMaker();
    const VYxBODY bore = drill(diameter, depth, maker);
    if (!HasCounterbore())
        return bore;
    const VYxMaker counterbore{maker.feature, maker.owner, "counterbore "};
    return vyx::combine(bore,
                        drill(sizes[HoleSize::CounterboreDiameter], sizes[HoleSize::CounterboreDepth], counterbore),
                        vyx::BooleanOp::Unite);
}

// The mark decides, not the value, so a typed depth of 0 makes no hole through. IsHole must be
// asked first, as a sphere, for one, has no second parameter.
bool KYxSolidFeature::GoesThrough() const
{
    return IsHole() && m_parameters.Get()[HoleSize::Depth]->IsInternalParameter();
}

bool KYxSolidFeature::HasCounterbore() const
{
    return IsHole() && !m_parameters.Get()[HoleSize::CounterboreDiameter]->IsInternalParameter();
}

KYxFeatureHoleDimInfo KYxSolidFeature::GetHoleSizes() const
{
    const std::vector<TQuRef<KYxReal>>& values = m_parameters;
    return {values[HoleSize::Diameter], values[HoleSize::Depth], values[HoleSize::CounterboreDiameter],
            values[HoleSize::CounterboreDepth]};
}

std::vector<KYxFeatureDimInfo> KYxSolidFeature::GetDimensions() const
{
    const std::vector<double> sizes = GetSizes();
    // A sheet has no sizes and leaves here; the maximum below needs at least one.
    if (sizes.empty() || sizes.size() != CountDimensions(m_shape))
        return {};

    std::vector<KYxFeatureDimInfo> dimensions;
    const auto add = [&](KYxFeatureDimInfo::EKind kind, const PkGePlane& plane, const std::vector<PkGePoint3d>& points,
                         const PkGePoint3d& text) {
        // The count of dimensions so far picks the parameter, so the calls must follow the order
        // of the parameters without a gap.
        dimensions.emplace_back(kind, m_parameters.Get()[dimensions.size()]).PlaceIn(plane, points, text);
    };
    // The largest by amount, so that negative sizes still give a positive margin: sizes 10, 4 and
    // 2 give a margin of 2.
    const double largest = std::abs(std::ranges::max(sizes, {}, [](double size) { return std::abs(size); }));
    const double margin = largest * 0.2; // between the solid and its dimensions
    const PkGePoint3d& origin = m_origin;
    const auto addLength = [&](const PkGePoint3d& from, const PkGeVector3d& way, const PkGeVector3d& aside) {
        add(KYxFeatureDimInfo::Aligned, PkGePlane(from, aside.normal(), way.normal()), {from, from + way},
            from + way / 2 + aside.normal() * margin);
    };
    if (m_shape == EShape::Box) {
        const PkGeVector3d x{sizes[BoxSize::Length], 0, 0}, y{0, sizes[BoxSize::Width], 0},
            z{0, 0, sizes[BoxSize::Height]};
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
        const KYxFeatureHoleDimInfo note = GetHoleSizes();
        // Diameter 1 and depth 5 give a margin of 1 and a distance of 3.5, which puts the text of
        // the diameter 5.25 from the origin.
        const double widest = std::max(sizes[HoleSize::Diameter], sizes[HoleSize::CounterboreDiameter]),
                     distance = widest / 2 + 3 * margin;
        const auto addBore = [&](double diameter, double depth, const PkGeVector3d& aside, const PkGeVector3d& up) {
            const PkGePoint3d rim = origin + aside * (diameter / 2);
            add(KYxFeatureDimInfo::Diameter, PkGePlane(origin, aside, other), {origin, rim},
                origin + up * distance * 1.5); // away from the text of the depth
            // Leaving out the depth opens no gap in the order of the parameters: Create gives a
            // hole through no counterbore either, so no further dimension follows.
            if (!GoesThrough())
                add(KYxFeatureDimInfo::Aligned, PkGePlane(origin, aside, axis), {rim, rim + axis * depth},
                    origin + aside * distance + axis * (depth / 2));
        };
        // The two bores are dimensioned on opposite sides, which keeps their texts apart.
        addBore(sizes[HoleSize::Diameter], sizes[HoleSize::Depth], across, -other);
        if (HasCounterbore())
            addBore(sizes[HoleSize::CounterboreDiameter], sizes[HoleSize::CounterboreDepth], -across, other);
        for (KYxFeatureDimInfo& each : dimensions)
            each.note = note;
    };
    switch (m_shape) {
    case EShape::Cylinder:
        addRadius(origin, sizes[CylinderSize::Radius], other);
        addLength(origin + across * sizes[CylinderSize::Radius], axis * sizes[CylinderSize::Height], across);
        break;
    case EShape::Cone: {
        const double radius = sizes[ConeSize::Radius], endRadius = sizes[ConeSize::EndRadius];
        const PkGeVector3d up = axis * sizes[ConeSize::Height];
        addRadius(origin, radius, other);
        addRadius(origin + up, endRadius, other);
        // Stands beside the wider end, so that it stays clear of the cone: radii 2 and 3 put it at
        // 3.
        addLength(origin + across * std::max(radius, endRadius), up, across);
        break;
    }
    case EShape::Sphere:
        addRadius(origin, sizes[SphereSize::Radius], other);
        break;
    case EShape::Prism:
        addLength(m_profile.Get().front(), axis * sizes[PrismSize::Height], across);
        break;
    case EShape::Torus:
        addRadius(origin, sizes[TorusSize::RingRadius], other);
        addRadius(origin + across * sizes[TorusSize::RingRadius], sizes[TorusSize::TubeRadius], axis);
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
    // Sizes that were left out are internal and aren't told, so a hole through shows no depth.
    for (const TQuRef<KYxReal>& parameter : m_parameters.Get())
        if (!parameter->IsInternalParameter())
            description.Add(parameter->GetName(), parameter->GetNominalValue());
    return description;
}
