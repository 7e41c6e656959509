#include "Steps.h"

#include "Application.h"

namespace {
std::vector<StepArea::Add>& Areas()
{
    static std::vector<StepArea::Add> areas;
    return areas;
}
} // namespace

StepArea::StepArea(Add add)
{
    Areas().push_back(add);
}

void StepArea::AddAll(Scenario& scenario, Application& application, const Folders& folders)
{
    for (const Add add : Areas())
        add(scenario, application, folders);
}

ZOxSceneDoc& NeedDocument(const Application& application)
{
    if (!application.GetActiveDocument())
        throw StepError("there is no document");
    return *application.GetActiveDocument();
}
