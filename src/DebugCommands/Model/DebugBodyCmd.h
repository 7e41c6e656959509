// Lets developers pick faces, edges and vertices, and does with them, or with their bodies, what they choose in a
// dialog.
//
// What can be picked depends on the operation. Picks that it doesn't want come back when another one does.
#pragma once

#include "Control/Common/DialogState.h"
#include "DebugCommands/Model/DebugBodyDisplay.h"
#include "DebugCommands/Model/DebugReportDlg.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxDebugBodyCmd;
class QVxDebugBodyState;

class QVxDebugBodySelState : public QVxSelectorState
{
public:
    explicit QVxDebugBodySelState(QVxDebugBodyState& owner);

    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    bool IsFinished() const override { return false; } // the dialog ends it

private:
    QVxDebugBodyState& m_owner;
};

class QVxDebugBodyState : public QVxDialogState
{
public:
    QVxDebugBodyState(QVxDebugReportDlg& report, QVxDebugBodyDisplay& display) : m_report(report), m_display(display) {}

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_picks; } // null while it doesn't run
    ZOxSelectionFilter* GetSelectionFilter() { return &m_filter; }

    void OnOperationChanged(const std::wstring& operation);
    using QVxDialogState::OnKeyInView;

    void OnTerminate(int64_t reason) override;

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    ZOxState* GetStepInView(ZOxState*) override { return &m_selector; }

private:
    void Admit(const std::wstring& operation); // what can be picked for it

    QVxDebugReportDlg& m_report;
    QVxDebugBodyDisplay& m_display;
    ZOxSelectionFilter m_filter;
    QVxDebugBodySelState m_selector{*this};
    SmartPtr<ZOxSelectionSet> m_picks;
    SmartPtr<ZOxSelectionSet> m_otherPicks; // those that the present operation doesn't want
};

class QVxDebugBodyCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugBodyCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }

private:
    void ClearTempDisplayLists();

    // Both stay when the command has ended.
    QVxDebugBodyDisplay m_display;
    QVxDebugReportDlg m_report{[this] { ClearTempDisplayLists(); }};
    QVxDebugBodyState m_state{m_report, m_display};
    ZOxTargetStateResolver m_resolver{&m_state};
};
