/*
 * Draws a handle of grips and a ring over a scene view and turns mouse drags on it into new
 * translation, angle and scale values. Picture paints it after the scene; Hands listens to the
 * command's mouse events, asks Find which zone is under the pixel and passes presses, moves and
 * releases to StartDrag and Drag. All three work from the owner's m_middle, m_zones, m_dragged and
 * m_hovered. Show has to come before any drag, since StartDrag reads the view. Results leave
 * through the notifier, which turns them into interactor events.
 */
#include "ZOUI/Interaction/TextureManipulator.h"

#include "VO/SceneView.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Interaction/Command.h"

#include <numbers>
#include <sstream>

namespace {
using Zones = XformControlHost;

// From the middle, in pixels, to the right and down. The ring is turned anywhere.
struct ZonePlace
{
    Zones::HotZone zone;
    int x, y;
};
constexpr int kRing = 42;
// The outermost grips are centred at 58, and 58 + 6 for half a grip gives 64, half of kSize. The
// nearest two centres are 22 apart, more than twice kReach, so no pixel belongs to two grips and
// Find doesn't depend on the order here.
constexpr ZonePlace kZonePlaces[] = {
    {Zones::MoveFreely, 0, 0}, {Zones::MoveX, 22, 0},   {Zones::MoveY, 0, -22},      {Zones::Rotate, -30, -30},
    {Zones::ScaleX, 58, 0},    {Zones::ScaleY, 0, -58}, {Zones::ScaleBoth, 50, -50},
};
constexpr double kPerLength = 5;     // a translation of so much moves the picture by a centimetre
constexpr int kGrip = 6, kReach = 8; // half the size of what is seen, and of what can be taken

constexpr JOxColor kHandle{0.15f, 0.45f, 0.80f, 1}, kHandleHover{0.98f, 0.62f, 0.10f, 1};
constexpr JOxColor kHandleGrey{0.62f, 0.65f, 0.68f, 1}, kHandleLine{1, 1, 1, 1};
} // namespace

// --- In the view -----------------------------------------------------------------------------------------------------

class WAxTextureManipulator::Picture : public VOxSceneViewObserver
{
public:
    explicit Picture(const WAxTextureManipulator& owner) : m_owner(owner) {}

    VOxSceneView* view = nullptr; // null: it isn't shown

    // The view goes away by itself, so it is forgotten here; otherwise a later Hide() or Redraw()
    // would call into a destroyed view.
    void OnViewDestroy() override { view = nullptr; }
    void OnPostRenderScene(VOxGraphicsContext& context) override
    {
        JOxDrawTarget& target = *context.GetDrawTarget();
        target.Push(0, 0);
        // At() gives pixels of the view, not model points, so the camera must be the device's
        // before anything is drawn. Pop at the end ends what Push began.
        target.SetDeviceCamera(0, 0);
        target.SetLit(false);
        const Zones::HotZone ring = Zones::Rotate;
        if (m_owner.GetState(ring) != Hidden) {
            std::vector<PkGePoint3d> circle;
            constexpr int kSteps = 48;
            // Runs to kSteps inclusive: 49 points, 7.5 degrees apart, the last on top of the
            // first, which closes the ring.
            for (int i = 0; i <= kSteps; ++i) {
                const double angle = i * 2 * std::numbers::pi / kSteps;
                circle.push_back(At(std::cos(angle) * kRing, std::sin(angle) * kRing));
            }
            DrawLine(target, circle, GetColor(ring));
        }
        for (const ZonePlace& place : kZonePlaces) {
            if (m_owner.GetState(place.zone) == Hidden)
                continue;
            const JOxColor& color = GetColor(place.zone);
            // The two move grips get a shaft from the middle. It is drawn before its grip, so that
            // the grip covers the shaft's end.
            if (place.zone == Zones::MoveX || place.zone == Zones::MoveY)
                DrawLine(target, {{At(0, 0), At(place.x, place.y)}}, color);
            DrawGrip(target, place, color);
        }
        target.Pop(0);
    }

private:
    PkGePoint3d At(double x, double y) const { return {m_owner.m_middle.x + x, m_owner.m_middle.y + y, 0}; }
    const JOxColor& GetColor(Zones::HotZone zone) const
    {
        // During a drag just the dragged zone is lit, even if the mouse has left it; the hovered
        // one counts when nothing is dragged. This relies on None being 0.
        const bool isActive = zone == m_owner.m_dragged || (!m_owner.m_dragged && zone == m_owner.m_hovered);
        return m_owner.GetState(zone) == Greyed ? kHandleGrey : isActive ? kHandleHover : kHandle;
    }
    // All of it lies equally deep: what is drawn later would be hidden. The step is more than lines and markers have
    // before surfaces.
    static void PutOver(JOxDrawTarget& target) { target.SetDepthPriority(target.GetDepthPriority() + 5); }
    // With a border, so that it is seen on every surface.
    static void DrawLine(JOxDrawTarget& target, const std::vector<PkGePoint3d>& points, const JOxColor& color)
    {
        // Two passes, the wide one first: 5 pixels of border colour, then 2.5 of the real colour,
        // which leaves 1.25 to be seen on either side.
        for (const auto& [each, width] : {std::pair(kHandleLine, 5.0f), {color, 2.5f}}) {
            PutOver(target);
            target.SetColor(each);
            target.SetLineStyle({JOxLineStyle::kSolid, width});
            target.DrawPolyline(points);
        }
    }
    void DrawGrip(JOxDrawTarget& target, const ZonePlace& place, const JOxColor& color) const
    {
        if (place.zone == Zones::Rotate || place.zone == Zones::MoveFreely) {
            // Sizes here are whole widths: 14 for the border and 10 for the filling, so 2 pixels
            // of border all round.
            for (const auto& [each, size] : {std::pair(kHandleLine, 2 * kGrip + 2), {color, 2 * kGrip - 2}}) {
                PutOver(target);
                target.SetColor(each);
                target.DrawMarker(At(place.x, place.y), size);
            }
            return;
        }
        static constexpr uint32_t kSquare[] = {0, 1, 2, 0, 2, 3};
        // These are half widths, 6 and 4.5. The added 0.0 makes the pair hold a double; as an int,
        // 4.5 would lose its fraction.
        for (const auto& [each, half] : {std::pair(kHandleLine, kGrip + 0.0), {color, kGrip - 1.5}}) {
            const PkGePoint3d corners[] = {At(place.x - half, place.y - half), At(place.x - half, place.y + half),
                                           At(place.x + half, place.y + half), At(place.x + half, place.y - half)};
            PutOver(target);
            target.SetMaterial(JOxMaterial(each, 0));
            target.DrawTriangles({corners, {}, kSquare});
        }
    }

