/*
 * Shows the collected profile of the transactions as a tree, with the object of the selected row
 * beside it. Rebuild is the centre: it reads the check boxes, asks the profile utility for a new
 * tree of nodes, keeps it in m_root and fills m_tree, whose rows point into it; the tree reports a
 * selection back to ShowRow. The search, the XML file and the row menu all work on what Rebuild
 * made last. Collecting is switched by OnCollect alone, and closing the dialog does not end it.
 */
#include "DebugCommands/Profile/ProfilerDlg.h"

#include "DebugCommands/Dump/BodyBrowserDlg.h"
#include "DebugCommands/Dump/Resources.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Group/RowMenu.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Profile/Resources.h"
#include "JAxShared/TempFolder.h"
#include "JAxShared/XmlElement.h"
#include "MFC/ExtensionModule.h"
#include "MFC/Menu.h"
#include "Windows/DialogWindow.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Util.h"

static const QVxDebugTool<QVxProfilerCommand> s_profiler(35);

BEGIN_MESSAGE_MAP(QVxProfilerCommand, ZOxDocCmd)
ON_COMMAND(ID_PROFILER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PROFILER, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(ProfilerDlg, QVxSplitDlg)
ON_BN_CLICKED(IDC_PROFILER_PREVIOUS, OnPrevious)
ON_BN_CLICKED(IDC_PROFILER_NEXT, OnNext)
ON_BN_CLICKED(IDC_PROFILER_BY_TRANSACTION, Rebuild)
ON_BN_CLICKED(IDC_PROFILER_SHOW_TIMES, Rebuild)
ON_BN_CLICKED(IDC_PROFILER_HAS_THRESHOLD, OnHasThreshold)
ON_BN_CLICKED(IDC_PROFILER_KEEP_BODIES, OnKeepBodies)
ON_BN_CLICKED(IDC_PROFILER_PREVIEWS, OnPreviews)
ON_BN_CLICKED(IDC_PROFILER_COLLECT, OnCollect)
ON_BN_CLICKED(IDC_PROFILER_SAVE, OnSave)
ON_EN_CHANGE(IDC_PROFILER_SEARCH, OnCriteria)
ON_EN_CHANGE(IDC_PROFILER_MINIMUM, OnMinimum)
ON_EN_CHANGE(IDC_PROFILER_THRESHOLD, OnThreshold)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

namespace {
constexpr wchar_t kTreeSize[] = L"TreeSize";

bool s_showsTimes = false; // also the next time

QOxDumpProfileUtil& TheProfileUtil()
{
    // Looked up by its GUID on each call. The interface has to be registered before the dialog
    // opens, as the result is dereferenced at once.
    return *TQu::StaticInterfaceSet().Find<QOxDumpProfileUtil>(JAxGuidForQOxDumpProfileUtil);
}

CString LoadProfilerText(UINT id)
{
    CString text;
    text.LoadString(id);
    return text;
}

// Writes a node and all below it, depth first. Label, id, time and share are left out when they
// are empty or zero, so a missing attribute means that the node had no such value.
void WriteNode(const QVxProfileData& node, KUxXmlElement& parent)
{
    KUxXmlElement element(node.GetXmlName());
    if (!node.label.empty())
        element[L"Label"] = node.label;
    if (node.nodeId != 0)
        element[L"NodeId"] = std::to_wstring(node.nodeId);
    if (node.GetTime() > 0)
        element[L"Time"] = node.GetTimeText();
    // The share is a fraction: 0.256 is written as 26%.
    if (node.share > 0)
        element[L"Percent"] = FormatText(L"%.0f%%", {node.share * 100});
    // The children must go into the element that now sits in the parent; the local one has been
    // moved from.
    KUxXmlElement& added = parent.push_back(std::move(element));
    for (const auto& child : node.children)
        WriteNode(*child, added);
}
} // namespace

void QVxProfilerCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ProfilerDlg(ZOxUtil::GetMainFrameWindow()).DoModal();
}

ProfilerDlg::ProfilerDlg(CWnd* parent) : QVxSplitDlg(IDD_PROFILER, nullptr, parent)
{
    m_registryName = L"FragmentProfileDlg";
}

void ProfilerDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxSplitDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PROFILER_TREE, m_tree);
    DDX_Control(exchange, IDC_PROFILER_DUMP, m_dump);
}

