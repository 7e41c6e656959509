/*
 * Turns mouse and keyboard input over a view into camera moves, and draws the tools that take it:
 * cube, bar and wheel. Find maps a pixel to a Place, from which the mouse handlers work. A press
 * keeps its Place in m_pressed; moving may turn it into a drag, and a release on the same Place
 * makes it a click. Cube and bar are built anew at each use, so drawing and finding follow the
 * same layout. The input handlers answer whether they used the event. All tools share one list and
 * one flag for the wheel.
 */
#include "VO/ZorloNavTool.h"

#include "KU/LocalStylesManager.h"
#include "VO/NavigationBar.h"
#include "VO/SceneView.h"
#include "VO/SteeringWheel.h"
#include "Windows/Input.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

namespace {
// The tools that exist now, not owned: the constructor enters each and the destructor takes it
// out.
std::vector<VOxZorloNavTool*>& AllTools()
{
    static std::vector<VOxZorloNavTool*> tools;
    return tools;
}

bool& IsWheelShownInAllViews()
{
    static bool isShown = false;
    return isShown;
}

void DrawPivot(JOxDrawTarget& target, const PkGePoint3d& point)
{
    constexpr double kSize = 10; // pixels
    target.Push(0, 0);
    target.SetModelingMatrix(PkGeMatrix3d::kIdentity);
    target.SetAlwaysVisible(true);
    target.SetColor({0.15f, 0.65f, 0.25f, 1});
    target.DrawMarker(point, kSize);
    target.Pop(0);
}
} // namespace

VOxZorloNavTool::VOxZorloNavTool(VOxSceneView& view)
    : m_view(view), m_wheel(std::make_unique<VOxSteeringWheel>(FullNavigationWheel)),
      m_motion(*view.GetGraphicsContext())
{
    AllTools().push_back(this);
}

VOxZorloNavTool::~VOxZorloNavTool()
{
    std::erase(AllTools(), this);
    // With the last view gone, the shared flag starts afresh.
    if (AllTools().empty())
        IsWheelShownInAllViews() = false;
}

std::vector<VOxZorloNavTool*> VOxZorloNavTool::GetAllNavToolsForDoc(const ZOxSceneDoc* document)
{
    // A copy, so that filtering leaves the shared list alone. A null document means the tools of
    // all documents.
    std::vector<VOxZorloNavTool*> tools = AllTools();
    if (document)
        std::erase_if(tools, [&](const auto* tool) { return tool->GetView().GetDocument() != document; });
    return tools;
}

void VOxZorloNavTool::ApplicationOptionsChanged()
{
    for (VOxZorloNavTool* tool : AllTools())
        tool->InvalidateTools();
}

// --- What is shown ---------------------------------------------------------------------------------------------------

void VOxZorloNavTool::InvalidateTools()
{
    m_view.InvalidateView(ZOX_UPDATE_TRANSIENTS, false);
}

void VOxZorloNavTool::SetSteeringWheelShown(bool show)
{
    // Nothing is redrawn unless the state really changes, so callers may repeat themselves freely.
    if (std::exchange(m_showsSteeringWheel, show) == show)
        return;
    // A hidden wheel doesn't follow the mouse, so it has to catch up before it is seen.
    if (show)
        m_wheel->Follow(m_cursor);
    InvalidateTools();
}

bool VOxZorloNavTool::SteeringWheelShownAllViews()
{
    return IsWheelShownInAllViews();
}

void VOxZorloNavTool::SetSteeringWheelShownAllViews(bool show)
{
    IsWheelShownInAllViews() = show;
    for (VOxZorloNavTool* tool : AllTools())
        tool->SetSteeringWheelShown(show);
}

VOxZorloNavTool::EWheelType VOxZorloNavTool::GetActiveWheelType() const
{
    return m_wheel->GetType();
}

