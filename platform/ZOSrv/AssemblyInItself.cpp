// Undo and redo can bring back a component that has come to hold its assembly meanwhile. Such a step is refused.
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/TxnMgr.h"

#include <algorithm>

namespace {
// The files that the assembly shows, and not the copies that stand for them in other model states.
std::vector<const ZOxSceneDoc*> GetDirectComponents(const ZOxSceneDoc& document)
{
    std::vector<const ZOxSceneDoc*> components;
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
    for (const auto& instance : assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>())
        if (const ZOxSceneDoc* component = KAxDocUtil::OriginalOf(instance->GetComponent());
            component && !std::ranges::count(components, component))
            components.push_back(component);
    return components;
}

bool HoldsItself(const ZOxSceneDoc& document)
{
    std::vector<const ZOxSceneDoc*> held = GetDirectComponents(document);
    for (size_t i = 0; i < held.size(); ++i) {
        if (held[i] == &document)
            return true;
        for (const ZOxSceneDoc* each : GetDirectComponents(*held[i]))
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

const AssemblyCheck assemblyCheck;
} // namespace
