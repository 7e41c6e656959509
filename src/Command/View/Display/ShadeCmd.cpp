/*
 * Carries out the commands that change how a scene view is drawn, and sets the enabled and checked
 * state of their menu items. Related commands share a handler, which gets the command ID and turns
 * it into a rendering mode, a camera type or shadow bits. Most handlers change m_view and end with
 * Finish, which redraws and records. The update handlers read the state back from the view, its
 * visual style or the preferences, so nothing is stored here that could get out of step. Component
 * opacity is a preference, and reaches the views of all open documents.
 */
#include "Command/View/Display/ShadeCmd.h"

#include "Command/Navigation/Resources.h"
#include "Command/View/Display/Resources.h"
#include "Command/View/Display/VisualStyleSettingsDlg.h"
#include "Command/View/ViewRecording.h"
#include "KU/Document.h"
#include "KU/TavrineUtil.h"
#include "MFC/CmdUI.h"
#include "Request/View/ViewPropReq.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

// The range entries take in every ID between their two bounds, so the IDs of shadows, textures and
// component opacity must each stay together in number. A new visual style needs a command entry,
// an update entry and a line in RenderingModeOf.
BEGIN_MESSAGE_MAP(QVxShadeCmd, CCmdTarget)
ON_COMMAND(ID_SHOW_WIREFRAME, OnVisualStyle)
ON_COMMAND(ID_SHOW_REALISTIC, OnRealistic)
ON_COMMAND(ID_SHOW_SHADED, OnVisualStyle)
ON_COMMAND(ID_SHOW_HIDDEN_EDGE, OnVisualStyle)
ON_COMMAND(ID_SHOW_WIREFRAME_WITH_HIDDEN_EDGES, OnVisualStyle)
ON_COMMAND(ID_SHOW_WIREFRAME_WITHOUT_HIDDEN_EDGES, OnVisualStyle)
ON_COMMAND(ID_SHOW_SHADED_WITH_EDGES, OnVisualStyle)
ON_COMMAND(ID_SHOW_MONOCHROME, OnVisualStyle)
ON_COMMAND(ID_SHOW_WATERCOLOR, OnVisualStyle)
ON_COMMAND(ID_SHOW_ILLUSTRATION, OnVisualStyle)
ON_COMMAND(ID_SHOW_TECHNICAL_ILLUSTRATION, OnVisualStyle)
ON_COMMAND(ID_VISUAL_STYLE_SETTINGS, OnCommandVisualStyleSettings)
ON_COMMAND(ID_ORTHOGRAPHIC, OnProjection)
ON_COMMAND(ID_PERSPECTIVE, OnProjection)
ON_COMMAND(ID_PERSPECTIVE_WITH_ORTHO_FACES, OnPerspectiveWithOrthoFaces)
ON_COMMAND_RANGE(ID_ALL_SHADOWS, ID_OBJECT_SHADOWS, OnShadows)
ON_COMMAND(ID_GROUND_REFLECTION, OnGroundReflection)
ON_COMMAND(ID_RAY_TRACING, OnRayTracing)
ON_COMMAND_RANGE(ID_TEXTURES_ON, ID_TEXTURES_OFF, OnTextures)
ON_COMMAND(ID_REFINE_APPEARANCE, OnRefineAppearance)
ON_COMMAND_RANGE(ID_ONLY_ACTIVE_COMPONENT_OPAQUE, ID_ALL_COMPONENTS_OPAQUE, OnComponentOpacity)

ON_UPDATE_COMMAND_UI(ID_SHOW_WIREFRAME, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_REALISTIC, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_SHADED, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_HIDDEN_EDGE, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_WIREFRAME_WITH_HIDDEN_EDGES, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_WIREFRAME_WITHOUT_HIDDEN_EDGES, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_SHADED_WITH_EDGES, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_MONOCHROME, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_WATERCOLOR, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_ILLUSTRATION, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_SHOW_TECHNICAL_ILLUSTRATION, OnUpdateVisualStyle)
ON_UPDATE_COMMAND_UI(ID_ORTHOGRAPHIC, OnUpdateProjection)
ON_UPDATE_COMMAND_UI(ID_PERSPECTIVE, OnUpdateProjection)
ON_UPDATE_COMMAND_UI(ID_PERSPECTIVE_WITH_ORTHO_FACES, OnUpdateProjection)
ON_UPDATE_COMMAND_UI_RANGE(ID_ALL_SHADOWS, ID_OBJECT_SHADOWS, OnUpdateShadows)
ON_UPDATE_COMMAND_UI(ID_GROUND_REFLECTION, OnUpdateGroundReflection)
ON_UPDATE_COMMAND_UI(ID_RAY_TRACING, OnUpdateRayTracing)
ON_UPDATE_COMMAND_UI_RANGE(ID_TEXTURES_ON, ID_TEXTURES_OFF, OnUpdateTextures)
ON_UPDATE_COMMAND_UI(ID_REFINE_APPEARANCE, OnUpdateRefineAppearance)
ON_UPDATE_COMMAND_UI_RANGE(ID_ONLY_ACTIVE_COMPONENT_OPAQUE, ID_ALL_COMPONENTS_OPAQUE, OnUpdateComponentOpacity)
END_MESSAGE_MAP()

