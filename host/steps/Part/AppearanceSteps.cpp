// Steps that paint models, and what is printed of how they look.
#include "Application.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Appearance/AppearanceRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/DisplayMesh.h"
#include "ky/Part/Part.h"

#include <ostream>

namespace {

// Nothing leaves the switch by its break, so it shares the last return with a value that is none
// of the enumerators.
const char* NameOfSource(KYxShownAppearance::ESource source)
{
    switch (source) {
    case KYxShownAppearance::Face:
        return "face";
    case KYxShownAppearance::Feature:
        return "feature";
    case KYxShownAppearance::BodyInAssembly:
        return "body in assembly";
    case KYxShownAppearance::Body:
        return "body";
    case KYxShownAppearance::Component:
        return "component";
    case KYxShownAppearance::Part:
        return "part";
    case KYxShownAppearance::Material:
        return "material";
    case KYxShownAppearance::Nothing:
        break;
    }
    return "nothing";
}

// Begins with a space and ends without a newline, so the caller writes the word in front and
// closes the line. The shares run from 0 to 1 and are scaled and rounded: 0.5 gives 127.5 and is
// printed as 128.
void PrintColor(std::ostream& output, const std::wstring& name, const JOxColor& color)
{
    output << " " << Quote(name);
    for (const float share : {color.red, color.green, color.blue})
        output << " " << std::lround(share * 255);
}

// Ends the line that the caller has begun with "face".
void PrintShown(std::ostream& output, const KYxShownAppearance& shown)
{
    PrintColor(output, shown.GetName(), shown.GetColor());
    output << (shown.isTurned ? " turned" : "") << " of " << NameOfSource(shown.source) << "\n";
}

// Goes down depth first: a line for each instance, then what lies below it. The path holds the
// instances passed on the way and is empty for the edited document itself.
void PrintAppearances(std::ostream& output, const TQuRef<KYxComponent>& component, const KYxOccurrencePath& path)
{
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            // A copy for each instance: pushing onto the shared path would leave this instance in
            // front of its next sibling.
            KYxOccurrencePath below = path;
            below.Push(instance);
            output << "component " << Quote(instance->GetName()) << "\n";
            PrintAppearances(output, instance->GetComponent(), below);
        }
    const auto part = TQuRefCast<KYxPart>(component);
    // Without a component both casts above give null, and just the display mesh of the last
    // instance can tell what is shown. Last() is asked only after IsEmpty(), as the top call comes
    // with an empty path.
    if (!part && !component && !path.IsEmpty() && path.Last()->GetDisplayMesh()) { // of a lightweight assembly
        const KYxDisplayMesh& mesh = *path.Last()->GetDisplayMesh();
        for (const KYxDisplayMesh::Face& face : mesh.faces) {
            output << "face";
            // What the assembly gives the body goes before the look stored in the mesh. The mesh
            // look is printed where the face has no body or the assembly gives it nothing, and
            // then without a source.
            const KYxShownAppearance placed = KYxShownAppearance::InAssembly(path, face.body);
            if (face.body && placed.source != KYxShownAppearance::Nothing) {
                PrintShown(output, placed);
                continue;
            }
            // face.look is an index into looks, so an empty table has to be caught before it is
            // used.
            const KUxTavrineAssetPtr look = mesh.looks.empty() ? nullptr : mesh.looks[face.look].appearance;
            PrintColor(output, KUxTavrineUtil::GetAssetInstanceUIName(look), KUxTavrineUtil::GetAppearanceColor(look));
            output << "\n";
        }
    }
    if (!part)
        return;
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry())) {
            output << "face " << face.GetId().text;
            PrintShown(output, KYxShownAppearance::Of(*body, face, path));
        }
}

// Takes just the words of the target and leaves the rest to the caller. A face is handed on by the
// name as typed, without a search; components, bodies and features are looked up here, and a miss
// or an unknown kind ends at the throw.
KYxPaintTarget TakeTarget(Words& words, const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    if (words.Take("part"))
        return {};
    const std::string kind = words.Next("kind"), name = words.Next("name");
    if (kind == "face")
        return {.face = {name}};
    if (kind == "component") {
        const auto assembly = TQuRefCast<KYxAssembly>(component);
        // Searches the instances of the edited assembly itself, so the path has one element. In a
        // part the assembly is null, and the step fails as it does for an unknown name.
        if (const auto instance = assembly ? assembly->FindInstance(FromUtf8(name)) : nullptr)
            return KYxPaintTarget::Of(KYxOccurrencePath({instance}));
    } else if (const auto part = TQuRefCast<KYxPart>(component)) {
        // Names are compared in the order of the bodies, and the first match is taken.
        for (const TQuRef<KYxBody>& body : part->GetBodies())
            if (kind == "body" && ToUtf8(body->GetName()) == name)
                return KYxPaintTarget::Of(*body);
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (kind == "feature" && ToUtf8(feature->GetName()) == name)
                return KYxPaintTarget::Of(*feature);
    }
    throw StepError("there is no " + kind + " '" + name + "'");
}

// - `paint face F3.top Red`: gives something an appearance; also `paint body Solid1 Red`, and the same with `feature`
//   and `component`, or `paint part Red`. Without an appearance it loses its own
// - `print appearances`: what each face shows, the red, green and blue of its colour, and what has that appearance
const StepArea s_appearanceSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("paint", [&](Words& words) {
        const KYxPaintTarget target = TakeTarget(words, NeedEditedDocument(application));
        // Can be asked only after the target has taken its words, since whatever is left then is
        // the appearance.
        const std::wstring appearance = words.AtEnd() ? std::wstring() : FromUtf8(words.Next("appearance"));
        Expect(NeedEditedDocument(application)
                   .ProcessChangeRequest(*MakeCounted<QVxPaintReq>(appearance, std::vector{target})));
    });
    scenario.AddPrint("appearances", [&](std::ostream& output) {
        PrintAppearances(output, KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()), {});
    });
});

} // namespace