BOOL ProfilerDlg::OnInitDialog()
{
    EnableMinSizeCheck(kDivider, true);
    if (!QVxSplitDlg::OnInitDialog())
        return FALSE;
    for (const auto& [control, tip] : {std::pair(IDC_PROFILER_MINIMUM, IDS_PROFILER_MINIMUM_TIP),
                                       std::pair(IDC_PROFILER_KEEP_BODIES, IDS_PROFILER_BODIES_TIP),
                                       std::pair(IDC_PROFILER_PREVIEWS, IDS_PROFILER_PREVIEWS_TIP)})
        GetToolTip().AddTool(GetDlgItem(control), LoadProfilerText(tip));

    m_images.Create(16, 16, ILC_COLOR16 | ILC_MASK, 2, 10);
    m_images.Add(LoadIconW(AfxFindResourceHandle(IDI_PROFILER, RT_GROUP_ICON), IDI_PROFILER));
    m_tree.SetImageList(&m_images, TVSIL_NORMAL);
    // Set before the first Rebuild, which selects a row: the tree calls the listener without a
    // test, and an empty std::function throws.
    m_tree.SetListener([this](const QVxProfileData& row) { ShowRow(row); });

    CheckDlgButton(IDC_PROFILER_BY_TRANSACTION, BST_CHECKED);
    // Has to precede Rebuild, which takes s_showsTimes from this box and would otherwise reset it
    // to false.
    CheckDlgButton(IDC_PROFILER_SHOW_TIMES, s_showsTimes);
    // This option and the next are kept by the profile utility; the dialog has no copy and writes
    // each click straight back.
    CheckDlgButton(IDC_PROFILER_KEEP_BODIES, TheProfileUtil().GetFirstOption());
    CheckDlgButton(IDC_PROFILER_PREVIEWS, TheProfileUtil().GetSecondOption());
    SetDlgItemText(IDC_PROFILER_COLLECT,
                   LoadProfilerText(DumpProfile::IsEnabled() ? IDS_PROFILER_STOP : IDS_PROFILER_START));
    // A fraction of 0.05 is shown as 5, and OnThreshold divides by 100 again.
    SetDlgItemText(IDC_PROFILER_THRESHOLD, FormatText(L"%.0f", {m_threshold * 100}));
    GetDlgItem(IDC_PROFILER_SEARCH)->SetFocus();
    Rebuild();
    // The threshold field waits for its check box, and the two search buttons wait for something
    // to search for.
    for (const int id : {IDC_PROFILER_THRESHOLD, IDC_PROFILER_PREVIOUS, IDC_PROFILER_NEXT})
        GetDlgItem(id)->EnableWindow(FALSE);
    GetDlgItem(IDC_PROFILER_FOUND)->ShowWindow(SW_HIDE);

    InitSplitter(IDC_PROFILER_TREE, IDC_PROFILER_DUMP,
                 {{IDC_PROFILER_DUMP_LABEL, true},
                  {IDC_PROFILER_SHOW_TIMES, true},
                  {IDC_PROFILER_BY_TRANSACTION, true},
                  {IDC_PROFILER_PERCENT, true},
                  {IDC_PROFILER_KEEP_BODIES, true},
                  {IDC_PROFILER_PREVIEWS, true},
                  {IDC_PROFILER_HAS_THRESHOLD, false},
                  {IDC_PROFILER_THRESHOLD, false}});
    static constexpr Control kMap[] = {{IDC_PROFILER_TREE, 0, 0, 100, 100},
                                       {IDC_PROFILER_DUMP_LABEL, 100, 0, 100, 0},
                                       {IDC_PROFILER_DUMP, 100, 0, 100, 100},
                                       {IDC_PROFILER_SHOW_TIMES, 100, 100, 100, 100},
                                       {IDC_PROFILER_BY_TRANSACTION, 100, 100, 100, 100},
                                       {IDC_PROFILER_HAS_THRESHOLD, 100, 100, 100, 100},
                                       {IDC_PROFILER_THRESHOLD, 100, 100, 100, 100},
                                       {IDC_PROFILER_PERCENT, 100, 100, 100, 100},
                                       {IDC_PROFILER_KEEP_BODIES, 100, 100, 100, 100},
                                       {IDC_PROFILER_PREVIEWS, 100, 100, 100, 100},
                                       {IDC_PROFILER_COLLECT, 0, 100, 0, 100},
                                       {IDC_PROFILER_SAVE, 0, 100, 0, 100},
                                       {IDOK, 100, 100, 100, 100},
                                       {}};
    RegisterControlMap(kMap);
    return FALSE; // the search has the focus
}