void VOxZorloNavTool::OnChooseWheelCmd(EWheelType type)
{
    m_wheel->SetType(type);
    // The new wheel may be smaller: a cursor 60 pixels from the centre is on the large disc but
    // off the small one.
    m_wheel->Follow(m_cursor);
    InvalidateTools();
}

void VOxZorloNavTool::SetViewCubeShown(bool show)
{
    m_showsViewCube = show;
    InvalidateTools();
}

void VOxZorloNavTool::SetNavigationBarShown(bool show)
{
    m_showsNavigationBar = show;
    InvalidateTools();
}

void VOxZorloNavTool::Refresh()
{
    // Hover redraws only when the place changes, hence the second call.
    Hover(Find(m_cursor));
    InvalidateTools();
}

VOxSceneViewObserver* VOxZorloNavTool::ZorloNavDisplayObserver() const
{
    return m_displayObserver.get();
}

void VOxZorloNavTool::SetZorloNavDisplayObserver(std::unique_ptr<VOxSceneViewObserver> observer)
{
    m_displayObserver = std::move(observer);
}

std::optional<VOxViewCube> VOxZorloNavTool::GetViewCube() const
{
    using Preferences = VOxZorloViewCubePreferences;
    constexpr int kSizes[] = {84, 116, 156};
    constexpr int kMargin = 8;
    const VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    const Preferences preferences = VOxZorloPreferences::GetZorloPreferences()->GetViewCubePreferences();
    // The preference is used as an index, so it must be 0, 1 or 2.
    const int size = kSizes[preferences.size];
    // The cube gives way when the view is less than twice its size in either direction: the middle
    // one, 116 pixels, needs at least 232 by 232.
    if (!m_showsViewCube || !m_view.Is3dView() || std::min(context.GetWidth(), context.GetHeight()) < 2 * size)
        return {};
    const bool isLeft = preferences.corner == Preferences::TopLeft || preferences.corner == Preferences::BottomLeft;
    const bool isTop = preferences.corner == Preferences::TopLeft || preferences.corner == Preferences::TopRight;
    // In a view 800 pixels wide, the middle size at the right starts at 800 − 8 − 116 = 676.
    const int left = isLeft ? kMargin : context.GetWidth() - kMargin - size;
    const int top = isTop ? kMargin : context.GetHeight() - kMargin - size;
    const KUxViewDirections directions = GetDirections();
    return VOxViewCube(directions.front, directions.up, CRect(left, top, left + size, top + size));
}

std::optional<VOxNavigationBar> VOxZorloNavTool::GetNavigationBar() const
{
    if (!m_showsNavigationBar)
        return {};
    const VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    VOxNavigationBar bar(context.GetWidth(), context.GetHeight());
    // The bar's place depends on whether the cube is shown, so it must be asked for after it, here
    // and not by the callers.
    if (const std::optional<VOxViewCube> cube = GetViewCube())
        bar.StayBeside(cube->GetPlace());
    return bar;
}

void VOxZorloNavTool::OnDraw()
{
    VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    JOxDrawTarget* target = context.GetDrawTarget();
    if (!target)
        return;
    // An orbit under way shows the centre it turns about; otherwise the chosen pivot shows while
    // its tool is active.
    if (m_operation == Orbit)
        DrawPivot(*target, m_motion.GetCenter());
    else if (m_activeTool == kPivotPointTool && m_pivot)
        DrawPivot(*target, *m_pivot);

    // What is pressed stays highlighted, even if the cursor has since left it.
    const Place& shown = m_pressed.kind != Place::Nothing ? m_pressed : m_hovered;
    const auto getIndex = [&](Place::EKind kind) { return shown.kind == kind ? shown.index : -1; };
    if (const std::optional<VOxViewCube> cube = GetViewCube())
        cube->Draw(*target, *context.GetCamera(), shown.kind == Place::Cube ? std::optional(shown.zone) : std::nullopt);
    if (const std::optional<VOxNavigationBar> bar = GetNavigationBar())
        bar->Draw(*target, getIndex(Place::Bar));
    // The wheel is out of the way while a drag that it or the cube began is going on.
    if (m_showsSteeringWheel && !m_isOwnDrag)
        m_wheel->Draw(*target, getIndex(Place::Wheel));
}

