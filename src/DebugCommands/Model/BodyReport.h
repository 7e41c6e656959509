// What the tools for bodies have in common: the bodies of a model, and reports that were written to files.
#pragma once

#include "MFC/String.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "ky/Util.h"

struct QVxBodyCounts
{
    int solids = 0, surfaces = 0, others = 0;
};

int CountBodiesByType(const std::vector<VYxBODY>& bodies, QVxBodyCounts& counts); // adds to the counts

// The parts of an assembly, also those of its subassemblies: one for each place where it stands.
std::vector<TQuRef<KYxPart>> GetPlacedParts(const KYxAssembly& assembly);
// Each part once, though its bodies count in all its places.
void CollectAssemblyBodies(const KYxAssembly& assembly, KYxUtil::BodyMap& bodies, int& total, QVxBodyCounts& counts);
std::wstring GetNameForReport(const KYxComponent& component); // its file, or the title of its document

// Looks for faults in these bodies of a part, or in all of an assembly. Answers the file with the report; empty when
// that couldn't be written.
std::wstring CheckBodies(const TQuRef<KYxComponent>& model, const std::vector<VYxBODY>& ofPart,
                         const std::wstring& file);

CString ReadReportFile(const std::wstring& file); // as the report window shows it
void TellUnwritten(const std::wstring& file);     // that nothing could be written there