namespace {
// Looks up the active view at each call, and does nothing without one, without its document or
// while recording is off.
void RecordActiveView()
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view || !view->GetDocument() || !IsViewRecordingOn())
        return;
    QVxViewPropReq request;
    view->GetDocument()->ProcessNoTxnRequest(request);
}

bool IsEnabledForDocument()
{
    return ZOxDocUtil::IsCommandEnabledInLWMode(KAxDocUtil::GetActiveDocument());
}
} // namespace

// Belongs at the end of a handler: what is drawn and recorded is the state at the time of this
// call.
void QVxShadeCmd::Finish()
{
    m_view->InvalidateView(ZOX_UPDATE_SCENE, false);
    RecordActiveView();
}

// --- Visual style ----------------------------------------------------------------------------------------------------

namespace {
// Serves both the command and its check mark. An ID without an entry makes at() throw, so each ID
// that the message map sends to OnVisualStyle or OnUpdateVisualStyle must be listed.
int RenderingModeOf(UINT id)
{
    static const std::map<UINT, int> kModes = {
        {ID_SHOW_WIREFRAME, VOxVisualStyle::Wireframe},
        {ID_SHOW_REALISTIC, VOxVisualStyle::Realistic},
        {ID_SHOW_SHADED, VOxVisualStyle::Shaded},
        {ID_SHOW_HIDDEN_EDGE, VOxVisualStyle::HiddenEdge},
        {ID_SHOW_WIREFRAME_WITH_HIDDEN_EDGES, VOxVisualStyle::WireframeWithHiddenEdges},
        {ID_SHOW_WIREFRAME_WITHOUT_HIDDEN_EDGES, VOxVisualStyle::WireframeWithoutHiddenEdges},
        {ID_SHOW_SHADED_WITH_EDGES, VOxVisualStyle::ShadedWithEdges},
        {ID_SHOW_MONOCHROME, VOxVisualStyle::Monochrome},
        {ID_SHOW_WATERCOLOR, VOxVisualStyle::Watercolor},
        {ID_SHOW_ILLUSTRATION, VOxVisualStyle::Illustration},
        {ID_SHOW_TECHNICAL_ILLUSTRATION, VOxVisualStyle::TechnicalIllustration},
    };
    return kModes.at(id);
}
} // namespace

void QVxShadeCmd::OnVisualStyle(UINT id)
{
    // Listeners hear of the change twice, once while the old style still holds and once when the
    // new one is set, so SetViewType must stay between the two notifications.
    ZOxAppEvent before(ZOxAppEvent::DisplayChanged), after(ZOxAppEvent::DisplayChanged);
    TQuNotifier::NotifyOf(before, kBeforeChange);
    m_view->SetViewType(RenderingModeOf(id));
    TQuNotifier::NotifyOf(after, kAfterChange);
    Finish();
}

void QVxShadeCmd::OnRealistic(UINT id)
{
    constexpr UINT kHowToInstall = 24679;
    // Without the system appearance library the view keeps its style. The user is told so by a
    // prompt, and Yes opens the help topic on it.
    if (KUxTavrineUtil::DoesSystemAppearanceLibraryExist())
        OnVisualStyle(id);
    else if (ZOxPrompter::PromptEx(L"qv_MissingTavrine", m_view) == IDYES)
        ZOxUIUtil::CDialogWinHelp(kHowToInstall);
}

