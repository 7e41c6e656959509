// The step that shows an assembly from cached graphics.
#include "Application.h"
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "Steps.h"
#include "Windows/Message.h"

namespace {
// - `cached-graphics`: shows the assembly without its components' own scenes; `cached-graphics off` ends it
const StepArea s_cachedGraphicsSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("cached-graphics", [&application](Words& words) {
        const bool isCached = !words.Take("off");
        words.ExpectEnd();
        QVxCachedGraphicsUtil::ShowCachedGraphics(NeedDocument(application), isCached);
        PumpMessages();
    });
});
} // namespace
