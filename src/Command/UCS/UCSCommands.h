// The commands for coordinate systems: one makes them, the other defines the selected one anew.
#pragma once

#include "Command/UCS/UCSState.h"
#include "KU/SelectionSet.h"
#include "Util/PartBefore.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxUCSSelection;
class ZOxCtxMenuExtender;

// The base.
class QVxCGUCSStateCmd : public ZOxDocStateCmd
{
public:
    // The resolver keeps the address of the state. The state is declared before it, and is
    // therefore built earlier and destroyed later.
    explicit QVxCGUCSStateCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true), m_resolver(&m_state) {}

    // Selection and filter are passed on from the state, so they follow the step that is current
    // there.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    YUxExecutionContext* GetExecutionContext() override;

protected:
    QVxCGUCSState m_state;

private:
    ZOxTargetStateResolver m_resolver;
};

// Adds only the rule for when it is enabled; the steps and the context come from the base.
class QVxCGUCSCommand : public QVxCGUCSStateCmd
{
    DECLARE_DYNAMIC(QVxCGUCSCommand)
    DECLARE_MESSAGE_MAP()

public:
    using QVxCGUCSStateCmd::QVxCGUCSStateCmd;

    void OnUpdateCommand(CCmdUI* ui);
};

class QVxCGUCSEditCommand : public QVxCGUCSStateCmd
{
    DECLARE_DYNAMIC(QVxCGUCSEditCommand)
    DECLARE_MESSAGE_MAP()

public:
    using QVxCGUCSStateCmd::QVxCGUCSStateCmd;

    // Fills m_partBefore when a system is selected, and OnTerminate empties it again.
    void OnActivate() override;
    void OnTerminate(int64_t reason) override;

    // This and the next are reached through the message map, not as overrides.
    void OnUpdateCommand(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    SmartPtr<QVxUCSSelection> FindSystem(const SmartPtr<ZOxSelectionSet>& selections) const; // null: none, or several

    // Stays empty if the command was started without a usable selection.
    std::optional<QVxPartBefore> m_partBefore; // while it runs
};
