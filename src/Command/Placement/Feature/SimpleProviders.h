// The steps of arguments for which nothing is picked in the view: their values are computed, or chosen elsewhere. Such
// a step shows the preview and waits for the command to end it.
#pragma once

#include "Command/Placement/Feature/CatalogSelectors.h"
#include "Command/Placement/Feature/InterfaceProvider.h"

class QVxSimpleProvider : public QVxInterfaceProvider
{
public:
    ~QVxSimpleProvider() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;

protected:
    using QVxInterfaceProvider::QVxInterfaceProvider;

private:
    std::unique_ptr<QVxCatalogInertSelector> m_selector; // while the step runs
};

// One class for each kind, so that a command can tell them apart.
template <KYxTemplateArg::EKind kKind> class QVxSimpleProviderOf : public QVxSimpleProvider
{
public:
    using QVxSimpleProvider::QVxSimpleProvider;
};
using QVxWireProvider = QVxSimpleProviderOf<KYxTemplateArg::Wire>;
using QVxTransformProvider = QVxSimpleProviderOf<KYxTemplateArg::Transform>;
using QVxThreadProvider = QVxSimpleProviderOf<KYxTemplateArg::Thread>;
using QVxTerminationEnumProvider = QVxSimpleProviderOf<KYxTemplateArg::TerminationEnum>;
using QVxSolvedSketchProvider = QVxSimpleProviderOf<KYxTemplateArg::SolvedSketch>;
using QVxDimInfoProvider = QVxSimpleProviderOf<KYxTemplateArg::DimInfo>;
using QVxBodyProvider = QVxSimpleProviderOf<KYxTemplateArg::Body>;
using QVxBoolProvider = QVxSimpleProviderOf<KYxTemplateArg::Bool>;
using QVxUnknownProvider = QVxSimpleProviderOf<KYxTemplateArg::Unknown>;
using QVxIntProvider = QVxSimpleProviderOf<KYxTemplateArg::Int>;

class QVxTableProvider : public QVxSimpleProvider
{
public:
    using QVxSimpleProvider::QVxSimpleProvider;

    void SetActiveRow(int row);
};

class QVxSolvedSubstMapProvider : public QVxSimpleProvider
{
public:
    using QVxSimpleProvider::QVxSimpleProvider;

    // --- For other modules
    JAxResult PostProcessDangNames(QVxCatalogPlacementDataCtx& context, const KYxTemplateArgFeatureMap& features,
                                   const KYxNodes& nodes, const YIxNameMap& names);
    static bool UpdateExtractorNameTable(KYxSolvedSubstitutionMap& map, KYxTemplateArg& arg, KYxInstance& instance)
    {
        return QVxSolvedSubstMapElementMachinery::UpdateExtractorNameTable(map, arg, instance);
    }
};
