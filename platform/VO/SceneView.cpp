/*
 * Shows a scene document in a window: draws it, moves its camera and picks in it. OnDraw takes the
 * picture from GetPicture, which keeps the drawn scene and lays selections and transient observers
 * over it each time; the scene is drawn again after an update, a new size, or a change of camera,
 * lighting or backdrop. A changed camera holds at once, while a timer shows the way to it. Picking
 * collects candidates from the scene and the select observers, then finishes them together. All
 * this shares m_context, so what one picture changes there must be put back.
 */
#include "VO/SceneView.h"

#include "Jo/CrashUtil.h"
#include "Jo/ImageDrawTarget.h"
#include "KU/Document.h"
#include "KU/DocumentStyles.h"
#include "KU/LightingStyle.h"
#include "KU/LocalStylesManager.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/DC.h"
#include "QvVoObjects/Part/Refaceting.h"
#include "VO/CameraTransition.h"
#include "VO/GroundPlane.h"
#include "VO/RenderStatistics.h"
#include "VO/ScenePainter.h"
#include "VO/ScenePick.h"
#include "VO/SelectionController.h"
#include "VO/ZorloNavTool.h"
#include "VOData/FacePicture.h"
#include "VOData/Selection.h"
#include "Windows/Input.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TxnStages.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"

#include <numbers>

IMPLEMENT_DYNAMIC(VOxSceneView, ZOxView)

BEGIN_MESSAGE_MAP(VOxSceneView, ZOxView)
ON_WM_SIZE()
ON_WM_DESTROY()
ON_WM_TIMER()
END_MESSAGE_MAP()

namespace {
enum Timer : uintptr_t
{
    InteractiveTimer = 0x5601,
    TransitionTimer,
};
constexpr UINT kFrameTime = 15; // milliseconds between two pictures of a transition
constexpr int kTextMargin = 12; // pixels
} // namespace

VOxSceneView::VOxSceneView(ZOxSceneDoc* document)
    : ZOxView(document), m_navTool(std::make_unique<VOxZorloNavTool>(*this))
{
    FollowDocument();
}

VOxSceneView::~VOxSceneView()
{
    // Statistics are kept by address, so a later view at the same place would find those of this
    // one. Observers keep their views in m_views and must not be left with a dead one.
    VOxRenderStatistics::Forget(*this);
    for (VOxSceneViewObserver* observer : GetAllObservers())
        std::erase(observer->m_views, this);
}

bool VOxSceneView::Is3dView(const YUxEventTarget*) const
{
    return !GetDocument() || GetDocument()->GetDocumentType() != QOxDocument::DrawingDocument;
}

TQuRef<VOxSceneNode> VOxSceneView::GetSceneRoot() const
{
    return GetDocument() ? GetDocument()->GetSceneRoot() : TQuRef<VOxSceneNode>();
}

// What the user chooses in the view holds until the document wants something else.
void VOxSceneView::FollowDocument()
{
    const TQuRef<KUxDocumentStyles> styles = GetDocument() ? KUxDocumentStyles::Of(GetDocument()->GetTQuDb()) : nullptr;
    const KUxSceneOptions* const options = styles ? styles->GetSceneOptions() : nullptr;
    AppearanceOfDocument wanted;
    if (options && options->HasRenderingMode())
        wanted = {int(options->renderingMode), options->shadowType};
    // Compared with what the document wanted last, not with what is shown. If the document wants
    // mode A and the user chooses B, the next update still finds A in both places, and B stays.
    // While the preference is off, m_ofDocument isn't changed, so a new wish of the document takes
    // effect at the first update after it is turned on.
    if (wanted == m_ofDocument || !ZOxVisualStylePreferences().IsVisualStyleFromDoc())
        return;
    m_ofDocument = wanted;
    m_shadowType = wanted.shadowType;
    SetViewType(wanted.viewType);
}

void VOxSceneView::OnUpdate(int updateState, LPARAM hint, CObject* hintObject)
{
    FollowDocument();
    ZOxView::OnUpdate(updateState, hint, hintObject);
}

