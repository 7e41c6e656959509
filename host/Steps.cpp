/*
 * Keeps a registry of the areas that add steps to a scenario, and gives these steps shared checks
 * that turn a missing document, a locked window or a failed request into a StepError. Static
 * StepArea objects fill the registry, which AddAll later walks in the order of its keys. Process
 * sends a request to the edited document and leaves the judgement of its result to Expect.
 */
#include "Steps.h"

#include "Application.h"
#include "Text.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/MainFrame.h"

#include <map>

namespace {
// By their sources: whatever was compiled alone, they print in one order.
std::multimap<std::filesystem::path, StepArea::Add>& Areas()
{
    // Made on first use, so that static objects of other files can register in whatever order they
    // are initialized.
    static std::multimap<std::filesystem::path, StepArea::Add> areas;
    return areas;
}
} // namespace

StepArea::StepArea(Add add, std::source_location where)
{
    Areas().emplace(std::filesystem::path(where.file_name()).lexically_normal(), add);
}

void StepArea::AddAll(Scenario& scenario, Application& application, const Folders& folders)
{
    for (const auto& [source, add] : Areas())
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

void NeedMainWindow(const Application& application)
{
    if (!application.GetFrame()->IsWindowEnabled())
        throw StepError("a dialog waits for its answer");
}

bool MayWrite(const Scenario& scenario, const std::filesystem::path& file)
{
    // For lines that aren't typed the left side is already true, and the question is never asked.
    return !scenario.IsTyped() || ZOxFileDialog::MayReplace(FromPath(file));
}

void Expect(const JAxResult& result)
{
    // Comes before the check, so that the application has caught up after a failure too.
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

void Process(const Application& application, ZOxChangeRequest& request)
{
    Expect(NeedEditedDocument(application).ProcessChangeRequest(request));
}
