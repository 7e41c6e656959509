#include "Command/Sketch/PreciseAlignOriginTool.h"

#include "Command/Input/Points/PreciseInput.h"
#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Command/Navigation/Resources.h"
#include "Command/Sketch/PreciseInput/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Input/GetVectorReq.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"

#include <numbers>

using T = WAxTriadTypes;

namespace {
constexpr wchar_t kFlipSet[] = L"QVxFlipAxisSelectionSet";

SmartPtr<QVx3dXfmTriadSelection> GetTriadPart(const SmartPtr<ZOxSelection>& selection)
{
    return DynamicCast<QVx3dXfmTriadSelection>(selection);
}

bool IsAxis(T::EHotZone zone)
{
    return zone == T::RotateX || zone == T::RotateY || zone == T::RotateZ;
}

void UpdateActiveDocument()
{
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->UpdateViews(ZOX_UPDATE_SCENE);
}
} // namespace

// --- Picking ---------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxPreciseTriadAligner::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                 const SmartPtr<ZOxSelectionSet>& highlight)
{
    if (const auto part = GetTriadPart(candidate)) {
        const bool leavesSketch = !m_input.Is3d() && part->HotZone() == T::RotateZ;
        m_input.SetZone(leavesSketch ? T::None : part->HotZone());
        if (leavesSketch)
            return {};
    }
    return QVxSelectorState::OnSelect(candidate, highlight);
}

bool QVxPreciseTriadAligner::OnNoSelect(YUxEvent* event)
{
    m_input.SetZone(T::None);
    return QVxSelectorState::OnNoSelect(event);
}

YUxTargetStatus QVxPreciseTriadAligner::OnAccept(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    return GetSelectionSet()->GetCount() < 2 ? yux::kContinue : yux::kDone;
}

QVxPreciseFlipAxisSelState::QVxPreciseFlipAxisSelState(QVxPreciseInputBase& input, SmartPtr<ZOxSelectionSet> flipSet)
    : QVxSelectorState(std::move(flipSet), &m_ownFilter, SelectOne | AutoCtrl), m_input(input)
{
}

QVxPreciseFlipAxisSelState::~QVxPreciseFlipAxisSelState()
{
    SetFilter(nullptr);
}

YUxEventTarget* QVxPreciseFlipAxisSelState::OnActivate()
{
    SetStatusText(MSG_FLIP_TRIAD);
    if (!m_input.Is3d())
        return nullptr;
    m_ownFilter.Clear();
    m_ownFilter.Add(MakeCounted<QVx3dXfmTriadFilter>(QVx3dXfmTriadFilter::Rotations));
    return QVxSelectorState::OnActivate();
}

void QVxPreciseFlipAxisSelState::OnTerminate(int64_t reason)
{
    HideGlyph();
    QVxSelectorState::OnTerminate(reason);
}

void QVxPreciseFlipAxisSelState::HideGlyph()
{
    if (m_glyph)
        QVx3dXfmSceneUtil::RemoveRotationGlyph(m_input.GetTriadNode(), std::exchange(m_glyph, {}));
}

void QVxPreciseFlipAxisSelState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    const SmartPtr<ZOxSelection> axis = highlight && !highlight->IsEmpty() ? highlight->GetFirst() : nullptr;
    if (axis && GetSelectionSet()->Contains(axis))
        return;
    HideGlyph();
    const auto part = GetTriadPart(axis);
    if (QVx3dXfmTriadNode* triad = m_input.GetTriadNode(); part && triad)
        m_glyph = QVx3dXfmSceneUtil::AddRotationGlyph(*triad, part->HotZone());
    UpdateActiveDocument();
}

YUxTargetStatus QVxPreciseFlipAxisSelState::OnAccept(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    return GetSelectionSet()->GetCount() < 2 ? yux::kContinue : yux::kDone;
}

// --- The tool --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxPreciseAlignOriginTool, ZOxComplexState)
ON_FRAMEWORK_EVENT(QVX_PRECISE_INPUT_REPOSITION, OnDone)
ON_COMMAND(ID_FLIP_TRIAD, OnFlipAxis)
ON_COMMAND(ID_DONE, OnDone)
ON_COMMAND(QVX_PRECISE_INPUT_CANCEL, OnDone)
END_MESSAGE_MAP()

