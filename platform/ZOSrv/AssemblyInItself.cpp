// Undo and redo can bring back a component that has come to hold its assembly meanwhile, or to need its parameters.
// Such a step is refused.
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Parameters/ParameterCopier.h"
#include "ky/Parameters/ParameterFolders.h"
#include "tqu/TxnMgr.h"

#include <algorithm>

namespace {
// What the document shows or has parameters of, and not the copies that stand for files in other model states.
std::vector<const ZOxSceneDoc*> GetDirectlyNeeded(const ZOxSceneDoc& document)
{
    std::vector<const ZOxSceneDoc*> needed;
    const auto add = [&](const ZOxSceneDoc* each) {
        if (each && !std::ranges::count(needed, each))
            needed.push_back(each);
    };
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
    for (const auto& instance : assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>())
        add(KAxDocUtil::OriginalOf(instance->GetComponent()));
    if (const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb()))
        for (const TQuRef<KYxDerivedParameterCopier>& copier : unit->GetExternalParamMgr()->GetCopiers())
            add(KAxDocUtil::OriginalOf(copier->GetSourceUnit()));
    return needed;
}

bool HoldsItself(const ZOxSceneDoc& document)
{
    std::vector<const ZOxSceneDoc*> held = GetDirectlyNeeded(document);
    for (size_t i = 0; i < held.size(); ++i) {
        if (held[i] == &document)
            return true;
        for (const ZOxSceneDoc* each : GetDirectlyNeeded(*held[i]))
            if (!std::ranges::count(held, each))
                held.push_back(each);
    }
    return false;
}

class AssemblyCheck : private TQuTxnObserver
{
private:
    JAxResult OnCheckStep(const TQuTxn& step) override
    {
        for (const TQuDatabase* each : step.GetTouched())
            if (const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(each); document && HoldsItself(*document))
                return JAxResult(MSG_ZO_ASSEMBLY_IN_ITSELF, {document->GetTitle()});
        return {};
    }
};

const AssemblyCheck s_assemblyCheck;
} // namespace
