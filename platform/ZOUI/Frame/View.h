// A view of a document: its input becomes events for the commands, and what changed is painted once.
#pragma once

#include "MFC/FrameWnd.h"

#include <memory>

class YUxEventTarget;
class ZOxCommand;
class ZOxCommandGroup;
class ZOxMenuContext;
class ZOxSceneDoc;
class JOxWorldCamera;

// How much of a view a change affects.
enum ZOxUpdateState : int
{
    ZOX_UPDATE_TRANSIENTS = 1, // only what observers draw over the scene
    ZOX_UPDATE_SELECTION = 2,  // highlighted objects too
    ZOX_UPDATE_SCENE = 4,
    ZOX_UPDATE_DISPLAY = 16, // how objects are shown: colours, styles, visibility by preference
};

class ZOxView : public CView
{
    DECLARE_DYNAMIC(ZOxView)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxView(ZOxSceneDoc* document);
    ~ZOxView() override;

    ZOxSceneDoc* GetDocument() const { return m_document; } // null for a view that shows none

    virtual JOxWorldCamera* GetCamera() { return nullptr; } // with which it shows a scene; null: it shows none

    // What works on this view alone. It is asked before the document's commands.
    void AddCommand(std::unique_ptr<ZOxCommand> command);
    void AddCommandTarget(std::unique_ptr<CCmdTarget> target);
    ZOxCommand* GetActiveCommand() const;

    // The view is painted after the current message, however often this is called.
    virtual void InvalidateView(int updateState, bool erase);
    virtual void OnUpdate(int updateState, LPARAM /*hint*/, CObject* /*hintObject*/)
    {
        InvalidateView(updateState, false);
    }

    // Hovering: the view's targets hear WM_MOUSEHOVER once, when the mouse has rested that long. One target at a time
    // asks for it; ending somebody else's tracking does nothing.
    void StartMouseTracking(YUxEventTarget* target, UINT milliseconds);
    void EndMouseTracking(YUxEventTarget* target);
    void ResetMouseTracking(); // the time begins again

    // Whether the context menu also has commands for what is selected while that is nothing.
    virtual bool HasMenuWithoutSelection() const { return false; }
    // While it is put together and open, the context menu may belong to something in the view alone, which says so with
    // an id: no command adds to it.
    void SetContextMenuOwner(UINT id) { m_contextMenuOwner = id; }
    UINT GetContextMenuOwner() const { return m_contextMenuOwner; }

    void SetupStatusBarMessage(); // asks the running command for its prompt
    void ShowWhatRuns();          // also for its cursor, as if the mouse had moved

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    BOOL PreTranslateMessage(MSG* message) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnActivateView(BOOL activate, CView* activated, CView* deactivated) override;

    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    int OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message);
    BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    void OnContextMenu(CWnd* window, CPoint screen);

protected:
    int TakeUpdateState(); // what changed since the last painting

private:
    void ProcessEvent(UINT message, WPARAM wParam, LPARAM lParam);
    void ReturnFocus(UINT message);
    short UpdateDragging(UINT message, WPARAM wParam, CPoint point);
    void TrackMouse(DWORD flags, UINT hoverTime = 0);
    void ExtendMenuByCommands(ZOxMenuContext& menuContext);

    ZOxSceneDoc* m_document;
    std::unique_ptr<ZOxCommandGroup> m_commands;
    std::vector<std::unique_ptr<CCmdTarget>> m_commandTargets;
    int m_updateState = 0;
    HWND m_focusBefore = nullptr; // from which a press has taken the focus
    bool m_returnsFocus = false;  // once the view is at rest
    CPoint m_pressPoint;
    bool m_isDragging = false;
    UINT m_contextMenuOwner = 0;
    bool m_tracksLeaving = false;
    const YUxEventTarget* m_hoverTarget = nullptr; // only compared
    UINT m_hoverTime = 0;
};
