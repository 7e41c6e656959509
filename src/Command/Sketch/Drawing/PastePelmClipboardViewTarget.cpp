/*
 * Reads the size and units of the drawing, draws its outline at the cursor and remembers the point
 * that is clicked. OnActivate needs an edited sketch and a reader, since the drawing of the
 * outline relies on the extents and units it leaves in the command's data and the shared settings.
 * Mouse moves go through FindInSketch, which turns pixels into sketch coordinates, and
 * DrawRubberBand, which goes the other way for the four corners. A press followed by a release in
 * the active state sets the picked point and ends the target.
 */
#include "Command/Sketch/Drawing/PastePelmClipboardViewTarget.h"

#include "Command/Sketch/Drawing/PastePelmClipboardCmd.h"
#include "Command/Sketch/Drawing/PastePelmOptionsDlg.h"
#include "Command/Sketch/Drawing/PastePelmSettings.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "Jo/SeenPlane.h"
#include "MFC/App.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Selector/DisplayObserver.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/MenuContext.h"

// The wheel is handled like a move because the lines are kept in pixels and have to be computed
// again when the view changes under a resting cursor.
BEGIN_MESSAGE_MAP(QVxPastePelmClipboardViewTarget, QVxViewObserverTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_MOUSEWHEEL, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_EVENT(WM_MOUSELEAVE, OnMouseLeave)
ON_COMMAND(ID_PASTE_PELM_OPTIONS, OnOptions)
END_MESSAGE_MAP()

QVxPastePelmClipboardViewTarget::QVxPastePelmClipboardViewTarget() = default;
// Defined here because the header merely declares QVxDisplayObserver, and unique_ptr needs the
// complete type to delete it.
QVxPastePelmClipboardViewTarget::~QVxPastePelmClipboardViewTarget() = default;

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnActivate()
{
    m_isButtonDown = false;
    QVxPastePelmClipboardData* data = GetData();
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!data || data->temporaryFile.empty() || !view || !GetSketchToScene() || !ReadDrawing(*data))
        return yux::kCancel;
    // Made before the base class activates, so that GetViewObserver has something to hand out;
    // OnTerminate drops it after the base class for the same reason.
    m_observer = std::make_unique<QVxDisplayObserver>(&m_rubberBand);
    const YUxTargetStatus status = QVxViewObserverTarget::OnActivate();
    GetCursorPos(&m_cursor);
    view->ScreenToClient(&m_cursor);
    DrawRubberBand(m_cursor);
    return status;
}

void QVxPastePelmClipboardViewTarget::OnTerminate(int64_t reason)
{
    m_rubberBand.RemoveAll();
    QVxViewObserverTarget::OnTerminate(reason);
    m_observer.reset();
}

void QVxPastePelmClipboardViewTarget::OnSuspend()
{
    m_isButtonDown = false;
    QVxViewObserverTarget::OnSuspend();
}

VOxSceneViewObserver* QVxPastePelmClipboardViewTarget::GetViewObserver()
{
    return m_observer.get();
}

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnExtendContextMenu(YUxEvent* event)
{
    auto* menuContext = reinterpret_cast<ZOxMenuContext*>(event->lParam);
    if (GetState() == Active && menuContext)
        menuContext->AppendMenuResource(IDM_PASTE_PELM);
    return {};
}

// --- The drawing -----------------------------------------------------------------------------------------------------

QVxPastePelmClipboardData* QVxPastePelmClipboardViewTarget::GetData() const
{
    auto* command = dynamic_cast<QVxPastePelmClipboardCmd*>(GetCommand());
    return command ? command->GetPastePelmData() : nullptr;
}

bool QVxPastePelmClipboardViewTarget::ReadDrawing(QVxPastePelmClipboardData& data)
{
    const CWaitCursor wait;
    if (QOxNarBridgeUtil* bridge = m_reader ? nullptr : qvsrv::QVxUtil::GetQOxNarBridgeUtil())
        m_reader = bridge->GetReader();
    if (!m_reader)
        return false;
    // A drawing that doesn't tell its extents can still be placed.
    constexpr QOxKdrReader::Extents kUnknown{{0, 0, 0}, {10, 10, 0}};
    // The fallback is 10 by 10 units, at 0.1 cm to the unit a square of 1 cm.
    data.extents = m_reader->GetExtents(data.temporaryFile).value_or(kUnknown);
    QVxPastePelmSettings& settings = QVxPastePelmSettings::Get();
    // Overwrites the units of the previous drawing but not the ones the user chose, which GetUnits
    // prefers when they are switched on.
    settings.drawingUnits = ToDrawingUnits(m_reader->GetUnits(data.temporaryFile).value_or(-1));
    settings.hasConstraints = m_reader->HasConstraints(data.temporaryFile);
    return true;
}

