// What the user picks for a weld, while its dialog stays open: each button of the dialog has a set of its own.
#pragma once

#include "Control/Common/SelectButtonSyncronizer.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"

#include <functional>

class WeldPicking : public QVxSelectorState
{
public:
    // What others can be asked of the step.
    struct Owner
    {
        std::function<void(WeldPicking&)> onPicked;
        std::function<void(WPARAM)> onKey; // that was meant for the dialog
    };

    WeldPicking(const Owner& owner, const wchar_t* name, UINT prompt, bool takesMany);

    ZOxSelectionFilter& GetOwnFilter() { return m_ownFilter; }
    void Open(ZOxSelectionSetMgr& sets, QVxSelectButton* button); // null: the dialog has none
    void Close(ZOxSelectionSetMgr& sets);

    QVxSelectButton* GetButton() const { return m_button; }
    bool IsEmpty() const { return !GetSelectionSet() || GetSelectionSet()->IsEmpty(); }

    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnPicksLost() override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    bool IsFinished() const override { return false; } // the dialog ends it

private:
    const Owner& m_owner;
    const wchar_t* m_name;
    ZOxSelectionFilter m_ownFilter;
    QVxSelectButton* m_button = nullptr;
    std::unique_ptr<QVxSelectButtonSyncronizer> m_synchronizer;
};