void VOxSceneView::SetViewType(int type)
{
    // The mode goes first, since IsWireframe is asked about it below. Shaded, for example, then
    // has Faces without Edges, and Wireframe has Edges without BlankFaces.
    m_visualStyle.SetRenderingMode(type);
    using Style = VOxVisualStyle;
    using Context = VOxGraphicsContext;
    const bool showsHidden = type == Style::HiddenEdge || type == Style::WireframeWithHiddenEdges;
    m_context.SetRenderStyle(Context::Faces, !m_visualStyle.IsWireframe());
    m_context.SetRenderStyle(Context::BlankFaces, m_visualStyle.IsWireframe() && type != Style::Wireframe);
    m_context.SetRenderStyle(Context::Edges, type != Style::Shaded && type != Style::Realistic);
    m_context.SetRenderStyle(Context::HiddenEdges, showsHidden);
    InvalidateView(ZOX_UPDATE_DISPLAY, false);
}

void VOxSceneView::TextureOnOff(bool on)
{
    if (VOxVisualStyle* style = GetVisualStyle())
        style->TexturesOnOff(on);
}

void VOxSceneView::ToggleVelorin()
{
    if (VOxVisualStyle* style = GetVisualStyle())
        style->SetVelorinFlag(!style->GetVelorinFlag());
}

void VOxSceneView::RefineAppearance()
{
    InvalidateView(ZOX_UPDATE_DISPLAY, false);
}

// Made at first need and then kept. The view of a drawing gets none, so callers must expect null.
VOxGroundPlane* VOxSceneView::GetGroundPlane()
{
    if (!m_groundPlane && Is3dView())
        m_groundPlane = std::make_unique<VOxGroundPlane>(*this);
    return m_groundPlane.get();
}

void VOxSceneView::SetGroundPlaneEnabled(bool enable)
{
    m_isGroundPlaneEnabled = enable;
    InvalidateView(ZOX_UPDATE_SCENE, false);
}

void VOxSceneView::OnSize(UINT type, int width, int height)
{
    ZOxView::OnSize(type, width, height);
    m_context.Attach(m_hWnd);
    m_context.SetSize(width, height);
    // GetPicture uses the old image again only at the same size, so it must go.
    m_picture = nullptr;
}

void VOxSceneView::OnDestroy()
{
    for (VOxSceneViewObserver* observer : GetAllObservers()) {
        // Looked up in a fresh list each time: if the first of three observers ends the second,
        // that one is no longer found and not called, and the third still is.
        const std::vector<VOxSceneViewObserver*> left = GetAllObservers(); // one may end others
        if (std::ranges::find(left, observer) != left.end())
            observer->OnViewDestroy();
    }
    m_context.Attach(nullptr);
    ZOxView::OnDestroy();
}

// --- Observers -----------------------------------------------------------------------------------------------------

// A copy, since an observer may take its leave when it hears something.
std::vector<VOxSceneViewObserver*> VOxSceneView::GetAllObservers() const
{
    std::vector<VOxSceneViewObserver*> all = m_sceneObservers;
    all.insert(all.end(), m_transientObservers.begin(), m_transientObservers.end());
    all.insert(all.end(), m_selectObservers.begin(), m_selectObservers.end());
    return all;
}

void VOxSceneView::Forget(const VOxSceneViewObserver* observer)
{
    std::erase(m_transientObservers, observer);
    std::erase(m_sceneObservers, observer);
    std::erase(m_selectObservers, observer);
}

// --- Camera --------------------------------------------------------------------------------------------------------

void VOxSceneView::RememberCameraChangeEnd()
{
    // Comes first, so that the history records the camera as the tool leaves it.
    m_navTool->UpdateProjection();
    m_cameraHistory.EndChange(*m_context.GetCamera());
}

void VOxSceneView::ReturnToLastCamera(bool previous)
{
    const JOxWorldCamera before = *m_context.GetCamera();
    JOxWorldCamera camera = before;
    if (previous ? m_cameraHistory.StepBack(camera) : m_cameraHistory.StepForward(camera))
        AnimateCameraTransition(before, camera);
}

