/*
 * Stores chosen steps as a template, places a template in a part, and changes a feature that was
 * placed. Storing and placing are copies by way of KYxTemplateCopy: Refer decides what stands for
 * geometry that isn't copied, and Place puts the copied sketches where they belong. Arguments,
 * values and states go by the same index, where a state is the parameter, the place of a sketch or
 * the argument itself to which the value is given. For a punch tool all steps exist once for each
 * picked point, stamp after stamp. Editing relies on that order when it moves, removes or adds
 * stamps.
 */
#include "ky/Template/TemplateFeature.h"

#include "JAx/Message.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/Description.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/HistoryMove.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchOccNode.h"
#include "ky/Template/TemplateCopy.h"
#include "ky/Template/TemplateHints.h"
#include "ky/Template/TemplateTable.h"
#include "ky/WorkFeature/Transform.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxTemplateFeature, KYxClientFeature)

KYxTemplateFeature::KYxTemplateFeature() = default;

namespace {
using TemplateArgs = std::vector<TQuRef<KYxTemplateArg>>;

// Sketches never share an argument with other steps, even on the same plane, because their
// argument also carries an origin and an angle.
bool IsSketchPlace(const KYxTemplateArg& arg)
{
    return arg.GetKind() == KYxTemplateArg::SketchPlane || arg.GetKind() == KYxTemplateArg::PunchTool;
}

// --- Storing ---------------------------------------------------------------------------------------------------------

// What users are asked for.
uint32_t PromptOf(const KYxTemplateArg& arg)
{
    // For an edge the text depends on the variant, which is still 0 when AddArg asks. That is why
    // AskForLine loads the prompt again once the use is known.
    switch (arg.GetKind()) {
    case KYxTemplateArg::SketchPlane:
    case KYxTemplateArg::Plane:
        return MSG_KY_PICK_PLANE;
    case KYxTemplateArg::Surface:
        return MSG_KY_PICK_FACE;
    case KYxTemplateArg::MatchedEdge:
        return arg.GetVariant() == KYxTemplateArg::StraightEdge ? MSG_KY_PICK_EDGE
               : arg.GetVariant() == KYxTemplateArg::Direction  ? MSG_KY_PICK_DIRECTION
                                                                : MSG_KY_PICK_AXIS;
    case KYxTemplateArg::Curve:
        return MSG_KY_PICK_ARC;
    case KYxTemplateArg::PunchTool:
        return MSG_KY_PICK_SKETCH_POINTS;
    case KYxTemplateArg::Real:
        return MSG_KY_GIVE_VALUE;
    default:
        return MSG_KY_PICK_POINT;
    }
}

// For what the step needs a line. A placed feature keeps what it asks for.
int32_t UseOf(const KYxWorkReference& line, const KYxFeature& user)
{
    // The numbers fall as the demand grows: a straight edge is 0, an axis 1, a direction 2. Refer
    // compares them to find the strictest use. A straight edge comes only from an argument that
    // asked for one already.
    if (const auto given = TQuRefCast<KYxTemplateArg>(line.node))
        return given->GetVariant();
    const auto* made = dynamic_cast<const KYxGeometry3*>(&user);
    return made && kyx::NeedsOnlyDirection(made->GetMethod()) ? KYxTemplateArg::Direction : KYxTemplateArg::Axis;
}

// Of faces, see KYxTemplateArg::GetVariant.
int32_t VariantOf(const PkGeEntity3d& geometry)
{
    // Geometry that is no VYxSurface counts as a plane here and gives 0, which accepts any face.
    // Cones give 2, never 3.
    const auto* surface = dynamic_cast<const VYxSurface*>(&geometry);
    switch (surface ? surface->GetEquation().kind : vyx::SurfaceEquation::Kind::Plane) {
    case vyx::SurfaceEquation::Kind::Cylinder:
        return 1;
    case vyx::SurfaceEquation::Kind::Cone:
        return 2;
    case vyx::SurfaceEquation::Kind::Torus:
        return 4;
    case vyx::SurfaceEquation::Kind::Sphere:
        return 5;
    default:
        return 0;
    }
}

bool FitsSurface(int32_t variant, const PkGeEntity3d& geometry)
{
    // Both cone variants accept the same faces, so 3 is compared as 2. Variants 0 and 6 take
    // whatever is a surface.
    constexpr int32_t kOtherCone = 3, kAny = 6;
    return dynamic_cast<const PkGeSurface*>(&geometry) &&
           (variant == 0 || variant == kAny || VariantOf(geometry) == (variant == kOtherCone ? 2 : variant));
}

// Any face that fits the variant.
VYxFACE MakeFaceFor(int32_t variant)
{
    // A small body is made just to take a face from it. Cylinder and cone also have flat ends, so
    // the first face that isn't flat is the one wanted. Variants without a shape of their own get
    // the cylinder.
    const PkGePoint3d& origin = PkGePoint3d::kOrigin;
    const PkGeVector3d& up = PkGeVector3d::kZAxis;
    const VYxBODY body = variant == 2 || variant == 3 ? vyx::create_cone(origin, up, 1, 0.5, 1)
                         : variant == 4               ? vyx::create_torus(origin, up, 1, 0.5)
                         : variant == 5               ? vyx::create_sphere(origin, 1)
                                                      : vyx::create_cylinder(origin, up, 1, 1);
    const std::vector<VYxFACE> faces = vyx::get_all_faces(body);
    return *std::ranges::find_if_not(faces, &vyx::is_PlanarFace);
}

// The sketch from which a solid was made. Empty for other steps.
TQuRef<KYxPlanarSketch> FindOutline(const TQuRef<KYxNode>& step)
{
    // Looks only at what the step depends on directly and takes the first sketch there.
    if (TQuRefCast<KYxBodyFeature>(step))
        for (const TQuRef<KYxNode>& source : step->GetDependencies())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(source))
                return sketch;
    return {};
}

// Makes the template from the steps of a part. Copying fills m_args and m_states side by side, so
// an object serves for one call of Store. The state of an argument is at first the argument
// itself, and becomes the place of the first sketch that stands on it.
class TemplateStore : private KYxTemplateCopy
{
public:
    using KYxTemplateCopy::KYxTemplateCopy;

