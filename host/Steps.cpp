#include "Steps.h"

#include "Application.h"
#include "JAx/Util.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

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

ZOxSceneDoc& NeedEditedDocument(const Application& application)
{
    return *KAxDocUtil::GetServerDocument(&NeedDocument(application));
}

void Expect(const JAxResult& result)
{
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

void Process(const Application& application, ZOxChangeRequest& request)
{
    Expect(NeedEditedDocument(application).ProcessChangeRequest(request));
}
