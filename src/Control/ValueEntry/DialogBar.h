// A small bar that floats beside an entry of the model browser, with a value edit. Who derives from it gets the value
// when the user presses Enter.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "MFC/DialogBar.h"

#include <optional>

class JAxHierPath;
class QExAbsPath;
class QVxDialogBar;
class ZOxBrowserView;

class QVxDialogBarHandler
{
public:
    virtual ~QVxDialogBarHandler() = default;

    virtual void OnEnter(QVxDialogBar& bar, UINT control) = 0; // may delete the bar
    virtual void OnAfterEnter(QVxDialogBar& /*bar*/) {}
    virtual const JAxHierPath* GetActiveNodePath() const = 0; // beside which the bar stands; null: none
};

// Function keys do in it what they do in the view.
class QVxDialogBarRealEditCtrl : public QVxRealEditCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    enum : UINT
    {
        kEntered = 0x590, // to the parent, with the edit's id: Enter was let go
    };

    void OnSetFocus(CWnd* old);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnKeyUp(UINT key, UINT repeats, UINT flags);
};

class QVxDialogBar : public CDialogBar
{
    DECLARE_DYNAMIC(QVxDialogBar)
    DECLARE_MESSAGE_MAP()

public:
    ~QVxDialogBar() override;

    void SetHandler(std::unique_ptr<QVxDialogBarHandler> handler) { m_handler = std::move(handler); }
    // Hidden. Without a browser it stays where it is put.
    bool Create(CFrameWnd* frame, ZOxBrowserView* browser);
    void SetVisible(bool visible);
    void ClearBrowserView();
    void MoveToBrowserNode();                     // hides the bar while the entry can't be seen
    QVxRealEditCtrl* GetRealEditControl(UINT id); // null: it has no such edit

    BOOL PreTranslateMessage(MSG* message) override;
    void OnUpdateCmdUI(CFrameWnd* frame, BOOL disableIfNoHandler) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    // Under which names the recent values are kept.
    virtual void GetMRUNames(UINT /*control*/, CString& /*key*/, CString& /*value*/) {}

    // --- For other modules
    bool IsInEnter() const { return m_isInEnter; }             // the handler is being told
    void SetFocusLater() { m_isFocusPending = true; }          // when the application has nothing else to do
    void ShowWithFocus(bool show) { m_showsWithFocus = show; } // the bar comes and goes with the edit's focus

private:
    LRESULT OnEnter(WPARAM control, LPARAM);
    void OnEnSetFocusRvec();
    void OnEnKillFocusRvec();
    ZOxBrowserView* GetBrowserView() const;
    const QExAbsPath* GetActiveBrowserNodePath() const; // null: there is none
    CMiniFrameWnd* GetMiniFrameWnd() const;

    std::unique_ptr<QVxDialogBarHandler> m_handler;
    QVxDialogBarRealEditCtrl m_edit;
    CFrameWnd* m_frame = nullptr;
    ZOxBrowserView* m_browser = nullptr;
    uint64_t m_browserSerial = 0; // tells whether it is still there
    bool m_isFocusPending = false;
    bool m_isInEnter = false;
    bool m_showsWithFocus = true;
};
