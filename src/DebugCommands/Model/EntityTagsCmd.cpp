/*
 * Keeps one set of picks that the command's state, the selector in the view and the dialog all
 * share, and turns it into a text report. The state fills the set from what was selected when the
 * command began, then makes the dialog with the same set. An accepted pick goes through the
 * selector, which has the dialog rebuild the report and shows it again if it was hidden. The
 * report is made anew from the whole set, not extended by the last pick. When the state ends, the
 * set is unregistered and emptied.
 */
#include "DebugCommands/Model/EntityTagsCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/App.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"

static const QVxDebugTool<QVxDebugEntityTagsCmd> s_entityTags(16);

static constexpr wchar_t kDebugEntitySet[] = L"DebugEntitySelectionSet";

BEGIN_MESSAGE_MAP(QVxDebugEntityTagsCmd, ZOxDocStateCmd)
ON_COMMAND(ID_ENTITY_TAGS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ENTITY_TAGS, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxDebugEntityTagsDlg, QVxDialog)
ON_BN_CLICKED(IDC_ENTITY_TAGS_PERSISTENT_IDS, OnShowPersistentIDs)
END_MESSAGE_MAP()

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxDebugEntityTagsDlg::QVxDebugEntityTagsDlg(CCmdTarget* owner, SmartPtr<ZOxSelectionSet> picks)
    : QVxDialog(IDD_ENTITY_TAGS, owner), m_picks(std::move(picks))
{
}

BOOL QVxDebugEntityTagsDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    RefreshReport();
    return TRUE;
}

void QVxDebugEntityTagsDlg::OnCancel()
{
    ShowWindow(SW_HIDE);
}

void QVxDebugEntityTagsDlg::RefreshReport()
{
    // The check box is read at each refresh, so the choice between whole bodies and single
    // entities holds for all picks of one report.
    const auto dump = IsDlgButtonChecked(IDC_ENTITY_TAGS_WHOLE_BODY) ? KYxUtil::DebugBody : KYxUtil::DebugEntity;
    std::wstring written;
    for (const SmartPtr<ZOxSelection>& pick : m_picks->GetSelections()) {
        const auto* const ofPart = dynamic_cast<const QIxBodyNodeSelection*>(pick.get());
        if (!ofPart)
            continue;
        const VYxENTITY entity = ofPart->GetEntity();
        // Nothing is written before the first usable pick, so that one starts the file and the
        // later ones are appended to it.
        const bool append = !written.empty();
        // The name goes in as a copy because `written` is also the output argument of the same
        // call. For whole bodies the picked face, edge or vertex is first replaced by the body
        // that owns it.
        dump(dump == KYxUtil::DebugBody ? vyx::find_owning_entity(entity) : entity, std::wstring(written), written,
             append);
        // An empty name after a dump means failure; the remaining picks are then not tried.
        if (written.empty()) {
            TellUnwritten({});
            break;
        }
    }
    SetDlgItemText(IDC_ENTITY_TAGS_REPORT, ReadReportFile(written));
}

void QVxDebugEntityTagsDlg::OnShowPersistentIDs()
{
    // Only the first pick counts here. If it is no body node selection, the list below is empty
    // and no box appears.
    const auto first = DynamicCast<QIxBodyNodeSelection>(m_picks->GetFirst());
    std::wstring text;
    for (const std::vector<int>& ids :
         first ? YIxNameUtil::GetPersistentIDs(first->GetEntity()) : std::vector<std::vector<int>>()) {
        // One line for each group: {3, 5} and {8} become "3 5 " and "8 ". An empty group still
        // adds its line break, so the box then appears all the same.
        for (const int id : ids)
            text += std::to_wstring(id) + L" ";
        text += L"\n";
    }
    if (!text.empty())
        AfxMessageBox(text);
}

// --- Picks -----------------------------------------------------------------------------------------------------------

QVxDebugEntityTagsState::Selector::Selector(QVxDebugEntityTagsState& owner)
    : QVxSelectorState(owner.m_picks, &owner.m_filter, 0), m_owner(owner)
{
}

YUxTargetStatus QVxDebugEntityTagsState::Selector::OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event)
{
    // The base class has to handle the pick first, since the report is read from the shared set.
    const YUxTargetStatus status = QVxSelectorState::OnAccept(pick, event);
    m_owner.GetTagsDialog().RefreshReport();
    // Shown without being activated, so the keyboard focus stays in the view for further picks.
    m_owner.GetTagsDialog().ShowWindow(SW_SHOWNOACTIVATE);
    return status;
}

YUxTargetStatus QVxDebugEntityTagsState::Selector::OnKeyDown(YUxEvent* event)
{
    // Escape is passed on as Return, so both keys have the same effect on the dialog.
    if (event->wParam == VK_RETURN || event->wParam == VK_ESCAPE)
        m_owner.OnKeyInView(VK_RETURN);
    return {};
}

QVxDebugEntityTagsState::QVxDebugEntityTagsState()
{
    constexpr uint32_t kEveryFace = 0x1BF, kEveryEdge = 0x57, kEveryVertex = 0xA;
    m_filter.Add(MakeCounted<QIxEdgeFilter>(kEveryEdge));
    m_filter.Add(MakeCounted<QIxFaceFilter>(kEveryFace));
    m_filter.Add(MakeCounted<QIxVertexFilter>(kEveryVertex));
    m_filter.Add(MakeCounted<QIxViewTypeEdgeFilter>(kEveryEdge));
    m_filter.Add(MakeCounted<QIxViewTypeFaceFilter>(kEveryFace));
    m_filter.Add(MakeCounted<QIxViewTypeVertexFilter>(kEveryVertex));
    m_filter.Add(MakeCounted<YOxFaceFilter>());
    m_filter.Add(MakeCounted<YOxEdgeFilter>());
}

bool QVxDebugEntityTagsState::OnOpen()
{
    // Filled before the dialog exists, so that its first report already covers the earlier
    // selection, as far as the filter lets it through.
    m_picks->Populate(GetActiveDocument()->GetPreSelectionSet(), m_filter);
    GetSelectionSetMgr()->Add(kDebugEntitySet, m_picks);
    SetDialog(std::make_unique<QVxDebugEntityTagsDlg>(this, m_picks));
    return true;
}

void QVxDebugEntityTagsState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    // Remove needs the same name and set that OnOpen gave to Add. The set itself is made once with
    // the state, so it is emptied here and not replaced.
    GetSelectionSetMgr()->Remove(kDebugEntitySet, m_picks);
    m_picks->RemoveAll();
}
