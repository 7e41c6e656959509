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

using Definition = KYxSolidFeature::Definition;

KYxWorkReference FindFace(const Application& application, const PkGePoint3d& point, const PkGeVector3d& away = {})
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()));
    return part ? FindGeometry(*part, point, VYxENTITY::Kind::Face, {}, away) : KYxWorkReference();
}

void PutOnFace(const Application& application, Definition& definition, const PkGeVector3d& away = {})
{
    definition.face = FindFace(application, definition.origin, away);
    definition.target = TQuRefCast<KYxBody>(definition.face.node);
    if (!definition.target)
        throw StepError("there is no face at that point");
}

Definition Begin(const Application& application, Words& words, Shape shape)
{
    const bool isOnFace = words.Take("on");
    Definition definition{.shape = shape, .origin = ReadPoint3(words)};
    if (isOnFace)
        PutOnFace(application, definition);
    return definition;
}

void Make(Application& application, Words& words, Definition definition, std::vector<std::wstring> dimensions)
{
    using Operation = KYxSolidFeature::EOperation;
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
    Definition definition{.shape = Shape::Hole,
                          .origin = ReadPoint3(words),
                          .axis = -PkGeVector3d::kZAxis,
                          .dimensions = {ReadLength(words, "diameter")},
                          .operation = KYxSolidFeature::EOperation::Cut};
    definition.face = FindFace(application, definition.origin);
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

// - `box 0 0 0  4 3 2`: a solid box, from corner to corner; with `on` before the first one it follows the face there
// - `cylinder X Y Z RADIUS HEIGHT`: also `cone X Y Z RADIUS UPPER-RADIUS HEIGHT`, `sphere X Y Z RADIUS`, `torus X Y Z
//   RING-RADIUS TUBE-RADIUS`; with `cut` at the end a solid is cut out of all bodies that it meets, with `join` it
//   makes one body of them; with `on` before its place it follows the face there
// - `hole X Y Z DIAMETER DEPTH`: into the face at that point, which it follows, and straight down where there is none;
//   without a depth right through, and through what stands close behind; two more numbers are the diameter and depth
//   of a counterbore
const StepArea s_solidSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("box", [&](Words& words) {
        const bool isOnFace = words.Take("on");
        Definition box{.shape = Shape::Box, .origin = ReadPoint3(words)};
        const PkGeVector3d size = ReadPoint3(words) - box.origin;
        if (isOnFace) // at an edge the one on which it stands
            PutOnFace(application, box, size);
        const auto write = [&](double length) { return WriteLength(length, words.GetLengthUnit()); };
        Make(application, words, box, {write(size.x), write(size.y), write(size.z)});
    });
    scenario.Add("cylinder", [&](Words& words) {
        const Definition cylinder = Begin(application, words, Shape::Cylinder);
        const std::wstring radius = ReadLength(words, "radius");
        Make(application, words, cylinder, {radius, ReadLength(words, "height", true)});
    });
    scenario.Add("hole", [&](Words& words) { Drill(application, words); });
    scenario.Add("cone", [&](Words& words) {
        const Definition cone = Begin(application, words, Shape::Cone);
        const std::wstring radius = ReadLength(words, "radius"), top = ReadLength(words, "upper radius");
        Make(application, words, cone, {radius, top, ReadLength(words, "height", true)});
    });
    scenario.Add("sphere", [&](Words& words) {
        const Definition sphere = Begin(application, words, Shape::Sphere);
        Make(application, words, sphere, {ReadLength(words, "radius", true)});
    });
    scenario.Add("torus", [&](Words& words) {
        const Definition torus = Begin(application, words, Shape::Torus);
        const std::wstring ring = ReadLength(words, "radius of the ring");
        Make(application, words, torus, {ring, ReadLength(words, "radius of the tube", true)});
    });
});
} // namespace
