// Lets developers try out a mini-toolbar with values, a slider and a picking step. A distance that got a tolerance
// becomes a parameter.
#pragma once

#include "DebugCommands/DebugDistanceReq.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxNonWAxMiniToolbar;

class QVxDebugNonWAxMTBState : public ZOxComplexState
{
public:
    QVxDebugNonWAxMTBState();
    ~QVxDebugNonWAxMTBState() override;

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_picks; } // null while it doesn't run
    ZOxSelectionFilter* GetSelectionFilter() { return &m_filter; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return m_child = m_nextChild; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

    // From the toolbar.
    void OnClicked(const std::wstring& item);
    void OnValueChanged(const std::wstring& item);
    void RunChild(ZOxState* state); // unless it runs already

private:
    void BuildMiniToolbar();
    void UpdateOkButton();
    void End(bool isConfirmed);
    void ApplyDistance();

    ZOxSceneDoc* m_document = nullptr; // in which the user works, maybe a part in its assembly
    ZOxState* m_nextChild = nullptr;
    ZOxState* m_child = nullptr;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_toolbar;
    SmartPtr<QVxDebugDistanceReq> m_request;
    ZOxSelectionFilter m_filter;
    QVxSelectorState m_faceSelector;
    SmartPtr<ZOxSelectionSet> m_picks;
};

class QVxDebugNonWAxMTBCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugNonWAxMTBCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override { return m_state.GetSelectionFilter(); }

private:
    QVxDebugNonWAxMTBState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
