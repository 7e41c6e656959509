// Shows what the modeler knows of faces, edges and vertices: each pick in the view adds one to the report.
#pragma once

#include "Control/Common/DialogState.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

// Reads the picks but never changes them. RefreshReport is public because the state and its
// selector call it when the picks or the model change.
class QVxDebugEntityTagsDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugEntityTagsDlg(CCmdTarget* owner, SmartPtr<ZOxSelectionSet> picks);

    void RefreshReport();

    BOOL OnInitDialog() override;
    void OnCancel() override; // only hides it: the next pick shows it again

private:
    void OnShowPersistentIDs();

    // The same set as in the state, not a copy, so new picks are seen without being handed over.
    SmartPtr<ZOxSelectionSet> m_picks;
};

class QVxDebugEntityTagsState : public QVxDialogState
{
public:
    QVxDebugEntityTagsState();

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_picks; }
    ZOxSelectionFilter* GetSelectionFilter() { return &m_filter; }

    void OnTerminate(int64_t reason) override;

protected:
    bool OnOpen() override;
    // The picks stay, but what the modeler tells of them may differ after a change, so they are
    // dumped again.
    void OnModelChanged() override { GetTagsDialog().RefreshReport(); }
    // There is a single step, a member that lives as long as the state; the argument is ignored.
    ZOxState* GetStepInView(ZOxState*) override { return &m_selector; }

private:
    class Selector : public QVxSelectorState
    {
    public:
        explicit Selector(QVxDebugEntityTagsState& owner);

        YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
        YUxTargetStatus OnKeyDown(YUxEvent* event) override;
        bool IsFinished() const override { return false; } // the dialog ends it

    private:
        QVxDebugEntityTagsState& m_owner;
    };

    // Valid only once OnOpen has set the dialog. The cast is unchecked and relies on OnOpen
    // setting no other type.
    QVxDebugEntityTagsDlg& GetTagsDialog() const { return static_cast<QVxDebugEntityTagsDlg&>(*GetDialog()); }

    ZOxSelectionFilter m_filter;
    SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    // Must stay below the filter and the set: its constructor takes both from the state, and
    // members are built in the order of their declaration.
    Selector m_selector{*this};
};

class QVxDebugEntityTagsCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugEntityTagsCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }

private:
    QVxDebugEntityTagsState m_state;
    // Points into the state above, which therefore has to live as long as the resolver does.
    ZOxTargetStateResolver m_resolver{&m_state};
};
