/*
 * Turns the messages of a 3D mouse into camera moves. A view first needs a driver handle, which in
 * turn needs a successful InitMagellan; OnSpaceball then fetches the driver's event through that
 * handle. The first motion opens a burst, later ones move the camera, and the release of the cap
 * or the loss of the focus closes it, so a whole push is remembered as one camera change. The
 * modes, the handles and the view being moved sit in one static object that all listeners share,
 * so a mode holds for every document.
 */
#include "Command/Navigation/MagellanListener.h"

#include "Command/View/Display/Resources.h"
#include "KU/LocalStylesManager.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/SelectSorter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"
#include "siappdll/Driver.h"

#include <map>

IMPLEMENT_DYNAMIC(QVxMagellanListener, ZOxEventTarget)

BEGIN_MESSAGE_MAP(QVxMagellanListener, ZOxEventTarget)
ON_EVENT(QVxMagellanListener::GetMessageId(), OnSpaceball)
ON_EVENT(WM_SETFOCUS, OnSetFocus)
ON_EVENT(WM_KILLFOCUS, OnKillFocus)
END_MESSAGE_MAP()

namespace {
struct Device
{
    bool isTried = false, isInitialized = false;
    bool isFlythrough = false, isRollLocked = false;
    bool isBusy = false;                // picking and changes of the focus may bring the next message
    const ZOxView* movedView = nullptr; // from the first motion until the cap is released
    // A null handle is kept as well: it marks a view for which SiOpen gave none, so it is not
    // tried again.
    std::map<const ZOxView*, SiDriver::Handle> handles;
};

Device& GetDevice()
{
    static Device device;
    return device;
}

// Sets the flag for a scope and clears it on every way out. It does not nest, since the end of an
// inner one would clear the flag for the outer one too; test isBusy before making one.
class Busy
{
public:
    Busy() { GetDevice().isBusy = true; }
    Busy(const Busy&) = delete;
    ~Busy() { GetDevice().isBusy = false; }
};

// Flying is possible in a perspective only.
void ShowPerspective(VOxSceneView* view)
{
    if (view && view->Is3dView() && view->GetCameraType() != JOxCamera::Perspective)
        view->SendMessage(WM_COMMAND, ID_PERSPECTIVE);
}
} // namespace

// --- The device ------------------------------------------------------------------------------------------------------

UINT QVxMagellanListener::GetMessageId()
{
    // Windows gives the same number for the same text to every program of the session, so the
    // driver and this listener agree on it.
    static const UINT id = RegisterWindowMessage(L"SpaceWareMessage00");
    return id;
}

bool QVxMagellanListener::InitMagellan()
{
    Device& device = GetDevice();
    // The exchange marks the attempt before the driver is asked, so a later call returns the
    // stored answer, even after a failure.
    if (!std::exchange(device.isTried, true)) {
        const SiDriver* driver = SiDriver::Get();
        device.isInitialized = driver && driver->SiInitialize() == SiDriver::kNoError;
    }
    return device.isInitialized;
}

bool QVxMagellanListener::IsMagellanInitialized()
{
    return GetDevice().isInitialized;
}

void QVxMagellanListener::AddSpaceballHandle(ZOxView* view)
{
    Device& device = GetDevice();
    if (!device.isInitialized || !view || device.handles.contains(view))
        return;
    const SiDriver& driver = *SiDriver::Get();
    SiOpenData data;
    driver.SiOpenWinInit(&data, view->GetSafeHwnd());
    device.handles[view] =
        driver.SiOpen("Morvanta Zedadaro", SiDriver::kAnyDevice, nullptr, SiDriver::kEventMode, &data);
    driver.SiSetUiMode(nullptr, 0);
}

void QVxMagellanListener::RemoveSpaceballHandle(ZOxView* view)
{
    Device& device = GetDevice();
    const auto found = device.handles.find(view);
    if (found == device.handles.end())
        return;
    if (found->second)
        SiDriver::Get()->SiClose(found->second);
    // The map is keyed by the address of the view, so the entry must go before the view does. The
    // same holds for movedView: a new view at that address would seem to be in the middle of a
    // burst.
    device.handles.erase(found);
    if (device.movedView == view)
        device.movedView = nullptr;
}

