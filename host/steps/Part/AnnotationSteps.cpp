// Steps that put annotations on a part, open them, and print what they say.
#include "Application.h"
#include "Controls.h"
#include "Jo/DrawTarget.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvSrv/Annotation/MoveRequests.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/HoleNoteState.h"
#include "ky/Component/Component.h"
#include "steps/Part/GeometryAt.h"

#include <ostream>

namespace {
struct AnnotationKind
{
    const wchar_t* state;
    std::vector<VYxENTITY::Kind> geometry; // to which it is attached, one after the other
    bool hasText = false;                  // of its own, which is its name
};

const std::map<std::string, AnnotationKind>& GetKinds()
{
    constexpr auto vertex = VYxENTITY::Kind::Vertex, edge = VYxENTITY::Kind::Edge, face = VYxENTITY::Kind::Face;
    static const std::map<std::string, AnnotationKind> kinds{
        {"dimension", {L"ZExFormattedDimBoxState", {vertex, vertex}}},
        {"angle", {L"ZEx3daAngDimState", {vertex, vertex, vertex}}},
        {"diameter", {L"ZEx3daDiaDimState", {edge}}},
        {"radius", {L"ZEx3daRadDimState", {edge}}},
        {"hole", {L"ZEx3daHoleNoteState", {edge}}},
        {"thread", {L"ZEx3daThreadNoteState", {edge}}},
        {"text", {L"ZExLeaderTextState", {face}, true}},
        {"note", {L"ZEx3daGeneralNoteState", {}, true}},
        {"texture", {L"ZExSurfTXTState", {face}}},
        {"weld", {L"ZExWeldState", {face}}},
        {"datum", {L"ZExDatumIdState", {face}, true}},
        {"target", {L"ZExDatumTargetState", {face}, true}},
        {"tolerance", {L"ZExGDTState", {face}, true}},
    };
    return kinds;
}

// Symbols are attached to the edge at that place, or else to the face.
KYxWorkReference FindAttachment(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind,
                                std::vector<TQuRef<KYxComponentInstance>>& path)
{
    if (kind == VYxENTITY::Kind::Face)
        try {
            return FindGeometry(application, point, VYxENTITY::Kind::Edge, path);
        } catch (const StepError&) {
        }
    return FindGeometry(application, point, kind, path);
}

void Annotate(const Application& application, Words& words)
{
    const std::string kind = words.Next("kind"), name = words.Next("name");
    ZEx3DAnnotation::Definition definition;
    QVxAddAnnotationReq::Places places;
    if (kind == "promoted") {
        const std::wstring parameter = FromUtf8(words.Next("parameter"));
        const auto fragment = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb())->GetFragment();
        const auto promoted = ZEx3DAnnotation::Promote(fragment->FindVariable(parameter));
        if (!promoted)
            throw StepError("that parameter measures nothing");
        definition = *promoted;
    } else {
        const auto found = GetKinds().find(kind);
        if (found == GetKinds().end())
            throw StepError("there are no annotations of the kind '" + kind + "'");
        definition.state = found->second.state;
        for (const VYxENTITY::Kind geometry : found->second.geometry) {
            definition.points.push_back(ReadPoint3(words));
            definition.references.push_back(
                FindAttachment(application, definition.points.back(), geometry, places.emplace_back()));
        }
        if (kind == "hole" && !ZExHoleNoteState::FindHole(definition.references.front()))
            throw StepError("that edge belongs to no drilled hole; a 'diameter' measures it");
        if (found->second.hasText)
            definition.text = FromUtf8(name);
    }
    if (!words.Take("at") && !words.Take("text"))
        throw StepError("missing: at");
    definition.textPoint = ReadPoint3(words);
    while (words.Take("via"))
        definition.vertices.push_back(ReadPoint3(words));
    words.ExpectEnd();
    QVxAddAnnotationReq request(FromUtf8(name), std::move(definition), std::move(places));
    Process(application, request);
}

