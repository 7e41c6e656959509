// A view of a document: its input becomes events for the commands, and what changed is painted once.
#pragma once

#include "MFC/FrameWnd.h"

class YUxEventTarget;
class ZOxCommand;
class ZOxSceneDoc;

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
    explicit ZOxView(ZOxSceneDoc* document) : m_document(document) {}
    ~ZOxView() override;

    ZOxSceneDoc* GetDocument() const { return m_document; } // null for a view that shows none
    ZOxCommand* GetActiveCommand() const;

    // The view is painted after the current message, however often this is called.
    virtual void InvalidateView(int updateState, bool erase);
    virtual void OnUpdate(int updateState, LPARAM hint, CObject* hintObject) { InvalidateView(updateState, false); }

    // Hovering: the view's targets hear WM_MOUSEHOVER once the mouse has rested that long. Moving it starts the time
    // again. One target at a time; ending somebody else's tracking does nothing.
    void StartMouseTracking(YUxEventTarget* target, UINT milliseconds);
    void EndMouseTracking(YUxEventTarget* target);
    void ResetMouseTracking();

    void SetupStatusBarMessage(); // asks the running command for its prompt

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    void OnSetFocus(CWnd* old);
    BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    void OnContextMenu(CWnd* window, CPoint screen);

protected:
    int TakeUpdateState(); // what changed since the last painting

private:
    short UpdateDragging(UINT message, WPARAM wParam, CPoint point);

    ZOxSceneDoc* m_document;
    int m_updateState = 0;
    CPoint m_pressPoint;
    bool m_isDragging = false;
    uint64_t m_hoverTarget = 0; // serial number of who tracks the mouse; 0: nobody
    UINT m_hoverTime = 0;
};