void VOxSceneView::AnimateCameraTransition(const JOxWorldCamera& before, const JOxWorldCamera& after)
{
    const JOxWorldCamera start = before; // either may be the view's own
    *m_context.GetCamera() = after;
    m_navTool->UpdateProjection();
    // An earlier transition may still run; its timer and state go before the new ones come. The
    // context has the final camera already, so methods that read it there get that one, and only
    // GetPicture shows what lies between.
    EndTransition();
    const double seconds = VOxDisplayPreferences::GetDisplayPreferences()->GetCameraTransitionTime();
    // Without a window no timer could run, and between equal pictures there is nothing to show:
    // then the new camera is simply drawn.
    if (m_hWnd && seconds > 0 && !start.ShowsSameAs(*m_context.GetCamera())) {
        m_transition = {start, Clock::Now(), static_cast<int64_t>(seconds * 1000)};
        SetTimer(TransitionTimer, kFrameTime);
        UpdateInteractive();
    }
    InvalidateView(ZOX_UPDATE_SCENE, false);
}

JOxWorldCamera VOxSceneView::GetShownCamera() const
{
    const JOxWorldCamera& camera = m_context.GetCamera();
    if (!m_transition)
        return camera;
    // With 100 of 400 milliseconds gone, part is 0.25 and the curve gives 0.0625 * 2.5 = 0.156 of
    // the way; at 0.5 it gives exactly half. Once the time is up, the context's own camera is
    // returned, even if the timer hasn't yet ended the transition.
    const double part = double(Clock::Now() - m_transition->startTime) / m_transition->duration;
    if (part >= 1)
        return camera;
    return CameraBetween(m_transition->start, camera, part * part * (3 - 2 * part)); // starts and ends gently
}

void VOxSceneView::EndTransition()
{
    if (!m_transition)
        return;
    // Goes before UpdateInteractive, which counts the view as moving while there is a transition.
    m_transition.reset();
    KillTimer(TransitionTimer);
    UpdateInteractive();
    InvalidateView(ZOX_UPDATE_SCENE, false);
}

void VOxSceneView::SetCameraType(int projection)
{
    JOxWorldCamera& camera = *m_context.GetCamera();
    if (projection == camera.GetProjectionType())
        return;
    // Keeps the ratio of a perspective that is about to be left. On the way back the camera moves
    // along its line to the target by the present ratio over the kept one: 2 over 1 doubles the
    // distance.
    UpdateLastPerspCamFocalLen();
    camera.SetProjectionType(projection == JOxCamera::Perspective ? JOxCamera::Perspective : JOxCamera::Parallel);
    if (camera.GetProjectionType() == JOxCamera::Perspective)
        camera.SetPosition(camera.GetTarget() + (camera.GetPosition() - camera.GetTarget()) *
                                                    (camera.GetPerspectiveRatio() / m_perspectiveRatio));
    InvalidateView(ZOX_UPDATE_SCENE, false);
}

bool VOxSceneView::IsPerspectiveWithOrthoFace() const
{
    return m_navTool->GetCameraProjectionMode() == VOxZorloNavTool::PerspectiveWithOrthoFaces;
}

void VOxSceneView::IsPerspectiveWithOrthoFace(bool on)
{
    m_navTool->OnPerspectiveOrthoCmd(on);
}

void VOxSceneView::UpdateLastPerspCamFocalLen()
{
    if (GetCameraType() == JOxCamera::Perspective)
        m_perspectiveRatio = m_context.GetCamera()->GetPerspectiveRatio();
}

void VOxSceneView::UpdateInteractive()
{
    // Three causes may overlap, and the flag falls only when the last one ends. Scene and camera
    // need not change at that moment, so without this update a thinned picture or one of boxes
    // would stay.
    const bool isMoving = m_isInteractive || m_isTimedInteractive || m_transition;
    m_context.SetFlag(VOxGraphicsContext::Interactive, isMoving);
    if (!isMoving && (m_context.GetDetail().WasThinned() || VOxRenderStatistics::Of(*this).ShowsBoxes()))
        InvalidateView(ZOX_UPDATE_SCENE, false); // the complete picture
}

void VOxSceneView::BeginInteractive()
{
    m_isInteractive = true;
    UpdateInteractive();
    for (VOxSceneViewObserver* observer : GetAllObservers())
        observer->BeginInteractive();
}

