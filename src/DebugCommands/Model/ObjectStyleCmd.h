// Shows the layer and the style of what is selected, and then of each object that is picked.
#pragma once

#include "Control/Common/DialogState.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxDebugObjectStylesDlg : public QVxDialog
{
public:
    QVxDebugObjectStylesDlg(CCmdTarget* owner, const std::wstring& text); // without a text it asks for a pick

    void SetReportText(const std::wstring& text);

    BOOL OnInitDialog() override;

private:
    std::wstring m_text;
};

class QVxDebugObjectStyleState : public QVxDialogState
{
public:
    QVxDebugObjectStyleState() { m_selector.SetFlag(QVxSelectorState::SelectOne); }

    static std::wstring BuildReport(const ZOxSelectionSet& selections);

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_picks; } // null while it doesn't run
    ZOxSelectionFilter* GetSelectionFilter() { return &m_filter; }

    void OnTerminate(int64_t reason) override;

protected:
    bool OnOpen() override;
    ZOxState* GetStepInView(ZOxState* finished) override;

private:
    ZOxSelectionFilter m_filter; // admits everything
    SmartPtr<ZOxSelectionSet> m_picks;
    QVxSelectorState m_selector;
};

class QVxDebugObjectStyleCommand : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugObjectStyleCommand(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }

private:
    QVxDebugObjectStyleState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
