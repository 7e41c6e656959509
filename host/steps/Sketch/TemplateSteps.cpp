// Steps that extrude sketches, store features as templates, and place them.
#include "Application.h"
#include "QvSrv/Feature/ExtrusionRequests.h"
#include "QvSrv/Placement/PlacementRequests.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "steps/Part/GeometryAt.h"
#include "steps/Sketch/SketchRequest.h"

namespace {
TQuRef<KYxPlanarSketch> FindSketch(const Application& application, const std::wstring& name)
{
    const TQuRef<KYxComponent> part = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
    for (const TQuRef<KYxFeature>& each : part ? part->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(each); sketch && sketch->GetName() == name)
            return sketch;
    throw StepError("there is no sketch '" + ToUtf8(name) + "' in a plane");
}

TQuRef<KYxPlanarSketch> NeedSketch(const Application& application)
{
    const auto sketch = TQuRefCast<KYxPlanarSketch>(SketchRequest::FindSketch(NeedEditedDocument(application)));
    if (!sketch)
        throw StepError("there is no sketch in a plane");
    return sketch;
}

void Extrude(Application& application, Words& words)
{
    using Operation = KYxExtrusion::EOperation;
    const TQuRef<KYxPlanarSketch> sketch =
        words.Take("sketch") ? FindSketch(application, FromUtf8(words.Next("name"))) : NeedSketch(application);
    const Operation operation = words.Take("join")  ? Operation::Join
                                : words.Take("cut") ? Operation::Cut
                                                    : Operation::NewBody;
    const std::wstring length = FromUtf8(words.WithUnit(words.Rest()));
    QVxExtrudeReq request({.sketch = sketch, .length = length, .operation = operation});
    Process(application, request);
}

void Store(const Application& application, const Scenario& scenario, const Folders& folders, Words& words)
{
    const TQuRef<KYxComponent> part = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
    KYxTemplateFeature::Choice choice{.isPunchTool = words.Take("punch")};
    const std::filesystem::path file = folders.output / words.Next("file");
    while (!words.AtEnd()) {
        const std::wstring name = FromUtf8(words.Next("feature or parameter"));
        const std::vector<TQuRef<KYxFeature>> all = part->GetAllFeatures();
        const auto feature = std::ranges::find(all, name, [](const auto& each) { return each->GetName(); });
        if (feature != all.end())
            choice.features.push_back(*feature);
        else if (const auto parameter = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name)))
            choice.parameters.push_back(parameter);
        else
            throw StepError("there is no feature or parameter '" + ToUtf8(name) + "'");
    }
    if (!MayWrite(scenario, file))
        return;
    std::filesystem::create_directories(file.parent_path());
    QVxStoreTemplateReq request(FromPath(file), choice);
    Process(application, request);
}

VYxENTITY::Kind KindFor(const KYxTemplateArg& arg)
{
    switch (arg.GetKind()) {
    case KYxTemplateArg::Vertex:
        return VYxENTITY::Kind::Vertex;
    case KYxTemplateArg::MatchedEdge:
    case KYxTemplateArg::Curve:
        return VYxENTITY::Kind::Edge;
    default:
        return VYxENTITY::Kind::Face;
    }
}

KYxWorkReference FindSketchPoint(const Application& application, const PkGePoint3d& place)
{
    for (const TQuRef<KYxGeometry2>& each : NeedSketch(application)->GetGeometries())
        if (const auto point = TQuRefCast<KYxPoint2>(each); point && point->GetPosition3d().isEqualTo(place))
            return {.node = point};
    throw StepError("the sketch has no point there");
}

// The places are in the part. A sketch comes to the picked one.
KYxTemplateValue ReadPicks(const Application& application, const KYxTemplateArg& arg, Words& words)
{
    KYxTemplateValue value;
    do {
        const PkGePoint3d place = ReadPoint3(words);
        value.picks.push_back(arg.GetKind() == KYxTemplateArg::PunchTool
                                  ? FindSketchPoint(application, place)
                                  : FindGeometry(application, place, KindFor(arg)));
        if (arg.GetKind() != KYxTemplateArg::SketchPlane)
            continue;
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        kyx::GetPresentGeometry(value.picks.front(), geometry);
        const auto* flat = geometry.empty() ? nullptr : dynamic_cast<const PkGePlanarEnt*>(geometry.front().get());
        if (!flat)
            throw StepError("there is no flat face at that point");
        const PkGePlane plane(PkGePoint3d::kOrigin, flat->normal());
        PkGePoint3d origin;
        PkGeVector3d x, y;
        plane.getCoordSystem(origin, x, y);
        value.origin = {place.asVector().dotProduct(x), place.asVector().dotProduct(y)};
    } while (words.Take("and"));
    if (words.Take("turned"))
        value.angle = words.Angle("angle");
    return value;
}

void PlaceTemplate(Application& application, const Folders& folders, Words& words)
{
    const std::wstring file = FromPath(folders.Find(words.Next("file")));
    std::unique_ptr<ZOxSceneDoc> document;
    Expect(QVxTooformUtil::OpenTemplate(file, document));
    const TQuRef<KYxTemplateFeature> stored = KYxTemplateFeature::Of(document->GetTQuDb());
    std::vector<KYxTemplateValue> values;
    for (size_t i = 0; i < stored->GetArgs().size(); ++i)
        if (const auto parameter = TQuRefCast<KYxReal>(stored->GetState(i)); parameter && words.AtEnd())
            values.emplace_back();
        else if (parameter)
            values.push_back(
                {.text = FromUtf8(words.WithUnit(words.Value("value"), parameter->GetUnit().GetSimpleUnit().Type()))});
        else
            values.push_back(ReadPicks(application, *stored->GetArgs()[i], words));
    words.ExpectEnd();
    QVxPlaceTemplateReq request(file, values);
    Process(application, request);
}

// - `extrude 10 mm`: a solid of what the edited or newest sketch bounds, up from it, or another one: `extrude sketch
//   Sketch1 10 mm`; `extrude join 10 mm` makes one body of all that it meets, `extrude cut 10 mm` goes down from the
//   sketch and is cut out of them
// - `place sketch 2 1.5 30`: puts the origin of the newest sketch elsewhere on its plane, and turns it
// - `template rib.qpk Sketch1 Extrusion1 d3`: stores features as a template, with the parameters that it asks for;
//   `template punch hole.qpk …` as a tool that is stamped at points of a sketch
// - `place template rib.qpk 1 1.5 2 turned 90 15 mm`: places it without its command. For each argument comes a point of
//   the part at which its geometry lies, or a value. A tool has several points: `1 1 2 and 3 1 2`
const StepArea s_templateSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("extrude", [&](Words& words) { Extrude(application, words); });
    scenario.Add("place sketch", [&](Words& words) {
        words.RefuseMixed(2);
        const double x = words.Length("x"), y = words.Length("y");
        QVxPlaceSketchReq request(NeedSketch(application), {x, y}, words.AtEnd() ? 0 : words.Angle("angle"));
        Process(application, request);
    });
    scenario.Add("template", [&](Words& words) { Store(application, scenario, folders, words); });
    scenario.Add("place template", [&](Words& words) { PlaceTemplate(application, folders, words); });
});
} // namespace