    const WAxTextureManipulator& m_owner;
};

// Takes the mouse from the command while it is over the handle.
class WAxTextureManipulator::Hands : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit Hands(WAxTextureManipulator& owner) : m_owner(owner) {}

    YUxTargetStatus OnMouseMove(YUxEvent* event)
    {
        // While a drag runs, moves go to it wherever the mouse is, and m_hovered keeps its value
        // until the drag is over.
        if (GetState() == Active) {
            m_owner.Drag(event->Position(), false);
            return {};
        }
        const Zones::HotZone zone = FindZone(event);
        // The new zone is stored in any case, but the view is repainted just when it differs, not
        // on each mouse move.
        if (zone != std::exchange(m_owner.m_hovered, zone))
            m_owner.Redraw();
        return zone == Zones::None ? yux::kContinue : yux::kStopOffering;
    }
    YUxTargetStatus OnLButtonDown(YUxEvent* event)
    {
        if (GetState() == Active)
            return {};
        const Zones::HotZone zone = FindZone(event);
        if (zone == Zones::None)
            return {};
        // FindZone has found a zone, so the picture is shown and its view isn't null, as StartDrag
        // needs.
        m_owner.StartDrag(zone, event->Position());
        return yux::kTake;
    }
    YUxTargetStatus OnLButtonUp(YUxEvent* event)
    {
        if (GetState() != Active)
            return {};
        m_owner.Drag(event->Position(), true);
        return yux::kDone;
    }
    YUxTargetStatus OnCancelMode(YUxEvent*)
    {
        if (GetState() != Active)
            return {};
        m_owner.CancelDrag();
        return yux::kDone;
    }
    // After a normal release m_dragged is already None, and CancelDrag does nothing.
    void OnTerminate(int64_t) override { m_owner.CancelDrag(); } // if it isn't done

private:
    Zones::HotZone FindZone(const YUxEvent* event) const
    {
        // Positions are pixels of the view the event came from, so they can be compared with
        // m_middle in that view alone. Asking IsShown() first keeps a null view from matching the
        // null of a hidden picture.
        const bool isOver = m_owner.IsShown() && GetView(event) == m_owner.m_picture->view;
        return isOver ? m_owner.Find(event->Position()) : Zones::None;
    }

    WAxTextureManipulator& m_owner;
};

BEGIN_MESSAGE_MAP(WAxTextureManipulator::Hands, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnLButtonUp)
ON_EVENT(WM_CANCELMODE, OnCancelMode)
END_MESSAGE_MAP()

// --- The input -------------------------------------------------------------------------------------------------------

WAxTextureManipulator::WAxTextureManipulator(WAxInteractor* interactor, std::wstring name, WAxToken token)
    : WAxInput(interactor, std::move(name), std::move(token), EditorInput), m_picture(std::make_unique<Picture>(*this)),
      m_hands(std::make_unique<Hands>(*this))
{
    Optional(true);
}

