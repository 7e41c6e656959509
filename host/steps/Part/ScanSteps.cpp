// Steps that bring in what was measured elsewhere.
#include "Steps.h"
#include "ZOSrv/SceneDoc.h"
#include "steps/Part/GeometryAt.h"
#include "steps/Part/ScanRequest.h"

namespace {
// - `mesh 0 0 0  4 3 2`: a mesh of twelve triangles in the shape of that box
// - `cloud 0 0 5  6 4 5`: the points of a scan, one every centimetre from corner to corner
const StepArea s_scanSteps([](Scenario& scenario, Application& application, const Folders&) {
    const auto add = [&](const char* name, ScanRequest::EKind kind) {
        scenario.Add(name, [&application, kind](Words& words) {
            const PkGePoint3d from = ReadPoint3(words), to = ReadPoint3(words);
            words.ExpectEnd();
            Process(application, *MakeCounted<ScanRequest>(kind, from, to));
        });
    };
    add("mesh", ScanRequest::Mesh);
    add("cloud", ScanRequest::Cloud);
});
} // namespace
