/*
 * A step with nothing to pick runs one inert selector as its child, made on activation and dropped
 * on termination. The two subclasses at the end pass their calls on to the machinery of their own
 * kind.
 */
#include "Command/Placement/Feature/SimpleProviders.h"

QVxSimpleProvider::~QVxSimpleProvider() = default;

YUxEventTarget* QVxSimpleProvider::OnActivate()
{
    if (!m_selector)
        m_selector = std::make_unique<QVxCatalogInertSelector>(GetCoordinator());
    return nullptr;
}

void QVxSimpleProvider::OnTerminate(int64_t)
{
    m_selector = nullptr;
}

ZOxState* QVxSimpleProvider::OnNextState(ZOxState* finished)
{
    // Null ends the step once the selector itself has finished; after OnTerminate both branches
    // give null.
    return finished && finished == m_selector.get() ? nullptr : m_selector.get();
}

void QVxTableProvider::SetActiveRow(int row)
{
    static_cast<QVxTableElementMachinery*>(GetElementMachinery())->SetActiveRow(row);
}

JAxResult QVxSolvedSubstMapProvider::PostProcessDangNames(QVxCatalogPlacementDataCtx& context,
                                                          const KYxTemplateArgFeatureMap& features,
                                                          const KYxNodes& nodes, const YIxNameMap& names)
{
    return static_cast<QVxSolvedSubstMapElementMachinery*>(GetElementMachinery())
        ->PostProcessDangNames(context, features, nodes, names);
}
