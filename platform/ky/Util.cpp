/*
 * Turns parts, bodies, faces and features into readable text and writes it to a file. The
 * operations first build the whole report in memory and then hand it to WriteReport, which picks
 * the path, encodes the text and tells through `written` whether it got there. No state is kept
 * between calls, so reports share a file only when the caller appends or gives no path.
 */
#include "ky/Util.h"

#include "JAxShared/TempFolder.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "ky/Part/Part.h"

#include <fstream>

namespace {
// With `append` the text goes behind what the file has, otherwise it replaces that. A file that
// can't be opened needs no test of its own: the stream stays in its failed state, and the path
// comes out empty.
void WriteReport(const std::wstring& text, const std::wstring& file, std::wstring& written, bool append)
{
    const std::wstring path = file.empty() ? KYxUtil::GetDebugFile() : file;
    std::ofstream stream(ToPath(path), append ? std::ios::app : std::ios::trunc);
    stream << ToUtf8(text);
    // Closing comes before the test, because buffered text may reach the disk only here; a full
    // disk would otherwise pass for success.
    stream.close();
    written = stream ? path : std::wstring();
}
} // namespace

// The name is fixed, so a report without a path of its own replaces the last one there unless it
// appends.
std::wstring KYxUtil::GetDebugFile()
{
    return FromPath(JAxGetTempFolder() / "debug.txt");
}

void KYxUtil::DebugEntity(const VYxENTITY& entity, const std::wstring& file, std::wstring& written, bool append)
{
    WriteReport(vyx::describe(entity) + vyx::dump_ent_attrs(entity), file, written, append);
}

// Leaves out the attributes that DebugEntity adds, and takes an entity of whatever kind.
void KYxUtil::DebugBody(const VYxENTITY& entity, const std::wstring& file, std::wstring& written, bool append)
{
    WriteReport(vyx::describe(entity), file, written, append);
}

void KYxUtil::DebugSurface(const VYxFACE& face, const std::wstring& file, std::wstring& written, bool append)
{
    WriteReport(L"surface of " + FromUtf8(face.GetId().text) + L": " + vyx::describe_surface(face) + L"\n", file,
                written, append);
}

void KYxUtil::DebugPart(const KYxPart& part, const std::wstring& file, std::wstring& written, bool append)
{
    // One line for each body: a plain box made in one step gives 6 faces, 12 edges, 8 vertices and
    // 1 features. A part without bodies gives an empty report, which still counts as written.
    std::wstring text;
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        const VYxBODY geometry = body->GetGeometry();
        text += body->GetName() + L": " + std::to_wstring(vyx::get_all_faces(geometry).size()) + L" faces, " +
                std::to_wstring(vyx::get_all_edges(geometry).size()) + L" edges, " +
                std::to_wstring(vyx::get_all_vertices(geometry).size()) + L" vertices, made by " +
                std::to_wstring(body->GetModifiers().size()) + L" features\n";
    }
    WriteReport(text, file, written, append);
}

void KYxUtil::DebugPartition(const KYxComponent& component, const std::wstring& file, std::wstring& written,
                             bool append)
{
    std::wstring text;
    // A feature 7 that depends on node 3 gives "7 <name>, from 3 <name>"; further dependencies
    // follow on the same line, and null ones are left out.
    for (const TQuRef<KYxFeature>& feature : component.GetAllFeatures()) {
        text += std::to_wstring(feature->GetNodeId()) + L" " + feature->GetName();
        for (const TQuRef<KYxNode>& node : feature->GetDependencies())
            if (node)
                text += L", from " + std::to_wstring(node->GetNodeId()) + L" " + node->GetName();
        text += L"\n";
    }
    WriteReport(text, file, written, append);
}

