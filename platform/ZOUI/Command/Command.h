// Commands: what a button, a menu entry or a gesture starts. While one runs, the view's events go through its context.
#pragma once

#include "MFC/CmdTarget.h"
#include "Windows/SmartPtr.h"
#include "ZrkYU/EventContext.h"
#include "ZrkYU/ExecutionContext.h"

#include <memory>

class CCmdUI;
class ZOxCommand;
class ZOxSceneDocUI;
class ZOxSelectAdjustor;
class ZOxSelection;
class ZOxSelectionFilter;
class ZOxSelectionSet;
class ZOxState;

class ZOxCommandEventContext : public YUxEventContext
{
public:
    explicit ZOxCommandEventContext(ZOxCommand* command) : m_command(command) {}

    ZOxCommand* GetCommand() const { return m_command; }
    void Finish(int64_t reason) override;

protected:
    void OnListenerEnded() override;

private:
    friend class ZOxSceneDocUI;

    ZOxCommand* m_command;
};

class ZOxCommand : public CCmdTarget
{
    DECLARE_DYNAMIC(ZOxCommand)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxCommand(bool endsOthers = true) : m_endsOthers(endsOthers) {} // otherwise it suspends them
    ZOxCommand(const ZOxCommand&) = delete;
    ZOxCommand& operator=(const ZOxCommand&) = delete;
    ~ZOxCommand() override;

    // What the command's id in the message map leads to. A command that runs already starts again.
    void OnCommand() { Execute(); }
    void OnUpdateCommand(CCmdUI* ui); // enables it, unless another command keeps the document for itself
    int Execute();                    // 0 when the command refused to start

    std::vector<ZOxState*> GetRunningStates(); // from the innermost to the root
    virtual SmartPtr<ZOxSelectionSet> GetSelectionSet();
    virtual ZOxSelectionFilter* GetSelectionFilter() { return nullptr; }
    // For modules that pick with its filter: the steps here have their own.
    virtual ZOxSelectAdjustor* GetSelectionAdjustor() { return nullptr; }
    virtual void OnRefused(const SmartPtr<ZOxSelection>& /*clicked*/) {} // in the browser, by its filter

    void AddListener(YUxEventTarget* listener, bool first = false) { m_eventContext.AddListener(listener, first); }
    void RemoveListener(YUxEventTarget* listener) { m_eventContext.RemoveListener(listener); }
    void TerminateListener(int64_t reason) { m_eventContext.TerminateListener(reason); }
    bool IsListenerActive() const { return m_eventContext.GetActiveListener() != nullptr; }
    ZOxCommandEventContext* GetEventContext() { return &m_eventContext; }

    bool IsActive() const { return m_isRunning; } // also while it is suspended
    bool IsSuspended() const { return m_isSuspended; }
    virtual bool IsExternal() const { return false; } // it belongs to an add-in

    // The steps of a run. A command whose resolver has nothing to run does all its work in OnActivate and ends then.
    virtual int OnInitialize() { return 1; }
    virtual int OnExecute();
    virtual void OnActivate() {}
    virtual void OnTerminate(int64_t /*reason: 0 when done, otherwise why not*/) {}
    virtual void OnSuspend() {}
    virtual void OnResume() {}
    virtual void OnAddCommonListeners(); // those of the document, after the command's own

    virtual YUxTargetResolver* GetResolver() { return nullptr; }
    virtual YUxExecutionContext* GetExecutionContext() { return m_executionContext.get(); }
    virtual ZOxState* GetCurrentCommandState();
    virtual ZOxSceneDocUI* GetDocUI() const; // in whose views the command runs; null: in none
    virtual bool OnContextualCmd(UINT id);
    virtual bool OnUpdateContextualCmd(UINT id, CCmdUI* ui);

    // While the command runs, the steps inside it come first.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

protected:
    ZOxSceneDocUI* GetRunningUI() const { return m_ui; } // null while it doesn't run

    std::unique_ptr<YUxExecutionContext> m_executionContext; // lasts one run

private:
    friend class ZOxCommandEventContext;
    friend class ZOxSceneDocUI;

    bool CanStart() const;

    ZOxCommandEventContext m_eventContext{this};
    bool m_endsOthers;
    bool m_isRunning = false;
    bool m_isSuspended = false;
    HWND m_focusBefore = nullptr;  // where the user typed when it was suspended
    unsigned m_run = 0;            // tells one run from the next
    ZOxSceneDocUI* m_ui = nullptr; // in which it runs
};
