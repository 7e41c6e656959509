/*
 * Runs the styles editor for several menu commands that differ only in where it starts. Their
 * handlers go through Open, which keeps the collection and the shadow flag in members and starts
 * the command; OnActivate then reads these members, chooses the document and the first style, and
 * runs the editor modally. A style given beforehand waits in m_initialStyle and is used up by the
 * run.
 */
#include "Command/Document/EditStylesCmd.h"

#include "Command/Document/Resources.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "KU/SelectionSet.h"
#include "KU/StylesUISupport.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxEditStylesCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxEditStylesCmd, ZOxDocCmd)
ON_COMMAND(ID_EDIT_STYLES, OnEditStyles)
ON_UPDATE_COMMAND_UI(ID_EDIT_STYLES, OnUpdateStyles)
ON_COMMAND(ID_EDIT_COLOR_STYLES, OnEditColorStyles)
ON_COMMAND(ID_EDIT_MATERIAL_STYLES, OnEditMaterialStyles)
ON_COMMAND(ID_EDIT_LIGHTING_STYLES, OnEditLightingStyles)
ON_UPDATE_COMMAND_UI(ID_EDIT_LIGHTING_STYLES, OnUpdateStyles)
ON_COMMAND(ID_EDIT_SHADOW_STYLES, OnEditShadowStyles)
ON_UPDATE_COMMAND_UI(ID_EDIT_SHADOW_STYLES, OnUpdateShadowStyles)
ON_COMMAND(ID_EDIT_SPECIFIC_STYLE, OnEditSpecificStyle)
END_MESSAGE_MAP()

void QVxEditStylesCmd::Open(const std::string& collection, bool fromShadow)
{
    // OnCommand takes no arguments, so what OnActivate needs must be in the members before the
    // call.
    m_collection = collection;
    m_isFromShadow = fromShadow;
    OnCommand();
}

void QVxEditStylesCmd::OnEditStyles()
{
    // Drops a style that was set earlier but not used, which would otherwise decide where the
    // editor starts.
    m_initialStyle = {};
    QVxStylesEditorDialog::FromMenu(true);
    Open({});
}

void QVxEditStylesCmd::OnEditSpecificStyle()
{
    // Without a style set beforehand the command does nothing.
    if (m_initialStyle)
        Open({});
}

// Some documents have no styles.
void QVxEditStylesCmd::OnUpdateStyles(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    // The document may lack this interface altogether, which counts the same as having no style
    // types.
    const auto* support = GetDocument()->GetTQuDb().Interfaces().Find<QOxStylesUISupport>(JAxGuidForQOxStylesUISupport);
    if (!support || support->GetStyleTypes(false).empty())
        ui->Enable(FALSE);
}

// A view without shadows has nothing to set.
void QVxEditStylesCmd::OnUpdateShadowStyles(CCmdUI* ui)
{
    // One of these bits is enough to keep the command enabled.
    constexpr int kWithSettings =
        VOxSceneView::GroundShadow | VOxSceneView::ObjectShadows | VOxSceneView::AmbientShadows;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // Goes first, because what follows can only disable the command further, never enable it
    // again.
    OnUpdateStyles(ui);
    if (!view || !(view->GetShadowType() & kWithSettings))
        ui->Enable(FALSE);
}

void ClearSelectionsForStyles(const ZOxDocCmd& command)
{
    command.GetDocument()->GetPreSelectionSet()->RemoveAll();
    command.GetDocument()->GetPreviewSelectionSet()->RemoveAll();
    // There may be no active command, and one that is active may have no selection set.
    ZOxCommand* const active = command.GetDocument()->UI()->GetActiveCommand();
    if (const SmartPtr<ZOxSelectionSet> selections = active ? active->GetSelectionSet() : nullptr)
        selections->RemoveAll();
}

void QVxEditStylesCmd::OnActivate()
{
    if (CWnd::GetCapture())
        return; // the user is dragging something
    CString style;
    // Asked before the selections are cleared, as the answer may depend on them.
    if (m_collection == KUxStylesManager::c_RenderingCollection)
        style = GetSelectedComponentRenderingStyle();
    ClearSelectionsForStyles(*this);

    // A component that is edited in its assembly has its own styles, but stands in the light of the assembly.
    ZOxSceneDoc* const document = m_collection == KUxStylesManager::c_LightingCollection
                                      ? GetDocument()
                                      : KAxDocUtil::GetServerDocument(GetDocument());
    QVxStylesEditorDialog editor(document, this, m_collection);
    // The style shown for the selected component goes before m_initialStyle, but is looked up for
    // the rendering collection only.
    if (!style.IsEmpty())
        editor.SetInitialSelectedStyle(style, m_collection, false);
    else
        editor.SetInitialSelectedStyle(m_initialStyle);
    editor.FromShadow(m_isFromShadow);
    // The editor has it by now. If it stayed, the next run would start on it again.
    m_initialStyle = {};
    OnAddCommonListeners(); // the keys that move the view, which work while the editor runs
    editor.DoModal();
}

CString QVxEditStylesCmd::GetSelectedComponentRenderingStyle()
{
    // Whoever keeps the box of the application up to date fills and selects this one, too.
    CComboBox box;
    // The box is created without WS_VISIBLE and never appears. It exists only so that the update
    // handler for this ID has a box to work on.
    ZOxMainFrame* const frame = ZOxUtil::GetMainFrameWindow();
    if (!frame || !box.Create(WS_CHILD | CBS_DROPDOWNLIST | CBS_HASSTRINGS, CRect(), frame, ID_SELECTED_COLOR_STYLE))
        return {};
    CCmdUI ui;
    ui.m_nID = ID_SELECTED_COLOR_STYLE;
    ui.m_pOther = &box;
    ui.DoUpdate(frame, FALSE);
    CString style;
    // GetCurSel gives CB_ERR, which is -1, when nothing is selected; the style then stays empty.
    if (box.GetCurSel() >= 0)
        box.GetLBText(box.GetCurSel(), style);
    box.DestroyWindow();
    return style;
}
