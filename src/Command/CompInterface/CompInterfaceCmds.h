// The commands that define a new interface of the edited component, and edit the selected one.
#pragma once

#include "Command/CompInterface/CompInterfaceDlgState.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"

class ZOxCtxMenuExtender;

// GetCompInterfaceDlgState is the one thing a derived command must supply here:
// GetGeomSelectionDlgState forwards to it, so code that knows only the base class gets the same
// object, or the same null.
class QVxCompInterfaceCmd : public QVxGeomSelectionCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCompInterfaceCmd(ZOxSceneDoc* document);

    virtual QVxCompInterfaceDlgState* GetCompInterfaceDlgState() const = 0; // null before there is a dialog
    QVxGeomSelectionDlgState* GetGeomSelectionDlgState() override { return GetCompInterfaceDlgState(); }

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    int OnSceneViewExtendContextMenu(ZOxCtxMenuExtender* extender);

protected:
    bool IsDocumentEdited() const;    // and not a component of it
    bool IsAppropiateContext() const; // nothing inside the document is edited
};

// --- A new one -------------------------------------------------------------------------------------------------------

class QVxAddCompInterfaceCmdState : public ZOxComplexState
{
public:
    explicit QVxAddCompInterfaceCmdState(QVxCompInterfaceCmd& command) : m_command(command) {}

    // A borrowed pointer: m_dlgState keeps ownership, and OnTerminate destroys the object, after
    // which this returns null again.
    QVxCompInterfaceDlgState* GetDlgState() const { return m_dlgState.get(); }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override { m_dlgState.reset(); }
    // With nothing finished yet the dialog state is the first child. Once a child has finished
    // there is no further step, so null is returned.
    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : m_dlgState.get(); }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    // The command holds this state as a member, so the reference stays valid for as long as the
    // state lives.
    QVxCompInterfaceCmd& m_command;
    std::unique_ptr<QVxCompInterfaceDlgState> m_dlgState;
};

class QVxAddCompInterfaceCmd : public QVxCompInterfaceCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxAddCompInterfaceCmd(ZOxSceneDoc* document);

    QVxCompInterfaceDlgState* GetCompInterfaceDlgState() const override { return m_rootState.GetDlgState(); }
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    // The command is still under construction here; that is enough, because the state's
    // constructor only stores the reference.
    QVxAddCompInterfaceCmdState m_rootState{*this};
};

// --- The selected one ------------------------------------------------------------------------------------------------

// Takes the interface that is selected.
class QVxEditCompInterfaceSelState : public QVxSelectorState
{
public:
    QVxEditCompInterfaceSelState();

    SmartPtr<QVxCompInterfaceSelection> GetPick() const;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;

private:
    ZOxSelectionFilter m_ownFilter;
};

// Has two children where the state for a new interface has one: m_pickState, a plain member that
// exists from the start, and the dialog state, which is null until it is made.
class QVxEditCompInterfaceCmdState : public ZOxComplexState
{
public:
    explicit QVxEditCompInterfaceCmdState(QVxCompInterfaceCmd& command) : m_command(command) {}

    QVxCompInterfaceDlgState* GetDlgState() const { return m_dlgState.get(); }
    // By reference, so that the command works with this very state and not with a copy.
    QVxEditCompInterfaceSelState& GetPickState() { return m_pickState; }

    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    QVxCompInterfaceCmd& m_command;
    QVxEditCompInterfaceSelState m_pickState;
    // Declared after m_pickState and therefore destroyed before it.
    std::unique_ptr<QVxCompInterfaceDlgState> m_dlgState;
};

class QVxEditCompInterfaceCmd : public QVxCompInterfaceCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditCompInterfaceCmd(ZOxSceneDoc* document);

    // Neither composites nor what a module keeps to itself.
    static bool CanEdit(const SmartPtr<ZOxSelection>& selection);

    QVxCompInterfaceDlgState* GetCompInterfaceDlgState() const override { return m_rootState.GetDlgState(); }
    // The base class has its own versions of this and of GetSelectionFilter; this command replaces
    // both, while the one for a new interface uses them as inherited.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    void OnUpdateCommand(CCmdUI* ui);
    void OnCommandFinishEdit();
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxEditCompInterfaceCmdState m_rootState{*this};
};