void QVxMagellanListener::SetCameraRollMode(bool on)
{
    GetDevice().isRollLocked = !on;
}

bool QVxMagellanListener::IsCameraRollMode()
{
    return !GetDevice().isRollLocked;
}

void QVxMagellanListener::SetFlythroughMode(bool on)
{
    GetDevice().isFlythrough = on;
    // Switching the mode off leaves the view in perspective.
    if (on)
        ShowPerspective(VOxSceneUtil::GetActiveView());
}

bool QVxMagellanListener::IsFlythroughMode()
{
    return GetDevice().isFlythrough;
}

// --- What the user does ----------------------------------------------------------------------------------------------

YUxTargetStatus QVxMagellanListener::OnSpaceball(YUxEvent* event)
{
    constexpr double kStep = 0.1; // of what the device counts
    Device& device = GetDevice();
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return yux::kLetGo;
    const auto handle = device.handles.find(view);
    if (handle == device.handles.end() || !handle->second)
        return OnSetFocus(event);
    // Picking or a change of the camera can pump messages and lead back here; such a nested event
    // is dropped instead of starting a second burst.
    if (device.isBusy)
        return yux::kLetGo;

    const Busy busy;
    const SiDriver& driver = *SiDriver::Get();
    SiGetEventData data;
    SiEvent input;
    driver.SiGetEventWinInit(&data, GetMessageId(), event->wParam, event->lParam);
    if (driver.SiGetEvent(handle->second, 0, &data, &input) != SiDriver::kIsEvent)
        return yux::kLetGo;

    if (input.type == SiEvent::Motion) {
        const auto& [x, y, z] = input.translation;
        const auto& [aboutX, aboutY, aboutZ] = input.rotation;
        // The signs turn the way of the cap into the way of the view: a translation of 50 along x
        // gives right = -5, so the model seems to go right.
        const Motion motion{-kStep * x, -kStep * y, -kStep * z, kStep * aboutX, kStep * aboutY, -kStep * aboutZ};
        if (device.movedView != view)
            BeginBurst(*view, aboutX || aboutY || aboutZ);
        UpdateCameraFromMagellan(*view, motion);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    } else if (input.type == SiEvent::Zero) {
        EndBurst(*view, false);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
    return yux::kLetGo;
}

// OnSpaceball also comes here for a view without a handle, so flying gets its perspective in that
// case too.
YUxTargetStatus QVxMagellanListener::OnSetFocus(YUxEvent* event)
{
    if (IsMagellanInitialized() && IsFlythroughMode())
        ShowPerspective(VOxSceneUtil::GetView(event));
    return yux::kLetGo;
}

YUxTargetStatus QVxMagellanListener::OnKillFocus(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (GetDevice().isBusy || !view || GetDevice().movedView != view)
        return yux::kLetGo;
    const Busy busy;
    // A value field in the view may take the focus while the user goes on moving.
    bool isField = false;
    // wParam is the window that gets the focus. FromHandlePermanent gives null for a window of
    // another program, so the loop does not run and the burst ends fully.
    for (CWnd* window = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(event->wParam)); window && !isField;
         window = window->GetParent())
        isField = dynamic_cast<ZOxHUDFieldDialogBase*>(window);
    EndBurst(*view, isField);
    return yux::kLetGo;
}

// --- The camera ------------------------------------------------------------------------------------------------------

