// A document's user interface: its commands, those that run, the listeners of all its views, and how commands find
// their handler.
#pragma once

#include "ZOUI/Command/Command.h"

#include <set>
#include <vector>

class QVxTreatmentHandbook;
class ZOxCommandGroup;
class ZOxSceneDoc;
class ZOxView;

// How a command starts: what becomes of the others.
enum class YUxContextState
{
    Static,    // the document's default command, which comes back when the others have ended
    Interrupt, // suspends the one that runs
    Dynamic    // ends all others
};

class ZOxSceneDocUI : public CCmdTarget
{
    DECLARE_DYNAMIC(ZOxSceneDocUI)
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxSceneDocUI(ZOxSceneDoc* document);
    ZOxSceneDocUI(const ZOxSceneDocUI&) = delete;
    ZOxSceneDocUI& operator=(const ZOxSceneDocUI&) = delete;
    ~ZOxSceneDocUI() override;

    ZOxSceneDoc* GetDocument() const { return m_document; }

    // --- The commands that the document has
    void AddCommandGroup(std::unique_ptr<ZOxCommandGroup> group);
    void AddCommand(std::unique_ptr<ZOxCommand> command);
    void SetStaticCommand(std::unique_ptr<ZOxCommand> command); // the default command, which starts at once
    ZOxCommand* FindCommand(UINT id) const;
    bool ContainsCommand(UINT id) const { return FindCommand(id) != nullptr; }

    // What can be done about sick objects; null when nobody has said anything.
    QVxTreatmentHandbook* GetTreatmentHandbook() const { return m_treatmentHandbook.get(); }
    void SetTreatmentHandbook(std::shared_ptr<QVxTreatmentHandbook> handbook)
    {
        m_treatmentHandbook = std::move(handbook);
    }

    // --- The commands that run
    ZOxCommand* GetStaticCommand() const { return m_staticCommand.get(); }
    ZOxCommand* GetActiveCommand() const; // the default command when no other runs; null without one
    const std::vector<ZOxCommand*>& GetStackedCommands() const { return m_stack; } // without the default command
    size_t NumStackedCommands() const { return m_stack.size(); }
    bool IsCommandContext() const { return !m_stack.empty(); } // a command other than the default one runs
    bool IsWorkingOnViews() const;                             // and the newest one turns nothing but the camera

    virtual int Activate(ZOxCommandEventContext* context, YUxContextState state, ZOxCommand* command);
    virtual int Terminate(ZOxCommandEventContext* context, int64_t reason = yux::kCancel);
    void TerminateActiveContext(int64_t reason); // of the newest command; the default command goes on
    void TerminateInterruptContexts();           // what runs above the oldest command
    void TerminateDynamicContexts();             // all but the default command
    void ActivateStaticCommand() { TerminateDynamicContexts(); }

    // While a command keeps the document for itself, others that would end it can't start.
    void LockDown(bool locked) { m_isLockedDown = locked; }
    bool IsLockedDown() const { return m_isLockedDown; }
    bool PermittedCommand(uint32_t classification) const;         // of the kind of change that the command would make
    void AddPermittedCommand(UINT id) { m_permitted.insert(id); } // although the document's commands are locked

    // --- Events
    // For every command that starts from now on. The first ones are asked before the command's own listeners.
    void AddCommonListener(std::unique_ptr<YUxEventTarget> listener, bool first = false);
    void AddCommonListenersTo(ZOxCommand& command) const;
    std::vector<YUxEventTarget*> GetCommonListeners() const; // in which they are asked
    void ProcessEvent(YUxEvent& event);

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

    bool CloseFile(); // as the user does it: he may be asked, and refuse

    // --- Views
    virtual void OnNewView(ZOxView*) {}
    virtual void OnRemoveView(ZOxView*) {}
    void UpdateViews(int updateState, ZOxView* except = nullptr, LPARAM hint = 0, CObject* hintObject = nullptr);

private:
    friend class ZOxCommand;
    friend class ZOxCommandEventContext;

    void Start(ZOxCommand* command);
    void End(ZOxCommand* command, int64_t reason);
    void EndFrom(std::vector<ZOxCommand*>::const_iterator first);
    void Suspend(ZOxCommand* command);
    void Forget(ZOxCommand* command); // it is being destroyed
    void ResumeNewest();
    bool IsLocked(UINT id, int code, const ZOxCommandGroup& group) const;
    static void RestorePrompt(); // that of the running step, with its cursor
    static bool IsTypingInView();

    ZOxSceneDoc* m_document;
    std::vector<std::unique_ptr<YUxEventTarget>> m_firstListeners, m_commonListeners;
    std::vector<std::unique_ptr<ZOxCommandGroup>> m_groups; // the first holds the single commands
    std::unique_ptr<ZOxCommand> m_staticCommand;
    std::vector<ZOxCommand*> m_stack; // those that run or are suspended, the newest last
    int m_holdsResuming = 0;          // several commands end, or the default command is just starting
    bool m_isLockedDown = false;
    std::set<UINT> m_permitted;
    std::shared_ptr<QVxTreatmentHandbook> m_treatmentHandbook;
};
