/*
 * Takes stock of the bodies that the kernel holds in memory and writes the counts as plain lines
 * of text. The first function walks the live versions once, adding each to the totals and to the
 * entry of its owner; the second prints the result without asking the kernel again.
 */
#include "Vy-Qoj/StrataqReport.h"

#include "Vy-Qoj/BodyData.h"
#include "Windows/System/Library.h"
#include "Windows/System/Path.h"

#include <algorithm>
#include <ostream>

bool vyx::GatherStrataqData(StrataqFileContent& content)
{
    std::map<uint64_t, StrataqFileContent::Body> bodies; // by their owners
    for (const VYxBodyData* version : GetLiveBodies()) {
        // The totals are added to what content already holds, so it should come in fresh.
        ++content.versions;
        content.faces += version->faces.size();
        content.loops += version->loopFace.size();
        content.edges += version->edges.size();
        content.vertices += version->vertices.size();
        content.meshes +=
            std::ranges::count_if(version->meshes, [](const auto& mesh) { return !mesh.second.expired(); });
        // Versions of one owner share an entry that keeps the largest counts, not sums: versions
        // with 6 and 8 faces add 14 to the totals but give the body 8.
        StrataqFileContent::Body& body = bodies[version->owner];
        ++body.versions;
        body.faces = std::max(body.faces, version->faces.size());
        body.edges = std::max(body.edges, version->edges.size());
        body.vertices = std::max(body.vertices, version->vertices.size());
    }
    for (const auto& [owner, body] : bodies)
        content.bodies.push_back(body);
    content.program = FromPath(GetModuleFileName(nullptr).filename());
    return content.versions > 0;
}

bool vyx::WriteStrataqReport(const StrataqFileContent& content, std::ostream& stream)
{
    stream << "program " << ToUtf8(content.program) << "\nbodies " << content.bodies.size() << "\nversions "
           << content.versions << "\nfaces " << content.faces << "\nloops " << content.loops << "\nedges "
           << content.edges << "\nvertices " << content.vertices << "\nmeshes " << content.meshes << "\n";
    for (const StrataqFileContent::Body& body : content.bodies)
        stream << "body versions " << body.versions << " faces " << body.faces << " edges " << body.edges
               << " vertices " << body.vertices << "\n";
    // Without the flush, a failure to write what is still buffered would not show in the result.
    stream.flush();
    return bool(stream);
}