bool ProfilerDlg::OnRegistryEvent(HKEY key, bool read)
{
    if (!QVxSplitDlg::OnRegistryEvent(key, read))
        return false;
    if (!read)
        return ZOxReg::Write(key, kTreeSize, std::to_wstring(GetLeftPaneWidth())).IsOk();
    std::wstring width;
    if (ZOxReg::Read(key, kTreeSize, width).IsError())
        return false;
    // MoveSplitter is given a distance, not a width: with 300 stored and a pane of 250, it gets
    // 50. Text that is no number counts as a width of 0.
    MoveSplitter(int(std::wcstol(width.c_str(), nullptr, 10)) - GetLeftPaneWidth());
    return true;
}

// --- What is collected -----------------------------------------------------------------------------------------------

void ProfilerDlg::OnCollect()
{
    // Read before the switch, for both the text and the new state. The button names what the next
    // click will do, so it offers to start when collecting was on until now.
    const bool wasOn = DumpProfile::IsEnabled();
    SetDlgItemText(IDC_PROFILER_COLLECT, LoadProfilerText(wasOn ? IDS_PROFILER_START : IDS_PROFILER_STOP));
    DumpProfile::SetEnabled(!wasOn);
}

void ProfilerDlg::OnKeepBodies()
{
    TheProfileUtil().SetFirstOption(IsDlgButtonChecked(IDC_PROFILER_KEEP_BODIES));
}

void ProfilerDlg::OnPreviews()
{
    TheProfileUtil().SetSecondOption(IsDlgButtonChecked(IDC_PROFILER_PREVIEWS));
}

// --- What is shown ---------------------------------------------------------------------------------------------------

bool ProfilerDlg::IsByObject() const
{
    return !IsDlgButtonChecked(IDC_PROFILER_BY_TRANSACTION);
}

// Takes the number at the start of the text and ignores what follows it. An empty field, or one
// that starts with no number, gives 0.
double ProfilerDlg::GetNumber(int id) const
{
    CString text;
    GetDlgItemText(id, text);
    return std::wcstod(text.c_str(), nullptr);
}

// Makes nodes and rows anew, so what was opened, selected or found in the old tree is lost. When
// the utility returns no profile, the tree stays empty and m_root null, which OnSave tests for.
void ProfilerDlg::Rebuild()
{
    s_showsTimes = IsDlgButtonChecked(IDC_PROFILER_SHOW_TIMES);
    // The rows go before the nodes: each holds a pointer into the tree that the assignment to
    // m_root destroys.
    m_tree.RemoveAllItems();
    m_dump.SetWindowText(L"");
    GetDlgItem(IDC_PROFILER_FOUND)->ShowWindow(SW_HIDE);
    // With the box ticked and 5 in the field, 0.05 is passed; without the tick, -1 takes its
    // place, whatever the field says.
    m_root =
        TheProfileUtil().BuildProfile(IsByObject(), IsDlgButtonChecked(IDC_PROFILER_HAS_THRESHOLD) ? m_threshold : -1);
    if (!m_root)
        return;
    // The texts of the rows are made while they are inserted, so the display must be set first.
    m_tree.SetDisplay(IsByObject(), s_showsTimes);
    m_tree.InsertTree(*m_root);
    m_tree.SelectHotPath();
}

void ProfilerDlg::OnHasThreshold()
{
    Rebuild();
    GetDlgItem(IDC_PROFILER_THRESHOLD)->EnableWindow(IsDlgButtonChecked(IDC_PROFILER_HAS_THRESHOLD));
}

// Runs at each change of the text, so a number is used half typed: on the way to 25, the tree is
// first built for 2.
void ProfilerDlg::OnThreshold()
{
    m_threshold = GetNumber(IDC_PROFILER_THRESHOLD) / 100;
    Rebuild();
}

// When nothing could be shown for the row, the dump is emptied, or it would still hold the object
// of the row before.
void ProfilerDlg::ShowRow(const QVxProfileData& row)
{
    if (!m_dump.ShowObject(row.GetDumpObject()))
        m_dump.SetWindowText(L"");
}

void ProfilerDlg::OnSave()
{
    if (!m_root)
        return;
    ZOxFileDialog prompt(false, L"xml", L"Profile.xml", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"XML Files (*.xml)|*.xml|All Files (*.*)|*.*||");
    prompt.SetInitialDir(FromPath(JAxGetTempFolder()));
    if (prompt.DoModal() != IDOK)
        return;
    // The root node becomes a child of this element, so the file has one outermost element
    // whatever kind of node the root is.
    KUxXmlElement profile(L"Profile");
    WriteNode(*m_root, profile);
    if (!profile.save(prompt.GetPathName()))
        TellUnwritten(prompt.GetPathName());
}

// --- Search ----------------------------------------------------------------------------------------------------------