WAxTextureManipulator::~WAxTextureManipulator()
{
    // The view holds a plain pointer to m_picture, which must be taken back before the members are
    // destroyed.
    Hide();
}

void WAxTextureManipulator::OnInteractorActivate()
{
    if (WAxCommand* const command = Interactor()->Command())
        command->GetFWCommand()->AddListener(m_hands.get(), true);
}

void WAxTextureManipulator::OnInteractorTerminate()
{
    // Undoes what OnInteractorActivate and Show registered. The listener is a plain pointer to
    // m_hands, so it has to be removed while this object still lives.
    Hide();
    if (WAxCommand* const command = Interactor()->Command())
        command->GetFWCommand()->RemoveListener(m_hands.get());
}

void WAxTextureManipulator::OnDisabledChanged()
{
    // Enabling the input again doesn't bring the handle back; someone has to call Show().
    if (Disabled())
        Hide();
}

void WAxTextureManipulator::SetValues(const Values& values)
{
    // Drag computes from m_valuesBefore and would overwrite values set in between.
    if (!m_dragged)
        m_values = values;
}

void WAxTextureManipulator::Show(VOxSceneView& view, CPoint middle)
{
    // Can be called again and again with the same place without causing a repaint.
    if (m_picture->view == &view && m_middle == middle)
        return;
    if (m_picture->view != &view) {
        // One Picture serves one view at a time, so it leaves the old view, which is repainted
        // without it, before it joins the new one.
        Hide();
        view.AddTransientObserver(m_picture.get());
        m_picture->view = &view;
    }
    m_middle = middle;
    Redraw();
}

void WAxTextureManipulator::Hide()
{
    if (VOxSceneView* const view = std::exchange(m_picture->view, nullptr)) {
        view->RemoveTransientObserver(m_picture.get());
        view->Invalidate(FALSE);
    }
}

bool WAxTextureManipulator::IsShown() const
{
    return m_picture->view != nullptr;
}

void WAxTextureManipulator::Redraw()
{
    if (m_picture->view)
        m_picture->view->Invalidate(FALSE);
}

WAxTextureManipulator::EZoneState WAxTextureManipulator::GetState(HotZone zone) const
{
    // A zone without an entry is usable, which is why EnableHotZone just erases.
    const auto found = m_zones.find(zone);
    return found == m_zones.end() ? Usable : found->second;
}

XformControlHost::HotZone WAxTextureManipulator::Find(CPoint pixel) const
{
    const int x = pixel.x - m_middle.x, y = pixel.y - m_middle.y;
    // The grip under the pixel decides: if it is greyed or hidden the answer is None, and the ring
    // isn't tried.
    for (const ZonePlace& place : kZonePlaces)
        if (std::abs(x - place.x) <= kReach && std::abs(y - place.y) <= kReach)
            return GetState(place.zone) == Usable ? place.zone : XformControlHost::None;
    // The ring can be taken from 38 to 46 pixels from the middle. For example, 42 to the right and
    // 0 down lies in no grip's square, but its distance is 42, so it turns.
    const bool isOnRing = std::abs(std::hypot(x, y) - kRing) <= 4;
    return isOnRing && GetState(XformControlHost::Rotate) == Usable ? XformControlHost::Rotate : XformControlHost::None;
}

// --- Drags -----------------------------------------------------------------------------------------------------------

void WAxTextureManipulator::StartDrag(HotZone zone, CPoint pixel)
{
    m_dragged = zone;
    m_hasMoved = false;
    m_start = pixel;
    m_valuesBefore = m_values;
    // Taken once, at the press, as the model length of a pixel: the scale of the drag stays the
    // same if the view zooms meanwhile, and Drag needs no view.
    m_pixelLength = m_picture->view->GetGraphicsContext()->GetModelTolerance();
    Redraw();
}

