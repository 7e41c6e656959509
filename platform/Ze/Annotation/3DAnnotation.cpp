#include "Ze/Annotation/3DAnnotation.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "Ze/Annotation/Resources.h"
#include "ky/Body.h"
#include "ky/Component.h"
#include "ky/Description.h"
#include "ky/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZEx3DAnnotation, KYxFollower)

ZEx3DAnnotation::ZEx3DAnnotation() = default;

namespace {
PkGePoint3d GetMiddle(const std::vector<PkGePoint3d>& points)
{
    PkGePoint3d middle;
    for (const PkGePoint3d& point : points)
        middle += point.asVector() / double(points.size());
    return middle;
}

// What lies on the rim of a hole stands in the plane around it.
void TakeNormalBeside(const KYxWorkReference& edge, PkGeVector3d& normal)
{
    const auto body = TQuRefCast<KYxBody>(edge.node);
    const VYxBODY shape = body ? body->GetGeometry() : VYxBODY();
    for (const VYxFACE& face : vyx::get_all_faces(vyx::find_entity({&shape, 1}, edge.entity)))
        if (vyx::is_PlanarFace(face))
            normal = vyx::make_surface(face)->normalAt({});
}
} // namespace

JAxResult ZEx3DAnnotation::Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                                  TQuRef<ZEx3DAnnotation>* created)
{
    const TQuMetaType* type = TQuMetaType::Find(definition.state);
    if (!type || !type->GetCreator() || !ZExDraftingState::_GetMeta()->IsMetaBaseOf(type) || type->IsTransient())
        return JAxResult(MSG_ZE_NO_SUCH_ANNOTATION, {definition.state});
    if (definition.references.empty() || definition.references.size() != definition.points.size())
        return JAxResult(MSG_ZE_ANNOTATION_IS_LOOSE);

    const auto annotation = component.NewFollower<ZEx3DAnnotation>(L"Annotation");
    if (!name.empty())
        annotation->SetName(name);
    annotation->m_references = definition.references;
    annotation->m_points = definition.points;
    if (!annotation->FindPoints())
        return JAxResult(MSG_ZE_ANNOTATION_IS_LOOSE);
    annotation->m_textOffset = definition.textPoint - GetMiddle(annotation->m_points);
    const auto state = TQuRefCast<ZExDraftingState>(TQu::NewOf(*type, *annotation->GetSegment()));
    annotation->m_state = state;
    state->m_annotation = annotation;
    state->SetText(definition.text);
    state->Follow(*annotation);
    if (created)
        *created = annotation;
    return {};
}

bool ZEx3DAnnotation::IsWhole() const
{
    return KYxFollower::IsWhole() && m_state && !m_points->empty() && m_points->size() == m_references->size();
}

void ZEx3DAnnotation::OnLoaded()
{
    KYxFollower::OnLoaded();
    m_state->m_annotation = TQuRef<ZEx3DAnnotation>(this);
}

void ZEx3DAnnotation::Follow()
{
    if (FindPoints())
        m_state->Follow(*this);
}

bool ZEx3DAnnotation::FindPoints()
{
    std::vector<PkGePoint3d> points = m_points;
    PkGeVector3d normal = m_normal;
    for (size_t i = 0; i < points.size(); ++i) {
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        if (!kyx::GetPresentGeometry(m_references.Get()[i], geometry) || geometry.empty())
            return false;
        const PkGeEntity3d* entity = geometry.front().get();
        if (const auto* point = dynamic_cast<const PkGePosition3d*>(entity))
            points[i] = point->point3d();
        else if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(entity)) {
            points[i] = curve->closestPointTo(points[i]);
            TakeNormalBeside(m_references.Get()[i], normal);
        } else if (const auto* surface = dynamic_cast<const PkGeSurface*>(entity)) {
            points[i] = surface->closestPointTo(points[i]);
            normal = surface->normalAt(points[i]);
        }
    }
    m_points = std::move(points);
    m_normal = normal;
    return true;
}

PkGePoint3d ZEx3DAnnotation::GetTextPoint() const
{
    return GetMiddle(m_points) + m_textOffset;
}

KYxFeatureDimInfo ZEx3DAnnotation::GetPlace() const
{
    const std::vector<PkGePoint3d>& points = m_points;
    KYxFeatureDimInfo place;
    PkGePlane plane(points.front(), m_normal);
    if (points.size() > 1) {
        const PkGeVector3d along = (points[1] - points[0]).normal();
        const PkGeVector3d aside = m_textOffset - along * m_textOffset->dotProduct(along);
        const PkGeVector3d right = along.isZeroLength() ? PkGeVector3d::kXAxis : along;
        plane = PkGePlane(points.front(), right, aside.isZeroLength() ? right.perpVector() : aside.normal());
    }
    place.PlaceIn(plane, points, GetTextPoint());
    return place;
}

TQuRef<KYxFeature> ZEx3DAnnotation::GetFeature() const
{
    const std::vector<uint32_t> makers = vyx::get_features(m_references->front().entity);
    return makers.empty() ? nullptr : KYxComponent::Of(*this)->GetFeature(std::ranges::max(makers));
}

std::wstring ZEx3DAnnotation::Describe() const
{
    return Describe(*m_state.Get());
}

std::wstring ZEx3DAnnotation::Describe(const ZExDraftingState& shown) const
{
    KYxDescription description(L"annotation", GetName());
    description.AddText(L"reads", shown.GetText());
    for (const PkGePoint3d& point : m_points.Get())
        description.Add(L"on", point);
    description.Add(L"at", GetTextPoint());
    shown.Describe(description);
    return description;
}