void VOxSceneView::EndInteractive()
{
    m_isInteractive = false;
    UpdateInteractive();
    for (VOxSceneViewObserver* observer : GetAllObservers())
        observer->EndInteractive();
}

void VOxSceneView::BeginTimedInteractive(UINT milliseconds)
{
    // Setting a timer again starts its time anew, so calls in quick succession make one long
    // interactive phase. If no timer starts, the flag stays off, as nothing would end it.
    m_isTimedInteractive = m_hWnd && SetTimer(InteractiveTimer, milliseconds);
    UpdateInteractive();
}

void VOxSceneView::OnTimer(uintptr_t id)
{
    if (id == InteractiveTimer) {
        KillTimer(InteractiveTimer);
        m_isTimedInteractive = false;
        UpdateInteractive();
    } else if (id == TransitionTimer && m_transition) {
        if (Clock::Now() - m_transition->startTime >= m_transition->duration)
            EndTransition();
        else
            InvalidateView(ZOX_UPDATE_SCENE, false);
    }
    ZOxView::OnTimer(id);
}

LRESULT VOxSceneView::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Moving the mouse lets a transition go on; a button, the wheel or a key ends it, and does so
    // before the message is handled.
    const bool isMouse = message > WM_MOUSEMOVE && message <= WM_MOUSELAST; // buttons and wheel
    if (isMouse || (message >= WM_KEYFIRST && message <= WM_KEYLAST))
        EndTransition();
    return ZOxView::WindowProc(message, wParam, lParam);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

namespace {
// Gives the camera another value until the end of the block, whichever way it is left. It can't be
// copied, since each copy would put the old value back at its own time.
class ScopedCamera
{
public:
    ScopedCamera(JOxWorldCamera& camera, const JOxWorldCamera& other)
        : m_camera(camera), m_before(std::exchange(camera, other))
    {
    }
    ScopedCamera(const ScopedCamera&) = delete;
    ~ScopedCamera() { m_camera = m_before; }

private:
    JOxWorldCamera& m_camera;
    const JOxWorldCamera m_before;
};
} // namespace

void VOxSceneView::OnDraw(CDC* dc)
{
    const ZOxTxnStage stage(ZOxTxnStage::Paint);
    const Image& picture = GetPicture();
    if (picture.IsEmpty())
        return;
    CRect place(0, 0, picture.width, picture.height);
    DrawImage(*dc, place, picture);
    // Asked only now, since GetPicture may have measured a new frame. The texts are drawn on the
    // window and not into the kept picture.
    const std::wstring statistics = VOxRenderStatistics::Of(*this).GetText();
    if (m_text.empty() && statistics.empty())
        return;
    place.DeflateRect(kTextMargin, kTextMargin);
    dc->SetBkMode(TRANSPARENT);
    dc->DrawText(m_text, place, DT_CENTER | DT_BOTTOM | DT_SINGLELINE);
    dc->DrawText(statistics, place, DT_LEFT | DT_TOP | DT_SINGLELINE);
}

void VOxSceneView::DrawText(std::wstring_view text)
{
    // Comes before the text is set, because a newly drawn scene clears m_text.
    GetPicture(); // which may be the one that the scene needs anyway
    m_text = text;
    Invalidate(FALSE);
}