void WAxTextureManipulator::Drag(CPoint pixel, bool isEnd)
{
    if (!m_dragged)
        return;
    // Once the mouse has moved, coming back to m_start no longer ends up here but counts as a
    // step, so that the values follow it back.
    if (!m_hasMoved && pixel == m_start) { // a mere click changes nothing
        if (isEnd)
            m_dragged = XformControlHost::None;
        return Redraw();
    }
    const HotZone zone = m_dragged;
    // The start is told with the first real movement, once for each drag and before its first
    // OnDrag.
    if (!std::exchange(m_hasMoved, true) && m_notifier)
        m_notifier->OnDragStart(zone);
    const CSize from = m_start - m_middle, to = pixel - m_middle;
    // Pixels count downwards, so cy is negated to make angles anticlockwise. From (42, 0) to (0,
    // -42) is 90 - 0 = 90 degrees.
    const auto getAngle = [](CSize way) { return std::atan2(-way.cy, way.cx) * 180 / std::numbers::pi; };
    // From 58 to 87 gives 1.5. Dragging across the middle, say to -10, gives 0.01 instead of a
    // zero or mirrored scale; a start at 0 gives 1 and avoids the division.
    const auto getFactor = [](double before, double now) { return before ? std::max(now / before, 0.01) : 1; };
    // Each step starts from the values at the press and applies the whole way since then, so steps
    // don't add up.
    m_values = m_valuesBefore;
    double value = 0;
    switch (zone) {
    case XformControlHost::MoveX:
        // 10 pixels to the right with a pixel length of 0.002 add 10 * 0.002 * 5 = 0.1.
        value = m_values.translationX += (to.cx - from.cx) * m_pixelLength * kPerLength;
        break;
    case XformControlHost::MoveY:
        // Subtracted because pixels count downwards: dragging up increases translationY.
        value = m_values.translationY -= (to.cy - from.cy) * m_pixelLength * kPerLength;
        break;
    case XformControlHost::Rotate:
        // Brought into -180 to 180: 170 turned by another 30 is 200 and becomes -160.
        value = m_values.angle = std::remainder(m_values.angle + getAngle(to) - getAngle(from), 360);
        break;
    case XformControlHost::ScaleX:
        value = m_values.scaleX *= getFactor(from.cx, to.cx);
        break;
    case XformControlHost::ScaleY:
        value = m_values.scaleY *= getFactor(from.cy, to.cy);
        break;
    case XformControlHost::ScaleBoth:
        // Distances from the middle count, not directions: from (50, -50) to (100, -100) is a
        // factor of 2. Both scales get the same number, so one value is enough for the notifier.
        value = m_values.scaleX *= getFactor(std::hypot(from.cx, from.cy), std::hypot(to.cx, to.cy));
        m_values.scaleY = m_values.scaleX;
        break;
    default:
        break;
    }
    // Cleared before the notifier hears of the end, so that a listener already sees IsDragging()
    // false and its SetValues() takes effect.
    if (isEnd)
        m_dragged = XformControlHost::None;
    if (m_notifier)
        m_notifier->OnDrag(zone, value, isEnd);
    Redraw();
}

void WAxTextureManipulator::CancelDrag()
{
    // Ends the drag as if released where it began: all differences are 0 and all factors 1. If the
    // mouse had moved, listeners get DragEnded; if not, they hear nothing.
    if (m_dragged)
        Drag(m_start, true);
}

// --- Events ----------------------------------------------------------------------------------------------------------

namespace {
int ToArgument(Zones::HotZone zone)
{
    using Args = WAxTextureManipulatorDragTypeArgs;
    // The events use bits where the zones are counted, so a cast won't do: MoveY is 3 but OffsetY
    // is 4, and ScaleBoth becomes 16 | 32 = 48.
    switch (zone) {
    case Zones::MoveX:
        return Args::OffsetX;
    case Zones::MoveY:
        return Args::OffsetY;
    case Zones::Rotate:
        return Args::Rotation;
    case Zones::ScaleX:
        return Args::ScaleX;
    case Zones::ScaleY:
        return Args::ScaleY;
    case Zones::ScaleBoth:
        return Args::ScaleBoth;
    default:
        return 0;
    }
}
} // namespace

WAxTextureManipulatorNotifier::WAxTextureManipulatorNotifier(WAxInteractor* interactor,
                                                             WAxTextureManipulator* manipulator)
    : m_interactor(interactor), m_manipulator(manipulator)
{
    // The manipulator keeps a plain pointer and the destructor here doesn't take it back, so this
    // object must outlive its use there or be replaced through SetNotifier.
    manipulator->SetNotifier(this);
}

void WAxTextureManipulatorNotifier::OnDragStart(Zones::HotZone zone)
{
    WAxTextureManipulatorDragTypeArgs args(WAxEventArgs::DragStarted, m_manipulator, ToArgument(zone));
    m_interactor->CallInputEventSink(m_manipulator, args);
}

void WAxTextureManipulatorNotifier::OnDrag(Zones::HotZone zone, double value, bool isEnd)
{
    std::wostringstream text; // with a point, wherever the user lives
    text.imbue(std::locale::classic());
    // 17 significant digits are enough to read back exactly the same double; 0.1 is written as
    // 0.10000000000000001.
    text.precision(17);
    text << value;
    WAxTextureManipulatorDragDistEquations args(isEnd ? WAxEventArgs::DragEnded : WAxEventArgs::Dragged, m_manipulator,
                                                ToArgument(zone), text.str());
    m_interactor->CallInputEventSink(m_manipulator, args);
}