QVxPreciseAlignOriginTool::QVxPreciseAlignOriginTool(QVxPreciseInputBase& input, bool endCommandWhenDone)
    : m_input(input), m_endsCommand(endCommandWhenDone),
      m_aligner(MakeCounted<ZOxSelectionSet>(), &m_filter, QVxSelectorState::SelectOne, input)
{
}

QVxPreciseAlignOriginTool::~QVxPreciseAlignOriginTool() = default;

// Also when it goes on after an interruption of its own.
YUxEventTarget* QVxPreciseAlignOriginTool::OnActivate()
{
    if (std::exchange(m_isActivated, true))
        return nullptr;
    m_flipSet = GetSelectionSetMgr()->Add(kFlipSet);
    m_flipState = std::make_unique<QVxPreciseFlipAxisSelState>(m_input, m_flipSet);
    m_aligner.SetSelectionSet(m_flipSet);
    PickTriadPart();
    if (m_flipsOnly)
        m_next = m_flipState.get();
    m_input.Resume(this, false);
    return nullptr;
}

void QVxPreciseAlignOriginTool::OnTerminate(int64_t)
{
    m_input.SetZone(T::None);
    if (QVx3dXfmTriadNode* triad = m_input.GetTriadNode())
        triad->MarkForRedraw();
    m_input.RepositionTriadDone();
    m_input.Suspend(false);
    m_flipState.reset();
    m_aligner.SetSelectionSet(nullptr);
    GetSelectionSetMgr()->Remove(kFlipSet, m_flipSet);
    m_flipSet = nullptr;
    m_flipAxis = nullptr;
    m_next = nullptr;
    m_isActivated = false;
}

ZOxState* QVxPreciseAlignOriginTool::OnNextState(ZOxState*)
{
    return std::exchange(m_next, nullptr);
}

void QVxPreciseAlignOriginTool::OnChildFinished(ZOxState* child, int64_t reason)
{
    if (reason != yux::kDone)
        return;
    if (child == m_flipState.get())
        Flip();
    else if (m_flipSet->GetCount() == 2)
        Align();
    else {
        m_next = &m_aligner;
        if (const auto part = m_flipSet->IsEmpty() ? nullptr : GetTriadPart(m_flipSet->GetFirst()))
            PickTarget(part->HotZone());
    }
}

void QVxPreciseAlignOriginTool::OnDone()
{
    if (m_endsCommand) {
        GetCommand()->GetEventContext()->Finish(yux::kDone); // may delete the tool
        return;
    }
    m_next = nullptr;
    GetResolver()->ReActivate(this, yux::kCancel);
}

void QVxPreciseAlignOriginTool::PickTriadPart()
{
    m_filter.Clear();
    m_filter.Add(MakeCounted<QVx3dXfmTriadFilter>(QVx3dXfmTriadFilter::Origin | QVx3dXfmTriadFilter::Rotations));
    m_aligner.SetStatusText(MSG_XFM_PICK_SEGMENT);
    m_next = &m_aligner;
}

void QVxPreciseAlignOriginTool::PickTarget(EHotZone zone)
{
    const bool isInSpace = m_input.Is3d();
    if (zone == T::OriginSphere) {
        m_filter.Clear();
        if (isInSpace) {
            m_filter.Add(MakeCounted<QVxWorkpointFilter>());
            m_filter.Add(MakeCounted<J4xPointFilter>());
            m_filter.Add(MakeCounted<QIxVertexFilter>(QIxVertexFilter::SurfaceBodies));
            m_filter.Add(MakeCounted<WUxPointFilter>());
        } else
            m_filter.Add(MakeCounted<WUxPointFilter>(WUxPointFilter::OnActiveSketch | WUxPointFilter::Cached));
        m_aligner.SetStatusText(MSG_XFM_PICK_POINT);
    } else if (IsAxis(zone)) {
        m_filter.Clear();
        if (isInSpace) {
            m_filter.Add(MakeCounted<QVxWorkaxisFilter>());
            m_filter.Add(MakeCounted<QIxEdgeFilter>(QIxEdgeFilter::Line | QIxEdgeFilter::SurfaceBodies));
            m_filter.Add(MakeCounted<J4xCurveFilter>(J4xCurveFilter::Lines));
            m_filter.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::Lines));
        } else
            m_filter.Add(MakeCounted<WUxCurveFilter>(WUxCurveFilter::Lines | WUxCurveFilter::OnActiveSketch));
        m_aligner.SetStatusText(MSG_XFM_PICK_LINE);
    }
}

