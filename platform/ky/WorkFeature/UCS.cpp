/*
 * Builds a coordinate system from up to four points of the model and six values, and keeps its
 * planes, axes and origin point in step with them. Create makes the feature and its geometries and
 * passes on to Redefine, which stores values and references, records what the feature depends on
 * and updates the component. Compute resolves the references through FindTransform, lets the
 * placement make a matrix and hands the result to the geometries. When a reference can't be
 * resolved, these stay where they were and m_isHealthy becomes false. The geometries are known by
 * their position in the list, so the order in which they are made must stay.
 */
#include "ky/WorkFeature/UCS.h"

#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/NameUtil.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Description.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/WorkFeature/OriginGeometry.h"
#include "ky/WorkFeature/PickTime.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <cmath>

TQU_META_IMPL(KYxUCS, KYxFeature)

using Placement = KYxUCSOffsetPlacement;

// --- Placement -------------------------------------------------------------------------------------------------------

PkGeMatrix3d KYxUCSOffsetPlacement::CreateFrame(const Points& points)
{
    const auto& [origin, xPoint, yPoint, zPoint] = points;
    if (!origin)
        return {};
    PkGeMatrix3d frame;
    frame.setToTranslation(origin->asVector());

    // Both start as zero vectors. A lone Y or Z point assigns neither, and the check for zero
    // length then returns the frame that is only moved.
    PkGeVector3d x, other;
    if (xPoint && yPoint && zPoint)
        return frame;
    if (xPoint) {
        x = *xPoint - *origin;
        other = yPoint ? *yPoint - *origin : zPoint ? *zPoint - *origin : x.perpVector();
    } else if (yPoint && zPoint) {
        x = *yPoint - *origin;
        other = *zPoint - *origin;
    }
    if (x.isZeroLength() || other.isZeroLength())
        return frame;
    x.normalize();
    // A parallel pair has no usable cross product, so any perpendicular serves. Otherwise, with x
    // along (2, 0, 0) and the other along (1, 1, 0), z becomes (0, 0, 1) and y (0, 1, 0), on the
    // side of the other point.
    const PkGeVector3d z = x.isParallelTo(other) ? x.perpVector() : x.crossProduct(other).normal();
    return frame.setCoordSystem(*origin, x, z.crossProduct(x), z);
}

PkGeMatrix3d KYxUCSOffsetPlacement::Create(const Points& points, const Values& values)
{
    PkGeMatrix3d offset;
    offset.setToTranslation({values[X], values[Y], values[Z]});
    // The rightmost factor acts first: the turn, then the move, then the frame. The angles
    // therefore don't change the direction in which X, Y and Z move the origin.
    return CreateFrame(points) * offset * CreateMatrixFromAngles(values[AngleX], values[AngleY], values[AngleZ]);
}

PkGeMatrix3d KYxUCSOffsetPlacement::CreateMatrixFromAngles(double x, double y, double z)
{
    const auto turn = [](double angle, const PkGeVector3d& axis) { return PkGeMatrix3d().setToRotation(angle, axis); };
    return turn(z, PkGeVector3d::kZAxis) * turn(y, PkGeVector3d::kYAxis) * turn(x, PkGeVector3d::kXAxis);
}

void KYxUCSOffsetPlacement::ExtractAnglesFromMatrix(const PkGeMatrix3d& matrix, double& x, double& y, double& z)
{
    constexpr double kUpright = 1e-9;
    // The first column holds cos y cos z and cos y sin z, so this is the cosine of y without its
    // sign. As it can't be negative, y stays within a quarter turn.
    const double cosine = std::hypot(matrix(0, 0), matrix(1, 0));
    y = std::atan2(-matrix(2, 0), cosine);
    if (cosine > kUpright) {
        x = std::atan2(matrix(2, 1), matrix(2, 2));
        z = std::atan2(matrix(1, 0), matrix(0, 0));
    } else { // turns about X and Z do the same then
        // Only the difference or sum of the two turns can be known here, and X gets all of it:
        // made from 30, 90 and 10 degrees, the matrix gives back 20, 90 and 0.
        x = std::atan2(-matrix(1, 2), matrix(1, 1));
        z = 0;
    }
}

