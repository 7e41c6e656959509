#include "DebugCommands/Model/BodyOperation.h"

#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/DebugReportDlg.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>
#include <map>

namespace {
// Those that nobody has registered aren't offered.
constexpr const wchar_t* kOrder[] = {L"Body Dump",
                                     L"Body Memory Check",
                                     L"Body SAT Output",
                                     L"Body Sanity Check",
                                     L"AutoHeal",
                                     L"_Edge",
                                     L"_Face",
                                     L"_Vertex",
                                     L"_Surface",
                                     L"History Stream Dump",
                                     L"Mass Props to File",
                                     L"Assembly Mass Props",
                                     L"QLT Dump",
                                     L"BrepTxnBB Dump",
                                     L"BrepFeature Dump",
                                     L"Add TEST faces",
                                     L"Show TEST faces",
                                     L"Toggle Delta Persistence",
                                     L"Debug Imported Faces",
                                     L"Debug Sheet Metal Info",
                                     L"Debug Face Hole/Pattern Info",
                                     L"Show Tolerant Edges",
                                     L"Face Tag Sanity Check",
                                     L"DupAttrib Sanity Check",
                                     L"DupAttrib Table Dump",
                                     L"Show TSPline Body",
                                     L"Dump body manager"};

std::map<std::wstring, QVxBodyOperation::Run>& GetOperations()
{
    static std::map<std::wstring, QVxBodyOperation::Run> operations;
    return operations;
}

std::vector<VYxBODY> GetPickedBodies(const QVxBodyRun& run)
{
    std::vector<VYxBODY> bodies;
    const auto add = [&](const VYxBODY& body) {
        if (body && std::ranges::find(bodies, body) == bodies.end())
            bodies.push_back(body);
    };
    for (const SmartPtr<ZOxSelection>& pick : run.picks) {
        if (const auto* ofPart = dynamic_cast<const QIxBodyNodeSelection*>(pick.get()))
            add(vyx::find_owning_entity(ofPart->GetEntity()));
        else if (const auto* ofCollector = dynamic_cast<const YOxBodyNodeSelection*>(pick.get()))
            add(vyx::find_owning_entity(ofCollector->GetEntity()));
    }
    const auto part = TQuRefCast<KYxPart>(run.model);
    return bodies.empty() && part ? part->GetSolidModelerBodies() : bodies;
}
} // namespace

QVxBodyOperation::QVxBodyOperation(const wchar_t* name, Run run)
{
    GetOperations()[name] = run;
}

std::vector<std::wstring> QVxBodyOperation::GetNames()
{
    std::vector<std::wstring> names;
    std::ranges::copy_if(kOrder, std::back_inserter(names), [](const wchar_t* name) { return Find(name); });
    return names;
}

QVxBodyOperation::Run QVxBodyOperation::Find(const std::wstring& name)
{
    const auto found = GetOperations().find(name);
    return found == GetOperations().end() ? nullptr : found->second;
}

void RunBodyOperation(QVxBodyRun& run, const std::wstring& operation, QVxDebugReportDlg* report)
{
    const QVxBodyOperation::Run operate = QVxBodyOperation::Find(operation);
    if (!operate)
        return;
    run.model = KYxComponent::Of(run.document.GetTQuDb());
    run.bodies = GetPickedBodies(run);
    operate(run);
    if (run.written.empty())
        return;
    if (report)
        report->Show(ReadReportFile(run.written));
    std::error_code error;
    if (run.file.empty())
        std::filesystem::remove(ToPath(run.written), error);
}