namespace {
// On the face in the middle of the view.
std::optional<PkGePoint3d> FindPointInMiddle(VOxSceneView& view)
{
    constexpr double kFar = 1e6;
    const VOxGraphicsContext& context = *view.GetGraphicsContext();
    const JOxViewTransform transform = context.GetCamera().GetTransform(context.GetWidth(), context.GetHeight());
    const PkGePoint3d middle = transform.ToWorld({double(context.GetWidth() / 2), double(context.GetHeight() / 2),
                                                  transform.ToDevice(context.GetCamera().GetTarget()).z});
    // The sorter measures from a point far back along the line of sight, so that what lies nearest
    // to the viewer comes first, even when the target is deep inside the model.
    QVxSelectSorter sorter(middle - transform.direction * kFar, view.GetToleranceFigurer());
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    const auto found = MakeCounted<ZOxSelectionSet>();
    view.Select(middle, found, &filter, &sorter);
    const SmartPtr<VOxSelection> first = VOxToSceneSelection(found->GetFirst());
    if (!first)
        return {};
    // The closest point is in the coordinates of the picked object; NetXform brings it into the
    // world, where the camera's target lives.
    PkGePoint3d point = first->ClosestPoint();
    return point.transformBy(first->NetXform());
}

PkGeVector3d GetUp(const VOxSceneView& view)
{
    const ZOxSceneDoc* document = view.GetDocument();
    const KUxLocalStylesManager* styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    return styles ? styles->GetUpView() : PkGeVector3d{0, 0, 1};
}
} // namespace

void QVxMagellanListener::BeginBurst(VOxSceneView& view, bool turns)
{
    view.BeginInteractive();
    view.RememberCameraChangeBegin();
    GetDevice().movedView = &view;
    // Decided by the first motion alone: a burst that begins with a plain push skips the pick and
    // keeps its target, even if the cap is turned later.
    if (!turns || !VOxDisplayPreferences::GetDisplayPreferences()->GetTrackSelection())
        return;
    // This comes after RememberCameraChangeBegin, so the new target belongs to the remembered
    // change. With nothing in the middle of the view the old target stays.
    if (const std::optional<PkGePoint3d> center = FindPointInMiddle(view))
        view.GetGraphicsContext()->GetCamera()->SetTarget(*center, true);
}

void QVxMagellanListener::EndBurst(VOxSceneView& view, bool isInteractive)
{
    view.RememberCameraChangeEnd();
    // With the focus in a value field the view stays interactive, while the camera change is
    // closed all the same.
    if (!isInteractive)
        view.EndInteractive();
    GetDevice().movedView = nullptr;
}

void QVxMagellanListener::UpdateCameraFromMagellan(VOxSceneView& view, const Motion& motion)
{
    constexpr double kSmallestFactor = 0.5;
    constexpr double kSmallestLean = 0.1; // between where the view looks and what is up
    const VOxGraphicsContext& context = *view.GetGraphicsContext();
    JOxWorldCamera& camera = *view.GetGraphicsContext()->GetCamera();
    const bool is3d = view.Is3dView(), flies = IsFlythroughMode() && is3d;

    if (motion.away) {
        // An away of 20 gives 0.8, so the field shrinks by a fifth; -20 gives 1.2. Without the
        // lower bound, 100 would give an empty field and more than that a negative one.
        const double factor = std::max(1 - motion.away / 100, kSmallestFactor);
        if (flies)
            camera.Dolly(camera.GetViewDirection() * -(camera.GetDistance() * (1 - factor)));
        else {
            double width, height;
            camera.GetNominalFieldOfView(width, height);
            camera.FrameExtent(width * factor, height * factor);
        }
    }
    if (motion.right || motion.up) {
        // Taken after the zoom above, so the shift fits the new scale: with a scale of 50, a
        // motion of 10 becomes 0.2 in the world.
        const JOxViewTransform transform = camera.GetTransform(context.GetWidth(), context.GetHeight());
        const PkGeVector3d way = (transform.right * motion.right + transform.up * motion.up) / transform.scale;
        camera.Dolly(flies ? -way : way);
    }
    if (!is3d)
        return;
    if (motion.roll)
        camera.Roll((flies ? -motion.roll : motion.roll) / 100);
    if (flies)
        camera.Pan(motion.spin / 200, motion.tilt / 200);
    else
        camera.Orbit(-motion.spin / 100, -motion.tilt / 100);
    // Runs last, to take back the lean that the roll and the turns brought in. For unit vectors
    // the length is the sine of the angle, so within about 6 degrees of the up direction the
    // camera is left alone, where up would be ill-defined.
    if (const PkGeVector3d up = GetUp(view);
        !IsCameraRollMode() && camera.GetViewDirection().crossProduct(up).length() > kSmallestLean)
        camera.SetUpVector(up);
}
