// Steps that define blocks, and that put blocks, texts and pictures into sketches.
#include "Application.h"
#include "SketchInsertRequest.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"
#include "ky/SketchRigidSetDef.h"

namespace {
using What = SketchInsertRequest::EWhat;

// The one with that name; without a name the one that is edited, or the newest.
TQuRef<KYxPlanarSketch> FindSketch(const ZOxSceneDoc& document, const std::wstring& name)
{
    // Where the document's component is no part, the loop gets an empty list and the answer is
    // null.
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    TQuRef<KYxPlanarSketch> found;
    for (const TQuRef<KYxFeature>& feature : part ? part->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>()) {
        const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
        if (!sketch)
            continue;
        // A block definition is a planar sketch too, and is accepted here when it is edited or
        // named.
        if (name.empty() ? sketch->HasState(KYxPlanarSketch::Edited) : sketch->GetName() == name)
            return sketch;
        // Each later sketch replaces the one before, so the last in the part's feature order
        // stays. Block definitions are passed over only here.
        if (name.empty() && !TQuRefCast<KYxSketchRigidSetDef>(sketch))
            found = sketch;
    }
    return found;
}

// An empty `sketch` leaves the choice to FindSketch. A failed request becomes a StepError, which
// stops the scenario.
void Process(Application& application, SketchInsertRequest::Definition definition, const std::string& sketch = {})
{
    ZOxSceneDoc& document = NeedDocument(application);
    definition.sketch = FindSketch(document, FromUtf8(sketch));
    const SmartPtr<SketchInsertRequest> request = MakeCounted<SketchInsertRequest>(std::move(definition));
    const JAxResult result = document.ProcessChangeRequest(*request);
    // Pumped before the result is looked at, so that it happens after a failed request too.
    PumpMessages();
    if (result.IsError())
        throw StepError(ToUtf8(result.GetString()));
}

PkGePoint3d ReadPlace(Words& words)
{
    const double x = words.Number("x");
    return {x, words.Number("y"), 0};
}

// The steps hold `application` and `folders` by reference, so both must outlive the scenario.
const StepArea sketchInsertSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("block", [&](Words& words) {
        SketchInsertRequest::Definition definition{.what = What::Definition, .text = FromUtf8(words.Next("name"))};
        // "block Bolt 0 0 2 0" gives two places; an x without its y is an error.
        while (!words.AtEnd())
            definition.places.push_back(ReadPlace(words));
        Process(application, std::move(definition));
    });
    scenario.Add("label", [&](Words& words) {
        constexpr double kHeight = 0.35; // of the default style
        SketchInsertRequest::Definition definition{.what = What::Text, .places = {ReadPlace(words)}, .size = kHeight};
        definition.text = FromUtf8(words.Next("text"));
        words.ExpectEnd();
        Process(application, std::move(definition));
    });
    scenario.Add("insert", [&](Words& words) {
        SketchInsertRequest::Definition definition;
        // Take moves on only when the word matches, so the name of a block is still there for
        // Next.
        definition.what = words.Take("text") ? What::Text : words.Take("picture") ? What::Picture : What::Block;
        const std::string text = words.Next("what");
        definition.text = FromUtf8(definition.what == What::Picture ? folders.Find(text).string() : text);
        if (!words.Take("at"))
            throw StepError("'at' and a place are missing");
        definition.places.push_back(ReadPlace(words));
        // `size` has two meanings: the size of a text or picture, but the turn of a block in
        // degrees.
        if (definition.what != What::Block)
            definition.size = words.Number("size");
        else if (words.Take("turned"))
            definition.size = words.Number("degrees");
        const std::string sketch = words.Take("in") ? words.Next("sketch") : "";
        // Checked before the request runs, so a line with words left over changes nothing.
        words.ExpectEnd();
        Process(application, std::move(definition), sketch);
    });
});
} // namespace