// --- Places in the sketch --------------------------------------------------------------------------------------------

std::optional<PkGeMatrix3d> QVxPastePelmClipboardViewTarget::GetSketchToScene() const
{
    ZOxSceneDoc* document = GetDocument();
    const QVxCommandCtx* context =
        document ? document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
    if (!context || !context->GetSketch())
        return {};
    // Read from right to left: sketch to edited part, then part to the root of the scene.
    return QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * context->GetSketchTransform();
}

std::optional<PkGePoint3d> QVxPastePelmClipboardViewTarget::FindInSketch(CPoint cursor) const
{
    VOxSceneView* view = GetGraphicsView();
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    const std::optional<PkGeMatrix3d> toScene = GetSketchToScene();
    if (!target || !toScene)
        return {};
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    toScene->getCoordSystem(origin, x, y, z);
    // The sight line through the pixel is cut with the sketch plane in scene coordinates, and the
    // inverse brings the hit back into the sketch. Where there is no hit, the caller gets nothing.
    const std::optional<PkGePoint3d> point =
        JOxFindSeenPoint(target->GetViewTransform(), cursor.x, cursor.y, PkGePlane(origin, z));
    return point ? std::optional(toScene->inverse() * *point) : std::nullopt;
}

void QVxPastePelmClipboardViewTarget::DrawRubberBand(CPoint cursor)
{
    // Cleared first, so that the old rectangle also vanishes when the cursor has no place in the
    // sketch.
    m_rubberBand.RemoveAll();
    const QVxPastePelmClipboardData* data = GetData();
    if (const std::optional<PkGePoint3d> place = data ? FindInSketch(cursor) : std::nullopt) {
        // FindInSketch gave a point, which it does only with a view, a draw target and a sketch,
        // so they are used here without asking again.
        const JOxViewTransform& view = GetGraphicsView()->GetGraphicsContext()->GetDrawTarget()->GetViewTransform();
        const PkGeMatrix3d toScene = *GetSketchToScene();
        const double scale = GetCentimetresPerUnit(QVxPastePelmSettings::Get().GetUnits());
        const auto [low, high] = data->extents;
        // Measures from the base point, which lies at the cursor. With place x = 5, base x = 10
        // and 0.1 cm to the unit, a corner at 30 comes to 5 + (30 - 10) * 0.1 = 7 before the
        // transforms.
        const auto toPixels = [&](double drawingX, double drawingY) {
            PkGePoint3d pixel =
                view.ToDevice(toScene * PkGePoint3d{place->x + (drawingX - data->basePoint.x) * scale,
                                                    place->y + (drawingY - data->basePoint.y) * scale, 0});
            pixel.z = 0;
            return pixel;
        };
        const PkGePoint3d corners[] = {toPixels(low.x, low.y), toPixels(high.x, low.y), toPixels(high.x, high.y),
                                       toPixels(low.x, high.y)};
        const ZOxColorScheme* scheme = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
        const JOxColor color = scheme ? scheme->GetPrimarySelectColor() : JOxColor{1, 1, 1, 1};
        for (size_t i = 0; i < std::size(corners); ++i)
            m_rubberBand.AddLine(corners[i], corners[(i + 1) % std::size(corners)], JOxLineStyle::kDashDotted, color);
    }
    UpdateGraphics(true);
}

// --- The mouse -------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnMouseMove(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (!GetSketchToScene())
        return yux::kCancel; // the user has left the sketch
    m_cursor = event->Position();
    DrawRubberBand(m_cursor);
    return {};
}

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnMouseLButtonDown(YUxEvent*)
{
    m_isButtonDown = GetState() == Active;
    return {};
}

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnMouseLButtonUp(YUxEvent* event)
{
    // The exchange uses up the press, so a release whose press fell outside the active target
    // places nothing.
    if (GetState() != Active || !std::exchange(m_isButtonDown, false))
        return {};
    const std::optional<PkGePoint3d> place = FindInSketch(event->Position());
    if (!place)
        return {};
    m_pickedPoint = *place;
    return yux::kDone;
}

YUxTargetStatus QVxPastePelmClipboardViewTarget::OnMouseLeave(YUxEvent*)
{
    m_isButtonDown = false;
    m_rubberBand.RemoveAll();
    UpdateGraphics(true);
    return {};
}

void QVxPastePelmClipboardViewTarget::OnOptions()
{
    // Other units change the size of the rectangle. The state is asked after the dialog, because
    // messages are still handled while it is open and may have ended the target.
    if (GetData() && QVxPastePelmOptionsDlg().DoModal() == IDOK && GetState() == Active)
        DrawRubberBand(m_cursor);
}
