// Steps that work on the history of a part: patterns, folders, bodies of other parts, the end marker; and the cuts of
// assemblies.
#include "Application.h"
#include "QvSrv/Assembly/CutRequest.h"
#include "QvSrv/Feature/FeatureRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "steps/Part/GeometryAt.h"

namespace {
TQuRef<KYxFeature> ReadFeature(const Application& application, Words& words)
{
    const std::string name = words.Next("feature");
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()))
        for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
            if (feature->GetName() == FromUtf8(name))
                return feature;
    throw StepError("there is no feature '" + name + "'");
}

std::vector<TQuRef<KYxFeature>> ReadFeatures(const Application& application, Words& words)
{
    std::vector<TQuRef<KYxFeature>> features;
    while (!words.AtEnd())
        features.push_back(ReadFeature(application, words));
    return features;
}

void Repeat(const Application& application, Words& words)
{
    KYxPattern::Definition definition;
    definition.count = std::to_wstring(words.Integer("count"));
    const PkGeVector3d step = ReadPoint3(words).asVector();
    definition.direction = step;
    definition.distance = WriteLength(step.length(), words.GetLengthUnit());
    definition.features = ReadFeatures(application, words);
    QVxPatternReq request(std::move(definition));
    Process(application, request);
}

// A box out of the components of an assembly, or what stands on the outline of a sketch.
void CutComponents(const Application& application, Words& words)
{
    if (words.Take("sketch")) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(ReadFeature(application, words));
        if (!sketch)
            throw StepError("only a sketch in a plane has an outline");
        QVxCutComponentsReq request({.length = FromUtf8(words.WithUnit(words.Rest())), .sketch = sketch});
        Process(application, request);
        return;
    }
    const PkGePoint3d from = ReadPoint3(words), to = ReadPoint3(words);
    words.ExpectEnd();
    QVxCutComponentsReq request(
        {.profile = {from, {to.x, from.y, from.z}, {to.x, to.y, from.z}, {from.x, to.y, from.z}},
         .direction = {0, 0, to.z > from.z ? 1. : -1.},
         .length = WriteLength(std::abs(to.z - from.z), words.GetLengthUnit())});
    Process(application, request);
}

void TakeOverBodies(const Application& application, const Folders& folders, Words& words, bool isDerived)
{
    const std::wstring file = FromPath(folders.Find(words.Next("file")));
    ZOxDocUtil::FollowFilesOfOthers(file, &NeedEditedDocument(application));
    QVxTakeOverBodiesReq request(file, isDerived);
    Process(application, request);
}

void Derive(const Application& application, const Folders& folders, Words& words)
{
    if (words.AtEnd()) { // what was derived follows its parts
        QVxUpdateDerivedReq request;
        Process(application, request);
        return;
    }
    TakeOverBodies(application, folders, words, true);
}

// - `pattern 3 4 0 0 Box2`: repeats features of the part: how many there are then, and how far the next one is
// - `group Box1 Box2`: puts features into a folder; `group composite …` makes one of several, `group client …` gives
//   them to another application
// - `import plate.qpk`, `derive plate.qpk`: the bodies of another part, for good or so that they follow it; `derive`
//   alone takes them over again
// - `stop before Box2`, `stop`: moves the end marker of the part: what stands behind it isn't computed
// - `carve 0 0 0  1 1 3`: cuts a box out of the components of an assembly, where they stand;
//   `carve sketch Sketch1 2 cm` what stands on the outline of one of its sketches
const StepArea s_featureSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("pattern", [&](Words& words) { Repeat(application, words); });

    scenario.Add("group", [&](Words& words) {
        using Request = QVxGroupFeaturesReq;
        const Request::EGroup group = words.Take("composite") ? Request::Composite
                                      : words.Take("client")  ? Request::ClientFeature
                                                              : Request::UserFolder;
        Request request(group, ReadFeatures(application, words));
        Process(application, request);
    });

    scenario.Add("import", [&](Words& words) { TakeOverBodies(application, folders, words, false); });
    scenario.Add("derive", [&](Words& words) { Derive(application, folders, words); });

    scenario.Add("stop", [&](Words& words) {
        QVxMoveEndReq request(words.Take("before") ? ReadFeature(application, words) : nullptr);
        Process(application, request);
    });
    scenario.Add("carve", [&](Words& words) { CutComponents(application, words); });
});
} // namespace