std::optional<PkGePoint3d> KYxUCSOffsetPlacement::GetPoint(const PkGeEntity3d& geometry)
{
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&geometry))
        return point->point3d();
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&geometry))
        return arc->center();
    // A straight edge ends here too, which is why FindTransform asks a second time for its middle.
    return std::nullopt;
}

// --- The feature -----------------------------------------------------------------------------------------------------

KYxUCS::KYxUCS() = default;

namespace {
void ShowParts(KYxUCS& system, const UCSSettings& settings)
{
    system.SetVisible(settings.showsTriad);
    system.GetOrigin()->SetVisible(settings.showsPoint);
    system.GetPlaneXY()->SetVisible(settings.showsPlaneXY);
    system.GetPlaneXZ()->SetVisible(settings.showsPlaneXZ);
    system.GetPlaneYZ()->SetVisible(settings.showsPlaneYZ);
    system.GetAxisX()->SetVisible(settings.showsAxisX);
    system.GetAxisY()->SetVisible(settings.showsAxisY);
    system.GetAxisZ()->SetVisible(settings.showsAxisZ);
}
} // namespace

JAxResult KYxUCS::Create(const TQuRef<KYxComponent>& component, const Definition& definition, TQuRef<KYxUCS>* created)
{
    const UCSSettings settings = KYxModelingSettings::GetUCSSettings(*TQu::DatabaseOf(component));
    const auto system = component->NewFeature<KYxUCS>(settings.prefix);
    // The geometries have to exist before their visibility is set and before Redefine leads to the
    // first computation, which writes to them.
    system->CreateGeometries();
    ShowParts(*system, settings);
    // Handed out before the definition is tried, so the caller has the feature also when Redefine
    // returns an error.
    if (created)
        *created = system;
    return system->Redefine(definition);
}

void KYxUCS::CreateGeometries()
{
    KYxFragment& fragment = *GetFragment();
    kyx::ForEachOfOrigin({}, [&]<class Feature>(const wchar_t* name, const PkGeEntity3d& geometry) {
        const TQuRef<KYxGeometry3> feature = fragment.New<Feature>();
        feature->MakeOrigin(GetName() + L": " + name, geometry);
        // This dependency carries the TellDependents of Compute on to whatever was made from the
        // geometry.
        feature->SetDependencies({TQuRef<KYxNode>(this)});
        // The getters use fixed indices, and Rename and Compute walk the list in step with
        // ForEachOfOrigin; all rely on this order.
        m_geometries.push_back(feature);
    });
}

JAxResult KYxUCS::Rename(const std::wstring& name)
{
    if (const JAxResult error = KYxFeature::Rename(name); error.IsError())
        return error;
    auto geometry = m_geometries.begin();
    kyx::ForEachOfOrigin({}, [&]<class Feature>(const wchar_t* own, const PkGeEntity3d&) {
        (*geometry++)->SetName(GetName() + L": " + own);
    });
    return {};
}

JAxResult KYxUCS::Redefine(const Definition& definition)
{
    if (const JAxResult error = SetValues(definition); error.IsError())
        return error;
    // Needs the old references as well as the new ones, so it comes before they are overwritten.
    KYxPickTimes::Note(*this, definition.references, m_references.Get());
    m_references = std::vector(definition.references.begin(), definition.references.end());

    std::vector<TQuRef<KYxNode>> dependencies(m_parameters.begin(), m_parameters.end());
    uint32_t hasReference = 0;
    for (size_t i = 0; i < definition.references.size(); ++i) {
        const KYxWorkReference& reference = definition.references[i];
        if (reference == KYxWorkReference())
            continue;
        // An origin and a Y point set bits 0 and 2, which makes 5. FindTransform skips the places
        // without a bit, while a set bit without geometry means a loss.
        hasReference |= 1u << i;
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        // Resolved as seen from this feature, so that a reference without geometry at its place in
        // the history is refused.
        if (!reference.GetGeometry(*this, geometry))
            return JAxResult(MSG_KY_FOREIGN_GEOMETRY);
        // Several references may come from one source, which is listed once.
        if (const TQuRef<KYxNode> source = reference.GetSource(*this); !std::ranges::count(dependencies, source))
            dependencies.push_back(source);
    }
    m_hasReference = hasReference;
    SetDependencies(dependencies);
    const TQuRef<KYxComponent> component = KYxComponent::Of(*this);
    component->MarkChanged(*this);
    const JAxResult result = component->Update();
    // Compute reports a lost reference through the flag and not as an error. Someone who has just
    // chosen the references must hear of it, so it becomes one here.
    return result.IsOk() && !m_isHealthy ? JAxResult(MSG_KY_FOREIGN_GEOMETRY) : result;
}

