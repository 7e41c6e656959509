/*
 * Keeps a ribbon combo box of presets in step with the active document and view, and applies the
 * preset that is chosen there. At each update the offered presets are worked out first, then the
 * one that document and view now match, and the box is refilled from both. A choice comes back as
 * a row of the box, which m_items turns into a preset number for m_selected. From there the
 * document is changed first, by one request, and the active view follows through its own commands
 * if that request succeeds.
 */
#include "Command/View/Display/PresetStyleCmd.h"

#include "Command/View/Display/Resources.h"
#include "JAx/Message.h"
#include "KU/LightingStyle.h"
#include "KU/LocalStylesManager.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "Main/GlobalConstants.h"
#include "QvSrv/Style/StyleRequests.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/DisplayAppearance.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/RibbonComboUpdate.h"

IMPLEMENT_DYNAMIC(QVxPresetStyleCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxPresetStyleCmd, ZOxDocCmd)
ON_UPDATE_COMMAND_UI(ID_PRESET_STYLES, OnUpdateCommand)
ON_CBN_SELENDOK(ID_PRESET_STYLES, OnSelPresetStyle)
END_MESSAGE_MAP()

namespace {
// Runs parallel to kPresetVisualStyles: preset 0 takes its name from here and its style, shadows
// and lighting from there, so both need the same order.
constexpr uint32_t kPresetNames[] = {MSG_REALISTIC_PRESET, MSG_EDGES_PRESET, MSG_SHADED_PRESET};
constexpr int kPresetCount = int(std::size(kPresetNames));

// Null without a document or a styles manager; IsOffered and HasLighting then answer no.
TQuRef<ZOxStylesCollection> GetPresetLighting(const ZOxSceneDoc* document)
{
    const KUxStylesManager* const manager = document ? KUxStylesManager::Find(document->GetTQuDb()) : nullptr;
    return manager ? manager->FindStylesCollection(KUxStylesManager::c_LightingCollection) : nullptr;
}

bool IsOffered(int preset, const ZOxSceneDoc* document)
{
    const TQuRef<ZOxStylesCollection> lighting = GetPresetLighting(document);
    // A preset whose lighting style is not in the collection is not offered. The realistic one
    // must also pass the test for the LW mode.
    if (!lighting || !lighting->GetStyleByInternalName(kPresetVisualStyles[size_t(preset)].lightingStyle))
        return false;
    return kPresetVisualStyles[size_t(preset)].renderingMode != VOxVisualStyle::Realistic ||
           ZOxDocUtil::IsCommandEnabledInLWMode(document);
}

bool HasLighting(const ZOxSceneDoc* document, const PresetVisualStyle& preset)
{
    const TQuRef<ZOxStylesCollection> lighting = GetPresetLighting(document);
    const TQuRef<ZOxStyle> active = lighting ? lighting->GetDefaultStyle() : nullptr;
    return active && active->GetInternalName() == preset.lightingStyle;
}

// The ground lets the model shine through or not; that is no matter of presets.
constexpr int kPresetShadows = VOxSceneView::GroundShadow | VOxSceneView::ObjectShadows | VOxSceneView::AmbientShadows;

// Document and view must both agree with the preset. The view's shadows are compared under the
// mask, so a view with X-ray ground shadow besides the preset's own shadows still matches; the
// document's shadow type is compared whole.
bool Matches(const ZOxSceneDoc* document, VOxSceneView* view, const PresetVisualStyle& preset)
{
    const KUxLocalStylesManager* const styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    if (!styles || !view || !view->GetVisualStyle())
        return false;
    const ZOxDisplayAppearanceData data(styles->GetSceneOptions());
    return data.visualStyle == uint32_t(preset.renderingMode) && data.shadowType == int(preset.shadowFlags) &&
           HasLighting(document, preset) &&
           (view->GetShadowType() & kPresetShadows) == (int(preset.shadowFlags) & kPresetShadows) &&
           view->GetVisualStyle()->GetRenderingMode() == preset.renderingMode;
}
} // namespace

// Adds and removes single entries instead of building the map anew, so the result is true just
// when the offer itself has changed.
bool QVxPresetStyleCmd::ResetPreSets()
{
    bool isChanged = false;
    for (int preset = 0; preset < kPresetCount; ++preset)
        if (!IsOffered(preset, GetActiveDocument()))
            isChanged |= m_offered.erase(preset) > 0;
        else if (!m_offered.contains(preset)) {
            // Loaded when the preset enters the offer, and kept for as long as it stays there.
            m_offered[preset] = JAx::LoadJAxMessage(kPresetNames[preset]);
            isChanged = true;
        }
    return isChanged;
}

bool QVxPresetStyleCmd::_resetSelectedStyle()
{
    int selected = kNone;
    // Counts down, so the lowest number wins: of three presets, 2, 1 and 0 are tried, and if 2 and
    // 0 both match, 0 remains.
    for (int preset = kPresetCount; preset-- > 0;)
        if (Matches(GetActiveDocument(), VOxSceneUtil::GetActiveView(), kPresetVisualStyles[size_t(preset)]))
            selected = preset;
    // The exchange stores the new selection and hands back the old one for the comparison.
    if (selected == std::exchange(m_selected, selected))
        return false;
    // The rows are out of date now. Until OnUpdateCommand fills the box again, OnSelPresetStyle
    // finds no preset for a row and does nothing.
    m_items.clear();
    return true;
}

