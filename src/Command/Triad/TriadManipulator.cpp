#include "Command/Triad/TriadManipulator.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadSelection.h"
#include "Control/Common/HUDTooltip.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "Scene/Edit/TransientPreview.h"
#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Util.h"

#include <cmath>
#include <numbers>

namespace {
constexpr double kDefaultAngle = std::numbers::pi / 36;

// What interrupts a command has the view for itself, and its own triad.
bool IsInteractionAllowed(const QVxTriadModifierImpl& triad)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document || document->UI()->NumStackedCommands() <= 1)
        return true;
    const WAxInteractor* interactor = triad.Interactor();
    return interactor && interactor->Command() &&
           interactor->Command()->GetFWCommand() == document->UI()->GetActiveCommand();
}
} // namespace

QVxTriadManipulatorBase::QVxTriadManipulatorBase(T::EActionType action, UINT prompt, UINT cursor, uint32_t usage)
    : VOxManipulator(VOxSelection::Point, nullptr), m_action(action), m_prompt(prompt), m_cursor(cursor), m_usage(usage)
{
    ExtendedManipulator(this);
}

QVxTriadManipulatorBase::~QVxTriadManipulatorBase() = default;

PkGeVector3d QVxTriadManipulatorBase::Start::GetAxis(int number) const
{
    PkGePoint3d origin;
    PkGeVector3d axes[3];
    applied.getCoordSystem(origin, axes[0], axes[1], axes[2]);
    return axes[number];
}

double QVxTriadManipulatorBase::GetLengthIncrement() const
{
    return Triad().GetDistanceIncrement() / std::abs(Triad().DragScaleFactorForDistance());
}

double QVxTriadManipulatorBase::GetAngleIncrement() const
{
    const double increment = Triad().GetAngleIncrement() / std::abs(Triad().DragScaleFactorForAngle());
    return increment > 0 ? increment : kDefaultAngle;
}

SmartPtr<VOxSelection> QVxTriadManipulatorBase::GetSelection() const
{
    return m_selection;
}

bool QVxTriadManipulatorBase::InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d&)
{
    if (!selections || selections->GetCount() != 1)
        return false;
    const auto selection = DynamicCast<QVxTriadSelection>(selections->GetFirst());
    QVxTriadNode* node = selection ? selection->GetNode() : nullptr;
    if (!node || !IsInteractionAllowed(*node->TriadModifierImpl()) ||
        !Takes(selection->HotZone(), *node->TriadModifierImpl()))
        return false;
    m_selection = selection;
    m_triad = node->TriadModifierImpl();
    m_zone = selection->HotZone();
    return true;
}

bool QVxTriadManipulatorBase::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    m_triad->SetHotZone(m_zone.hotZone);
    if (!m_triad->NotifyPreDragStart()) {
        Forget();
        return false;
    }
    m_triad->SetActiveManipulator(this);
    const PkGeMatrix3d toScene = m_selection->NetXform() * m_selection->GetNode()->Matrix().inverse();
    m_toTriad = toScene.inverse();
    m_triad->BeginDrag();

    Start start{context, ray, m_triad->GetAppliedXformOfTriad(), m_triad->GetPendingXformOfTriad()};
    start.ray.transformBy(m_toTriad);
    Begin(start);
    m_copy = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    BuildTriadDisplayList(*m_copy->GetDisplayList(), *m_triad);
    m_copy->Show();
    m_copy->SetTransform(m_triad->GetPendingXformOfTriad());
    m_isDragging = true;
    m_selection->RestoreStatusText();
    m_triad->NotifyDragStart();
    return m_isDragging; // the command may have taken the triad away
}

bool QVxTriadManipulatorBase::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_isDragging)
        return false;
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toTriad);
    now.transformBy(m_toTriad);
    if (Step(before, now))
        OnPendingXformChanged();
    return true;
}

void QVxTriadManipulatorBase::OnPendingXformChanged()
{
    if (!m_copy)
        return;
    if (!m_triad->IsPlainTranslationTriad()) {
        m_copy->GetDisplayList()->RemoveAll();
        BuildTriadDisplayList(*m_copy->GetDisplayList(), *m_triad);
    }
    m_copy->SetTransform(m_triad->GetPendingXformOfTriad());
}

void QVxTriadManipulatorBase::StopShowing()
{
    m_copy.reset();
    m_isDragging = false;
    Finish();
    m_triad->UpdateTriadGraphics();
    m_triad->SetActiveManipulator(nullptr);
}

void QVxTriadManipulatorBase::OnTriadGone()
{
    m_copy.reset();
    m_isDragging = false;
    Forget();
}

void QVxTriadManipulatorBase::Forget()
{
    m_selection = nullptr;
    m_triad = nullptr;
}

bool QVxTriadManipulatorBase::EndDrag(VOxGraphicsContext*)
{
    if (!m_isDragging)
        return false;
    const bool isAccepted = m_triad->NotifyPreDragEnd();
    isAccepted ? m_triad->EndDrag() : m_triad->CancelDrag();
    StopShowing();
    WAxMVZInfo::Set(m_usage);
    QVxTriadModifierImpl& triad = *m_triad;
    Forget();
    if (isAccepted)
        triad.NotifyDragEnd(false, true, true);
    return true;
}

bool QVxTriadManipulatorBase::CancelDrag(VOxGraphicsContext*)
{
    if (!m_isDragging)
        return true;
    m_triad->CancelDrag();
    StopShowing();
    QVxTriadModifierImpl& triad = *m_triad;
    Forget();
    triad.NotifyDragBack();
    return true;
}

uint32_t QVxTriadManipulatorBase::GetPromptCursor()
{
    return m_triad && m_triad->GetTriadDisplayFlags() & QVxTriadDisplayFlag::Grips ? m_cursor : 0;
}

bool QVxTriadManipulatorBase::OnClick(VOxGraphicsContext*, const PkGeLine3d&, bool*)
{
    const SmartPtr<QVxTriadSelection> selection = m_selection;
    const WAxTriadZone zone = m_zone;
    Forget();
    const auto findTriad = [&] {
        const QVxTriadNode* node = selection ? selection->GetNode() : nullptr;
        return node ? node->TriadModifierImpl() : nullptr;
    };
    if (const QVxTriadModifierImpl* triad = findTriad(); triad && !IsInteractionAllowed(*triad))
        return false;
    if (selection)
        selection->ApplyTickValue();
    // The command may take the triad away when it hears of the new value.
    if (QVxTriadModifierImpl* triad = findTriad())
        triad->NotifyClick(zone);
    return selection != nullptr;
}

// Explains the hot zone beside the cursor, unless the prompt does.
bool QVxTriadManipulatorBase::OnHover()
{
    m_triad->NotifyHover();
    if (m_isDragging)
        return false;
    const SmartPtr<QVxTriadSelection> selection = m_selection;
    Forget();
    const QVxTriadNode* node = selection ? selection->GetNode() : nullptr;
    ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar();
    if (!node || !statusBar || statusBar->IsHUDStatusLocked() || selection->HasSavedStatusText())
        return false;
    const T::EHotZone tick = selection->TickKind();
    std::wstring text = node->TriadModifierImpl()->GetTooltip(tick ? tick : selection->HotZone().hotZone);
    if (text.empty())
        text = JAxUtil::LoadJAxMessage(m_prompt);
    const std::wstring before = statusBar->GetPaneText(0);
    if (text == before)
        return false;
    QVxHUDTooltip::Get()->DisplayTooltip(text);
    statusBar->LockHUDStatus(true);
    selection->SaveStatusText(before);
    return true;
}
