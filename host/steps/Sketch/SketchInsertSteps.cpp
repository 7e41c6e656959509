// Steps that define blocks, and that put blocks, texts and pictures into sketches.
#include "Application.h"
#include "Steps.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "steps/Sketch/SketchInsertRequest.h"

namespace {
using Insertion = SketchInsertRequest::EWhat;

// The one with that name; without a name the one that is edited, or the newest.
TQuRef<KYxPlanarSketch> FindSketch(const ZOxSceneDoc& document, const std::wstring& name)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    TQuRef<KYxPlanarSketch> found;
    for (const TQuRef<KYxFeature>& feature :
         component ? component->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>()) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
        if (!sketch)
            continue;
        if (name.empty() ? sketch->HasState(KYxPlanarSketch::Edited) : sketch->GetName() == name)
            return sketch;
        if (name.empty() && !TQuRefCast<KYxSketchRigidSetDef>(sketch))
            found = sketch;
    }
    return found;
}

void Insert(Application& application, SketchInsertRequest::Definition definition, const std::string& sketch = {})
{
    definition.sketch = FindSketch(NeedEditedDocument(application), FromUtf8(sketch));
    Process(application, *MakeCounted<SketchInsertRequest>(std::move(definition)));
}

PkGePoint3d ReadPlace(Words& words)
{
    const double x = words.Length("x");
    return {x, words.Length("y"), 0};
}

// - `block NAME 0 0 2 0 2 1`: defines a block whose lines join these places
// - `label 1 2 "a bolt"`: a text in the sketch, 3.5 mm high
// - `insert NAME at 3 2 turned 90`: a block; `insert text TEXT at X Y SIZE` and `insert picture FILE at X Y SIZE`
//   likewise, each with `in SKETCH` at the end for another sketch than the one that is edited
const StepArea s_sketchInsertSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("block", [&](Words& words) {
        SketchInsertRequest::Definition definition{.what = Insertion::Definition, .text = FromUtf8(words.Next("name"))};
        words.RefuseMixed(4, 2);
        while (!words.AtEnd())
            definition.places.push_back(ReadPlace(words));
        Insert(application, std::move(definition));
    });
    scenario.Add("label", [&](Words& words) {
        constexpr double kHeight = 0.35; // of the default style
        SketchInsertRequest::Definition definition{
            .what = Insertion::Text, .places = {ReadPlace(words)}, .size = kHeight};
        definition.text = FromUtf8(words.Next("text"));
        words.ExpectEnd();
        Insert(application, std::move(definition));
    });
    scenario.Add("insert", [&](Words& words) {
        const std::string sketch = words.TakeEnd("in"); // which is a unit too
        SketchInsertRequest::Definition definition;
        definition.what = words.Take("text")      ? Insertion::Text
                          : words.Take("picture") ? Insertion::Picture
                                                  : Insertion::Block;
        const std::string text = words.Next("what");
        definition.text = FromUtf8(definition.what == Insertion::Picture ? folders.Find(text).string() : text);
        if (!words.Take("at"))
            throw StepError("'at' and a place are missing");
        definition.places.push_back(ReadPlace(words));
        if (definition.what != Insertion::Block)
            definition.size = words.Length("size");
        else if (words.Take("turned"))
            definition.size = words.Angle("angle");
        words.ExpectEnd();
        Insert(application, std::move(definition), sketch);
    });
});
} // namespace