    JAxResult Store(const KYxTemplateFeature::Choice& choice)
    {
        m_isPunchTool = choice.isPunchTool;
        m_isEdited = choice.isEdited;
        // The body is made before any step is copied, so that all solids go into this one. If no
        // step has changed it, as with sketches alone, it is deleted again below.
        m_body = m_part->NewBody();
        m_body->SetModelState(KYxBody::OfTemplate);
        const std::vector<Step> originals = Sort(choice.features);
        std::vector<Step> steps;
        for (const Step& each : originals)
            if (const JAxResult error = Copy(each, steps.emplace_back()); error.IsError())
                return error;
        // A punch tool without a sketch has nothing to put at the points, and is refused like an
        // empty choice.
        if (steps.empty() || (m_isPunchTool && std::ranges::none_of(m_args, [](const TQuRef<KYxTemplateArg>& each) {
                                  return each->GetKind() == KYxTemplateArg::PunchTool;
                              })))
            return JAxResult(MSG_KY_NOTHING_FOR_TEMPLATE);
        if (m_body->GetModifiers().empty())
            TQuRefDeleteTarget(m_body);
        if (const JAxResult error = TakeStyles(*originals.front()->GetFragment()); error.IsError())
            return error;
        if (const JAxResult error = Finish(); error.IsError())
            return error;

        // From here on each parameter adds one argument and one state, which keeps both lists
        // equally long.
        std::vector<TQuRef<KYxNode>> states = m_states;
        for (const TQuRef<KYxReal>& each : choice.parameters) {
            // A parameter that wasn't copied can't be asked for, nor can one that is driven, since
            // its value is a result.
            const TQuRef<KYxReal> copy = m_parameters.Find(each);
            if (!copy || KYxParamUtil::IsDriven(*copy))
                return JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {each ? each->GetName() : std::wstring()});
            // A dimension in a sketch has a constraint among its dependents. Without one the value
            // is marked so that the feature shows it.
            const bool isOfSketch = std::ranges::any_of(copy->GetDependents(), [](const auto& dependent) {
                return bool(TQuRefCast<KYxConstraint2>(dependent));
            });
            AddArg(KYxTemplateArg::Real, each->GetName())->SetFlag(KYxTemplateArg::IsFeatureDimension, !isOfSketch);
            states.push_back(copy);
        }
        const TQuRef<KYxTemplateFeature> group = Group(L"Template", steps, m_args);
        // The states follow the order of m_args, which is also the order of the values when the
        // template is placed.
        for (size_t i = 0; i < states.size(); ++i)
            group->SetState(i, states[i]);
        // Only arguments on which a sketch stands have a transform as state. What depends on it is
        // recorded at the group by its node number.
        for (const TQuRef<KYxTemplateArg>& arg : m_args)
            if (const auto place = TQuRefCast<KYxTransform>(group->GetState(arg->GetOrder())))
                for (const TQuRef<KYxNode>& sketch : place->GetDependents())
                    if (sketch)
                        KYxNewAttribute<KYxInterfaceSketchIdentifier>(*group, *group->GetSegment(),
                                                                      sketch->GetNodeId());
        CopyTable(choice.table, *group);
        // Comes last, because the update needs the steps, their arguments and their states in
        // place.
        return m_part->Update();
    }