const Image& VOxSceneView::GetPicture()
{
    static const Image kNone;
    if (!m_context.GetDrawTarget())
        return kNone;
    // The picture is drawn, but nothing else is done, with the camera of the moment.
    const ScopedCamera shown(*m_context.GetCamera(), GetShownCamera());
    const bool isSceneChanged = TakeUpdateState() & (ZOX_UPDATE_SCENE | ZOX_UPDATE_DISPLAY);
    JOxLighting lighting = GetLighting();
    VOxBackdrop backdrop = VOxBackdrop::Of(GetDocument());
    // The kept scene serves again only if nothing that shows in it has changed. During a
    // transition the camera differs from picture to picture and the scene is drawn each time;
    // otherwise the transients alone are laid over the scene as it was.
    const bool isSceneDrawn = m_picture && !isSceneChanged && m_drawnCamera == *m_context.GetCamera() &&
                              m_picture->GetLighting() == lighting && m_drawnBackdrop == backdrop;
    VOxRenderStatistics& statistics = VOxRenderStatistics::Of(*this);
    if (!isSceneDrawn) {
        statistics.BeginFrame();
        // Must come before DrawScene, which asks ShowsBoxes. It judges by the time of an earlier
        // picture.
        statistics.ChooseBoxes(m_context.GetFlags() & VOxGraphicsContext::Interactive);
        m_text.clear();
        m_drawnCamera = *m_context.GetCamera();
        if (m_picture) // of the same size, see OnSize
            m_picture->StartAgain(m_drawnCamera);
        else
            m_picture =
                std::make_unique<JOxImageDrawTarget>(m_context.GetWidth(), m_context.GetHeight(), m_drawnCamera);
        m_drawnBackdrop = std::move(backdrop);
        m_drawnBackdrop.DrawOn(*m_picture, m_drawnCamera);
        m_picture->SetLighting(std::move(lighting));
    }

    // Put back below, since the context may be animating for other reasons than a transition.
    const bool isAnimating = m_context.GetIsAnimating();
    m_context.SetIsAnimating(isAnimating || m_transition);
    JOxCrashUtil::GetOpenGL()->BeginFrame(m_context.GetWidth(), m_context.GetHeight());
    m_context.PaintOn(m_picture.get());
    if (!isSceneDrawn) {
        DrawScene();
        // At this point the picture holds the scene but no selections or transients; later calls
        // lay these over what is kept here.
        m_picture->Keep();
        GetSceneBox();     // from now on the scene tells of changes again
        TakeUpdateState(); // it may have been filled while it was drawn
    }
    DrawTransients();
    m_context.PaintOn(nullptr);
    m_context.SetIsAnimating(isAnimating);
    const Image& picture = m_picture->Finish();
    JOxCrashUtil::GetOpenGL()->EndFrame();
    m_context.GetDetail().OnPictureDone();
    // Only frames in which the scene was drawn are measured. Those that just lay transients over a
    // kept scene would make the rate look better than it is.
    if (!isSceneDrawn)
        statistics.EndFrame(!m_context.GetDetail().WasThinned());
    return picture;
}

Image VOxSceneView::GetPicture(CSize size)
{
    const CSize shown(m_context.GetWidth(), m_context.GetHeight());
    if (size.cx <= 0 || size.cy <= 0 || shown.cx <= 0 || shown.cy <= 0)
        return {};
    // The context is lent to another picture, so size, target and on-screen state are put back
    // before the return, and m_picture isn't touched. Off the screen DrawScene doesn't replace
    // bodies by boxes. The camera is the final one, even while a transition shows others.
    m_context.SetSize(size.cx, size.cy);
    JOxImageDrawTarget picture(size.cx, size.cy, *m_context.GetCamera());
    VOxBackdrop::Of(GetDocument()).DrawOn(picture, *m_context.GetCamera());
    picture.SetLighting(GetLighting());
    m_context.PaintOn(&picture);
    m_context.SetOnScreen(false);
    DrawScene();
    DrawTransients();
    m_context.SetOnScreen(true);
    m_context.PaintOn(nullptr);
    m_context.SetSize(shown.cx, shown.cy);
    return picture.Finish();
}

JOxLighting VOxSceneView::GetLighting() const
{
    const TQuRef<ZOxLightingStyle> style =
        GetDocument() ? ZOxLightingStyle::GetActive(GetDocument()->GetTQuDb()) : nullptr;
    if (!style)
        return {};
    const ZOxLightingData& data = style->GetData();
    JOxLighting lighting(data.lights, data.lightSwitches, data.brightness, data.contrast);
    ZOxIBLSource* source = data.isImageBased ? ZOxIBLMgr::Get()->GetIBLSource(data.imageSource) : nullptr;
    if (!source || source->GetSurroundings() == JOxSurroundings()) // without a picture they are as in other styles
        return lighting;
    lighting.surroundings = source->GetSurroundings();
    // Degrees become radians: 90 gives 1.571.
    lighting.surroundings->rotation = data.imageRotation * std::numbers::pi / 180;
    if (const KUxLocalStylesManager* const styles = KUxStyles::Of(GetDocument()->GetTQuDb())) {
        lighting.surroundings->front = styles->GetFrontView();
        lighting.surroundings->up = styles->GetUpView();
    }
    // The adjustment is a power of two: 1 doubles the light of each side, -1 halves it, 0 leaves
    // it.
    for (JOxColor& side : lighting.surroundings->sides)
        for (float* channel : {&side.red, &side.green, &side.blue})
            *channel *= std::exp2(data.imageAdjustment);
    return lighting;
}