void QVxShadeCmd::OnCommandVisualStyleSettings()
{
    // Opened without a command target, so the dialog itself puts the settings into the document.
    if (const VOxSceneView* const view = VOxSceneUtil::GetActiveView())
        QVxVisualStyleSettingsDlg(ZOxIllustration::GetSettings(view->GetDocument())).DoModal();
}

void QVxShadeCmd::OnUpdateVisualStyle(CCmdUI* ui)
{
    // These two styles depend on what the active document allows; the others can be chosen at any
    // time.
    const bool needsGeometry = ui->m_nID == ID_SHOW_MONOCHROME || ui->m_nID == ID_SHOW_REALISTIC;
    ui->Enable(!needsGeometry || IsEnabledForDocument());
    ui->SetCheck(m_view->GetViewType() == RenderingModeOf(ui->m_nID));
}

// --- Projection ------------------------------------------------------------------------------------------------------

void QVxShadeCmd::OnProjection(UINT id)
{
    // Any ID but that of perspective means parallel.
    m_view->SetCameraType(id == ID_PERSPECTIVE ? JOxCamera::Perspective : JOxCamera::Parallel);
    // Perspective with ortho faces is a mode of its own, and has to end when one of the two plain
    // projections is chosen.
    m_view->IsPerspectiveWithOrthoFace(false);
    Finish();
}

// The work is left to the cube's command of the view, so this does not go through Finish and just
// adds the recording.
void QVxShadeCmd::OnPerspectiveWithOrthoFaces()
{
    m_view->SendMessage(WM_COMMAND, ID_CUBE_PERSPECTIVE_ORTHO); // done when the view is recorded
    RecordActiveView();
}

void QVxShadeCmd::OnUpdateProjection(CCmdUI* ui)
{
    ui->Enable();
    static constexpr UINT kCommands[] = {ID_ORTHOGRAPHIC, ID_PERSPECTIVE, ID_PERSPECTIVE_WITH_ORTHO_FACES};
    // The projection mode is the index: 0 is orthographic, 1 perspective, 2 perspective with ortho
    // faces. The order of kCommands must follow those numbers, and a further mode needs a further
    // entry.
    ui->SetCheck(ui->m_nID == kCommands[m_view->GetZorloNavTool()->GetCameraProjectionMode()]);
}

// --- Shadows ---------------------------------------------------------------------------------------------------------

namespace {
// ID_NO_SHADOWS has no case of its own and falls to the default, on which OnUpdateShadows relies.
int ShadowsOf(UINT id)
{
    switch (id) {
    case ID_GROUND_SHADOW:
        return VOxSceneView::GroundShadow;
    case ID_XRAY_GROUND_SHADOW:
        return VOxSceneView::XRayGroundShadow;
    case ID_OBJECT_SHADOWS:
        return VOxSceneView::ObjectShadows;
    case ID_AMBIENT_SHADOWS:
        return VOxSceneView::AmbientShadows;
    case ID_ALL_SHADOWS:
        return VOxSceneView::AllShadows;
    default:
        return VOxSceneView::NoShadows;
    }
}

// Gives the shadow type that results when the given shadows are chosen while the view has this
// type. If all of them are on they are taken away, otherwise the lacking ones are added.
int Toggle(int shadows, int type)
{
    constexpr int kEach = VOxSceneView::GroundShadow | VOxSceneView::XRayGroundShadow | VOxSceneView::ObjectShadows |
                          VOxSceneView::AmbientShadows;
    // The X-ray ground shadow is left out, so it is not needed for the others to count as all.
    constexpr int kSufficient = kEach & ~VOxSceneView::XRayGroundShadow;
    // "All" works as a switch: chosen again it turns everything off, and from any other state it
    // turns everything on, even if some shadows are there already.
    if (shadows == VOxSceneView::AllShadows)
        return type == VOxSceneView::AllShadows ? VOxSceneView::NoShadows : VOxSceneView::AllShadows;
    type &= kEach; // so that nothing remains when they are taken away one by one
    // With ground and ambient on, choosing ambient leaves ground alone, while choosing object adds
    // it to the two.
    type = (type & shadows) == shadows ? type & ~shadows : type | shadows;
    // Ground, object and ambient together become AllShadows, so that the item for all shadows gets
    // its check mark however the state was reached.
    return (type & kSufficient) == kSufficient ? VOxSceneView::AllShadows : type;
}
} // namespace