private:
    // What the part has by its styles comes along: where the template is placed, it may name what that part has.
    JAxResult TakeStyles(const KYxFragment& part)
    {
        // Name, equation and unit are taken over. That it is a parameter of the document isn't
        // among what NewDimension gets, so it is set afterwards.
        for (const auto& [id, each] : part.GetVariables()) {
            const auto real = TQuRefCast<KYxReal>(each);
            if (!real || !real->IsDocumentParameter())
                continue;
            TQuRef<KYxReal> taken;
            if (const JAxResult error = m_part->GetFragment()->NewDimension(
                    real->GetName(), real->GetEquationWithUnits(), real->GetUnit(), taken);
                error.IsError())
                return error;
            taken->SetDocumentParameter(true);
        }
        return {};
    }

    // With what they can't be without, in the order of the history.
    static std::vector<Step> Sort(const std::vector<Step>& chosen)
    {
        // A folder stands for its steps, and a solid brings the sketch it was made from. If a
        // solid with number 20 and its sketch with number 10 are both chosen, the sketch is added
        // once and comes out first. Copying depends on that order, as the solid has to find the
        // copy of its sketch.
        std::vector<Step> steps;
        const auto add = [&](const Step& step) {
            if (step && !std::ranges::count(steps, step))
                steps.push_back(step);
        };
        for (const Step& each : chosen) {
            const auto folder = TQuRefCast<KYxBrowserCollector>(each);
            for (const Step& step : folder ? folder->GetFeatures() : std::vector{each}) {
                add(FindOutline(step));
                add(step);
            }
        }
        std::ranges::sort(steps, {}, [](const Step& each) { return each->GetChronoId(); });
        return steps;
    }

    // The order is the index in m_args and is used to look into m_states. Whoever calls this has
    // to add exactly one state for each argument, or the two lists drift apart.
    TQuRef<KYxTemplateArg> AddArg(KYxTemplateArg::EKind kind, const std::wstring& user)
    {
        const auto arg = m_part->GetFragment()->New<KYxTemplateArg>(kind);
        arg->SetOrder(static_cast<int32_t>(m_args.size()));
        arg->SetPrompt(JAxUtil::LoadJAxMessageN(PromptOf(*arg), user));
        m_args.push_back(arg);
        return arg;
    }

    static void AskForLine(KYxTemplateArg& arg, int32_t use, const std::wstring& user)
    {
        // The variant has to be set first, because PromptOf reads it.
        arg.SetVariant(use);
        arg.SetPrompt(JAxUtil::LoadJAxMessageN(PromptOf(arg), user));
    }

    JAxResult Refer(const KYxWorkReference& from, const KYxFeature& user, KYxWorkReference& to) override
    {
        // Geometry of copied steps needs no argument. Otherwise an argument that already asks for
        // the same thing is used again, and only then is a new one made.
        to = FindCopied(from);
        if (to.node)
            return {};
        const bool isSketch = dynamic_cast<const KYxPlanarSketch*>(&user);
        // Sketches on one plane stand beside each other.
        for (const auto& [reference, arg] : m_known)
            if (reference == from && IsSketchPlace(*arg) == isSketch) {
                // Steps that share an argument need a pick that suits all of them. If it asked for
                // a direction (2) and this step needs an axis (1), it asks for an axis from now
                // on, in the name of this step. It is never loosened again.
                if (const int32_t use = UseOf(from, user);
                    arg->GetKind() == KYxTemplateArg::MatchedEdge && use < arg->GetVariant())
                    AskForLine(*arg, use, user.GetName()); // a direction is too little for this step
                to = {.node = arg};
                return {};
            }
        // The points of a punch tool are the first thing asked for. A sketch that needs something
        // new after that, such as a second plane, is refused.
        if (m_isPunchTool && isSketch && !m_args.empty())
            return JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {user.GetName()});
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        if (!from.GetGeometry(user, geometry))
            if (std::unique_ptr<PkGeEntity3d> any = StandInForLost(from, user))
                geometry.push_back(std::move(any));
        if (geometry.size() != 1)
            return JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {user.GetName()});
        // A curved face is hinted at with the face itself, which has to be looked up in its body.
        // For all else the geometry is enough.
        const TQuRef<KYxTemplateArg> arg = geometry.front()->type() == PkGeEntity3d::kOtherSurface
                                               ? HintSurface(from, user)
                                               : Hint(*geometry.front(), isSketch, user.GetName());
        if (!arg)
            return JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {user.GetName()});
        if (arg->GetKind() == KYxTemplateArg::MatchedEdge)
            AskForLine(*arg, UseOf(from, user), user.GetName());
        m_known.emplace_back(from, arg);
        // Pushed right after AddArg has added the argument, so the index of the state equals the
        // order of the argument. Place relies on it.
        m_states.push_back(arg); // a sketch puts its place there
        to = {.node = arg};
        return {};
    }

    // What a placed feature has lost is asked for again, so its kind is enough. Null for other geometry.
    std::unique_ptr<PkGeEntity3d> StandInForLost(const KYxWorkReference& from, const KYxFeature& user) const
    {
        const auto arg = TQuRefCast<KYxTemplateArg>(from.node);
        const auto* sketch = dynamic_cast<const KYxPlanarSketch*>(&user);
        // A sketch still knows its own plane when its support is gone, so that plane is used. This
        // holds for sketches that were placed from a template, stood at a point of another sketch,
        // or are to become a punch tool.
        if (sketch && (arg || m_isPunchTool || TQuRefCast<KYxPlanarSketch>(from.node)))
            return std::make_unique<PkGePlane>(sketch->GetPlane());
        // For other steps the kind of the lost argument decides, with simple geometry at the
        // origin as the hint. What never was an argument falls through to null.
        switch (arg ? arg->GetKind() : KYxTemplateArg::Unknown) {
        case KYxTemplateArg::Plane:
            return std::make_unique<PkGePlane>(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis);
        case KYxTemplateArg::MatchedEdge:
            return std::make_unique<PkGeLineSeg3d>(PkGePoint3d::kOrigin, PkGePoint3d(1, 0, 0));
        case KYxTemplateArg::Vertex:
            return std::make_unique<PkGePosition3d>(PkGePoint3d::kOrigin);
        case KYxTemplateArg::Curve:
            return std::make_unique<PkGeCircArc3d>(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis, 1);
        case KYxTemplateArg::Surface:
            return vyx::make_surface(MakeFaceFor(arg->GetVariant()));
        default:
            return nullptr;
        }
    }

    // The argument that asks for such geometry, with a hint at it. Empty when none does.
    TQuRef<KYxTemplateArg> Hint(const PkGeEntity3d& geometry, bool isSketch, const std::wstring& user)
    {
        TQuSegment& segment = *m_part->GetSegment();
        constexpr double kReach = 1;
        // A flat thing is asked for in three ways: as a plane for other steps, as points for the
        // sketch of a punch tool, and as a sketch plane otherwise.
        if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(&geometry)) {
            const auto arg = AddArg(!isSketch       ? KYxTemplateArg::Plane
                                    : m_isPunchTool ? KYxTemplateArg::PunchTool
                                                    : KYxTemplateArg::SketchPlane,
                                    user);
            KYxNewAttribute<KYxTemplateFaceArgHint>(*arg, segment, *plane, kReach);
            return arg;
        }
        if (const auto* point = dynamic_cast<const PkGePosition3d*>(&geometry)) {
            const auto arg = AddArg(KYxTemplateArg::Vertex, user);
            KYxNewAttribute<KYxTemplatePointArgHint>(*arg, segment, point->point3d());
            return arg;
        }
        if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(&geometry)) {
            const auto arg = AddArg(KYxTemplateArg::MatchedEdge, user);
            // A line without ends is given two points for the hint: one on the line, and that
            // point moved by its direction.
            const PkGePoint3d start = line->hasEnds() ? line->startPoint() : line->pointOnLine();
            const PkGePoint3d end = line->hasEnds() ? line->endPoint() : start + line->direction();
            KYxNewAttribute<KYxTemplateEdgeArgHint>(*arg, segment, start, end);
            return arg;
        }
        if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&geometry)) {
            const auto arg = AddArg(KYxTemplateArg::Curve, user);
            KYxNewAttribute<KYxTemplateCurveArgHint>(*arg, segment, *arc);
            return arg;
        }
        return {};
    }

    TQuRef<KYxTemplateArg> HintSurface(const KYxWorkReference& from, const KYxFeature& user)
    {
        // In a feature that was placed, the reference leads to its argument. The face is then
        // searched under what was picked for it, in the body as it was before this step.
        const auto given = TQuRefCast<KYxTemplateArg>(from.node); // of a feature that was placed
        const KYxWorkReference& picked = given && !given->GetPicks().empty() ? given->GetPicks().front() : from;
        const auto body = TQuRefCast<KYxBody>(picked.node);
        const VYxBODY shape = body ? body->GetGeometryBefore(user) : VYxBODY();
        VYxENTITY face = vyx::find_entity({&shape, 1}, picked.entity);
        // The face is gone, but the argument still tells which shape it wants. A made-up face of
        // that shape serves as the hint.
        if (!vyx::is_FACE(face) && given)
            face = MakeFaceFor(given->GetVariant());
        if (!vyx::is_FACE(face))
            return {};
        const auto arg = AddArg(KYxTemplateArg::Surface, user.GetName());
        // The variant of the old argument is kept, because VariantOf can't tell 3 from 2 nor 6
        // from 0.
        arg->SetVariant(given ? given->GetVariant() : VariantOf(*vyx::make_surface(VYxFACE(face))));
        KYxNewAttribute<KYxTemplateSurfaceArgHint>(*arg, *m_part->GetSegment(), VYxFACE(face));
        return arg;
    }

    bool StayInPlace() const override { return m_isEdited; }

    void Place(const KYxPlanarSketch& from, KYxPlanarSketch& to) override
    {
        const auto arg = TQuRefCast<KYxTemplateArg>(to.GetSupport().node);
        // A sketch on a copied solid has no argument. Otherwise it is the first one on its plane
        // as long as the state isn't a transform, and the state becomes one below.
        const bool isFirst = arg && !TQuRefCast<KYxTransform>(m_states[arg->GetOrder()]);
        if (isFirst) {
            // The first sketch keeps its origin and angle. If it had no place, the point of its
            // old plane is taken in the coordinates of the copy.
            const TQuRef<KYxTransform> place = from.GetPlace();
            to.PlaceAt(place ? place->GetOrigin() : to.ToSketch(from.GetPlane().pointOnPlane()),
                       place ? place->GetAngle() : 0);
            m_states[arg->GetOrder()] = to.GetPlace();
            KYxNewAttribute<KYxTransformInitialValueAttribute>(*arg, *arg->GetSegment(), from.GetTransform(),
                                                               PkGePoint3d());
            m_sketches[arg] = TQuRef(&to);
            return;
        }
        // The template has everything where the part had it.
        to.PlaceAt({}, 0, arg ? m_sketches[arg] : TQuRefCast<KYxPlanarSketch>(CopyOf(FindBelow(from.GetSupport()))));
        // The sketch was put right onto its neighbour, so this matrix tells how far the original
        // is away from there. The last column is the shift and the first one the turn: a first
        // column of (0, 1) gives atan2(1, 0), a quarter turn.
        const PkGeMatrix3d beside = to.GetPlace()->GetTransform(true) * from.GetTransform();
        to.PlaceAt({beside(0, 3), beside(1, 3)}, std::atan2(beside(1, 0), beside(0, 0)));
    }

    // The sketch from which the solid was made on which another one stands. Empty for other geometry.
    static TQuRef<KYxPlanarSketch> FindBelow(const KYxWorkReference& support)
    {
        // A face can have several makers. The first one that was made from a sketch decides.
        if (const auto body = TQuRefCast<KYxBody>(support.node))
            for (const uint32_t maker : vyx::get_features(support.entity))
                if (const TQuRef<KYxPlanarSketch> outline = FindOutline(body->GetFragment()->GetNode(maker)))
                    return outline;
        return {};
    }

    std::map<TQuRef<KYxTemplateArg>, TQuRef<KYxPlanarSketch>> m_sketches; // the first on each plane
    bool m_isPunchTool = false, m_isEdited = false;
    TemplateArgs m_args;
    // Goes with m_args index by index.
    std::vector<TQuRef<KYxNode>> m_states;
    // A list of pairs and no map, because one reference can have two arguments: one for sketches
    // and one for other steps.
    std::vector<std::pair<KYxWorkReference, TQuRef<KYxTemplateArg>>> m_known;
};

