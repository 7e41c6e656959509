// Two picking steps that serve the placement of stored features: one lets nothing be picked, the other one the signs
// that the providers draw.
#pragma once

#include "Command/Placement/Feature/InterfaceProvider.h"
#include "Scene/Selector/InertSelector.h"

class QVxCatalogInertSelector : public QVxInertSelector
{
public:
    explicit QVxCatalogInertSelector(QVxProviderCoordinator* coordinator) : m_coordinator(coordinator) {}

    YUxEventTarget* OnActivate() override;
    bool OnNoSelect(YUxEvent*) override { return true; }

private:
    QVxProviderCoordinator* m_coordinator;
};

class QVxCatalogTRHintSelector : public QVxSelectorState
{
public:
    explicit QVxCatalogTRHintSelector(QVxInterfaceProviderCtx* providers) : m_providers(providers) {}
    ~QVxCatalogTRHintSelector() override;

    // Whose sign was picked, null when it is nobody's. The pick stays as it is when there is none.
    QVxInterfaceProvider* SelectedDisplayItemProvider(SmartPtr<ZOxSelection>& pick) const;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;

private:
    SmartPtr<ZOxSelectionSet> m_set; // both exist while the step runs
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
    QVxInterfaceProviderCtx* m_providers;
};