std::vector<TQuRef<ZEx3DAnnotation>> GetAnnotations(const Application& application)
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
    return model ? model->GetFollowers<ZEx3DAnnotation>() : std::vector<TQuRef<ZEx3DAnnotation>>();
}

TQuRef<ZEx3DAnnotation> FindAnnotation(const Application& application, const std::wstring& name)
{
    for (const TQuRef<ZEx3DAnnotation>& annotation : GetAnnotations(application))
        if (annotation->GetName() == name)
            return annotation;
    throw StepError("there is no annotation '" + ToUtf8(name) + "'");
}

TQuRef<QVx3DAnnotationNode> GetAnnotationNode(const TQuRef<ZEx3DAnnotation>& annotation)
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(annotation);
}

// - `annotate dimension NAME 0 0 2  2.5 0 2 at 1.25 0 2.8`: from one corner to another, and where the text stands,
//   which can also be called `text`; an `angle` has its corner first. `diameter`, `radius`, `hole` and `thread` have a
//   point on an edge, `text`, `texture`, `weld`, `datum`, `target` and `tolerance` one on an edge or a face, and a
//   `note` none. `promoted` has a parameter. What has a text of its own is called what it reads. `via 1 1 2` bends a
//   leader
// - `compose NAME FIRST SECOND`: makes a composite of annotations
// - `open annotation NAME`: a double-click where the view shows its text
// - `print annotations`: what the view shows of each: its text, the points where it is attached and stands, and the
//   rest of its state
const StepArea s_annotationSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("annotate", [&](Words& words) { Annotate(application, words); });
    scenario.Add("compose", [&](Words& words) {
        const std::wstring name = FromUtf8(words.Next("name"));
        std::vector<TQuRef<ZEx3DAnnotation>> members;
        while (!words.AtEnd())
            members.push_back(FindAnnotation(application, FromUtf8(words.Next("annotation"))));
        QVx3daComposeRequest request(name, members);
        Process(application, request);
    });
    scenario.AddForPlay("open annotation", [&](Words& words) {
        const std::wstring name = FromUtf8(words.Rest());
        VOxSceneView* view = application.GetView();
        for (const TQuRef<ZEx3DAnnotation>& annotation : GetAnnotations(application)) {
            if (annotation->GetName() != name)
                continue;
            const JOxDrawTarget* picture = view->GetGraphicsContext()->GetDrawTarget();
            if (!picture)
                throw StepError("the view has no room for its picture");
            const ZOxInPlaceEditor* editor = NeedDocument(application).GetInPlaceEditor();
            const PkGeMatrix3d place =
                editor && editor->IsConnected() ? editor->GetScenePath().NetXform() : PkGeMatrix3d();
            const PkGePoint3d device = picture->WorldToDevice(place * annotation->GetTextPoint());
            CPoint pixel(int(std::lround(device.x)), int(std::lround(device.y)));
            CRect shown;
            view->GetClientRect(&shown);
            if (!shown.PtInRect(pixel))
                throw StepError("the view doesn't show the annotation");
            view->ClientToScreen(&pixel);
            Click(pixel, MouseButton::Left, 2);
            return;
        }
        throw StepError("there is no annotation '" + ToUtf8(name) + "'");
    });
    scenario.AddPrint("annotations", [&application](std::ostream& output) {
        for (const TQuRef<ZEx3DAnnotation>& annotation : GetAnnotations(application)) {
            const TQuRef<QVx3DAnnotationNode> node = GetAnnotationNode(annotation);
            const TQuRef<ZExDraftingState> shown = node ? node->GetShownState() : annotation->GetState();
            output << ToUtf8(annotation->Describe(*shown)) << "\n";
        }
        const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
        for (const auto& composite :
             model ? model->GetFollowers<ZEx3DCompositeAnnotation>() : std::vector<TQuRef<ZEx3DCompositeAnnotation>>())
            output << ToUtf8(composite->Describe()) << "\n";
    });
});
} // namespace