// --- Input -----------------------------------------------------------------------------------------------------------

VOxZorloNavTool::Place VOxZorloNavTool::Find(CPoint point) const
{
    const VOxGraphicsContext& context = *m_view.GetGraphicsContext();
    // Where tools overlap, the cube comes before the bar and the bar before the wheel.
    if (const std::optional<VOxViewCube> cube = GetViewCube())
        if (const auto zone = cube->Find(point, context.GetCamera()))
            return {Place::Cube, 0, *zone};
    if (const std::optional<VOxNavigationBar> bar = GetNavigationBar())
        if (const int button = bar->Find(point); button >= 0)
            return {Place::Bar, button, {}};
    if (m_showsSteeringWheel)
        if (const int wedge = m_wheel->Find(point); wedge >= 0)
            return {Place::Wheel, wedge, {}};
    return {};
}

void VOxZorloNavTool::Hover(const Place& place)
{
    if (m_hovered == place)
        return;
    m_hovered = place;
    InvalidateTools();
}

bool VOxZorloNavTool::OnMouseMove(UINT, CPoint point)
{
    constexpr int kClickReach = 3; // pixels that the mouse may move in a click
    m_cursor = point;
    if (m_isOwnDrag) {
        DoACUpdateOperationParams(point.x, point.y, 0);
        return true;
    }
    // A press on the cube is a click until the mouse is more than 3 pixels away in x or y, so 3 is
    // still a click and 4 starts an orbit. It begins at the point of the press, so that the way
    // already gone counts.
    if (m_pressed.kind == Place::Cube &&
        std::max(std::abs(point.x - m_pressPoint.x), std::abs(point.y - m_pressPoint.y)) > kClickReach) {
        BeginOwnDrag(Orbit, m_pressPoint);
        DoACUpdateOperationParams(point.x, point.y, 0);
        return true;
    }
    // While a button of the bar or another place is held, moves are swallowed and the highlight
    // rests.
    if (m_pressed.kind != Place::Nothing)
        return true;
    const Place place = Find(point);
    // The wheel stays put while the cursor is on the cube or the bar; otherwise it would be
    // dragged along over them.
    if (m_showsSteeringWheel && (place.kind == Place::Nothing || place.kind == Place::Wheel)) {
        m_wheel->Follow(point);
        // Looked up again, because Follow may have moved the wheel under the cursor.
        Hover(Find(point));
        InvalidateTools();
    } else
        Hover(place);
    return m_hovered.kind != Place::Nothing;
}

bool VOxZorloNavTool::OnMouseLButtonDown(UINT, CPoint point)
{
    m_cursor = m_pressPoint = point;
    m_pressed = Find(point);
    if (m_pressed.kind == Place::Wheel) {
        const int operation = m_wheel->GetWedge(m_pressed.index).operation;
        // Center and Rewind act on release, in Click. The other wedges start dragging at once.
        if (operation != Center && operation != Rewind)
            BeginOwnDrag(operation, point);
        return true;
    }
    if (m_pressed.kind != Place::Nothing)
        return true;
    if (m_activeTool != kPivotPointTool)
        return false;
    // The press is used up even if no model point is found, so that it doesn't fall through to
    // another action.
    if (const auto found = FindModelPoint(point))
        SetPivotPoint(*found);
    return true;
}

bool VOxZorloNavTool::OnMouseLButtonUp(UINT, CPoint point)
{
    // Cleared first, so that the click and the redraw no longer see anything pressed.
    const Place pressed = std::exchange(m_pressed, {});
    if (m_isOwnDrag)
        EndOwnDrag();
    else if (pressed.kind != Place::Nothing && pressed == Find(point))
        Click(pressed, point);
    Refresh();
    return pressed.kind != Place::Nothing;
}

