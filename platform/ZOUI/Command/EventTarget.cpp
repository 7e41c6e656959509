/*
 * Links event targets to the command they serve and shows their cursor and prompt in the main
 * frame. A target finds its command through its context, and its documents through the command.
 * Cursor and prompt are stored in the target and reach the frame in two ways: at once when they
 * are set on an active target, or later when an event asks for them.
 */
#include "ZOUI/Command/EventTarget.h"

#include "JAx/Message.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(ZOxEventTarget, YUxEventTarget)
BEGIN_MESSAGE_MAP(ZOxEventTarget, YUxEventTarget)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(ZOxDocEventTarget, ZOxEventTarget)
BEGIN_MESSAGE_MAP(ZOxDocEventTarget, ZOxEventTarget)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
ON_EVENT(YUX_GET_STATUS_TEXT, OnGetStatusText)
ON_EVENT(YUX_GET_CURSOR, OnGetCursor)
END_MESSAGE_MAP()

ZOxView* ZOxEventTarget::GetView(const YUxEvent* event)
{
    return dynamic_cast<ZOxView*>(event->window);
}

ZOxCommand* ZOxEventTarget::GetCommand() const
{
    // A context of another kind has no command; dynamic_cast gives null for it, as for a null
    // context.
    auto* context = dynamic_cast<ZOxCommandEventContext*>(GetContext());
    return context ? context->GetCommand() : nullptr;
}

ZOxSceneDoc* ZOxDocEventTarget::GetDocument() const
{
    const auto* command = dynamic_cast<ZOxDocCmd*>(GetCommand());
    return command ? command->GetDocument() : nullptr;
}

ZOxSceneDoc* ZOxDocEventTarget::GetActiveDocument() const
{
    const auto* command = dynamic_cast<ZOxDocCmd*>(GetCommand());
    return command ? command->GetActiveDocument() : nullptr;
}

YUxTargetStatus ZOxDocEventTarget::OnGetCursor(YUxEvent*)
{
    // An id of 0 leaves the frame's cursor alone. The same default status is returned whether or
    // not one was set.
    if (GetState() == Active && GetCursorShape())
        if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
            frame->SetCursorShape(GetCursorShape());
    return {};
}

YUxTargetStatus ZOxDocEventTarget::OnGetStatusText(YUxEvent*)
{
    if (GetState() == Active && GetStatusText())
        if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
            frame->SetMessageText(JAxUtil::LoadJAxMessage(GetStatusText()));
    return {};
}

void ZOxDocEventTarget::SetCursorShape(UINT cursorId)
{
    // Stored even while the target isn't active, so that OnGetCursor can show it later.
    m_cursorShape = cursorId;
    if (ZOxMainFrame* frame = GetState() == Active ? ZOxUtil::GetMainFrameWindow() : nullptr)
        frame->SetCursorShape(cursorId);
}

void ZOxDocEventTarget::SetStatusText(UINT messageId)
{
    m_statusText = messageId;
    if (ZOxMainFrame* frame = GetState() == Active ? ZOxUtil::GetMainFrameWindow() : nullptr)
        frame->SetMessageText(JAxUtil::LoadJAxMessage(messageId));
}
