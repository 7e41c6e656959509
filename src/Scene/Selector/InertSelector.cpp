/*
 * Runs a picking step on a selection set and a filter of its own, which OnActivate creates and
 * OnTerminate takes down again. The other two classes do without a selector: the state hands out
 * its own event target, which can commit on Enter.
 */
#include "Scene/Selector/InertSelector.h"

#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "Scene/Selector/Resources.h"

namespace {
constexpr wchar_t kSetName[] = L"InertSelectionSet";
} // namespace

IMPLEMENT_DYNAMIC(QVxInertSelector, QVxSelectorState)

BEGIN_MESSAGE_MAP(QVxInertSelector, QVxSelectorState)
END_MESSAGE_MAP()

QVxInertSelector::QVxInertSelector() = default;

QVxInertSelector::~QVxInertSelector() = default;

void QVxInertSelector::ResetCursor()
{
    SetCursorShape(IDC_SELECT_CURSOR);
}

YUxEventTarget* QVxInertSelector::OnActivate()
{
    // The filter also marks that the setup is done: activating again before OnTerminate keeps the
    // set and goes straight to the base class.
    if (!m_ownFilter) {
        m_set = GetSelectionSetMgr()->Add(kSetName);
        SetSelectionSet(m_set);
        m_ownFilter = std::make_unique<ZOxSelectionFilter>();
        m_ownFilter->Add(MakeCounted<ZOxNoFilter>());
        SetFilter(m_ownFilter.get());
        SetFlag(SelectOne);
    }
    return QVxSelectorState::OnActivate();
}

void QVxInertSelector::OnTerminate(int64_t reason)
{
    if (m_set) {
        m_set->RemoveAll();
        GetSelectionSetMgr()->Remove(kSetName, m_set);
        m_set = nullptr;
    }
    // The base class was given a raw pointer, so it must let go of the filter before the reset
    // destroys it.
    SetFilter(nullptr);
    m_ownFilter.reset();
    QVxSelectorState::OnTerminate(reason);
}

IMPLEMENT_DYNAMIC(QVxInertTarget, ZOxEventTarget)

BEGIN_MESSAGE_MAP(QVxInertTarget, ZOxEventTarget)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxTargetStatus QVxInertTarget::OnKeyUp(YUxEvent* event)
{
    if (m_flags & EnterToCommit && event->wParam == VK_RETURN)
        QVxSelectorState::Commit();
    // The key is passed on even after a commit.
    return YUxEventTarget::OnKeyUp(event);
}

IMPLEMENT_DYNAMIC(QVxInertTargetState, ZOxTargetState)

BEGIN_MESSAGE_MAP(QVxInertTargetState, ZOxTargetState)
END_MESSAGE_MAP()
