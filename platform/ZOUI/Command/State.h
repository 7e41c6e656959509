// The steps of a running command. A complex state chooses and runs others; a target state lets an event target work.
#pragma once

#include "JAx/Async.h"
#include "MFC/CmdTarget.h"
#include "Windows/SmartPtr.h"
#include "ZrkYU/TargetStatus.h"

class YUxEventTarget;
class YUxExecutionContext;
class ZOxCommand;
class ZOxEditContext;
class ZOxMenuContext;
class ZOxSceneDoc;
class ZOxSelectionSet;
class ZOxSelectionSetMgr;
class ZOxTargetStateResolver;
class ZOxView;
class CCmdUI;
class CWnd;

class ZOxState : public CCmdTarget, public JAxQOxAsyncSupport
{
    DECLARE_DYNAMIC(ZOxState)
    DECLARE_MESSAGE_MAP()

public:
    ZOxState() = default;
    ZOxState(const ZOxState&) = delete;
    ZOxState& operator=(const ZOxState&) = delete;
    ~ZOxState() override;

    virtual void OnExtendContextMenu(ZOxMenuContext*) {}
    virtual void SetCursorShape(UINT cursorId);
    virtual void SetStatusText(UINT messageId);
    virtual void SetContextMenu(int menuId) { m_contextMenu = menuId; }
    virtual UINT GetCursorShape() const { return m_cursorShape; }
    virtual UINT GetStatusText() const { return m_statusText; }
    virtual int GetContextMenu() const { return m_contextMenu; }
    virtual SmartPtr<ZOxSelectionSet> GetPreSelectionSet() const;

    // Beside the view, in which the step asks for values: what the user types in the view goes there.
    virtual CWnd* GetDialogBesideView() const { return nullptr; }

    // Commands of the marking menu and of the keys that stand for them; true when the state handles the command.
    virtual bool OnContextualCmd(UINT /*id*/) { return false; }
    virtual bool OnUpdateContextualCmd(UINT /*id*/, CCmdUI*) { return false; }

    virtual YUxEventTarget* OnActivate() = 0; // null for states that only run others
    virtual void OnTerminate(int64_t /*reason*/) {}

    // Another command runs until OnResume.
    virtual void OnSuspend() {}
    virtual void OnResume() {}

    // The event target of a target state has ended with kDone, kCancel, kBack or kNext.
    virtual void OnDone() {}
    virtual void OnCancel() {}
    virtual void OnBackup() {}
    virtual void OnNext() {}

    // Which state to run, first, after and before a child; null ends this state.
    virtual ZOxState* OnNextState(ZOxState* finished) = 0;
    virtual ZOxState* OnPreviousState(ZOxState* finished) = 0;
    virtual void OnChildFinished(ZOxState* /*child*/, int64_t /*reason*/) {}

    bool IsActive() const { return m_isActive; }

    // Of the command that runs, or last ran, this state; null before.
    ZOxTargetStateResolver* GetResolver() const { return m_resolver; }
    ZOxCommand* GetCommand() const;
    YUxExecutionContext* GetExecutionContext() const;
    ZOxEditContext* GetEditContext() const;
    ZOxSceneDoc* GetDocument() const;
    ZOxSceneDoc* GetActiveDocument() const;
    ZOxSelectionSetMgr* GetSelectionSetMgr() const;
    SmartPtr<ZOxSelectionSet> GetPreviewSelectionSet() const;

    void UpdateViews(int updateState, ZOxView* except = nullptr, LPARAM hint = 0, CObject* hintObject = nullptr) const;
    void UpdateRefingDocViews() const; // of the documents that show this one

private:
    friend class ZOxTargetStateResolver;

    ZOxTargetStateResolver* m_resolver = nullptr;
    bool m_isActive = false;
    UINT m_cursorShape = 0;
    UINT m_statusText = 0;
    int m_contextMenu = 0;
};

class ZOxComplexState : public ZOxState
{
    DECLARE_DYNAMIC(ZOxComplexState)
    DECLARE_MESSAGE_MAP()

public:
    YUxEventTarget* OnActivate() override { return nullptr; }
};

class ZOxTargetState : public ZOxState
{
    DECLARE_DYNAMIC(ZOxTargetState)
    DECLARE_MESSAGE_MAP()

public:
    ZOxState* OnNextState(ZOxState*) override { return nullptr; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
};

// The base of the states that let the user pick objects.
class ZOxSelectorState : public ZOxComplexState
{
    DECLARE_DYNAMIC(ZOxSelectorState)
    DECLARE_MESSAGE_MAP()
};