// --- Aligning and turning --------------------------------------------------------------------------------------------

void QVxPreciseAlignOriginTool::Align()
{
    const SmartPtr<ZOxSelection> first = m_flipSet->GetFirst(), last = m_flipSet->GetLast();
    auto part = GetTriadPart(first);
    const auto target = DynamicCast<QVxGeometrySelection>(part ? last : first);
    if (!part)
        part = GetTriadPart(last);
    Place(part && target ? GetAlignedFrame(part->HotZone(), target) : PkGeMatrix3d::kIdentity);
}

PkGeMatrix3d QVxPreciseAlignOriginTool::GetAlignedFrame(EHotZone zone,
                                                        const SmartPtr<QVxGeometrySelection>& target) const
{
    const PkGeMatrix3d toInput =
        (QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * m_input.GetBaseTransform()).inverse();
    const PkGeMatrix3d& frame = m_input.GetNetXForm();
    if (const auto point = QVxGetPointReq::GetRequestFromSelection(target)) {
        if (zone != T::OriginSphere)
            return {};
        m_input.SetDefaultOrigin(toInput * point->GetPoint());
        return frame;
    }
    const auto line = QVxGetVectorReq::GetRequestFromSelection(target);
    if (!line)
        return {};
    const PkGeVector3d direction = toInput * line->GetDirection();
    if (!IsAxis(zone) || direction.isZeroLength())
        return frame;
    // Half a turn goes about another axis of the triad: in a sketch about the one that leaves it.
    const PkGeVector3d axis = Get3dXfmHotZoneDirection(zone, frame);
    const PkGeVector3d other = frame * (zone == T::RotateZ ? PkGeVector3d::kXAxis : PkGeVector3d::kZAxis);
    PkGeMatrix3d turned = axis.rotateTo(direction, other) * frame;
    return turned.setTranslation(frame.translation());
}

void QVxPreciseAlignOriginTool::Flip()
{
    if (!m_flipsOnly)
        PickTriadPart();
    T::EHotZone side = m_input.GetZone(), axis = T::RotateZ;
    const auto last = m_flipSet->IsEmpty() ? nullptr : GetTriadPart(m_flipSet->GetLast());
    if (m_input.Is3d() && !last)
        return;
    if (last && (m_input.Is3d() || m_flipSet->GetCount() == 2))
        axis = last->HotZone();
    if (const auto first = m_flipSet->GetCount() == 2 ? GetTriadPart(m_flipSet->GetFirst()) : nullptr)
        side = first->HotZone();
    m_flipSet->RemoveAll();
    if (!IsAxis(side) || !IsAxis(axis) || side == axis)
        return;
    PkGeMatrix3d turn;
    turn.setToRotation(std::numbers::pi, Get3dXfmHotZoneAxes(axis)[2]);
    Place(m_input.GetNetXForm() * turn);
}

void QVxPreciseAlignOriginTool::Place(const PkGeMatrix3d& frame)
{
    m_input.SetNetXForm(frame);
    m_input.SetDefaultTrans(frame);
    if (QVx3dXfmTriadNode* triad = m_input.GetTriadNode())
        triad->MarkForRedraw();
    UpdateActiveDocument();
}

// --- The context menu ------------------------------------------------------------------------------------------------

void QVxPreciseAlignOriginTool::OnExtendContextMenu(ZOxMenuContext* menu)
{
    menu->AppendMenuResource(IDM_PIVOT_POINT);
    const SmartPtr<ZOxSelectionSet> preview = GetPreviewSelectionSet();
    const auto part = preview && !preview->IsEmpty() ? GetTriadPart(preview->GetFirst()) : nullptr;
    m_flipAxis = part && IsAxis(part->HotZone()) ? part : nullptr;
    if (m_flipAxis)
        menu->AppendMenuResource(IDM_FLIP_TRIAD);
}

// The axis counts as picked only now, since the user may have closed the menu without a choice.
void QVxPreciseAlignOriginTool::OnFlipAxis()
{
    m_flipSet->RemoveAll();
    if (const auto part = GetTriadPart(std::exchange(m_flipAxis, nullptr))) {
        m_input.SetZone(part->HotZone());
        if (m_input.Is3d()) // in a sketch the zone says enough, and the aligner would take the axis for its first pick
            m_flipSet->Add(part);
    }
    m_next = m_flipState.get();
    GetResolver()->ReActivate(this, yux::kCancel);
}
