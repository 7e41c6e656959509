#include "Command/View/WheelZoom.h"

#include "Command/View/Resources.h"
#include "Command/View/ViewRecording.h"
#include "Command/View/ViewZoomer.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Message.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/ViewEvent.h"
#include "ZOUI/Util.h"

#include <map>

namespace {
constexpr UINT kBurstEnd = 500;        // milliseconds after the last turn
constexpr UINT kInteractiveTime = 800; // the same, until the picture is complete
constexpr double kPercentOfDelta = 0.16;

// Turns of the wheel that follow each other, in whichever views.
struct Burst
{
    uintptr_t timer = 0;
    uint64_t document = 0;                      // the serial number of the last one; it may be closed by the end
    std::map<uint64_t, JOxWorldCamera> cameras; // as the wheel left them, by the view's serial number
};

Burst& GetBurst()
{
    static Burst burst;
    return burst;
}

ZOxSceneDoc* FindDocument(uint64_t serial)
{
    if (const ZOxApp* app = serial ? ZOxUtil::GetApp() : nullptr)
        for (const auto& document : app->GetDocuments())
            if (document->GetSerial() == serial)
                return document.get();
    return nullptr;
}

void TellCommand(const ZOxSceneDoc& document, UINT id)
{
    if (ZOxCommand* command = document.UI() ? document.UI()->GetActiveCommand() : nullptr)
        command->OnCmdMsg(id, CN_RELAYED_EVENT, nullptr, nullptr);
}

// Drawings may show simpler pictures while the wheel turns.
void SetAnimating(const ZOxSceneDoc& document, bool isAnimating)
{
    static const bool isWanted = VOxDisplayPreferences::GetDisplayPreferences()->GetAnimateMousewheel();
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (document.GetDocumentType() != QOxDocument::DrawingDocument || !isWanted || !view)
        return;
    view->GetGraphicsContext()->SetIsAnimating(isAnimating);
    if (!isAnimating)
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

void EndBurst(HWND, UINT, uintptr_t id, DWORD)
{
    KillTimer(nullptr, id);
    const Burst burst = std::exchange(GetBurst(), {});
    if (const ZOxSceneDoc* document = FindDocument(burst.document)) {
        TellCommand(*document, ID_VIEW_END_INTERACTIVE);
        SetAnimating(*document, false);
    }
}

void ContinueBurst(ZOxSceneDoc& document)
{
    Burst& burst = GetBurst();
    burst.document = document.GetSerial();
    if (burst.timer)
        KillTimer(nullptr, burst.timer);
    else
        TellCommand(document, ID_VIEW_BEGIN_INTERACTIVE);
    SetAnimating(document, true);
    burst.timer = SetTimer(nullptr, 0, kBurstEnd, &EndBurst);
}

// Whether both show the surroundings of the target at the same pixels.
bool AreEqual(const JOxWorldCamera& wheel, const JOxWorldCamera& present, const VOxGraphicsContext& context)
{
    constexpr double kPixels = 0.5;
    double width, height;
    wheel.GetFieldOfView(width, height);
    const double reach = 0.2 * std::max(width, height);
    const JOxViewTransform first = wheel.GetTransform(context.GetWidth(), context.GetHeight());
    const JOxViewTransform second = present.GetTransform(context.GetWidth(), context.GetHeight());
    for (const PkGeVector3d& way : {PkGeVector3d(), PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis}) {
        const PkGePoint3d point = wheel.GetTarget() + way * reach;
        const PkGePoint3d a = first.ToDevice(point), b = second.ToDevice(point);
        if (!(std::abs(a.x - b.x) <= kPixels && std::abs(a.y - b.y) <= kPixels))
            return false;
    }
    return true;
}

// Zooms so that what lies under the pixel, at the depth of the target, stays there.
void ZoomToPixel(VOxGraphicsContext& context, double percent, CPoint pixel)
{
    JOxWorldCamera& camera = *context.GetCamera();
    const auto getTransform = [&] { return camera.GetTransform(context.GetWidth(), context.GetHeight()); };
    const JOxViewTransform before = getTransform();
    ZoomCamera(context, percent);
    const JOxViewTransform after = getTransform();
    const auto findPoint = [&](const JOxViewTransform& view) {
        return view.ToWorld(
            {double(pixel.x), double(pixel.y), (camera.GetTarget() - view.eye).dotProduct(view.direction)});
    };
    camera.Dolly(findPoint(before) - findPoint(after));
}
} // namespace

void ZoomByWheel(VOxSceneView& view, int delta, CPoint cursor)
{
    view.ResetMouseTracking();
    ZOxSceneDoc* document = view.GetDocument();
    if (document)
        document->GetPreviewSelectionSet()->RemoveAll();
    view.BeginTimedInteractive(kInteractiveTime);

    // One entry in the camera's history for all that the wheel does in one go.
    VOxGraphicsContext& context = *view.GetGraphicsContext();
    std::map<uint64_t, JOxWorldCamera>& cameras = GetBurst().cameras;
    const auto last = cameras.find(view.GetSerial());
    const bool continues = last != cameras.end() && AreEqual(last->second, *context.GetCamera(), context);
    const bool isRecorded = !continues && IsViewRecordingOn();
    if (isRecorded)
        view.RememberCameraChangeBegin();
    else if (!continues)
        view.RememberCurrentCamera();

    const uint64_t viewSerial = view.GetSerial();
    if (document) {
        ContinueBurst(*document); // the command may do anything when it hears of it
        if (!SerialNumber::IsAlive(viewSerial))
            return;
    }

    const VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    const double percent = preferences.GetWheelZoomSpeed() * -(delta * kPercentOfDelta);
    if (preferences.GetViewCommandOption(VOxDisplayPreferences::ZoomToCursor))
        ZoomToPixel(context, percent, cursor);
    else
        ZoomCamera(context, percent);
    GetBurst().cameras.insert_or_assign(viewSerial, *context.GetCamera());

    if (isRecorded)
        view.RememberCameraChangeEnd();
    else {
        ZOxViewEvent event(ZOxViewEvent::CameraChanged, &view, document);
        TQuNotifier::NotifyOf(event, kAfterChange);
    }
    view.InvalidateView(ZOX_UPDATE_SCENE, false);
}
