// The select button of a panel that belongs to a picking step: it counts what the step has selected, is pressed while
// the step runs, and gives the step its prompt and its filters.
#pragma once

#include "KU/SelectionSet.h"
#include "Pravik/SelectButton.h"
#include "Scene/Selector/SelectorStateObserver.h"

#include <map>

class QVxSelectorState;
class QVxUIMSelectButton;
class ZOxFilterItem;

// Keeps the button as one selection set is.
class QVxUIMSelectButtonSynchronizer : public ZOxSelectionSetObserver
{
public:
    QVxUIMSelectButtonSynchronizer(SmartPtr<ZOxSelectionSet> selections, QVxUIMSelectButton& button);
    ~QVxUIMSelectButtonSynchronizer() override;

    void Clear() { m_selections->RemoveAll(); }

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { Update(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { Update(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { Update(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { Update(); }
    void OnSetDeleted() override;

private:
    void Update();

    SmartPtr<ZOxSelectionSet> m_selections;
    QVxUIMSelectButton& m_button;
};

class QVxUIMSelectButton : public JEVxSelectButton
{
public:
    using FilterItems = std::vector<SmartPtr<ZOxFilterItem>>;

    using JEVxSelectButton::JEVxSelectButton;
    ~QVxUIMSelectButton() override;

    QVxSelectorState* SelectorState() const { return m_state; }
    void SetSelectorState(QVxSelectorState* state); // not owned; null: none
    void ResetSelectionSet(const SmartPtr<ZOxSelectionSet>& selections);
    void SetPrompt(const std::wstring& key); // the name of what is to be picked

    // Whether the button is pressed while the step runs, whoever started it.
    void SetAllowActivationByState(bool allow) { m_followsState = allow; }

    // Filters that the user chooses from the button's menu. The first ones of a name stay.
    void AddSelectionFilter(const std::wstring& name, FilterItems items);
    void RemoveAllSelectionFilters();
    void ActivateSelectionFilter(const std::wstring& name) { ActivateFilter(name); }

    // --- For other modules
    bool IsAllowedActivationByState() const { return m_followsState; }
    void RemoveSelectionFilter(const std::wstring& name);

protected:
    void OnClear() override;
    void OnActivateFilter(const std::wstring& name) override;
    void OnActivateDefaultFilter() override;

private:
    class QVxUIMSelectorStateObserver : public QVxSelectorStateObserver
    {
    public:
        explicit QVxUIMSelectorStateObserver(QVxUIMSelectButton& button) : m_button(button) {}

        void OnSelectorActivated(QVxSelectorState* state) override;
        void OnSelectorTerminated(QVxSelectorState* state) override;
        void OnSelectionSetChanged(QVxSelectorState* state) override;
        void OnFlagsChanged(QVxSelectorState* state, uint32_t oldFlags, uint32_t newFlags) override;
        void OnSelectorDestroyed(QVxSelectorState* state) override;

    private:
        QVxUIMSelectButton& m_button;
    };

    void AttachSelector(QVxSelectorState& state);
    void DetachSelector();
    void UpdatePrompt();
    void SetFilterItems(const FilterItems& items);

    QVxUIMSelectorStateObserver m_observer{*this};
    QVxSelectorState* m_state = nullptr;
    bool m_followsState = false;
    std::unique_ptr<QVxUIMSelectButtonSynchronizer> m_synchronizer;
    std::map<std::wstring, FilterItems> m_filters;
    std::wstring m_promptKey;
};

// For panels whose select buttons belong to picking steps.
class QVxUIMSelectButtonFactory : public JEVxWndFactoryBase
{
public:
    static const QVxUIMSelectButtonFactory* Get();

    std::unique_ptr<JEVxWnd> Create(const std::wstring& className, JEVxWndContainer* container,
                                    const std::wstring& name) const override;
};