// The parameters stay, and with them the expressions that name them.
JAxResult KYxUCS::SetValues(const Definition& definition)
{
    const KYxUnitSystem& units = GetFragment()->GetUnitManager()->System();
    for (size_t i = 0; i < definition.values.size(); ++i) {
        const std::wstring text = definition.values[i].empty() ? L"0" : definition.values[i];
        TQuRef<KYxReal> parameter = i < m_parameters.size() ? m_parameters[i] : nullptr;
        // A parameter that exists only gets another equation; on the first run it is created, as a
        // length for the first three values and as an angle for the rest.
        const JAxResult error =
            parameter
                ? KYxParamUtil::ChangeEquation(*parameter, text)
                : GetFragment()->NewDimension(text, i < Placement::AngleX ? units.Length() : units.Angle(), parameter);
        if (error.IsError())
            return error;
        // True only for a new parameter. If a later value fails, those made so far stay in the
        // list, and the next call goes on after them.
        if (i == m_parameters.size())
            m_parameters.push_back(parameter);
    }
    return {};
}

JAxResult KYxUCS::Delete(const TQuRef<KYxUCS>& system)
{
    return KYxComponent::Of(*system)->DeleteFeature(system);
}

JAxResult KYxUCS::DeleteContents()
{
    // The loop runs over a copy, so it doesn't matter if the list changes while its members are
    // deleted.
    for (const TQuRef<KYxGeometry3>& geometry : std::vector(m_geometries.Get()))
        TQuRefDeleteTarget(geometry);
    return {};
}

bool KYxUCS::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return std::ranges::any_of(m_references.Get(), [&](const auto& each) { return each.IsLostWithout(gone); });
}

void KYxUCS::FollowHistory()
{
    FollowReferences(m_references.Get());
}

bool KYxUCS::IsWhole() const
{
    // The getters return null for a geometry that is absent or of another type. The upper limits
    // on references and parameters protect the fixed arrays that GetDefinition and FindTransform
    // fill by index.
    return KYxFeature::IsWhole() && GetPlaneYZ() && GetPlaneXZ() && GetPlaneXY() && GetAxisX() && GetAxisY() &&
           GetAxisZ() && GetOrigin() && TQu::AreAllLoaded(m_geometries) &&
           m_references->size() <= Placement::ReferenceCount && TQu::AreAllLoaded(m_parameters) &&
           m_parameters.size() <= Placement::ValueCount;
}

bool KYxUCS::IsLostForGood() const
{
    if (m_isHealthy)
        return false;
    // The entity's name lists the nodes that made it; one that the fragment no longer has won't
    // come back with an update.
    const auto isDeleted = [this](uint32_t maker) { return !GetFragment()->GetNode(maker); };
    for (size_t i = 0; i < m_references->size(); ++i) {
        const KYxWorkReference& reference = m_references.Get()[i];
        // The bit tells a reference that lost its node from a place that was empty from the start.
        if (m_hasReference & 1u << i &&
            (!reference.node || std::ranges::any_of(YIxNameUtil::GetMakers(reference.entity), isDeleted)))
            return true;
    }
    return false;
}

KYxUCS::Definition KYxUCS::GetDefinition() const
{
    Definition definition;
    std::ranges::copy(m_references.Get(), definition.references.begin());
    for (size_t i = 0; i < m_parameters.size(); ++i)
        definition.values[i] = m_parameters[i]->GetEquation();
    return definition;
}

