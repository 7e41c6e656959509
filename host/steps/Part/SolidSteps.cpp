// Steps that make solids.
#include "SolidRequest.h"
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"

namespace {
using Shape = KYxSolidFeature::EShape;

PkGePoint3d ReadPoint(Words& words)
{
    const double x = words.Number("x"), y = words.Number("y");
    return {x, y, words.Number("z")};
}

std::wstring ReadLength(Words& words, const char* what)
{
    return FormatNumber(words.Number(what)) + L" cm";
}

void Make(Application& application, Words& words, Shape shape, const PkGePoint3d& origin,
          std::vector<std::wstring> dimensions)
{
    using Operation = KYxSolidFeature::EOperation;
    KYxSolidFeature::Definition definition;
    definition.shape = shape;
    definition.origin = origin;
    definition.dimensions = std::move(dimensions);
    if (words.Take("join"))
        definition.operation = Operation::Join;
    else if (words.Take("cut"))
        definition.operation = Operation::Cut;
    words.ExpectEnd();
    Process(application, *MakeCounted<SolidRequest>(std::move(definition)));
}

// - `box 0 0 0  4 3 2`: a solid box, from corner to corner
// - `cylinder X Y Z RADIUS HEIGHT`: also `cone X Y Z RADIUS UPPER-RADIUS HEIGHT`, `sphere X Y Z RADIUS`, `torus X Y Z
//   RING-RADIUS TUBE-RADIUS`; with `join` or `cut` at the end a solid changes the first body
// - `hole X Y Z DIAMETER DEPTH`: straight down into the first body; two more numbers are the diameter and depth of a
//   counterbore
const StepArea solidSteps([](Scenario& scenario, Application& application, const Folders&) {
    // Lengths are centimetres. A solid may end with `join` or `cut`: it then changes the first body.
    scenario.Add("box", [&](Words& words) {
        const PkGePoint3d corner = ReadPoint(words);
        const PkGeVector3d size = ReadPoint(words) - corner;
        Make(application, words, Shape::Box, corner,
             {FormatNumber(size.x) + L" cm", FormatNumber(size.y) + L" cm", FormatNumber(size.z) + L" cm"});
    });
    scenario.Add("cylinder", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        const std::wstring radius = ReadLength(words, "radius");
        Make(application, words, Shape::Cylinder, origin, {radius, ReadLength(words, "height")});
    });
    scenario.Add("hole", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        const std::wstring diameter = ReadLength(words, "diameter");
        std::vector<std::wstring> dimensions{diameter, ReadLength(words, "depth")};
        if (!words.AtEnd()) {
            dimensions.push_back(ReadLength(words, "diameter of the counterbore"));
            dimensions.push_back(ReadLength(words, "depth of the counterbore"));
        }
        KYxSolidFeature::Definition definition{.shape = Shape::Hole,
                                               .origin = origin,
                                               .axis = -PkGeVector3d::kZAxis,
                                               .dimensions = std::move(dimensions),
                                               .operation = KYxSolidFeature::EOperation::Cut};
        Process(application, *MakeCounted<SolidRequest>(std::move(definition)));
    });
    scenario.Add("cone", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint(words);
        const std::wstring radius = ReadLength(words, "radius"), top = ReadLength(words, "upper radius");
        Make(application, words, Shape::Cone, origin, {radius, top, ReadLength(words, "height")});
    });
    scenario.Add("sphere", [&](Words& words) {
        const PkGePoint3d center = ReadPoint(words);
        Make(application, words, Shape::Sphere, center, {ReadLength(words, "radius")});
    });
    scenario.Add("torus", [&](Words& words) {
        const PkGePoint3d center = ReadPoint(words);
        const std::wstring ring = ReadLength(words, "radius of the ring");
        Make(application, words, Shape::Torus, center, {ring, ReadLength(words, "radius of the tube")});
    });
});
} // namespace
