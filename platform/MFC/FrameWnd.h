// Frame windows and views: the frame routes commands to its active view, itself and the application.
#pragma once

#include "MFC/Wnd.h"

// A window in a frame that shows a document.
class CView : public CWnd
{
    DECLARE_DYNAMIC(CView)

public:
    virtual void OnActivateView(BOOL activate, CView* activated, CView* deactivated) {}
    virtual void OnDraw(CDC* dc) {}

    void OnDestroy();
    void OnPaint();
    int OnMouseActivate(CWnd* desktop, UINT hitTest, UINT message); // makes it the frame's active view, with the focus

    DECLARE_MESSAGE_MAP()

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PostNcDestroy() override { delete this; }
};

class CFrameWnd : public CWnd
{
    DECLARE_DYNCREATE(CFrameWnd)

public:
    BOOL CreateFrame(std::wstring_view title, const RECT& rect, DWORD style = WS_OVERLAPPEDWINDOW,
                     CWnd* parent = nullptr);

    CView* GetActiveView() const { return m_activeView; }
    void SetActiveView(CView* view, BOOL notify = TRUE);

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    void ShowControlBar(CWnd* bar, BOOL show, BOOL delay);
    virtual void RecalcLayout(BOOL notify = TRUE) {}

    // The prompt in the status bar; an id of 0 or an empty text shows nothing. Each move of the mouse asks for it anew:
    // what a command has to tell in the end is a ZOxStatusBar::ShowNotice.
    virtual void SetMessageText(std::wstring_view text) { m_messageText = text; }
    void SetMessageText(UINT id);
    const CString& GetMessageText() const { return m_messageText; }

    void OnSetFocus(CWnd* old); // passes it on to the active view
    void OnSize(UINT type, int width, int height);
    void OnInitMenuPopup(CMenu* menu, UINT index, BOOL isSystemMenu);

    DECLARE_MESSAGE_MAP()

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PostNcDestroy() override { delete this; }

private:
    CView* m_activeView = nullptr;
    CString m_messageText;
};
