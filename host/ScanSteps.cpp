// Steps that bring in what was measured elsewhere.
#include "JAx/Util.h"
#include "ScanRequest.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"

namespace {
const StepArea scanSteps([](Scenario& scenario, Application& application, const Folders&) {
    const auto add = [&](const char* name, ScanRequest::EKind kind) {
        // Six numbers make two opposite corners: "mesh 0 0 0 1 2 3" reaches from (0, 0, 0) to (1,
        // 2, 3).
        scenario.Add(name, [&application, kind](Words& words) {
            double corners[6];
            for (double& coordinate : corners)
                coordinate = words.Number("coordinate");
            const PkGePoint3d from{corners[0], corners[1], corners[2]}, to{corners[3], corners[4], corners[5]};
            // The request is a temporary that lives until the call has returned. The result is
            // kept so that messages are handled before an error ends the step.
            const JAxResult result =
                NeedDocument(application).ProcessChangeRequest(*MakeCounted<ScanRequest>(kind, from, to));
            PumpMessages();
            if (result.IsError())
                throw StepError(ToUtf8(result.GetString()));
        });
    };
    add("mesh", ScanRequest::Mesh);
    add("cloud", ScanRequest::Cloud);
});
} // namespace
