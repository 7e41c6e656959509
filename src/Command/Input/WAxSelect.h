// The input that lets the user pick objects, with the step in which that happens. Its factory name decides which kind
// of step it is.
#pragma once

#include "Command/Input/SelectObserver.h"
#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "ZOUI/Interaction/Select.h"

class WAxSelectorState;

class QVxWAxSelect : public WAxSelect
{
public:
    QVxWAxSelect(WAxInteractor* interactor, std::wstring name, std::wstring prompt, WAxToken token,
                 std::wstring factory, std::wstring description);
    ~QVxWAxSelect() override;

    bool IsSelectOneBrowserFixOn() const { return m_takesBrowserSelections; }

    // The options are QVxSelectorState's flags. All of them have to be on for a yes, or, once the step exists, one.
    bool TestOption(uint32_t options) const override;
    void SetOption(uint32_t options) override;
    void ClearOption(uint32_t options) override;
    void AllowMultiple(bool allow) override;
    bool AllowMultiple() const override;
    void Prompt(const std::wstring& text) override;
    using WAxSelect::Prompt;

    ZOxState* GetZedadaroState() override;                                  // made on first use
    void SelectorState(ZOxSelectorState* state, bool handOverSet) override; // owned from now on
    ZOxSelectorState* SelectorState() const override;
    void ApplyBrowserSelectionFixes() override;
    bool TakesBrowserSelections() const override { return m_takesBrowserSelections || AllowMultiple(); }
    bool IsDoingSelect() const override;
    // What is selected stays so until the user picks something else: it was selected before the command, or has got
    // what he wanted for it.
    void BeginAnewWithNextPick() { m_beginsAnew = true; }

    bool UpdateFromXml(const KUxXmlElement& element, std::wstring* error) override;
    void DescribeUsingXml(KUxXmlElement& element) const override;

private:
    friend class WAxSelectorState;

    std::unique_ptr<QVxSelectorState> MakeZedadaroState();
    void OnPicked(const SmartPtr<ZOxSelectionSet>& pick);

    WAxSelectObserver m_observer;
    std::unique_ptr<QVxSelectorState> m_state;
    bool m_takesBrowserSelections = false;
    bool m_beginsAnew = false;
};

// --- Its steps -------------------------------------------------------------------------------------------------------

// Passes everything that the user does to the select.
class WAxSelectorState : public QVxSelectorState
{
public:
    WAxSelectorState(QVxWAxSelect& select, uint32_t flags);

    QVxWAxSelect& Select() const { return m_select; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool DoAreaSelect() override;
    void AddAreaSelectFilters(ZOxSelectionFilter& filter) override;
    bool IsFinished() const override;
    bool OnNoSelect(YUxEvent* event) override;
    bool IsDoubleClickable(const SmartPtr<ZOxSelectionSet>& pick) const override;
    YUxTargetStatus OnDoubleClick(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnClickNowhere(YUxEvent* event) override;
    void OnFocusChange(VOxSceneView* previous, VOxSceneView* next) override;

protected:
    bool m_hasEntityFilters = true;

private:
    QVxWAxSelect& m_select;
    bool m_canFinish;
    bool m_isFilterHandedOver = false;
};

// Of several points at one place, a rectangle takes one: the centre point, if there is one.
class WAxHoleCenterPointsSelectorState : public WAxSelectorState
{
public:
    using WAxSelectorState::WAxSelectorState;

    ZOxState* OnPreviousState(ZOxState* finished) override;
    void FilterAreaSelection(const SmartPtr<ZOxSelectionSet>& selections) override;
    void FilterModifierSelections(const SmartPtr<ZOxSelectionSet>& candidates,
                                  SmartPtr<ZOxSelection>& modifier) override;
};

// Keeps a single object, the last that was picked.
class WAxExtentsSelectState : public WAxSelectorState
{
public:
    using WAxSelectorState::WAxSelectorState;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
};

class WAxSelectorTarget : public QVxSelectorTarget
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxSelectorTarget::QVxSelectorTarget;

    YUxTargetStatus OnExtendContextMenu(YUxEvent* event) override;
    YUxTargetStatus OnBrowserSelection(YUxEvent* event);
};