VOxScenePath VOxSceneView::GetOpaquePath() const
{
    const bool areAllOpaque = KAxUtil::GetPreferences()->GetAssemblyPreferences()->AreAllComponentsOpaque();
    return GetDocument() && !areAllOpaque ? GetDocument()->GetInPlaceEditor()->GetScenePath() : VOxScenePath();
}

namespace {
std::optional<VisualStyleSettings> GetIllustration(const VOxVisualStyle& style, const ZOxSceneDoc* document)
{
    return style.GetRenderingMode() == VOxVisualStyle::Illustration
               ? std::optional(ZOxIllustration::GetSettings(document))
               : std::nullopt;
}

// Tells the bodies of the scene how the view wants them to look, as long as it exists.
class BodyStyle
{
public:
    BodyStyle(VOxGraphicsContext& context, const VOxVisualStyle& style, const ZOxSceneDoc* document,
              bool showsBoxes = false)
        : m_attributes(*context.GetPrimAttrCtx()), m_depth(m_attributes.GetDepth())
    {
        const std::optional<VisualStyleSettings> illustration = GetIllustration(style, document);
        // Nothing is pushed where bodies look as usual. The destructor goes back to the depth
        // noted before, so it needn't know whether something was.
        if (illustration || !style.TexturesOnOff() || showsBoxes)
            m_attributes.Push(MakeCounted<VOxBodyStylePrimAttr>(style.TexturesOnOff(), illustration, showsBoxes));
    }
    BodyStyle(const BodyStyle&) = delete;
    ~BodyStyle() { m_attributes.PopTo(m_depth); }

private:
    VOxPrimAttrCtx& m_attributes;
    const size_t m_depth;
};
} // namespace

void VOxSceneView::DrawScene()
{
    if (const TQuRef<VOxSceneNode> root = GetSceneRoot(); root && m_context.GetFlags() & VOxGraphicsContext::Refacet) {
        // Cleared here so that one request makes the facets anew once and not with each picture.
        // The work must be done before the bodies are drawn.
        m_context.SetFlag(VOxGraphicsContext::Refacet, false);
        QIxRefacetBodies(m_context, *root);
    }
    const bool showsBoxes = m_context.IsOnScreen() && VOxRenderStatistics::Of(*this).ShowsBoxes();
    const BodyStyle style(m_context, m_visualStyle, GetDocument(), showsBoxes);
    VOxScenePainter painter(m_context);
    painter.DrawObserversBefore(m_sceneObservers);
    if (const TQuRef<VOxSceneNode> root = GetSceneRoot())
        painter.DrawScene(*root, GetOpaquePath());
    // A plane that is being edited is drawn even if it is turned off. m_groundPlane is asked
    // directly, as GetGroundPlane would make one just for the question.
    const bool isEdited = m_groundPlane && m_groundPlane->IsEditing();
    if (VOxGroundPlane* plane = m_isGroundPlaneEnabled || isEdited ? GetGroundPlane() : nullptr)
        plane->Draw(m_context);
    std::vector<VOxSceneViewObserver*> observers = m_sceneObservers;
    for (const VOxSceneSelectObserver* each : m_selectObservers) // DrawTransients draws them
        std::erase(observers, each);
    painter.DrawObservers(observers);
}