void ProfilerDlg::OnMinimum()
{
    const double percent = GetNumber(IDC_PROFILER_MINIMUM);
    // Held below 1, so a row with the whole share can still be found: 150 becomes 0.99, while 5
    // becomes 0.05.
    m_minimum = (percent >= 100 ? 99 : percent) / 100;
    OnCriteria();
}

// Looks at the length of the texts, not at their meaning: a minimum of 0 is a criterion too, and
// one that lets the search run with no text.
bool ProfilerDlg::HasCriteria() const
{
    return GetDlgItem(IDC_PROFILER_SEARCH)->GetWindowTextLength() ||
           GetDlgItem(IDC_PROFILER_MINIMUM)->GetWindowTextLength();
}

// The found rows belong to the old criteria. They must be cleared here, as the tree goes on
// stepping through its list for as long as that is not empty.
void ProfilerDlg::OnCriteria()
{
    for (const int id : {IDC_PROFILER_PREVIOUS, IDC_PROFILER_NEXT})
        GetDlgItem(id)->EnableWindow(HasCriteria());
    GetDlgItem(IDC_PROFILER_FOUND)->ShowWindow(SW_HIDE);
    m_tree.ClearFoundList();
}

void ProfilerDlg::FindNext(bool isForward)
{
    CString text;
    GetDlgItemText(IDC_PROFILER_SEARCH, text);
    const bool isFound = m_tree.FindNext(text, isForward, m_minimum, m_maximum);
    SetDlgItemText(IDC_PROFILER_FOUND, isFound
                                           ? FormatText(LoadProfilerText(IDS_PROFILER_FOUND), {m_tree.GetFoundCount()})
                                           : std::wstring(LoadProfilerText(IDS_PROFILER_NOT_FOUND)));
    GetDlgItem(IDC_PROFILER_FOUND)->ShowWindow(SW_SHOW);
    // After a failure the button for this direction is disabled and the other one enabled. The
    // next change of the criteria enables both again, if any are left.
    GetDlgItem(isForward ? IDC_PROFILER_NEXT : IDC_PROFILER_PREVIOUS)->EnableWindow(isFound);
    GetDlgItem(isForward ? IDC_PROFILER_PREVIOUS : IDC_PROFILER_NEXT)->EnableWindow(TRUE);
}

// Return searches, and never closes the dialog.
BOOL ProfilerDlg::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_KEYDOWN || message->wParam != VK_RETURN || IsForControl(*message))
        return QVxSplitDlg::PreTranslateMessage(message);
    const CWnd* focus = GetFocus();
    if (HasCriteria() && (focus == GetDlgItem(IDC_PROFILER_SEARCH) || focus == GetDlgItem(IDC_PROFILER_MINIMUM)))
        FindNext(true);
    // Swallowed even when no search was made: passed on, the key would press the default button.
    return TRUE;
}

// --- The menu of a row with a body -----------------------------------------------------------------------------------

void ProfilerDlg::OnContextMenu(CWnd* window, CPoint screen)
{
    // Rows get a menu of their own; a click on another window is left to the base.
    if (window != &m_tree) {
        QVxSplitDlg::OnContextMenu(window, screen);
        return;
    }
    const std::vector<HTREEITEM>& rows = m_tree.GetSelSet();
    // The cast gives null for a row of another type and for a row without data. With none or
    // several rows selected the result is null too, so the one test below covers all these cases.
    const auto* row =
        rows.size() == 1 ? dynamic_cast<const QVxVYxBODYLogProfileData*>(m_tree.GetData(rows.front())) : nullptr;
    if (!row)
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    // The ids of the strings serve as the ids of the menu items, so the same number fetches the
    // text here and is compared with the choice below.
    for (const UINT id : {UINT(IDS_BODY_BROWSER_SAVE), UINT(IDS_DUMP_BROWSE_BODY)})
        menu.AppendMenu(MF_STRING, id, LoadProfilerText(id));
    const int chosen = TrackRowMenu(menu, m_tree, rows.front(), screen, this);
    if (chosen == IDS_BODY_BROWSER_SAVE)
        SaveBody(row->body);
    else if (chosen == IDS_DUMP_BROWSE_BODY)
        ShowDebugBodyBrowserForBodies(row->GetDisplayText(true, s_showsTimes), row->GetDisplayText(false, s_showsTimes),
                                      {row->body});
}

void ProfilerDlg::SaveBody(const VYxBODY& body)
{
    const std::wstring file = FromPath(JAxGetTempFolder() / "Body.smt");
    std::wstring written;
    KYxUtil::SaveBodies({body}, file, written);
    // SaveBodies answers through this string, and one left empty is taken as a failure.
    if (written.empty())
        TellUnwritten(file);
}
