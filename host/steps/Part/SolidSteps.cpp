// Steps that make solids.
#include "Steps.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"
#include "steps/Part/GeometryAt.h"
#include "steps/Part/SolidRequest.h"

namespace {
using Shape = KYxSolidFeature::EShape;

std::wstring ReadLength(Words& words, const char* what, bool isLast = false)
{
    const double length = words.Length(what, isLast);
    return WriteLength(length, words.GetLengthUnit());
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

// Into the face at that point. Where there is none it goes straight down, as deep as it is told.
void Drill(Application& application, Words& words)
{
    words.RefuseMixed(4);
    KYxSolidFeature::Definition definition{.shape = Shape::Hole,
                                           .origin = ReadPoint3(words),
                                           .axis = -PkGeVector3d::kZAxis,
                                           .dimensions = {ReadLength(words, "diameter")},
                                           .operation = KYxSolidFeature::EOperation::Cut};
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()));
    if (part)
        definition.face = FindGeometry(*part, definition.origin, VYxENTITY::Kind::Face);
    definition.target = TQuRefCast<KYxBody>(definition.face.node);
    if (!definition.target && words.AtEnd())
        throw StepError("there is no face at that point");
    if (!words.AtEnd())
        definition.dimensions.push_back(ReadLength(words, "depth"));
    if (!words.AtEnd()) {
        definition.dimensions.push_back(ReadLength(words, "diameter of the counterbore"));
        definition.dimensions.push_back(ReadLength(words, "depth of the counterbore"));
    }
    Process(application, *MakeCounted<SolidRequest>(std::move(definition)));
}

// - `box 0 0 0  4 3 2`: a solid box, from corner to corner
// - `cylinder X Y Z RADIUS HEIGHT`: also `cone X Y Z RADIUS UPPER-RADIUS HEIGHT`, `sphere X Y Z RADIUS`, `torus X Y Z
//   RING-RADIUS TUBE-RADIUS`; with `cut` at the end a solid is cut out of all bodies that it meets, with `join` it
//   makes one body of them
// - `hole X Y Z DIAMETER DEPTH`: into the face at that point, which it follows, and straight down where there is none;
//   without a depth right through, and through what stands close behind; two more numbers are the diameter and depth
//   of a counterbore
const StepArea s_solidSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("box", [&](Words& words) {
        const PkGePoint3d corner = ReadPoint3(words);
        const PkGeVector3d size = ReadPoint3(words) - corner;
        const auto write = [&](double length) { return WriteLength(length, words.GetLengthUnit()); };
        Make(application, words, Shape::Box, corner, {write(size.x), write(size.y), write(size.z)});
    });
    scenario.Add("cylinder", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint3(words);
        const std::wstring radius = ReadLength(words, "radius");
        Make(application, words, Shape::Cylinder, origin, {radius, ReadLength(words, "height", true)});
    });
    scenario.Add("hole", [&](Words& words) { Drill(application, words); });
    scenario.Add("cone", [&](Words& words) {
        const PkGePoint3d origin = ReadPoint3(words);
        const std::wstring radius = ReadLength(words, "radius"), top = ReadLength(words, "upper radius");
        Make(application, words, Shape::Cone, origin, {radius, top, ReadLength(words, "height", true)});
    });
    scenario.Add("sphere", [&](Words& words) {
        const PkGePoint3d center = ReadPoint3(words);
        Make(application, words, Shape::Sphere, center, {ReadLength(words, "radius", true)});
    });
    scenario.Add("torus", [&](Words& words) {
        const PkGePoint3d center = ReadPoint3(words);
        const std::wstring ring = ReadLength(words, "radius of the ring");
        Make(application, words, Shape::Torus, center, {ring, ReadLength(words, "radius of the tube", true)});
    });
});
} // namespace