// Draws what may change while the scene stays, in this order: selections of the document, those of
// the in-place editor's server document, select observers, transient observers. What comes later
// is drawn over what came before.
void VOxSceneView::DrawTransients()
{
    VOxScenePainter painter(m_context);
    painter.DrawObserversBefore(m_transientObservers);
    if (ZOxSceneDoc* document = GetDocument()) {
        DrawSelections(*document);
        if (ZOxSceneDoc* server = document->GetInPlaceEditor()->GetServerDocument())
            DrawSelections(*server);
    }
    painter.DrawObservers(std::vector<VOxSceneViewObserver*>(m_selectObservers.begin(), m_selectObservers.end()));
    painter.DrawObservers(m_transientObservers);
}

Image VOxSceneView::SrvrItemDraw(CSize size, const JOxWorldCamera& camera, VOxSceneNode& root) const
{
    // A context of its own leaves that of the view alone, so the method can be const. The render
    // styles must be copied by hand; observers and selections are left out.
    VOxGraphicsContext context;
    *context.GetCamera() = camera;
    context.SetSize(size.cx, size.cy);
    for (const auto style : {VOxGraphicsContext::Faces, VOxGraphicsContext::Edges, VOxGraphicsContext::HiddenEdges,
                             VOxGraphicsContext::BlankFaces})
        context.SetRenderStyle(style, m_context.IsRenderStyleOn(style));
    JOxImageDrawTarget picture(size.cx, size.cy, *context.GetCamera());
    picture.SetLighting(GetLighting());
    context.PaintOn(&picture);
    const BodyStyle style(context, m_visualStyle, GetDocument());
    VOxScenePainter(context).DrawScene(root);
    context.PaintOn(nullptr);
    return picture.Finish();
}

void VOxSceneView::DrawSelections(ZOxSceneDoc& document)
{
    const ZOxSelectionSetMgr& manager = *document.GetSelectionSetMgr();
    // The drawing style is the view's for either document, while isAssembly goes by the document
    // whose selections these are: a part edited in an assembly gets the highlight options of
    // parts.
    const std::optional<VisualStyleSettings> illustration = GetIllustration(m_visualStyle, GetDocument());
    VOxScenePainter painter(m_context, illustration && illustration->useHandDrawn);
    const bool isAssembly = document.GetDocumentType() == QOxDocument::AssemblyDocument;
    // What is under the cursor wins over everything else.
    for (const SmartPtr<ZOxSelectionSet>& selections : manager.GetSelectionSets())
        if (selections != manager.GetPreviewSelectionSet())
            painter.DrawSelections(selections, false, isAssembly);
    painter.DrawSelections(manager.GetPreviewSelectionSet(), true, isAssembly);
}

// --- Picking -------------------------------------------------------------------------------------------------------

BBox VOxSceneView::GetSceneBox()
{
    BBox box;
    // The root's box is in its own coordinates, so its matrix is applied afterwards. Select
    // observers count whether they are active or not, and the box stays empty if nothing has one.
    VOxSceneContext context(&m_context);
    if (const TQuRef<VOxSceneNode> root = GetSceneRoot())
        box = root->BoundingBox(&context).TransformedBy(root->Matrix(&context));
    for (VOxSceneSelectObserver* observer : m_selectObservers)
        box.Extend(observer->BoundingBox(&m_context));
    return box;
}

PkGePoint3d VOxSceneView::GetPointBefore(CPoint pixel)
{
    const JOxDrawTarget* target = m_context.GetDrawTarget();
    if (!target)
        return {};
    // Perspectives see nothing behind the eye, others may.
    double nearest = 0;
    // No point of the box is farther from its center than half the diagonal, so the whole diagonal
    // leaves room: a center at depth 5 and a diagonal of 20 give -15. A center at depth 50 would
    // give 30, and 0 is kept.
    const BBox box = GetSceneBox();
    if (!target->GetViewTransform().IsPerspective() && !box.IsEmpty())
        nearest = std::min(nearest, target->WorldToDevice(box.Center()).z - box.Diagonal());
    return target->DeviceToWorld({double(pixel.x), double(pixel.y), nearest});
}

