/*
 * Counts bodies by type, gathers those of an assembly through its subassemblies, and has them
 * checked for faults with the result in a text file. CheckBodies joins these steps: it fills a map
 * from report names to bodies, passes it with the counts to BodySanityCheck, and adds notes on
 * components that aren't loaded. ReadReportFile turns such a file into text for a window.
 */
#include "DebugCommands/Model/BodyReport.h"

#include "DebugCommands/Model/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <fstream>
#include <set>

int CountBodiesByType(const std::vector<VYxBODY>& bodies, QVxBodyCounts& counts)
{
    for (const VYxBODY& body : bodies) {
        const KUx::BodyType type = vyx::GetBodyType(body);
        ++(type == KUx::SolidBody ? counts.solids : type == KUx::SurfaceBody ? counts.surfaces : counts.others);
    }
    return int(bodies.size());
}

std::vector<TQuRef<KYxPart>> GetPlacedParts(const KYxAssembly& assembly)
{
    std::vector<TQuRef<KYxPart>> parts;
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        // A suppressed subassembly is left out with all that is below it, because the recursion
        // isn't reached.
        if (instance->IsSuppressed())
            continue;
        if (const auto part = TQuRefCast<KYxPart>(instance->GetComponent()))
            parts.push_back(part);
        else if (const auto inner = TQuRefCast<KYxAssembly>(instance->GetComponent()))
            std::ranges::copy(GetPlacedParts(*inner), std::back_inserter(parts));
    }
    return parts;
}

void CollectAssemblyBodies(const KYxAssembly& assembly, KYxUtil::BodyMap& bodies, int& total, QVxBodyCounts& counts)
{
    for (const TQuRef<KYxPart>& part : GetPlacedParts(assembly)) {
        const std::vector<VYxBODY> ofPart = part->GetSolidModelerBodies();
        total += CountBodiesByType(ofPart, counts);
        // The first placement makes the entry and later ones leave it alone, while the counts grow
        // each time: a part with 2 bodies in 3 places adds 6 to the total, but one entry to the
        // map.
        bodies.try_emplace(GetNameForReport(*part), ofPart);
    }
}

std::wstring GetNameForReport(const KYxComponent& component)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(&component);
    if (!document)
        return {};
    return document->GetPathName().empty() ? document->GetTitle() : document->GetPathName();
}

// A lightweight assembly shows components whose bodies nobody has loaded.
static std::set<std::wstring> GetUnloadedFiles(const KYxAssembly& assembly)
{
    // A set, so that a file that is missing in several places is named once.
    std::set<std::wstring> files;
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        if (instance->IsUnresolved() && !instance->IsSuppressed())
            files.insert(FromPath(ToPath(instance->GetFile()).filename()));
        else if (const auto inner = TQuRefCast<KYxAssembly>(instance->GetComponent()))
            files.merge(GetUnloadedFiles(*inner));
    }
    return files;
}

std::wstring CheckBodies(const TQuRef<KYxComponent>& model, const std::vector<VYxBODY>& ofPart,
                         const std::wstring& file)
{
    KYxUtil::BodyMap bodies;
    QVxBodyCounts counts;
    if (const auto assembly = TQuRefCast<KYxAssembly>(model)) {
        int total = 0;
        CollectAssemblyBodies(*assembly, bodies, total, counts);
    } else {
        CountBodiesByType(ofPart, counts);
        bodies.emplace(GetNameForReport(*model), ofPart);
    }
    std::wstring report;
    KYxUtil::BodySanityCheck(bodies, file, report, false, counts.solids, counts.surfaces, counts.others);
    // The notes are appended, so this must come after the check has written its report. Without a
    // report there is nothing to append to.
    if (const auto assembly = TQuRefCast<KYxAssembly>(model); assembly && !report.empty())
        for (const std::wstring& unloaded : GetUnloadedFiles(*assembly))
            std::ofstream(ToPath(report), std::ios::app) << "Not checked: " << ToUtf8(unloaded) << " isn't loaded\n";
    return report;
}

CString ReadReportFile(const std::wstring& file)
{
    std::string text = "\n", line;
    // getline drops the line feed, and an edit control needs both characters to break a line.
    for (std::ifstream stream(ToPath(file)); std::getline(stream, line);)
        text += line + "\r\n";
    return FromUtf8(text);
}

void TellUnwritten(const std::wstring& file)
{
    JAxResult(MSG_REPORT_CANNOT_WRITE, {file.empty() ? KYxUtil::GetDebugFile() : file}).PostResult();
}
