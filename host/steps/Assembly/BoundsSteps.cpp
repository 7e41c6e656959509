// How large the components of an assembly are, as it shows them.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Description.h"

#include <ostream>

namespace {
// - `print bounds`: the box around each component of the assembly, which is larger where a component was turned
const StepArea s_boundsSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.AddPrint("bounds", [&](std::ostream& output) {
        const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(NeedDocument(application).GetTQuDb()));
        for (const auto& each : assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>())
            if (const BBox box = each->GetBounds(); !box.IsEmpty())
                output << ToUtf8(KYxDescription(L"component", each->GetName())
                                     .Add(L"from", box.Min())
                                     .Add(L"to", box.Max())
                                     .GetText())
                       << "\n";
    });
});
} // namespace