// --- Placing ---------------------------------------------------------------------------------------------------------

// On which a feature is placed, also at the points of a sketch. Empty without one.
TQuRef<KYxBody> FindPickedBody(const std::vector<KYxTemplateValue>& values)
{
    // A point leads to the body on which its sketch stands. The first pick with a body decides, in
    // the order of the arguments.
    for (const KYxTemplateValue& value : values)
        for (const KYxWorkReference& pick : value.picks) {
            const TQuRef<KYxPlanarSketch> sketch = KYxTemplateFeature::GetSketchOfPoint(pick);
            if (const auto body = TQuRefCast<KYxBody>(sketch ? sketch->GetSupport().node : pick.node))
                return body;
        }
    return {};
}

void PlaceSketch(KYxPlanarSketch& sketch, const KYxTemplateValue& value)
{
    sketch.PlaceAt(value.origin, value.angle);
}

// At one of the points of a punch tool.
void Stamp(KYxPlanarSketch& sketch, const KYxTemplateValue& value, size_t stamp)
{
    // The origin of the value isn't used here, since the point takes its place; only the angle is.
    // The index has to be below the number of picks.
    sketch.PlaceAt({}, value.angle);
    sketch.GetPlace()->SetPoint(value.picks[stamp]);
}

// Whether it stands at such a point, also when that is gone.
bool IsStamp(const KYxPlanarSketch& sketch)
{
    // A sketch whose support is gone counts as a stamp too, so that MoveStamps can give it a new
    // point.
    const TQuRef<KYxNode>& support = sketch.GetSupport().node;
    return sketch.GetPlace() && (!support || TQuRefCast<KYxPlanarSketch>(support));
}

// Copies a template into a part with the given values. There have to be as many values as
// arguments, which CheckValues makes sure of before. The template and the values are held by
// reference and have to outlive the object.
class TemplatePlacement : private KYxTemplateCopy
{
public:
    TemplatePlacement(const KYxTemplateFeature& from, const TQuRef<KYxPart>& part,
                      const std::vector<KYxTemplateValue>& values, const TQuRef<KYxBody>& body,
                      kyx::CopyTranslator* translator)
        : KYxTemplateCopy(part, translator), m_from(from), m_values(values)
    {
        // The body that was asked for comes first, then the one that was picked, then the first of
        // the part. In a part without bodies it stays empty.
        m_body = body ? body : FindPickedBody(values);
        if (const std::vector<TQuRef<KYxBody>> bodies = part->GetBodies(); !m_body && !bodies.empty())
            m_body = bodies.front();
        // The texts are handed over before any step is copied, so that they are known when the
        // parameters are.
        for (size_t i = 0; i < values.size(); ++i)
            if (const auto parameter = TQuRefCast<KYxReal>(from.GetState(i)))
                m_parameters.Give(parameter, values[i].text);
    }