void VOxSceneView::Select(const PkGePoint3d& point, const SmartPtr<ZOxSelectionSet>& candidates,
                          ZOxSelectionFilter* filter, ZOxSelectSorter* sorter, ZOxSelectAdjustor* adjustor,
                          const VOxSelectionOptions& options)
{
    const JOxDrawTarget* target = m_context.GetDrawTarget();
    if (!target)
        return;
    if (VOxSelectionController* controller = VOxSelectionController::Get(); controller->IsRecording())
        controller->RecordSelection(point, GetToleranceFigurer());

    // Through everything that the view shows at the point, before and behind it.
    const JOxViewTransform& view = target->GetViewTransform();
    const BBox box = GetSceneBox();
    double reach = 1000 * (m_context.GetWidth() + m_context.GetHeight()) / view.scale; // for what isn't in the box
    // Nothing in the box is farther from the point than the distance to its center and half its
    // diagonal, so this sum covers it both ways.
    if (!box.IsEmpty())
        reach += point.distanceTo(box.Center()) + box.Diagonal();
    PkGePoint3d start = point - view.direction * reach;
    PkGeVector3d direction = view.direction;
    // A perspective sees from the eye, so the line starts there and goes through the point. A
    // point beside or behind the eye gives no useful direction, and the view's own is kept.
    if (view.IsPerspective()) {
        start = view.eye;
        if ((point - view.eye).dotProduct(view.direction) > 0)
            direction = (point - view.eye).normal();
    }
    // Measured from the start: a parallel line with a reach of 100 begins 100 before the point
    // and, being 300 long, ends 200 behind it.
    const double length = 2 * reach + start.distanceTo(point);

    VOxScenePick pick;
    pick.volume.pixel = m_context.GetPixelLength();
    pick.volume.line =
        VOxPickLine(start, start + direction * length, pick.volume.pixel, ZOxUtil::GetDPIBasedSelectionTolerance());
    pick.sorter = sorter;
    pick.adjustor = adjustor;
    pick.options = options;
    pick.filter = filter;
    Select(pick, candidates);
}

void VOxSceneView::Select(const CRect& rectangle, const SmartPtr<ZOxSelectionSet>& candidates,
                          ZOxSelectionFilter* filter)
{
    const JOxDrawTarget* target = m_context.GetDrawTarget();
    // A rectangle whose left and right or top and bottom are exchanged counts as empty too, so the
    // caller must normalize it.
    if (!target || rectangle.IsRectEmpty())
        return;
    VOxScenePick pick;
    pick.volume.pixel = m_context.GetPixelLength();
    pick.volume.frustum = VOxFrustumContext(rectangle, *target);
    pick.filter = filter;
    Select(pick, candidates);
}

void VOxSceneView::Select(VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates)
{
    pick.graphics = &m_context;
    if (const TQuRef<VOxSceneNode> root = GetSceneRoot())
        pick.Collect(*root, candidates);
    for (VOxSceneSelectObserver* observer : m_selectObservers)
        if (observer->IsActive())
            observer->Select(pick, candidates);
    // Runs after the observers have added theirs, so that translating, sorting and the cut by
    // depth see all candidates together.
    pick.Finish(candidates);
}

VOxToleranceFigurer VOxSceneView::GetToleranceFigurer() const
{
    const JOxViewTransform view = m_context.GetCamera().GetTransform(m_context.GetWidth(), m_context.GetHeight());
    const double pixels = ZOxUtil::GetDPIBasedSelectionTolerance();
    VOxToleranceFigurer figurer;
    figurer.SetPerspective(view.IsPerspective());
    figurer.SetViewDirection(view.direction);
    figurer.SetEyePoint(view.eye);
    // Pixels become a length: a tolerance of 6 pixels, where 3 pixels show one unit, gives 2.
    figurer.SetBaseTolerance(pixels / view.PixelsPerLength(1));
    return figurer;
}

bool VOxSceneView::GetEnablePrehighlight() const
{
    return KAxUtil::GetPreferences()->GetSelectionPreferences()->GetEnablePrehighlight();
}

BBox VOxSceneView::GetSelectionBBox(const SmartPtr<ZOxSelectionSet>& selections) const
{
    BBox box;
    // Selections that aren't in the scene are passed over; if none is, the box is empty.
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection))
            box.Extend(inScene->BoundingBox());
    return box;
}
