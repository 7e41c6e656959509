/*
 * Lets the user pick one point, with a selector step that filters, highlights and accepts, run by
 * a state that keeps the result. OnActivate makes two such steps, OnNextState hands out the one in
 * m_next, and OnChildFinished takes over its request. A restart runs the second step in place of
 * the first. The steps ask the owning state what to draw and whether a point will do.
 */
#include "Command/Input/Points/GetPointState.h"

#include "Command/Input/Points/Resources.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Selector/DisplayObj.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
constexpr wchar_t kSetName[] = L"GPTSelectionSet";
} // namespace

// The step that does the picking. Its request is null until a pick is accepted, and again when the
// step is set up anew.
class GPTSelectState : public QVxSelectorState
{
public:
    explicit GPTSelectState(QVxGetPointState* owner) : m_owner(owner) { SetContextMenu(IDM_PICK_POINT); }

    const SmartPtr<QVxGetPointReq>& GetPointReq() const { return m_request; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    JOxTransientUserObject* GetUserObj() override { return &m_display; }

private:
    QVxGetPointState* m_owner;
    QVxDisplayObj m_display;
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter; // exists while the step runs
    SmartPtr<QVxGetPointReq> m_request;
};

YUxEventTarget* GPTSelectState::OnActivate()
{
    // The step may be activated more than once while it runs; the filter shows that it's set up
    // already. After OnTerminate the next activation starts afresh.
    if (!m_ownFilter) {
        m_request = nullptr;
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<WUxPointFilter>());
        m_ownFilter->Add(MakeCounted<J4xPointFilter>());
        m_ownFilter->Add(MakeCounted<QIxVertexFilter>());
        m_ownFilter->Add(MakeCounted<QVxWorkpointFilter>());
        SetFilter(m_ownFilter.get());
        SetSelectionSet(GetSelectionSetMgr()->Add(kSetName));
        SetFlags(SelectOne);
        SetStatusText(m_owner->GetStatusText());
    }
    return QVxSelectorState::OnActivate();
}

void GPTSelectState::OnTerminate(int64_t reason)
{
    QVxSelectorState::OnTerminate(reason);
    m_display.RemoveAll();
    SetFilter(nullptr);
    m_ownFilter.reset();
    // Needs the set that the step still holds, so this comes before the step lets go of it.
    GetSelectionSetMgr()->Remove(kSetName, GetSelectionSet());
    SetSelectionSet(nullptr);
}

YUxTargetStatus GPTSelectState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                         const SmartPtr<ZOxSelectionSet>& highlight)
{
    if (QVxGetPointReq::IsSelectionOk(candidate))
        highlight->Add(candidate);
    return {};
}

void GPTSelectState::OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent*)
{
    // What the previous candidate drew goes first, so that nothing stays when the new one gives no
    // point.
    m_display.RemoveAll();
    if (const auto request = QVxGetPointReq::GetRequestFromSelection(VOxToSceneSelection(highlight->GetFirst())))
        m_owner->AddPointGraphics(m_display, *request);
}

YUxTargetStatus GPTSelectState::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent*)
{
    if (!pick || pick->IsEmpty())
        return {};
    // The request is made before the pick is emptied, as it's read from the pick.
    const auto request = QVxGetPointReq::GetRequestFromSelection(VOxToSceneSelection(pick->GetFirst()));
    pick->RemoveAll();
    GetSelectionSet()->RemoveAll(); // a pick that is refused mustn't end the step
    if (!request)
        return {};
    // The owner's veto. m_request stays unset and the step isn't marked as finished.
    if (!m_owner->IsPointAcceptable(request->GetPoint()))
        return yux::kBack;
    m_request = request;
    SetFinished();
    return yux::kDone;
}

// --- The state -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxGetPointState, ZOxComplexState)
ON_COMMAND(ID_POINT_AGAIN, OnRestart)
END_MESSAGE_MAP()

QVxGetPointState::QVxGetPointState()
{
    SetContextMenu(IDM_PICK_POINT);
    SetStatusText(MSG_PICK_POINT);
}

QVxGetPointState::~QVxGetPointState() = default;

YUxEventTarget* QVxGetPointState::OnActivate()
{
    if (!m_pick) {
        m_pick = std::make_unique<GPTSelectState>(this);
        m_secondPick = std::make_unique<GPTSelectState>(this);
        m_next = m_pick.get();
    }
    return nullptr;
}

void QVxGetPointState::OnTerminate(int64_t)
{
    m_next = nullptr;
    m_pick.reset();
    m_secondPick.reset();
}

ZOxState* QVxGetPointState::OnNextState(ZOxState*)
{
    // Each step is handed out once. After a pick nothing has set m_next again, so null comes back
    // and no step follows.
    return std::exchange(m_next, nullptr);
}

ZOxState* QVxGetPointState::OnPreviousState(ZOxState* finished)
{
    m_next = nullptr;
    // Going back from the first pick leaves the state; from the second one it leads to the first.
    return finished == m_pick.get() ? nullptr : m_pick.get();
}

void QVxGetPointState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Both children are of this class, so the cast holds. For other reasons the earlier point is
    // kept.
    if (reason == yux::kDone || reason == yux::kNext)
        m_request = static_cast<GPTSelectState*>(child)->GetPointReq();
}

void QVxGetPointState::OnRestart()
{
    // Set before ReActivate, so that OnNextState finds it when the resolver asks for a step.
    m_next = m_secondPick.get();
    GetResolver()->ReActivate(this, yux::kCancel);
}