void QVxPresetStyleCmd::OnUpdateCommand(CCmdUI* ui)
{
    const bool isOfferChanged = ResetPreSets();
    ui->Enable(!m_offered.empty());
    if (m_offered.empty())
        return;
    // The call stands first on purpose: behind a true isOfferChanged it would be skipped, and
    // m_selected would keep its old value.
    if (_resetSelectedStyle() || isOfferChanged)
        ZOxRibbonComboUpdate::UpdateRibbonCombo();
    auto* const box = dynamic_cast<CComboBox*>(ui->m_pOther);
    if (!box)
        return;

    VOxSceneView* const view = VOxSceneUtil::GetActiveView();
    const VOxVisualStyle* const style = view ? view->GetVisualStyle() : nullptr;
    // The icon in each row depends on the rendering mode of the view, so a new mode also makes the
    // ribbon combo update.
    if (style && style->GetRenderingMode() != m_renderingMode) {
        m_renderingMode = style->GetRenderingMode();
        ZOxRibbonComboUpdate::UpdateRibbonCombo();
    }
    // The ribbon draws the icon that is named behind the text.
    const bool hasIcon = m_renderingMode >= 0 && m_renderingMode < int(kDisplayModeIcons.size());
    // Box and row map are emptied and filled together, since a row number means nothing without
    // the filling it came from.
    box->ResetContent();
    m_items.clear();
    // Stays -1 when no offered preset is selected, and SetCurSel(-1) leaves the box without a
    // selection.
    int selected = -1;
    for (const auto& [preset, name] : m_offered) {
        const int index = box->AddString(name + (hasIcon ? kDisplayModeIcons[m_renderingMode] : L""));
        m_items[index] = preset;
        if (preset == m_selected)
            selected = index;
    }
    box->SetCurSel(selected);
    box->Invalidate();
}

void QVxPresetStyleCmd::OnSelPresetStyle()
{
    // The lParam of the current WM_COMMAND message carries the handle of the control that sent it.
    // An unknown window, or a box without a selection (-1), finds no item and ends the method.
    auto* const box = dynamic_cast<CComboBox*>(CWnd::FromHandlePermanent(HWND(CWnd::GetCurrentMessage()->lParam)));
    const auto item = box ? m_items.find(box->GetCurSel()) : m_items.end();
    if (item == m_items.end())
        return;
    m_selected = item->second;
    ActivateStyle();
    ZOxRibbonComboUpdate::UpdateRibbonCombo();
}

// Reads m_selected, which must be set before. When the document refuses the change, the view is
// left as it is.
void QVxPresetStyleCmd::ActivateStyle()
{
    if (m_selected == kNone || !ApplyToDocument())
        return;
    if (VOxSceneView* const view = VOxSceneUtil::GetActiveView())
        ApplyToView(*view);
}

bool QVxPresetStyleCmd::ApplyToDocument() const
{
    ZOxSceneDoc* const document = GetActiveDocument();
    const KUxLocalStylesManager* const styles = document ? KUxStyles::Of(document->GetTQuDb()) : nullptr;
    if (!styles)
        return false;
    const PresetVisualStyle& preset = kPresetVisualStyles[size_t(m_selected)];
    // Starts from the present settings, so that everything but visual style and shadows stays as
    // it was.
    ZOxDisplayAppearanceData data(styles->GetSceneOptions());
    data.visualStyle = uint32_t(preset.renderingMode);
    data.shadowType = int(preset.shadowFlags);
    std::vector<SmartPtr<ZOxChangeRequest>> requests{MakeCounted<ZOxUpdateDisplayAppearanceReq>(data)};
    // The lighting request is added just where another style is active; the extended request then
    // carries both changes, with one result for the two.
    if (!HasLighting(document, preset))
        requests.push_back(MakeCounted<QVxActivateStyleRequest>(
            GetPresetLighting(document)->GetStyleByInternalName(preset.lightingStyle)));
    const auto all = MakeCounted<ZOxExtendPropSheetRequest>(std::move(requests));
    return !document->ProcessChangeRequest(*all).IsError();
}

// Through the commands of the view, which record what they do.
void QVxPresetStyleCmd::ApplyToView(VOxSceneView& view) const
{
    const PresetVisualStyle& preset = kPresetVisualStyles[size_t(m_selected)];
    // The command toggles, so it is sent only while ray tracing is on. It goes first because
    // QVxShadeCmd::OnUpdateShadows disables object and ambient shadows as long as ray tracing is
    // used.
    if (const VOxVisualStyle* const style = view.GetVisualStyle(); style && style->UseVelorin())
        view.SendMessage(WM_COMMAND, ID_RAY_TRACING);
    // The shadow commands toggle too, so just the differing bits may be sent. With ground and
    // ambient in the view, and ground and object in the preset, ambient and object differ: one
    // goes off, the other on, and ground is not touched.
    const int differing = view.GetShadowType() ^ int(preset.shadowFlags);
    for (const auto& [shadow, command] : {std::pair(VOxSceneView::GroundShadow, ID_GROUND_SHADOW),
                                          {VOxSceneView::AmbientShadows, ID_AMBIENT_SHADOWS},
                                          {VOxSceneView::ObjectShadows, ID_OBJECT_SHADOWS}})
        if (differing & shadow)
            view.SendMessage(WM_COMMAND, command);
    static const std::map<int, UINT> kCommands = {{VOxVisualStyle::Realistic, ID_SHOW_REALISTIC},
                                                  {VOxVisualStyle::Shaded, ID_SHOW_SHADED},
                                                  {VOxVisualStyle::ShadedWithEdges, ID_SHOW_SHADED_WITH_EDGES}};
    // at() throws for a mode that is not in the table, so a preset with another rendering mode
    // needs an entry there.
    view.SendMessage(WM_COMMAND, kCommands.at(preset.renderingMode));
}
