// The tool's context menu, and the ways of picking that it switches on: whole loops, and chains of edges. Both are for
// points in the middle of loops, and only one is on at a time.
#include "Command/WorkFeature/CGTool.h"

#include "Command/WorkFeature/CGToolSelector.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "Scene/Selector/Resources.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/MenuContext.h"

namespace {
ZOxPartPreferences& Preferences()
{
    return *KAxUtil::GetPreferences()->GetPartPreferences();
}
} // namespace

void QVxCGTool::OnExtendContextMenu(ZOxMenuContext* menuContext)
{
    if (m_subTool) // it has its own
        return;
    const bool isValueOpen = AddContextMenuForDMUI(menuContext);

    const auto offer = [&](bool canAdd, UINT command) {
        if (!canAdd)
            return;
        // From "Makes a point\nPoint" the entry is "Point". Without a line break, find gives npos,
        // npos + 1 wraps to 0 and the whole text is shown.
        const std::wstring text = JAxUtil::LoadJAxMessage(command); // a description, then the entry
        menuContext->InsertMenuW(UINT(-1), MF_BYPOSITION, command, text.substr(text.find(L'\n') + 1));
    };
    menuContext->AppendMenuResource(IDM_SEPARATOR);
    offer(CanAddPointCommand(), ID_CG_CREATE_POINT);
    offer(CanAddAxisCommand(), ID_CG_CREATE_AXIS);
    offer(CanAddPlaneCommand(), ID_CG_CREATE_PLANE);

    // During an edit, Done isn't offered, and Cancel is added here only if AddContextMenuForDMUI
    // has put in no entries for an open value.
    if (m_workFeatureToEdit) {
        if (!isValueOpen)
            ZOxContextualCommands::Get().InsertContextualCommand(0, menuContext, ZOX_CONTEXTUAL_CANCEL);
    } else {
        menuContext->AppendMenuResource(IDM_SEPARATOR);
        menuContext->AppendMenuResource(IDM_CG_DONE);
    }
    if (m_options.supportLoopSelect && !IsInAssembly()) {
        menuContext->AppendMenuResource(IDM_CG_LOOP_SELECT);
        menuContext->AppendMenuResource(IDM_CG_CHAIN_SELECT);
    }
}

bool QVxCGTool::AddContextMenuForDMUI(ZOxMenuContext* menuContext)
{
    // The triad record stands for an open value: no record, no entries, and the caller then treats
    // the value as closed.
    if (!m_valueEntry->GetTriadRecord())
        return false;
    menuContext->AppendMenuResource(IDM_CG_VALUE);
    return true;
}

void QVxCGTool::OnUpdateCreatePoint(CCmdUI* ui)
{
    ui->Enable(OnCanCreatePoint());
}

void QVxCGTool::OnUpdateCreateAxis(CCmdUI* ui)
{
    ui->Enable(OnCanCreateAxis());
}

void QVxCGTool::OnUpdateCreatePlane(CCmdUI* ui)
{
    ui->Enable(OnCanCreatePlane());
}

void QVxCGTool::OnUpdateOKMenu(CCmdUI* ui)
{
    const QVxCGTriadRecord* triad = m_valueEntry->GetTriadRecord();
    // Follows the OK button of the mini toolbar, so that menu and toolbar agree on whether the
    // value can be accepted. Without a triad there is nothing to accept.
    ui->Enable(triad && triad->IsButtonEnabled(ZOxMiniToolbar::OkButtonId));
}

// Only then the document's own steps are taken back.
BOOL QVxCGTool::OnUndoDrag()
{
    if (!m_valueEntry->HasDragged())
        return FALSE;
    m_valueEntry->UndoDrag();
    return TRUE;
}

BOOL QVxCGTool::OnUpdateUndoDrag(CCmdUI* ui)
{
    // Answers on the same condition as OnUndoDrag. Without a drag the entry is left as it is, not
    // disabled, because the command isn't the tool's then.
    if (m_valueEntry->HasDragged())
        ui->Enable(true);
    return m_valueEntry->HasDragged();
}

void QVxCGTool::OnRepeatCommand()
{
    Preferences().SetRepeatCommand(!Preferences().GetRepeatCommand());
}

void QVxCGTool::OnUpdateRepeatCommand(CCmdUI* ui)
{
    ui->Enable();
    ui->SetCheck(Preferences().GetRepeatCommand());
}

// --- Loops and chains ------------------------------------------------------------------------------------------------

// The next point begins as the last one did.
void QVxCGTool::InitSelectModes()
{
    if (m_options.initialLoopSelectMode) {
        // Has to be read before SetSelectModes, which overwrites the stored preference with the
        // loop mode forced here.
        m_savedLoopSelectPreference = Preferences().GetLoopSelect();
        SetSelectModes(true, false);
    } else if (m_options.supportLoopSelect && Preferences().GetRepeatCommand()) {
        const bool isLoop = Preferences().GetLoopSelect();
        // Loops take precedence if both preferences are stored, which keeps the two modes from
        // being on together.
        SetSelectModes(isLoop, !isLoop && Preferences().GetChainSelect());
    } else
        SetSelectModes(false, false);
}

// Each change of mode also goes into the preferences, even the reset to neither at the start of a
// tool. The selector must exist by now, and its flags are updated last because they are to reflect
// the new modes.
void QVxCGTool::SetSelectModes(bool loop, bool chain)
{
    m_loopSelectMode = loop;
    m_chainSelectMode = chain;
    Preferences().SetLoopSelect(loop);
    Preferences().SetChainSelect(chain);
    m_selector->UpdateFlags();
}

void QVxCGTool::OnLoopSelectCommand()
{
    // Both arguments are worked out from the old modes. From chains on and loops off this gives
    // loops only; from loops on and chains off it gives neither.
    SetSelectModes(!m_loopSelectMode, m_chainSelectMode && m_loopSelectMode);
    // Picks made before the switch may already be enough, in which case the tool ends at once with
    // its request. Switching loops off leaves the picks alone.
    if (m_loopSelectMode && m_selector->RetainPicks())
        EndWithRequest();
}

void QVxCGTool::OnUpdateLoopSelectCommand(CCmdUI* ui)
{
    ui->Enable();
    ui->SetCheck(m_loopSelectMode);
}

void QVxCGTool::OnChainSelectCommand()
{
    SetSelectModes(false, !m_chainSelectMode);
    // Unlike for loops, the result isn't used: the tool goes on after the switch, whatever was
    // retained.
    if (m_chainSelectMode)
        m_selector->RetainPicks();
}

void QVxCGTool::OnUpdateChainSelectCommand(CCmdUI* ui)
{
    ui->Enable();
    ui->SetCheck(m_chainSelectMode);
}
