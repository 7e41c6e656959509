/*
 * Gives a running step its way to the command, the documents and the main window. A lookup goes
 * from the resolver that last attached the state to its event context, to the command and, for
 * documents, on to a ZOxDocCmd; a missing link or another type makes the result null. Cursor and
 * status text are kept in the state and reach the main frame only while the state is active.
 */
#include "ZOUI/Command/State.h"

#include "JAx/Message.h"
#include "KU/SelectionSetMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(ZOxState, CCmdTarget)
BEGIN_MESSAGE_MAP(ZOxState, CCmdTarget)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxComplexState, ZOxState)
BEGIN_MESSAGE_MAP(ZOxComplexState, ZOxState)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxTargetState, ZOxState)
BEGIN_MESSAGE_MAP(ZOxTargetState, ZOxState)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxSelectorState, ZOxComplexState)
BEGIN_MESSAGE_MAP(ZOxSelectorState, ZOxComplexState)
END_MESSAGE_MAP()

ZOxState::~ZOxState()
{
    // The resolver holds plain pointers to this state among its known states and steps and perhaps
    // as its root, so they have to go before the state does.
    if (m_resolver)
        m_resolver->Forget(this);
}

void ZOxState::SetCursorShape(UINT cursorId)
{
    m_cursorShape = cursorId;
    // A state stays active while a child runs inside it, so a parent that calls this changes the
    // cursor at once.
    if (ZOxMainFrame* frame = m_isActive ? ZOxUtil::GetMainFrameWindow() : nullptr)
        frame->SetCursorShape(cursorId);
}

void ZOxState::SetStatusText(UINT messageId)
{
    m_statusText = messageId;
    if (ZOxMainFrame* frame = m_isActive ? ZOxUtil::GetMainFrameWindow() : nullptr)
        frame->SetMessageText(JAxUtil::LoadJAxMessage(messageId));
}

ZOxCommand* ZOxState::GetCommand() const
{
    // A null context and one of another type both come out of the cast as null.
    auto* context = dynamic_cast<ZOxCommandEventContext*>(m_resolver ? m_resolver->GetContext() : nullptr);
    return context ? context->GetCommand() : nullptr;
}

YUxExecutionContext* ZOxState::GetExecutionContext() const
{
    ZOxCommand* command = GetCommand();
    return command ? command->GetExecutionContext() : nullptr;
}

ZOxSceneDoc* ZOxState::GetDocument() const
{
    const auto* command = dynamic_cast<ZOxDocCmd*>(GetCommand());
    return command ? command->GetDocument() : nullptr;
}

ZOxSceneDoc* ZOxState::GetActiveDocument() const
{
    // The edit context, the selection sets and UpdateViews build on this document, while
    // UpdateRefingDocViews starts from GetDocument().
    const auto* command = dynamic_cast<ZOxDocCmd*>(GetCommand());
    return command ? command->GetActiveDocument() : nullptr;
}

ZOxEditContext* ZOxState::GetEditContext() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    return document ? document->GetEditContext() : nullptr;
}

ZOxSelectionSetMgr* ZOxState::GetSelectionSetMgr() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    return document ? document->GetSelectionSetMgr() : nullptr;
}

SmartPtr<ZOxSelectionSet> ZOxState::GetPreSelectionSet() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    return document ? document->GetPreSelectionSet() : nullptr;
}

SmartPtr<ZOxSelectionSet> ZOxState::GetPreviewSelectionSet() const
{
    const ZOxSceneDoc* document = GetActiveDocument();
    return document ? document->GetPreviewSelectionSet() : nullptr;
}

void ZOxState::UpdateViews(int updateState, ZOxView* except, LPARAM hint, CObject* hintObject) const
{
    if (ZOxSceneDoc* document = GetActiveDocument())
        document->UpdateViews(updateState, except, hint, hintObject);
}

void ZOxState::UpdateRefingDocViews() const
{
    if (ZOxSceneDoc* document = GetDocument())
        document->UpdateRefingDocViews();
}
