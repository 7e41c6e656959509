#include "Scene/AnnotationDrag/3daManipulatorBase.h"

#include "Scene/Edit/TransientPreview.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/Util.h"

QVx3daManipulatorBase::QVx3daManipulatorBase(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node,
                                             VOxSelection::EClass rank)
    : VOxManipulator(rank, selection), m_node(node)
{
}

QVx3daManipulatorBase::~QVx3daManipulatorBase()
{
    Finish();
}

PkGePoint3d QVx3daManipulatorBase::GetPickedPoint() const
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    return selection ? selection->ClosestPoint() : PkGePoint3d();
}

void QVx3daManipulatorBase::Show(bool isShown)
{
    if (!m_util)
        return;
    std::vector<TQuRef<ZEx3DAnnotation>> all{m_util->GetAnnotation()};
    if (all.front())
        for (const TQuRef<ZEx3DAnnotation>& other : all.front()->GetMovedWith())
            all.push_back(other);
    for (const TQuRef<ZEx3DAnnotation>& each : all)
        if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(each))
            node->SetVisible(isShown);
}

bool QVx3daManipulatorBase::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    m_hasEnded = false;
    m_cursor = Follows;
    m_util = QVx3daAnnoUtilFactory::Create(GetAnnotation());
    const std::optional<PkGePoint3d> grip = m_util && selection ? FindGrip() : std::nullopt;
    if (!grip)
        return false;
    const PkGeMatrix3d toScene = selection->NetXform();
    m_toComponent = toScene.inverse();
    PkGeLine3d inComponent = ray;
    inComponent.transformBy(m_toComponent);
    PkGePoint3d point;
    m_grabOffset = inComponent.intersectWith(m_util->GetPlane(), point) ? *grip - point : PkGeVector3d();
    m_preview = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    m_util->Draw(*m_preview->GetDisplayList());
    Show(false);
    m_preview->Show();
    return true;
}

bool QVx3daManipulatorBase::Move(const PkGeLine3d& ray)
{
    PkGePoint3d point;
    if (ray.intersectWith(m_util->GetPlane(), point))
        MoveGrip(point + m_grabOffset);
    return true;
}

bool QVx3daManipulatorBase::Drag(VOxGraphicsContext*, const PkGeLine3d&, const PkGeLine3d& to)
{
    if (!m_preview || !GetAnnotation())
        return false;
    PkGeLine3d ray = to;
    ray.transformBy(m_toComponent);
    m_cursor = Move(ray) ? Follows : Stuck;
    m_util->Draw(*m_preview->GetDisplayList());
    m_preview->Redraw();
    return true;
}

void QVx3daManipulatorBase::Finish()
{
    if (std::exchange(m_preview, nullptr))
        Show(true);
}

bool QVx3daManipulatorBase::EndDrag(VOxGraphicsContext*)
{
    m_hasEnded = m_preview && m_cursor == Follows;
    Finish();
    return true;
}

bool QVx3daManipulatorBase::CancelDrag(VOxGraphicsContext*)
{
    Finish();
    return true;
}

SmartPtr<ZOxChangeRequest> QVx3daManipulatorBase::GetRequest()
{
    const bool hasMoved =
        std::exchange(m_hasEnded, false) && GetAnnotation() && !(m_util->GetLayout() == m_util->GetStartLayout());
    return hasMoved ? MakeRequest() : nullptr;
}

namespace {
constexpr UINT kNoCommand = 0;

UINT GetDialogCommand(ZEx3daType type)
{
    switch (type) {
    case ZEx3daType::LinearDimension:
    case ZEx3daType::AngularDimension:
    case ZEx3daType::DiameterDimension:
    case ZEx3daType::RadiusDimension:
    case ZEx3daType::HoleNote:
        return 31517;
    case ZEx3daType::ThreadNote:
        return 32969;
    case ZEx3daType::LeaderText:
        return 31495;
    case ZEx3daType::GeneralNote:
        return 31507;
    case ZEx3daType::DatumTarget:
        return 30035;
    case ZEx3daType::DatumIdentifier:
        return 29964;
    case ZEx3daType::SurfaceTexture:
        return 30407;
    case ZEx3daType::PlainWeldSymbol:
    case ZEx3daType::SymbolOfWeld:
        return 30239;
    case ZEx3daType::ToleranceFrame:
        return 30814;
    default:
        return kNoCommand;
    }
}
} // namespace

bool QVx3daManipulatorBase::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    constexpr uint32_t kEdits = 1;
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const UINT command = GetAnnotation() ? GetDialogCommand(GetAnnotation()->GetAnnotationType()) : kNoCommand;
    if (!document || !document->UI()->PermittedCommand(kEdits) || command == kNoCommand)
        return false;
    ZOxUtil::InvokeCommand(command, nullptr, true);
    return true;
}
