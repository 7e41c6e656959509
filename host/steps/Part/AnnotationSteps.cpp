// Steps that put annotations on a part, open them, and print what they say.
#include "Application.h"
#include "Controls.h"
#include "GeometryAt.h"
#include "Jo/DrawTarget.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "Steps.h"
#include "Text.h"
#include "VO/SceneView.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component.h"

#include <ostream>

namespace {
void Annotate(const Application& application, Words& words)
{
    static const std::map<std::string, const wchar_t*> kStates{
        {"dimension", L"ZExFormattedDimBoxState"}, {"hole", L"ZEx3daHoleNoteState"}, {"text", L"ZExLeaderTextState"},
        {"texture", L"ZExSurfTXTState"},           {"weld", L"ZExWeldState"},
    };
    const std::string kind = words.Next("kind"), name = words.Next("name");
    const auto state = kStates.find(kind);
    if (state == kStates.end())
        throw StepError("there are no annotations of the kind '" + kind + "'");
    ZEx3DAnnotation::Definition definition{.state = state->second};
    const bool isDimension = kind == "dimension";
    const VYxENTITY::Kind geometry = isDimension      ? VYxENTITY::Kind::Vertex
                                     : kind == "hole" ? VYxENTITY::Kind::Edge
                                                      : VYxENTITY::Kind::Face;
    for (int i = 0; i < (isDimension ? 2 : 1); ++i) {
        definition.points.push_back(ReadPoint3(words));
        definition.references.push_back(FindGeometry(application, definition.points.back(), geometry));
    }
    if (!words.Take("at"))
        throw StepError("missing: at");
    definition.textPoint = ReadPoint3(words);
    if (kind == "text")
        definition.text = FromUtf8(name);
    QVxAddAnnotationReq request(FromUtf8(name), std::move(definition));
    Process(application, request);
}

std::vector<TQuRef<ZEx3DAnnotation>> GetAnnotations(const Application& application)
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(NeedEditedDocument(application).GetTQuDb());
    return model ? model->GetFollowers<ZEx3DAnnotation>() : std::vector<TQuRef<ZEx3DAnnotation>>();
}

TQuRef<QVx3DAnnotationNode> GetAnnotationNode(const TQuRef<ZEx3DAnnotation>& annotation)
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(annotation);
}

// - `annotate dimension NAME 0 0 2  2.5 0 2 at 1.25 0 2.8`: from one corner to another, and where the text stands; of
// `hole`,
//   `text`, `texture` and `weld` there is one point, on the rim or the face; a text is called what it reads
// - `open annotation NAME`: a double-click where the view shows its text
// - `print annotations`: what the view shows of each: its text, the points where it is attached and stands, and the
// rest of
//   its state
const StepArea annotationSteps([](Scenario& scenario, Application& application, const Folders&) {
    scenario.Add("annotate", [&](Words& words) { Annotate(application, words); });
    scenario.Add("open annotation", [&](Words& words) {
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
    });
});
} // namespace
