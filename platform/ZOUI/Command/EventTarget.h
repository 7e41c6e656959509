// Event targets of views and of a document's commands, with the cursor and the prompt that they show while active.
#pragma once

#include "ZrkYU/EventTarget.h"

class ZOxCommand;
class ZOxSceneDoc;
class ZOxView;

class ZOxEventTarget : public YUxEventTarget
{
    DECLARE_DYNAMIC(ZOxEventTarget)
    DECLARE_MESSAGE_MAP()

public:
    static ZOxView* GetView(const YUxEvent* event); // null when it came from no view
    ZOxCommand* GetCommand() const;                 // the command that it serves or listens to
};

class ZOxDocEventTarget : public ZOxEventTarget
{
    DECLARE_DYNAMIC(ZOxDocEventTarget)
    DECLARE_MESSAGE_MAP()

public:
    ZOxSceneDoc* GetDocument() const;       // the command's
    ZOxSceneDoc* GetActiveDocument() const; // the one in whose views the user works

    virtual YUxTargetStatus OnExtendContextMenu(YUxEvent*) { return {}; }
    virtual YUxTargetStatus OnGetCursor(YUxEvent* event);
    virtual YUxTargetStatus OnGetStatusText(YUxEvent* event);

    // Shown at once while the target is active, and whenever the view asks. 0 shows nothing of its own.
    virtual void SetCursorShape(UINT cursorId);
    virtual void SetStatusText(UINT messageId);
    virtual void SetContextMenu(int menuId) { m_contextMenu = menuId; } // negative: no menu at all
    virtual UINT GetCursorShape() const { return m_cursorShape; }
    virtual UINT GetStatusText() const { return m_statusText; }
    virtual int GetContextMenu() const { return m_contextMenu; }

private:
    UINT m_cursorShape = 0;
    UINT m_statusText = 0;
    int m_contextMenu = 0;
};
