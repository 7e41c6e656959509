// Steps that place components in assemblies and edit them there, and what is printed of them.
#include "steps/Assembly/AssemblySteps.h"

#include "Application.h"
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Assembly/InterfaceResultRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "steps/Part/GeometryAt.h"

#include <algorithm>
#include <ostream>
#include <sstream>

KYxOccurrencePath FindOccurrence(const ZOxSceneDoc& document, const std::string& names)
{
    KYxOccurrencePath path;
    TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    std::istringstream stream(names);
    for (std::string name; std::getline(stream, name, '/');) {
        const auto assembly = TQuRefCast<KYxAssembly>(component);
        const TQuRef<KYxComponentInstance> instance = assembly ? assembly->FindInstance(FromUtf8(name)) : nullptr;
        if (!instance)
            throw StepError("there is no component '" + name + "'");
        path.Push(instance);
        component = instance->GetComponent();
    }
    return path;
}

namespace {
// "plate" or "plate<Short>".
void ReadFile(const Folders& folders, const std::string& text, QVxPlaceComponentReq::Definition& definition)
{
    const size_t state = text.find('<');
    definition.file = FromPath(folders.Find(text.substr(0, state)));
    if (state != std::string::npos)
        definition.modelState = FromUtf8(text.substr(state + 1, text.rfind('>') - state - 1));
}

void Place(Application& application, const Folders& folders, Words& words)
{
    QVxPlaceComponentReq::Definition definition;
    ReadFile(folders, words.Next("file"), definition);
    const PkGePoint3d place = ReadPoint3(words);
    words.RefuseLeft();
    definition.name = FromUtf8(words.Next("name"));
    if (words.Take("turned"))
        definition.position.setToRotation(words.Angle("angle"), PkGeVector3d::kZAxis);
    words.ExpectEnd();
    definition.position.setTranslation(place.asVector());
    ZOxDocUtil::FollowFilesOfOthers(definition.file, &NeedEditedDocument(application));
    const auto request = MakeCounted<QVxPlaceComponentReq>(std::move(definition));
    Process(application, *request);
}

// A flat face of the component's first body, by what the solid calls it: "top", "right". Of several solids in it the
// first one is meant, also where others have cut its face into pieces.
QVxConstrainComponentsReq::Plane FindFace(const ZOxSceneDoc& document, const std::string& component,
                                          const std::string& name)
{
    const KYxOccurrencePath path = FindOccurrence(document, component);
    const auto part = TQuRefCast<KYxPart>(KYxOccurrenceUtil::GetComponent(path));
    std::vector<VYxFACE> faces;
    if (part && !part->GetBodies().empty())
        faces = vyx::get_all_faces(part->GetBodies().front()->GetGeometry());
    std::erase_if(faces, [&](const VYxFACE& each) { return !vyx::get_whole(each.GetId()).text.ends_with("." + name); });
    if (faces.empty())
        throw StepError("'" + component + "' has no face '" + name + "'");
    const VYxFACE face = *std::ranges::min_element(faces, {}, vyx::get_feature);
    return {.path = {path.begin(), path.end()}, .node = part->GetBodies().front(), .entity = face.GetId()};
}

void Mate(Application& application, Words& words)
{
    ZOxSceneDoc& document = NeedDocument(application);
    const auto read = [&] {
        const std::string component = words.Next("component");
        return FindFace(document, component, words.Next("face"));
    };
    const QVxConstrainComponentsReq::Plane first = read();
    words.Take("to");
    const QVxConstrainComponentsReq::Plane second = read();
    const auto request = MakeCounted<QVxConstrainComponentsReq>(KYxAssyConstraint::Mate, first, second,
                                                                FromUtf8(words.WithUnit(words.Rest())));
    Expect(document.ProcessChangeRequest(*request));
}

void Match(const Application& application, Words& words)
{
    const ZOxSceneDoc& document = NeedEditedDocument(application);
    const auto read = [&] {
        return QVxInterfaceMatch::Pick{FindOccurrence(document, words.Next("component")).Last(), {}, {}};
    };
    const QVxInterfaceMatch::Pick first = read(), second = read();
    Process(application, *MakeCounted<QVxMatchInterfacesReq>(first, second));
}

// Where it stands: its origin, and unless it stands straight where its axes point.
void PrintComponent(std::ostream& output, const KYxComponentInstance& instance)
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    instance.GetPosition().getCoordSystem(origin, x, y, z);
    KYxDescription description(L"component", instance.GetName());
    description.Add(L"origin", origin);
    if (!x.isEqualTo(PkGeVector3d::kXAxis) || !y.isEqualTo(PkGeVector3d::kYAxis))
        description.Add(L"x", x).Add(L"y", y);
    if (!instance.GetModelState().empty())
        description.AddText(L"state", instance.GetModelState());
    output << ToUtf8(description.GetText()) << (instance.IsSuppressed() ? " suppressed" : "")
           << (instance.IsGrounded() ? " grounded" : "") << (instance.IsAdaptive() ? " adaptive" : "")
           << (instance.IsFlexible() ? " flexible" : "") << (instance.IsReference() ? " reference" : "")
           << (instance.GetDisplayMesh() ? " lightweight" : "")
           << (instance.IsUnresolved() && !instance.GetDisplayMesh()
                   ? " missing " + Quote(FromPath(ToPath(instance.GetFile()).filename()))
                   : "")
           << "\n";
}

void PrintComponents(std::ostream& output, const KYxAssembly& assembly)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances())
        PrintComponent(output, *instance);
    for (const TQuRef<KYxAssyConstraint>& constraint : assembly.GetConstraints())
        if (const TQuRef<KYxReal> value = constraint->GetValue())
            output << "constraint " << Quote(constraint->GetName()) << " equation " << Quote(value->GetEquation())
                   << (constraint->IsSuppressed() ? " suppressed" : "") << "\n";
}

// - `place plate.qpk 10 0 0 B`: a file as a component of the assembly, with its origin there and that name; also
//   `"plate.qpk<Short>"`, a model state, and with `turned 90` at the end about Z
// - `mate A top to B bottom 1 cm`: holds a face of a component so far from that of another, which comes to
//   it; with a later value what was placed first stays, unless another one is grounded
// - `match A C`: moves C to where one of its interfaces matches one of A; once others hold C too, what was placed first
//   stays
const StepArea s_assemblySteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("place", [&](Words& words) { Place(application, folders, words); });
    scenario.Add("mate", [&](Words& words) { Mate(application, words); });
    scenario.Add("match", [&](Words& words) { Match(application, words); });
    scenario.AddPrint("model", [&](std::ostream& output) {
        const ZOxSceneDoc& edited = NeedEditedDocument(application);
        if (const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(edited.GetTQuDb())))
            PrintComponents(output, *assembly);
    });
});
} // namespace

void EditInPlace(const Application& application, const std::string& component)
{
    ZOxSceneDoc& document = NeedDocument(application);
    const KYxOccurrencePath occurrence = FindOccurrence(document, component);
    Expect(QVxInPlaceEdit::Begin(document, occurrence));
}

void EndEdit(const Application& application)
{
    QVxInPlaceEdit::End(NeedDocument(application));
    PumpMessages();
}
