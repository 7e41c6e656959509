// Operations that write down what bodies are, and what is wrong with them.
#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/MassPropsToFileRequest.h"
#include "MFC/App.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// One after the other into the same file.
template <class Entity> void DumpAll(QVxBodyRun& run, const std::vector<Entity>& entities)
{
    for (const Entity& entity : entities) {
        const bool append = !run.written.empty();
        KYxUtil::DebugBody(entity, append ? run.written : run.file, run.written, append);
        if (run.written.empty()) {
            TellUnwritten(run.file);
            return;
        }
    }
}

template <VYxENTITY::Kind kind> void DumpPicks(QVxBodyRun& run)
{
    std::vector<VYxENTITY> entities;
    const auto add = [&](const VYxENTITY& entity) {
        if (entity.GetKind() == kind)
            entities.push_back(entity);
    };
    for (const SmartPtr<ZOxSelection>& pick : run.picks) {
        if (const auto* ofPart = dynamic_cast<const QIxBodyNodeSelection*>(pick.get()))
            add(ofPart->GetEntity());
        else if (const auto* ofCollector = dynamic_cast<const YOxBodyNodeSelection*>(pick.get()))
            add(ofCollector->GetEntity());
    }
    DumpAll(run, entities);
}

void DumpBodies(QVxBodyRun& run)
{
    if (run.bodies.empty())
        AfxMessageBox(L"No BODY is in the part");
    else
        DumpAll(run, run.bodies);
    run.file = run.written; // this one stays, whoever chose its name
}

void SaveBodies(QVxBodyRun& run)
{
    if (run.bodies.empty()) {
        AfxMessageBox(L"No BODY is in the part");
        return;
    }
    KYxUtil::SaveBodies(run.bodies, run.file, run.written);
    if (run.written.empty())
        TellUnwritten(run.file);
}

// Only parts have what these write.
template <auto write> void DumpPart(QVxBodyRun& run)
{
    const auto part = TQuRefCast<KYxPart>(run.model);
    if (!part)
        return;
    write(*part, run.file, run.written);
    if (run.written.empty())
        TellUnwritten(run.file);
}

void DumpMemory(const KYxPart& part, const std::wstring& file, std::wstring& written)
{
    KYxUtil::DebugPart(part, file, written, false);
}

void DumpHistory(QVxBodyRun& run)
{
    if (!run.model)
        return;
    KYxUtil::DebugPartition(*run.model, run.file, run.written, false);
    if (run.written.empty())
        TellUnwritten(run.file);
}

void DumpNames(QVxBodyRun& run)
{
    KYxUtil::DebugNames(run.bodies, run.file, run.written);
    if (run.written.empty())
        TellUnwritten(run.file);
}

// Nobody has a use for the report on the screen.
void DumpBodyManager(QVxBodyRun& run)
{
    DumpPart<DumpMemory>(run);
    run.written.clear();
}

void DoNothing(QVxBodyRun&) {}

void Check(QVxBodyRun& run)
{
    if (!run.model)
        return;
    run.written = CheckBodies(run.model, run.bodies, run.file);
    if (run.written.empty())
        TellUnwritten(run.file);
}

void WriteMassProps(QVxBodyRun& run)
{
    const std::wstring file = run.file.empty() ? KYxUtil::GetDebugFile() : run.file;
    run.document.ProcessNoTxnRequest(*MakeCounted<QVxMassPropsToFileRequest>(file)); // tells the user what goes wrong
}

void WriteMassPropsOfAssembly(QVxBodyRun& run)
{
    const std::wstring file = run.file.empty() ? KYxUtil::GetDebugFile() : run.file;
    if (run.model && WriteAssemblyMassProps(run.model, file).IsOk())
        run.written = file;
}

const QVxBodyOperation s_operations[] = {
    {L"Body Dump", DumpBodies},
    {L"Body Memory Check", DumpPart<DumpMemory>},
    {L"Body SAT Output", SaveBodies},
    {L"Body Sanity Check", Check},
    {L"_Edge", DumpPicks<VYxENTITY::Kind::Edge>},
    {L"_Face", DumpPicks<VYxENTITY::Kind::Face>},
    {L"_Vertex", DumpPicks<VYxENTITY::Kind::Vertex>},
    {L"Mass Props to File", WriteMassProps},
    {L"Assembly Mass Props", WriteMassPropsOfAssembly},
    {L"History Stream Dump", DumpHistory},
    {L"QLT Dump", DumpNames},
    {L"BrepTxnBB Dump", DumpPart<KYxUtil::DebugModifiers>},
    {L"BrepFeature Dump", DumpPart<KYxUtil::DebugFeatureFaces>},
    {L"Dump body manager", DumpBodyManager},
    // These are only still offered.
    {L"Toggle Delta Persistence", DoNothing},
    {L"Face Tag Sanity Check", DoNothing},
    {L"DupAttrib Sanity Check", DoNothing},
    {L"DupAttrib Table Dump", DoNothing},
    {L"Show TSPline Body", DoNothing},
};
} // namespace