void VOxZorloNavTool::Click(const Place& place, CPoint point)
{
    switch (place.kind) {
    case Place::Cube:
        TurnToZone(place.zone);
        break;
    case Place::Bar:
        // Posted rather than sent, so the command runs only after this mouse event has been dealt
        // with.
        m_view.PostMessage(WM_COMMAND, VOxNavigationBar::GetCommand(place.index));
        break;
    case Place::Wheel:
        // Of the wedges, Rewind and Center are left for a click. Center makes the model point
        // under the cursor both the pivot and the target; if there is none, nothing happens.
        if (m_wheel->GetWedge(place.index).operation == Rewind)
            m_view.ReturnToLastCamera(true);
        else if (const auto found = FindModelPoint(point)) {
            SetPivotPoint(*found);
            // Works on a copy and hands it to MoveTo, so the view's camera isn't changed here.
            JOxWorldCamera camera = *m_view.GetGraphicsContext()->GetCamera();
            camera.Dolly(*found - camera.GetTarget());
            MoveTo(camera);
        }
        break;
    default:
        break;
    }
}

// The context menu of a tool comes with the release.
bool VOxZorloNavTool::OnMouseRButtonDown(UINT, CPoint point)
{
    // Taking the press keeps it from the view behind the tool.
    return Find(point).kind != Place::Nothing;
}

bool VOxZorloNavTool::OnMouseRButtonUp(UINT, CPoint point)
{
    return Find(point).kind != Place::Nothing;
}

bool VOxZorloNavTool::OnKeyDown(UINT key, UINT, UINT)
{
    if (key != VK_ESCAPE || !m_showsSteeringWheel)
        return false;
    ClearAllOps();
    // With that preference, Escape closes the wheel in every view. The call after it then finds
    // nothing left to do here.
    if (VOxZorloPreferences::GetZorloPreferences()->GetSteeringWheelPreferences().isShownInAllViews)
        SetSteeringWheelShownAllViews(false);
    SetSteeringWheelShown(false);
    Refresh();
    // Remembered so that OnKeyUp takes the release of the same key as well.
    m_takenKey = key;
    return true;
}

bool VOxZorloNavTool::OnKeyUp(UINT key, UINT, UINT)
{
    // The next release clears the memory, whichever key it is, but is taken only if the key
    // matches.
    return m_takenKey && key == std::exchange(m_takenKey, 0);
}

bool VOxZorloNavTool::OnSetCursor()
{
    // Without a main frame the cursor isn't set, and the answer is false.
    ZOxMainFrame* frame = m_setsCursor && CursorOverZorloNavTools() ? ZOxUtil::GetMainFrameWindow() : nullptr;
    if (frame)
        frame->SetCursorShape(0);
    return frame;
}

void VOxZorloNavTool::SetEnableSetCursor(bool enable)
{
    m_setsCursor = enable;
}

void VOxZorloNavTool::OnMouseLeave()
{
    Hover({});
}

// While its menu is open, a tool stays highlighted.
void VOxZorloNavTool::OnContextMenu(int isShown)
{
    // True only on the step from open to closed. Refresh then brings the highlight back to where
    // the cursor is.
    if (std::exchange(m_hasMenu, isShown != 0) && !m_hasMenu)
        Refresh();
}

bool VOxZorloNavTool::CursorOverViewCube() const
{
    // This and the next three go by the last position that a mouse event stored, not by where the
    // pointer is at the moment of the call.
    return Find(m_cursor).kind == Place::Cube;
}

bool VOxZorloNavTool::CursorOverNavigationBar() const
{
    return Find(m_cursor).kind == Place::Bar;
}

bool VOxZorloNavTool::CursorOverSteeringWheel() const
{
    return Find(m_cursor).kind == Place::Wheel;
}

bool VOxZorloNavTool::CursorOverZorloNavTools() const
{
    return Find(m_cursor).kind != Place::Nothing;
}