    JAxResult Run(TQuRef<KYxTemplateFeature>& created)
    {
        for (const TQuRef<KYxTemplateArg>& each : m_from.GetArgs()) {
            // m_args grows by one in each round, so its size is the index of the argument at hand.
            const KYxTemplateValue& value = m_values[m_args.size()];
            const auto arg = m_part->GetFragment()->New<KYxTemplateArg>(each->GetKind());
            arg->SetOrder(each->GetOrder());
            arg->SetPrompt(each->GetPrompt());
            arg->SetVariant(each->GetVariant());
            arg->SetFlag(each->GetModelState());
            arg->SetReversed(value.isReversed);
            arg->SetPicks(value.picks);
            // Never 0, because CheckValues refuses an argument for points without a pick. Without
            // such an argument the count stays 1.
            if (each->GetKind() == KYxTemplateArg::PunchTool)
                m_stampCount = value.picks.size();
            m_args.push_back(arg);
        }
        // Each argument is its own state until Place puts the transform of a sketch there.
        m_states.assign(m_args.begin(), m_args.end());
        std::vector<Step> steps;
        // With 3 points and 2 steps this makes 6 steps, the two of the first point before those of
        // the second. Each round replaces the copies in the map, so the steps of a stamp refer to
        // each other and not to those of the stamp before.
        for (m_stamp = 0; m_stamp < m_stampCount; ++m_stamp)
            for (const Step& each : m_from.GetFeatures())
                if (const JAxResult error = Copy(each, steps.emplace_back()); error.IsError())
                    return error;
        if (const JAxResult error = Finish(); error.IsError())
            return error;
        const std::wstring& name = m_from.GetName();
        // The name without its number serves as the kind: "Slot2" gives "Slot".
        created = Group(name.substr(0, name.find_last_not_of(L"0123456789") + 1), steps, m_args);
        for (size_t i = 0; i < m_states.size(); ++i) {
            // For a value the state is the copied parameter, otherwise what Place has left there.
            const TQuRef<KYxReal> parameter = m_parameters.Find(TQuRefCast<KYxReal>(m_from.GetState(i)));
            created->SetState(i, parameter ? TQuRef<KYxNode>(parameter) : m_states[i]);
        }
        CopyTable(m_from.GetTableArg(), *created);
        return m_part->Update();
    }

private:
    size_t Find(const TQuRef<KYxTemplateArg>& arg) const
    {
        const TemplateArgs& all = m_from.GetArgs();
        // The number of arguments stands for "none of them". Refer and Place compare it with
        // m_args.size(), which is the same once Run has made all arguments.
        return arg ? static_cast<size_t>(std::ranges::find(all, arg) - all.begin()) : all.size();
    }

    JAxResult Refer(const KYxWorkReference& from, const KYxFeature& user, KYxWorkReference& to) override
    {
        const auto arg = TQuRefCast<KYxTemplateArg>(from.node);
        const size_t index = Find(arg);
        // What isn't an argument has to be the geometry of a copied step. The steps of a punch
        // tool refer to the sketch that holds the point of this stamp, and all others to the new
        // argument, so that they follow later picks.
        if (index == m_args.size())
            to = FindCopied(from);
        else if (arg->GetKind() == KYxTemplateArg::PunchTool)
            to = {.node = KYxTemplateFeature::GetSketchOfPoint(m_values[index].picks[m_stamp])};
        else
            to = {.node = m_args[index]};
        return to.node ? JAxResult() : JAxResult(MSG_KY_NOT_FOR_TEMPLATES, {user.GetName()});
    }

    void Place(const KYxPlanarSketch& from, KYxPlanarSketch& to) override
    {
        const auto arg = TQuRefCast<KYxTemplateArg>(from.GetSupport().node);
        const size_t index = Find(arg);
        const TQuRef<KYxTransform> place = from.GetPlace();
        if (!place) // as damaged files have them: it stays where it is
            return;
        // Such a sketch keeps its distance from the neighbour, and moves along when that one is
        // placed.
        if (index == m_args.size() || place->GetNeighbour()) { // beside another sketch of the template
            to.PlaceAt(place->GetOrigin(), place->GetAngle(),
                       TQuRefCast<KYxPlanarSketch>(CopyOf(place->GetNeighbour())));
            return;
        }
        if (arg->GetKind() == KYxTemplateArg::PunchTool)
            Stamp(to, m_values[index], m_stamp);
        else
            PlaceSketch(to, m_values[index]);
        // The first stamp speaks for all of them, so later stamps leave the state alone.
        if (m_stamp == 0)
            m_states[index] = to.GetPlace();
    }

    const KYxTemplateFeature& m_from;
    const std::vector<KYxTemplateValue>& m_values;
    TemplateArgs m_args;
    std::vector<TQuRef<KYxNode>> m_states;
    size_t m_stamp = 0, m_stampCount = 1;
};

// Stamps a tool once more that was placed already. The first stamp has the parameters, which the others use.
class StampCopy : private KYxTemplateCopy
{
public:
    StampCopy(const TQuRef<KYxPart>& part, const std::vector<TQuRef<KYxFeature>>& first, const KYxTemplateValue& value)
        : KYxTemplateCopy(part, nullptr), m_first(first), m_value(value)
    {
        // New stamps use the parameters of the first one instead of getting their own. A change of
        // value then reaches all stamps.
        m_parameters.ShareOriginals();
        for (const Step& step : first)
            if (const TQuRef<KYxBody> body = step->GetOutputBody())
                m_body = body;
    }