PkGeMatrix3d KYxUCS::GetTransform() const
{
    // Read from the geometries and not computed anew, so an unhealthy system still gives its last
    // place.
    const PkGeVector3d x = GetAxisX()->GetDirection(), y = GetAxisY()->GetDirection();
    return PkGeMatrix3d().setCoordSystem(GetOrigin()->GetPoint(), x, y, GetAxisZ()->GetDirection());
}

std::optional<PkGeMatrix3d> KYxUCS::FindTransform() const
{
    Placement::Points points;
    for (size_t i = 0; i < m_references->size(); ++i) {
        KYxWorkReference reference = m_references.Get()[i];
        if (!(m_hasReference & 1u << i))
            continue;
        // Edges have a centre or a middle.
        for (const bool isMidpoint : {false, true}) {
            reference.isMidpoint = isMidpoint;
            std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
            // The first pass takes the geometry itself, such as a vertex or the centre of a
            // circle. The midpoint is asked for only if that gave no point.
            if (!points[i] && KYxPickTimes::GetGeometry(*this, i, reference, geometry) && !geometry.empty())
                points[i] = Placement::GetPoint(*geometry.front());
        }
        // Going on without the point would build another frame from those that remain, and the
        // system would jump.
        if (!points[i])
            return std::nullopt;
    }
    Placement::Values values{};
    for (size_t i = 0; i < m_parameters.size(); ++i)
        values[i] = m_parameters[i]->GetValue();
    return Placement::Create(points, values);
}

JAxResult KYxUCS::Compute()
{
    for (const TQuRef<KYxReal>& parameter : m_parameters)
        if (std::abs(parameter->GetValue()) > vyx::get_largest_size())
            return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    // Has to come before FindTransform, which resolves the references stored here.
    m_references = KYxPickTimes::Follow(*this, m_references);
    const std::optional<PkGeMatrix3d> transform = FindTransform();
    // A lost reference isn't an error of the computation: the method returns early and the
    // geometries keep their place.
    m_isHealthy = transform.has_value();
    if (!transform)
        return {};
    bool hasMoved = false;
    auto feature = m_geometries.begin();
    kyx::ForEachOfOrigin(*transform, [&]<class Feature>(const wchar_t*, const PkGeEntity3d& geometry) {
        // The call stands on the right of |=, which doesn't short-circuit, so each geometry is set
        // also after one has moved.
        hasMoved |= (*feature++)->SetGeometry(geometry);
    });
    if (hasMoved)
        TellDependents(); // with them its own geometry, which passes it on
    return {};
}

std::wstring KYxUCS::Describe() const
{
    return KYxDescription(L"ucs", GetName())
        .Add(L"origin", GetOrigin()->GetPoint())
        .Add(L"x", GetAxisX()->GetDirection())
        .Add(L"y", GetAxisY()->GetDirection())
        .Add(L"z", GetAxisZ()->GetDirection());
}

// --- What others may ask ---------------------------------------------------------------------------------------------

namespace {
class KYxUCSUtil : public QOxUCSUtil, public TQuStaticInterface
{
public:
    KYxUCSUtil() : TQuStaticInterface(JAxGuidForQOxUCSUtil) {}

    // Appends to the list without clearing it. A null fragment, or one that no component owns,
    // adds nothing and is still a success.
    JAxResult GetUCSs(const TQuRef<KYxFragment>& fragment, std::vector<TQuRef<KYxUCS>>& all) const override
    {
        const TQuRef<KYxComponent> component = fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
        if (component)
            for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
                if (const auto system = TQuRefCast<KYxUCS>(feature))
                    all.push_back(system);
        return {};
    }

    TQuRef<KYxUCS> FindUCS(const TQuRef<KYxFragment>& fragment, const std::wstring& name) const override
    {
        std::vector<TQuRef<KYxUCS>> all;
        GetUCSs(fragment, all);
        const auto found = std::ranges::find(all, name, [](const auto& system) { return system->GetName(); });
        // Of several with the same name the first in the component's order of features is
        // returned, and null if there is none.
        return found == all.end() ? nullptr : *found;
    }

    bool IsEditable(const TQuRef<KYxUCS>& system) const override { return bool(system); }
};
const KYxUCSUtil s_util;
} // namespace