// By which faces, edges and vertices are found again.
void KYxUtil::DebugNames(const std::vector<VYxBODY>& bodies, const std::wstring& file, std::wstring& written)
{
    std::wstring text;
    // Generic, since faces, edges and vertices come in lists of their own types; only the id that
    // they have as entities is read.
    const auto list = [&](const auto& entities) {
        for (const VYxENTITY& entity : entities)
            text += L"  " + FromUtf8(entity.GetId().text) + L"\n";
    };
    for (const VYxBODY& body : bodies) {
        // Ids of bodies stand at the margin and those of their parts are indented. Nothing labels
        // the kinds, so the order of the three calls tells them apart.
        text += FromUtf8(body.GetId().text) + L"\n";
        list(vyx::get_all_faces(body));
        list(vyx::get_all_edges(body));
        list(vyx::get_all_vertices(body));
    }
    WriteReport(text, file, written, false);
}

// What each step started from.
void KYxUtil::DebugModifiers(const KYxPart& part, const std::wstring& file, std::wstring& written)
{
    std::wstring text;
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        text += body->GetName() + L"\n";
        // The count is from before the feature, so its effect shows in the next line: 6 faces and
        // then 7 mean that the first of the two steps added one on balance. The state after the
        // last step isn't listed.
        for (const TQuRef<KYxFeature>& feature : body->GetModifiers())
            if (feature)
                text += L"  " + feature->GetName() + L", before it " +
                        std::to_wstring(vyx::get_all_faces(body->GetGeometryBefore(*feature)).size()) + L" faces\n";
    }
    WriteReport(text, file, written, false);
}

void KYxUtil::DebugFeatureFaces(const KYxPart& part, const std::wstring& file, std::wstring& written)
{
    // Collects across all bodies before writing, so a feature that made faces on two bodies gets
    // one heading. The map also puts the features in ascending order of their numbers.
    std::map<uint32_t, std::wstring> faces; // by the feature that made them
    for (const VYxBODY& body : part.GetSolidModelerBodies())
        for (const VYxFACE& face : vyx::get_all_faces(body))
            faces[vyx::get_feature(face)] += L"  " + FromUtf8(face.GetId().text) + L"\n";
    std::wstring text;
    for (const auto& [node, list] : faces) {
        // The number on a face may belong to no feature of the part; its faces are then listed
        // under the number alone.
        const TQuRef<KYxFeature> feature = part.GetFeature(node);
        text += std::to_wstring(node) + L" " + (feature ? feature->GetName() : std::wstring()) + L"\n" + list;
    }
    WriteReport(text, file, written, false);
}

void KYxUtil::SaveBodies(const std::vector<VYxBODY>& bodies, const std::wstring& file, std::wstring& written)
{
    const std::string text = vyx::save(bodies);
    // Cleared here because WriteReport doesn't run when there is nothing to save. An existing file
    // then stays as it was, and the caller doesn't take an old path for a new one.
    written.clear();
    if (!text.empty())
        WriteReport(FromUtf8(text), file, written, false);
}

bool KYxUtil::BodySanityCheck(const BodyMap& bodies, const std::wstring& file, std::wstring& written, bool append,
                              int solids, int surfaces, int others)
{
    // Summed over all parts, as it decides the result; no bodies at all give 0 and so true.
    size_t faultCount = 0;
    std::wstring text;
    for (const auto& [name, ofPart] : bodies) {
        text += name + L"\n";
        for (size_t i = 0; i < ofPart.size(); ++i) {
            const std::vector<std::wstring> faults = vyx::find_faults(ofPart[i]);
            faultCount += faults.size();
            // Bodies count from 1 anew in each part.
            text += L"  Body " + std::to_wstring(i + 1) + (faults.empty() ? L": no fault\n" : L":\n");
            for (const std::wstring& fault : faults)
                text += L"    " + fault + L"\n";
        }
    }
    text += L"Solids: " + std::to_wstring(solids) + L", surfaces: " + std::to_wstring(surfaces) + L", others: " +
            std::to_wstring(others) + L"\nFaults: " + std::to_wstring(faultCount) + L"\n";
    WriteReport(text, file, written, append);
    // Tells of the bodies only: a report that couldn't be written shows in `written`, not here.
    return faultCount == 0;
}