    JAxResult Run(size_t stamp, std::vector<TQuRef<KYxFeature>>& made)
    {
        m_stamp = stamp;
        for (const Step& each : m_first)
            if (const JAxResult error = Copy(each, made.emplace_back()); error.IsError())
                return error;
        return Finish();
    }

private:
    JAxResult Refer(const KYxWorkReference& from, const KYxFeature&, KYxWorkReference& to) override
    {
        to = FindCopied(from);
        // Only the sketch with the first point is exchanged, for the one with the point of this
        // stamp. Anything else, such as another argument of the feature, is shared by all stamps.
        if (!to.node)
            to = from.node == KYxTemplateFeature::GetSketchOfPoint(m_value.picks.front())
                     ? KYxWorkReference{.node = KYxTemplateFeature::GetSketchOfPoint(m_value.picks[m_stamp])}
                     : from;
        return {};
    }

    void Place(const KYxPlanarSketch& from, KYxPlanarSketch& to) override
    {
        const TQuRef<KYxTransform> place = from.GetPlace();
        if (!place)
            return;
        // Only the sketch at the point itself is moved to the new point. Those beside it keep
        // their distance from the copy of their neighbour.
        if (IsStamp(from))
            Stamp(to, m_value, m_stamp);
        else
            to.PlaceAt(place->GetOrigin(), place->GetAngle(),
                       TQuRefCast<KYxPlanarSketch>(CopyOf(place->GetNeighbour())));
    }

    const std::vector<TQuRef<KYxFeature>>& m_first;
    const KYxTemplateValue& m_value;
    size_t m_stamp = 0;
};

// Whether the argument can use what was picked.
bool Fits(const KYxTemplateArg& arg, const KYxWorkReference& pick, const KYxFeature* before)
{
    if (arg.GetKind() == KYxTemplateArg::PunchTool && !KYxTemplateFeature::GetSketchOfPoint(pick))
        return false;
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // With a step given, the geometry is taken as it was before that step, so that a feature can't
    // be placed on what it makes itself. Without one the present geometry counts. Picks that give
    // nothing, or several things, don't fit.
    if (!pick.node || !(before ? pick.GetGeometry(*before, geometry) : kyx::GetPresentGeometry(pick, geometry)) ||
        geometry.size() != 1)
        return false;
    const PkGeEntity3d& found = *geometry.front();
    switch (arg.GetKind()) {
    case KYxTemplateArg::SketchPlane:
    case KYxTemplateArg::Plane:
        return dynamic_cast<const PkGePlanarEnt*>(&found);
    case KYxTemplateArg::Surface:
        return FitsSurface(arg.GetVariant(), found);
    case KYxTemplateArg::MatchedFace:
        return dynamic_cast<const PkGeSurface*>(&found);
    case KYxTemplateArg::MatchedEdge:
        return arg.FindLine(found) != nullptr;
    case KYxTemplateArg::Curve:
        return dynamic_cast<const PkGeEllipArc3d*>(&found);
    case KYxTemplateArg::Vertex: // a round edge stands for its centre
        return dynamic_cast<const PkGePosition3d*>(&found) || dynamic_cast<const PkGeEllipArc3d*>(&found);
    case KYxTemplateArg::PunchTool:
        return dynamic_cast<const PkGePosition3d*>(&found);
    default:
        return true;
    }
}
} // namespace

TQuRef<KYxPlanarSketch> KYxTemplateFeature::GetSketchOfPoint(const KYxWorkReference& point)
{
    // Null for a node that is neither in a block nor a point of a sketch. Other methods use that
    // to tell such points from other picks.
    if (const auto inBlock = TQuRefCast<KYxSketchOccNode>(point.node))
        return inBlock->GetOccGeom().GetPlanarSketch(true);
    const auto drawn = TQuRefCast<KYxPoint2>(point.node);
    return drawn ? drawn->GetPlanarSketch() : nullptr;
}

JAxResult KYxTemplateFeature::Store(const Choice& choice, const TQuRef<KYxPart>& into, kyx::CopyTranslator* translator)
{
    return TemplateStore(into, translator).Store(choice);
}

TQuRef<KYxTemplateFeature> KYxTemplateFeature::Of(const TQuDatabase& database)
{
    const auto found = database.MainSegment().FindFirst<KYxTemplateFeature>();
    // Placing uses arguments and parameters without asking again whether they are there. A
    // template that lacks one is therefore treated as if there were none.
    for (size_t i = 0; found && i < found->GetArgs().size(); ++i) {
        const TQuRef<KYxTemplateArg>& arg = found->GetArgs()[i];
        if (!arg || (arg->GetKind() == KYxTemplateArg::Real && !TQuRefCast<KYxReal>(found->GetState(i))))
            return {}; // the file is damaged
    }
    return found;
}

JAxResult KYxTemplateFeature::Place(const KYxTemplateFeature& from, const TQuRef<KYxPart>& part,
                                    const std::vector<KYxTemplateValue>& values, const TQuRef<KYxBody>& body,
                                    kyx::CopyTranslator* translator, TQuRef<KYxTemplateFeature>* created)
{
    // Checked before the first step is made, so wrong values leave the part as it was.
    if (const JAxResult error = from.CheckValues(values, nullptr); error.IsError())
        return error;
    TQuRef<KYxTemplateFeature> feature;
    const JAxResult result = TemplatePlacement(from, part, values, body, translator).Run(feature);
    // Also set after an error; the reference is empty when the copying stopped before the steps
    // were grouped.
    if (created)
        *created = feature;
    return result;
}

JAxResult KYxTemplateFeature::CheckValues(const std::vector<KYxTemplateValue>& values, const KYxFeature* before) const
{
    if (values.size() != m_args.size())
        return JAxResult(MSG_KY_TEMPLATE_VALUES, {std::to_wstring(m_args.size()), std::to_wstring(values.size())});
    for (size_t i = 0; i < values.size(); ++i) {
        const KYxTemplateArg& arg = *m_args[i];
        // Relies on the numbers of the kinds: everything up to Curve (8) is picked, apart from
        // Real (3). Kinds after it aren't checked here.
        const bool isPicked = arg.GetKind() <= KYxTemplateArg::Curve && arg.GetKind() != KYxTemplateArg::Real;
        const auto fits = [&](const KYxWorkReference& pick) { return Fits(arg, pick, before); };
        // The test for an empty list is needed because all_of is true for one.
        if (isPicked && (values[i].picks.empty() || !std::ranges::all_of(values[i].picks, fits)))
            return JAxResult(MSG_KY_NO_TEMPLATE_PICK, {arg.GetPrompt()});
    }
    return {};
}

