#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"

#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "ky/Sketch/PlanarSketch.h"
#include "tqu/Database.h"

constinit const VOxSelectionRecord QVxAssemblyFeatureSelection::kRecord{
    .type = 540, .name = MSG_QV_ASSEMBLY_FEATURE, .word = L"assembly feature", .rank = Body};
constinit const VOxSelectionRecord QVxAssemblyFeaturesFolderSelection::kRecord{.type = 541,
                                                                               .name = MSG_QV_BROWSER_COLLECTOR};
constinit const VOxSelectionRecord QVxAssemblyFeatureSketchSelection::kRecord{
    .type = 542, .name = MSG_QV_ASSEMBLY_FEATURE_SKETCH, .rank = Face};

namespace {
using Make = SmartPtr<VOxSelection> (*)(const TQuRef<KYxAssemblyFeature>&, const VOxScenePath&, const PkGePoint3d&);

template <int... Kinds> constexpr auto MakersOf(std::integer_sequence<int, Kinds...>)
{
    return std::array<Make, sizeof...(Kinds)>{[](const TQuRef<KYxAssemblyFeature>& feature, const VOxScenePath& path,
                                                 const PkGePoint3d& point) -> SmartPtr<VOxSelection> {
        return new QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::EKind(Kinds)>(feature, path, point);
    }...};
}
constexpr auto kMakers = MakersOf(std::make_integer_sequence<int, KYxAssemblyFeature::KindCount>());
} // namespace

SmartPtr<VOxSelection>
QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature,
                                                               const VOxScenePath& path, const PkGePoint3d& point)
{
    const size_t kind = feature ? static_cast<size_t>(feature->GetKind()) : kMakers.size();
    return kind < kMakers.size() ? kMakers[kind](feature, path, point) : nullptr;
}

template <class Visit> void QVxAssemblyFeatureSelection::ForEachOutline(const Visit& visit) const
{
    const auto assembly = TQuRefCast<WOxAssmNode>(GetPath().Top());
    if (!assembly || !m_feature)
        return;
    for (const TQuRef<WOxCutBodyNode>& node : assembly->GetCutBodies())
        if (const QIxFeatureOutline* outline =
                node ? node->GetFeatureOutline(m_feature->GetNodeId() | KYxAssemblyFeature::kMark) : nullptr)
            visit(*node, *outline, NetXform() * node->GetPlace().MakeRelativeTo(VOxScenePath(assembly)).NetXform());
}

std::wstring QVxAssemblyFeatureSelection::GetNameInModel() const
{
    return m_feature ? m_feature->GetName() : std::wstring();
}

KUxPathedObject QVxAssemblyFeatureSelection::OnTarget() const
{
    if (!m_feature)
        return {};
    KUxPath path(TQu::DatabaseOf(m_feature));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_feature, 0)};
}

bool QVxAssemblyFeatureSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return other && other->IsKindOf(SelectionTypeID()) &&
           static_cast<const QVxAssemblyFeatureSelection&>(*other).m_feature == m_feature &&
           QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxAssemblyFeatureSelection::HashKey() const
{
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(m_feature.GetSerial() * 2)) | 1;
}

void QVxAssemblyFeatureSelection::Draw(VOxGraphicsContext* context, bool)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    if (const auto weld = VOxDataUtil::GetSceneTagMap().GetScene<VOxDisplayListNode>(m_feature)) {
        target->Push(0, 0);
        target->SetModelingMatrix(NetXform());
        weld->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
        target->Pop(0);
    }
    ForEachOutline([&](QIxBodyNode& node, const QIxFeatureOutline& outline, const PkGeMatrix3d& place) {
        target->Push(0, 0);
        target->SetModelingMatrix(place);
        for (const VYxFACE& face : outline.faces)
            node.GetBodyDisplayList().DrawFace(*node.GetItem(face), context, context->GetPrimAttrCtx());
        target->Pop(0);
    });
}

BBox QVxAssemblyFeatureSelection::BoundingBox() const
{
    BBox box;
    if (const auto weld = VOxDataUtil::GetSceneTagMap().GetScene<VOxDisplayListNode>(m_feature))
        box = weld->BoundingBox(nullptr).TransformedBy(NetXform());
    ForEachOutline([&](QIxBodyNode&, const QIxFeatureOutline& outline, const PkGeMatrix3d& place) {
        box.Extend(outline.box.TransformedBy(place));
    });
    return box;
}

// --- Sketches --------------------------------------------------------------------------------------------------------

QVxAssemblyFeatureSketchSelection::QVxAssemblyFeatureSketchSelection(const TQuRef<KYxPlanarSketch>& sketch,
                                                                     const VOxScenePath& path, const PkGePoint3d& point)
    : QVxSketchSelectionBase(path, point), m_sketch(sketch)
{
}

TQuRef<KYxAssemblyFeature> QVxAssemblyFeatureSketchSelection::GetFeature() const
{
    return m_sketch ? AssemblyFeatureUtils::GetOwningAssemblyFeature(*m_sketch) : nullptr;
}

bool QVxAssemblyFeatureSketchSelection::CanDelete() const
{
    return QVxSketchUtil::SketchIsNotActive(m_sketch) && QVxSketchSelectionBase::CanDelete();
}
