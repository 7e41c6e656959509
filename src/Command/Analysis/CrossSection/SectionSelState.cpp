/*
 * Limits picking to planar faces and work planes, and gives a drag handle to the one pick from
 * which sections are placed. The mode in the data decides how many picks are taken and whether
 * there is a handle at all. New picks and stored ones both end in UpdateHandles, which compares
 * the selection set with m_dragged; the destructor takes away the handle that is left.
 */
#include "Command/Analysis/CrossSection/SectionSelState.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/CrossSection/OffsetSectionManipulator.h"
#include "Command/Analysis/CrossSection/Picking/Resources.h"
#include "JAx/Util.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOSrv/EditContext.h"

QVxATCSSelState::QVxATCSSelState(QVxATCmdState& owner, QVxATCrossSectionData& data,
                                 const SmartPtr<ZOxSelectionSet>& selections)
    : QVxATSelState(data, selections, nullptr), m_owner(owner), m_data(data)
{
    m_filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::Plane | QIxFaceFilter::SurfaceBodies));
    m_filter.Add(MakeCounted<QVxWorkplaneFilter>());
    if (ZOxEditContext* context = owner.GetEditContext())
        context->CompleteFilter(&m_filter);
    SetFilter(&m_filter);
    SetUseStatusStr(true);
}

QVxATCSSelState::~QVxATCSSelState()
{
    if (m_dragged)
        m_dragged->DestroyManipulator();
}

YUxEventTarget* QVxATCSSelState::OnActivate()
{
    // The mode is read at activation, so flags set for one mode stay until the state is activated
    // again.
    SetFlags(NoEnter | AllowNone | (m_data.IsSelectMode() ? AutoCtrl : SelectOne | ReplaceOnPick));
    SetCursorShape(IDC_PICK_SECTION_PLANE);
    SetStatusStr(JAxUtil::LoadJAxMessage(MSG_PICK_SECTION_PLANE));
    return QVxATSelState::OnActivate();
}

bool QVxATCSSelState::IsFinished() const
{
    return !m_data.IsSelectMode() && QVxSelectorState::IsFinished();
}

// A hidden plane can still be picked in the browser.
YUxTargetStatus QVxATCSSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                          const SmartPtr<ZOxSelectionSet>& highlight)
{
    // Work planes go straight to QVxSelectorState, past the OnSelect of QVxATSelState. One that is
    // hidden or out of scope gets an empty status.
    const auto plane = DynamicCast<QVxWorkplaneSelection>(candidate);
    if (!plane)
        return QVxATSelState::OnSelect(candidate, highlight);
    const bool isTaken = plane->GetWorkplane()->IsVisible() && GetEditContext()->IsInScope(plane->GetPath());
    return isTaken ? QVxSelectorState::OnSelect(candidate, highlight) : YUxTargetStatus();
}

YUxTargetStatus QVxATCSSelState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    UpdateHandles();
    return QVxATSelState::OnAccept(pick, event);
}

void QVxATCSSelState::OnStoredPicksLoaded()
{
    // Three stored planes, for example, are cut down to the first when sections are to be placed
    // from one.
    if (const SmartPtr<ZOxSelectionSet>& picks = GetSelectionSet(); !m_data.IsSelectMode() && picks->GetCount() > 1)
        picks->SetSelections(ZOxSelectionSet::List{picks->GetFirst()}); // from which the sections are placed
    UpdateHandles();
}

// Only the plane from which the sections are placed can be dragged. Work planes bring along handles of their own, which
// would change the model.
void QVxATCSSelState::UpdateHandles()
{
    const ZOxSelectionSet::List picks = GetSelectionSet()->GetSelections();
    const auto dragged = m_data.IsSelectMode() ? nullptr : DynamicCast<VOxSelection>(GetSelectionSet()->GetFirst());
    for (const SmartPtr<ZOxSelection>& each : picks)
        if (const auto pick = DynamicCast<VOxSelection>(each); pick && pick != dragged)
            pick->DestroyManipulator();
    // The same pick keeps its manipulator. A former one may have left the selection set, where the
    // loop above can't reach it, so its handle is destroyed through m_dragged.
    if (dragged == m_dragged)
        return;
    if (m_dragged)
        m_dragged->DestroyManipulator();
    m_dragged = dragged;
    if (dragged)
        dragged->SetManipulator(std::make_unique<QVxOffsetSectionPlnManipulator>(dragged.get(), *this));
}