JAxResult KYxTemplateFeature::SetValues(const std::vector<KYxTemplateValue>& values)
{
    // The order matters. Values are checked before anything changes, then come the body, the
    // parameters and the picks. New stamps come after the update, since they are copied from the
    // first stamp, which has to be up to date by then.
    const std::vector<TQuRef<KYxFeature>> steps = GetFeatures();
    if (steps.empty())
        return JAxResult(MSG_KY_NOTHING_FOR_TEMPLATE);
    if (const JAxResult error = CheckValues(values, steps.front().get()); error.IsError())
        return error;
    if (const TQuRef<KYxBody> body = FindPickedBody(values); body && body != FindPickedBody(GetValues()))
        KYxBodyFeature::Move(steps, body);
    KYxPartDeselUtil::ParameterTexts texts;
    // An empty text leaves the parameter as it is.
    for (size_t i = 0; i < values.size(); ++i)
        if (const auto parameter = TQuRefCast<KYxReal>(GetState(i)); parameter && !values[i].text.empty())
            texts.emplace_back(parameter, values[i].text);
    if (const JAxResult error = KYxPartDeselUtil::ChangeParameters(std::move(texts)); error.IsError())
        return error;
    KYxTemplateValue stamps;
    size_t stampCount = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        // A copy, because RemoveStamps puts the picks into the order of the stamps that stay.
        KYxTemplateValue value = values[i];
        const TQuRef<KYxTemplateArg> arg = m_args[i];
        if (arg->GetKind() == KYxTemplateArg::PunchTool) {
            if (const JAxResult error = RemoveStamps(arg->GetPicks(), value.picks); error.IsError())
                return error;
            stamps = value;
            // Counted before SetPicks replaces the old points. With 2 old points and 5 new ones it
            // is 2, and AddStamps later makes the stamps 2, 3 and 4.
            stampCount = std::min(arg->GetPicks().size(), value.picks.size());
        }
        arg->SetReversed(value.isReversed);
        arg->SetPicks(value.picks);
        if (arg->GetKind() == KYxTemplateArg::PunchTool)
            MoveStamps(value);
        else if (const auto place = TQuRefCast<KYxTransform>(GetState(i)))
            place->SetPlace(value.origin, value.angle);
    }
    // Asked for again, as some of the steps may have been removed with their stamps.
    const std::vector<TQuRef<KYxFeature>> kept = GetFeatures();
    for (const TQuRef<KYxFeature>& step : kept) {
        step->FollowHistory();
        KYxComponent::Of(*step)->MarkChanged(*step);
    }
    const JAxResult result = KYxComponent::Of(*this)->Update();
    // Without a punch tool both numbers are 0, and nothing is added.
    return result.IsError() || stampCount >= stamps.picks.size() ? result : AddStamps(stamps, stampCount);
}

// Those whose points are still picked stay there. The first stamp always stays, since it has the parameters.
JAxResult KYxTemplateFeature::RemoveStamps(const std::vector<KYxWorkReference>& before,
                                           std::vector<KYxWorkReference>& picks)
{
    const std::vector<TQuRef<KYxFeature>> steps = GetFeatures();
    // Which steps belong to which stamp follows from the numbers alone, so they have to divide
    // evenly. With as many points as before no stamp is removed or added, and the check isn't
    // needed.
    if (picks.size() != before.size() && (before.empty() || steps.size() % before.size() != 0))
        return JAxResult(MSG_KY_OTHER_STAMP_COUNT, {GetName()}); // the user has deleted some of its steps

    // places[i] is the new point of stamp i. If A, B, C become C, D, the third stamp keeps C, the
    // first one takes D, and the second has no point left and is removed. The picks are then D, C.
    std::vector<KYxWorkReference> places(before.size());
    for (size_t i = 0; i < before.size(); ++i)
        if (const auto same = std::ranges::find(picks, before[i]); same != picks.end()) {
            places[i] = *same;
            picks.erase(same);
        }
    // Moving a stamp that has lost its point saves removing it and making another one.
    for (KYxWorkReference& place : places)
        if (!place.node && !picks.empty()) {
            place = picks.front();
            picks.erase(picks.begin());
        }
    // Reached with an empty front only when the points have run out. If just B is left of A, B, C,
    // the first stamp takes B from the second, and both others go.
    for (size_t i = places.size(); i-- > 1 && !places.front().node;)
        std::swap(places.front(), places[i]);

    // Steps in one stamp: with 6 steps and 3 points it is 2, and stamp 1 has the steps 2 and 3.
    const size_t length = before.empty() ? 0 : steps.size() / before.size();
    for (size_t i = places.size(); i-- > 0;) {
        if (places[i].node)
            continue;
        // Backwards, so that a step goes before those on which it is built.
        for (size_t step = (i + 1) * length; step-- > i * length;)
            if (const JAxResult error = KYxComponent::Of(*this)->RemoveFeature(steps[step]); error.IsError())
                return error;
        places.erase(places.begin() + static_cast<ptrdiff_t>(i));
    }
    // First the points of the stamps that stay, in their order, then those for which a stamp is
    // still to be made. MoveStamps and AddStamps count on this.
    picks.insert(picks.begin(), places.begin(), places.end());
    return {};
}

JAxResult KYxTemplateFeature::AddStamps(const KYxTemplateValue& value, size_t count)
{
    const TQuRef<KYxPart> part = GetPart();
    std::vector<TQuRef<KYxFeature>> first = GetFeatures(), made;
    // Leaves the steps of the first stamp. The count isn't 0, because RemoveStamps has refused new
    // points for a tool that had none.
    first.resize(first.size() / count);
    // Each stamp gets an object of its own, and so starts with no copies. Otherwise it could refer
    // to the stamp before it.
    for (size_t stamp = count; stamp < value.picks.size(); ++stamp)
        if (const JAxResult error = StampCopy(part, first, value).Run(stamp, made); error.IsError())
            return error;
    // The steps join the group only after the move in the history was checked and done.
    const KYxHistoryMove move(*part, made, TQuRef<KYxFeature>(this)); // behind the others
    if (const JAxResult error = move.Check(); error.IsError())
        return error;
    if (const JAxResult error = part->SetHistory(move, false); error.IsError())
        return error;
    for (const TQuRef<KYxFeature>& step : made)
        Add(step);
    return {};
}