void QVxShadeCmd::OnShadows(UINT id)
{
    // "No shadows" is set outright and not toggled, so choosing it twice changes nothing more.
    m_view->SetShadowType(id == ID_NO_SHADOWS ? VOxSceneView::NoShadows
                                              : Toggle(ShadowsOf(id), m_view->GetShadowType()));
    Finish();
}

void QVxShadeCmd::OnUpdateShadows(CCmdUI* ui)
{
    const int shadows = ShadowsOf(ui->m_nID), type = m_view->GetShadowType();
    const VOxVisualStyle* style = m_view->GetVisualStyle();
    // Object and ambient shadows cannot be chosen while ray tracing is in use; the ground shadows
    // still can.
    const bool comeWithRayTracing = ui->m_nID == ID_OBJECT_SHADOWS || ui->m_nID == ID_AMBIENT_SHADOWS;
    ui->Enable(!(comeWithRayTracing && style && style->UseVelorin()));
    // An empty set of bits is part of any type, so "no shadows" is compared for equality. The
    // others are checked when all their bits are on, which lets several items be checked at once.
    ui->SetCheck(ui->m_nID == ID_NO_SHADOWS ? type == shadows : (type & shadows) == shadows);
}

// --- Other effects ---------------------------------------------------------------------------------------------------

void QVxShadeCmd::OnGroundReflection()
{
    VOxVisualStyle* style = m_view->GetVisualStyle();
    if (!style)
        return;
    // The same name reads the setting without an argument and changes it with one.
    style->EnabledGroundReflection(!style->EnabledGroundReflection());
    Finish();
}

void QVxShadeCmd::OnUpdateGroundReflection(CCmdUI* ui)
{
    const VOxVisualStyle* style = m_view->GetVisualStyle();
    ui->Enable(style != nullptr);
    ui->SetCheck(style && style->EnabledGroundReflection());
}

// A toggle without a given state. Whoever sends the command to reach a certain state must look at
// UseVelorin first, as QVxPresetStyleCmd::ApplyToView does.
void QVxShadeCmd::OnRayTracing()
{
    if (!m_view->GetVisualStyle())
        return;
    m_view->ToggleVelorin();
    Finish();
}

void QVxShadeCmd::OnUpdateRayTracing(CCmdUI* ui)
{
    const VOxVisualStyle* style = m_view->GetVisualStyle();
    // Whether the style supports ray tracing decides if the item can be chosen; whether it is in
    // use decides the check mark.
    ui->Enable(style && style->SupportVelorin());
    ui->SetCheck(style && style->UseVelorin());
}

void QVxShadeCmd::OnTextures(UINT id)
{
    m_view->TextureOnOff(id == ID_TEXTURES_ON);
    Finish();
}

void QVxShadeCmd::OnUpdateTextures(CCmdUI* ui)
{
    const VOxVisualStyle* style = m_view->GetVisualStyle();
    ui->Enable(style && !style->IsWireframe());
    // One test serves both items: with textures off, the "on" item compares false with true and
    // stays unchecked, and the "off" item compares false with false and is checked. Without a
    // style neither is checked.
    ui->SetCheck(style && style->TexturesOnOff() == (ui->m_nID == ID_TEXTURES_ON));
}

// Does not go through Finish, so nothing is recorded for it.
void QVxShadeCmd::OnRefineAppearance()
{
    m_view->RefineAppearance();
}

void QVxShadeCmd::OnUpdateRefineAppearance(CCmdUI* ui)
{
    ui->Enable(IsEnabledForDocument());
}

void QVxShadeCmd::OnComponentOpacity(UINT id)
{
    KAxUtil::GetPreferences()->GetAssemblyPreferences()->SetAllComponentsOpaque(id == ID_ALL_COMPONENTS_OPAQUE);
    // The preference belongs to no single view, so the views of every open document are updated
    // and not just m_view.
    for (const auto& document : ZOxUtil::GetApp()->GetDocuments())
        document->UI()->UpdateViews(ZOX_UPDATE_DISPLAY);
}

void QVxShadeCmd::OnUpdateComponentOpacity(CCmdUI* ui)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    ui->Enable(document && document->GetDocumentType() == QOxDocument::AssemblyDocument);
    // The check mark follows the preference whatever the active document is, so it also shows on
    // items that are disabled because no assembly is active.
    const bool areAll = KAxUtil::GetPreferences()->GetAssemblyPreferences()->AreAllComponentsOpaque();
    ui->SetCheck(areAll == (ui->m_nID == ID_ALL_COMPONENTS_OPAQUE));
}