void KYxTemplateFeature::MoveStamps(const KYxTemplateValue& value)
{
    size_t stamp = 0;
    for (const TQuRef<KYxFeature>& step : GetFeatures()) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(step);
        // Sketches beside another one are passed over, since they follow their neighbour. What is
        // left is one sketch for each stamp, so counting them gives the index of the point.
        if (!sketch || !IsStamp(*sketch) || stamp == value.picks.size())
            continue;
        // The support changes before the place does, because the new point can lie in another
        // sketch than the old one.
        sketch->ChangeReferences([&](KYxWorkReference& support) {
            support = {.node = KYxTemplateFeature::GetSketchOfPoint(value.picks[stamp])};
        });
        Stamp(*sketch, value, stamp++);
    }
}

// The counterpart of SetValues: the state tells which parts of a value are filled. Parameters give
// their equation and not the result, so that handing the values back doesn't lose it.
std::vector<KYxTemplateValue> KYxTemplateFeature::GetValues() const
{
    std::vector<KYxTemplateValue> values;
    for (size_t i = 0; i < m_args.size(); ++i) {
        KYxTemplateValue& value = values.emplace_back();
        value.picks = m_args[i]->GetPicks();
        value.isReversed = m_args[i]->IsReversed();
        if (const auto place = TQuRefCast<KYxTransform>(GetState(i))) {
            value.origin = place->GetOrigin();
            value.angle = place->GetAngle();
        }
        if (const auto parameter = TQuRefCast<KYxReal>(GetState(i)))
            value.text = parameter->GetEquation();
    }
    return values;
}

bool KYxTemplateFeature::IsPunchTool() const
{
    return std::ranges::any_of(m_args, [](const auto& each) { return each->GetKind() == KYxTemplateArg::PunchTool; });
}

void KYxTemplateFeature::SetTable(const std::vector<std::wstring>& columns,
                                  const std::vector<TQuRef<KYxReal>>& parameters,
                                  const std::vector<std::wstring>& cells, int32_t defaultRow,
                                  const KYxNamedReals& named)
{
    // Kept apart from m_args, so the table needs no value of its own and doesn't shift the
    // indexes.
    const auto arg = GetFragment()->New<KYxTemplateArg>(KYxTemplateArg::Table);
    arg->SetPrompt(JAxUtil::LoadJAxMessage(MSG_KY_TEMPLATE_SIZE));
    KYxNewAttribute<KYxTemplateTableArgAttr>(*arg, *arg->GetSegment(), columns, parameters, cells, defaultRow, named);
    m_tableArg = arg;
}

std::vector<TQuRef<KYxTemplateArg>> KYxTemplateFeature::GetLostArgs() const
{
    const std::vector<TQuRef<KYxFeature>> steps = GetFeatures();
    TemplateArgs lost;
    // An argument without picks is never lost, so a stored template reports none. Without any
    // steps there is nothing against which to check, and each argument with a pick counts as lost.
    for (const TQuRef<KYxTemplateArg>& arg : m_args)
        if (std::ranges::any_of(arg->GetPicks(), [&](const KYxWorkReference& pick) {
                return steps.empty() || !Fits(*arg, pick, steps.front().get());
            }))
            lost.push_back(arg);
    return lost;
}

bool KYxTemplateFeature::HasCutNothing() const
{
    // A single solid step that did something is enough for false. Sketches and the like are passed
    // over, and a feature without any solid step gives false as well.
    size_t cuts = 0;
    for (const TQuRef<KYxFeature>& each : GetFeatures())
        if (const auto step = TQuRefCast<KYxBodyFeature>(each); step && step->HasCutNothing())
            ++cuts;
        else if (step)
            return false;
    return cuts > 0;
}

std::wstring KYxTemplateFeature::Describe() const
{
    std::wstring text = KYxClientFeature::Describe();
    for (const TQuRef<KYxTemplateArg>& arg : GetLostArgs())
        text += L"\n  lost: " + arg->GetPrompt();
    return text;
}

// What only that step has needed isn't asked for any more.
void KYxTemplateFeature::OnElementRemoved()
{
    // An equation that depends on the node doesn't count as a use, otherwise a parameter could
    // seem needed when no step has it any more.
    const auto isUsed = [](const TQuRef<KYxNode>& node) {
        return node && std::ranges::any_of(node->GetDependents(), [](const TQuRef<KYxNode>& each) {
                   return each && !TQuRefCast<KYxEquation>(each);
               });
    };
    TemplateArgs used;
    for (size_t i = 0; i < m_args.size(); ++i) {
        const TQuRef<KYxTemplateArg> arg = m_args[i];
        const TQuRef<KYxNode> state = GetState(i);
        // It is enough that either the argument or its state is used: a sketch hangs on its place,
        // other steps on the argument. The points of a punch tool stay in any case.
        if (arg->GetKind() != KYxTemplateArg::PunchTool && !isUsed(arg) && !isUsed(state)) {
            TQuRefDeleteTarget(arg);
            continue;
        }
        // Closes the gap. If argument 1 of 0, 1, 2 goes, argument 2 becomes 1 and its state moves
        // along. Writing never gets ahead of reading, since used.size() is at most i.
        arg->SetOrder(static_cast<int32_t>(used.size()));
        SetState(used.size(), state);
        used.push_back(arg);
    }
    m_args = used;
}

JAxResult KYxTemplateFeature::DeleteContents()
{
    // The steps go first, as they refer to the arguments. The loop after it runs over a copy of
    // the list, so it doesn't depend on m_args while the arguments are deleted.
    const JAxResult result = KYxClientFeature::DeleteContents();
    for (const TQuRef<KYxTemplateArg>& arg : TemplateArgs(m_args.Get()))
        TQuRefDeleteTarget(arg);
    TQuRefDeleteTarget(GetTableArg());
    return result;
}
