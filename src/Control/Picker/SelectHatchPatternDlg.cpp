/*
 * Lets the user pick a current hatch pattern, tick those to be offered, load more from files and
 * export the selected ones. The ticks are mirrored in m_offered, a list of ids that outlives the
 * rows, so FillList can rebuild the list from it at any time. Rows are identified by the pattern
 * id in their item data, because sorting moves them. Ticks reach the document only in OnOK,
 * whereas the load dialog changes it directly; both report to the parent before and after.
 */
#include "Control/Picker/SelectHatchPatternDlg.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "KU/HatchPatternManager.h"
#include "MFC/App.h"
#include "QvSrv/Style/HatchPatternReq.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Prompter.h"

BEGIN_MESSAGE_MAP(QVxSelectHatchPatternDlg, QVxStylesDlg)
ON_BN_CLICKED(IDC_SELECT_HATCH_LOAD, OnLoad)
ON_BN_CLICKED(IDC_SELECT_HATCH_EXPORT, OnExport)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_SELECT_HATCH_LIST, OnListChanged)
END_MESSAGE_MAP()

static constexpr QVxStylesDlg::Control kSelectHatchControls[] = {
    {IDOK, 100, 100, 100, 100},
    {IDCANCEL, 100, 100, 100, 100},
    {IDC_STYLES_DLG_HELP, 0, 100, 0, 100},
    {IDC_SELECT_HATCH_LOAD, 100, 0, 100, 0},
    {IDC_SELECT_HATCH_EXPORT, 100, 0, 100, 0},
    {IDC_SELECT_HATCH_PREVIEW, 100, 0, 100, 0},
    {IDC_SELECT_HATCH_LABEL, 0, 0, 0, 0},
    {IDC_SELECT_HATCH_LIST, 0, 0, 100, 100},
    {},
};

// Ticked rows come first.
int CSelectHatchPatternListCtrl::Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const
{
    // For a ticked first and an unticked second row, ascending gives 0 − 1 = −1, which puts the
    // ticked one on top; descending gives 1.
    if (column == Tick) {
        const bool isFirst = GetCheck(QVxDialogUtil::FindFirstData(*this, first)) != FALSE;
        const bool isSecond = GetCheck(QVxDialogUtil::FindFirstData(*this, second)) != FALSE;
        return isAscending ? isSecond - isFirst : isFirst - isSecond;
    }
    const KUxHatchPatternManager& manager = *m_document->GetHatchPatternManager();
    KUxHatchPattern patterns[2];
    // An id that the manager can't resolve counts as equal to any other.
    if (!manager.GetUnmodifiedPattern(static_cast<uint32_t>(first), patterns[0]) ||
        !manager.GetUnmodifiedPattern(static_cast<uint32_t>(second), patterns[1]))
        return 0;
    return column == Name ? CompareTexts(patterns[0].Name(), patterns[1].Name(), isAscending)
                          : CompareTexts(patterns[0].Description(), patterns[1].Description(), isAscending);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxSelectHatchPatternDlg::QVxSelectHatchPatternDlg(IQVxSelectHatchPatternDlgParent* parent, ZOxSceneDoc* document,
                                                   uint32_t current)
    : QVxStylesDlg(IDD_SELECT_HATCH), m_parent(parent), m_document(document),
      m_manager(document->GetHatchPatternManager()), m_current(current), m_list(document)
{
}

void QVxSelectHatchPatternDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SELECT_HATCH_LOAD, m_load);
    DDX_Control(exchange, IDC_SELECT_HATCH_EXPORT, m_export);
    DDX_Control(exchange, IDC_SELECT_HATCH_LIST, m_list);
    DDX_Control(exchange, IDC_SELECT_HATCH_PREVIEW, m_preview);
}

BOOL QVxSelectHatchPatternDlg::OnInitDialog()
{
    QVxStylesDlg::OnInitDialog();
    RegisterControlMap(kSelectHatchControls);

    // This call replaces all extended styles, so it has to come before AddColumns, which adds its
    // own to them.
    m_list.SetExtendedStyle(LVS_EX_CHECKBOXES);
    m_list.AddColumns(std::array{CPickListCtrl::Column{MSG_HATCH_OFFERED, 50, LVCFMT_CENTER},
                                 CPickListCtrl::Column{MSG_HATCH_NAME, 125},
                                 CPickListCtrl::Column{MSG_HATCH_DESCRIPTION, 150}});
    // FillList takes the ticks from m_offered, so this is needed first.
    m_offered = m_manager->GetOfferedHatches();
    FillList();
    SelectCurrent();
    return TRUE;
}

void QVxSelectHatchPatternDlg::FillList()
{
    const CWaitCursor wait;
    m_list.DeleteAllItems();
    for (const KUxHatchPattern& pattern : m_manager->GetPatterns()) {
        const int row = m_list.AddRow({L"", pattern.Name(), pattern.Description()}, pattern.Id());
        // Setting a tick notifies OnListChanged, which leads to Tick; the id is in m_offered by
        // then and isn't added twice.
        m_list.SetCheck(row, std::ranges::count(m_offered, pattern.Id()) != 0);
    }
}

void QVxSelectHatchPatternDlg::SelectCurrent()
{
    // If the current pattern isn't in the list, no row gets selected.
    m_list.SelectData(m_current);
    EnableOk(m_list);
}

void QVxSelectHatchPatternDlg::TakeCurrent()
{
    // With no row both focused and selected, the previous choice stands.
    if (const int row = m_list.GetCurrentRow(); row >= 0)
        m_current = GetId(row);
}

// --- Ticks -----------------------------------------------------------------------------------------------------------

void QVxSelectHatchPatternDlg::Tick(int row, bool isTicked)
{
    // The box and m_offered change together. An id already present isn't added again, and a newly
    // ticked one goes to the end.
    m_list.SetCheck(row, isTicked);
    const uint32_t id = GetId(row);
    if (!isTicked)
        std::erase(m_offered, id);
    else if (!std::ranges::count(m_offered, id))
        m_offered.push_back(id);
}

// Ticking one of the selected rows ticks all of them.
void QVxSelectHatchPatternDlg::OnListChanged(NMLISTVIEW* change, LRESULT* result)
{
    *result = 0;
    EnableOk(m_list);
    m_export.EnableWindow(m_list.GetSelectedCount() > 0);
    KUxHatchPattern shown;
    // Only a single selected row is previewed; otherwise the default pattern is shown.
    if (const int row = m_list.GetOnlySelectedRow(); row >= 0)
        m_manager->GetUnmodifiedPattern(GetId(row), shown);
    m_preview.SetPattern(shown);

    // The list control keeps the check box as a state image: 1 is unticked, 2 is ticked.
    const auto isTicked = [](UINT state) { return (state & LVIS_STATEIMAGEMASK) == INDEXTOSTATEIMAGEMASK(2); };
    const bool ticks = isTicked(change->uNewState);
    // Most of the work below is for real changes of a tick, so a mere change of selection ends
    // here. The flag stops the notifications that Tick itself causes through SetCheck, which would
    // otherwise start the loop over the selected rows again.
    if (m_isTicking || isTicked(change->uOldState) == ticks)
        return;
    m_isTicking = true;
    // With rows 2, 3 and 5 selected, a tick on 3 also ticks 2 and 5, while one on the unselected
    // row 7 changes 7 alone.
    if (m_list.GetItemState(change->iItem, LVIS_SELECTED))
        for (const int row : m_list.GetSelectedRows())
            Tick(row, ticks);
    else
        Tick(change->iItem, ticks);
    m_isTicking = false;
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

void QVxSelectHatchPatternDlg::OnLoad()
{
    // FillList will delete the rows and their selection, so the choice is saved for SelectCurrent.
    TakeCurrent();
    QVxLoadHatchPatternDlg dialog(this, m_document);
    if (dialog.DoModal() != IDOK)
        return;
    const std::vector<uint32_t>& loaded = dialog.GetLoadedPatterns();
    // A single new pattern becomes the current one; after several, the earlier choice stays.
    if (loaded.size() == 1)
        m_current = loaded.front();
    m_offered.insert(m_offered.end(), loaded.begin(), loaded.end());
    // Needed even if nothing new was loaded, since a reloaded pattern may have another
    // description. New ones appear ticked, as their ids were just added to m_offered.
    FillList();
    SelectCurrent();
}

void QVxSelectHatchPatternDlg::OnExport()
{
    std::vector<uint32_t> ids;
    for (const int row : m_list.GetSelectedRows())
        ids.push_back(GetId(row));
    if (ids.empty())
        return;
    const CString extension = JAxUtil::LoadJAxMessage(MSG_HATCH_EXTENSION);
    KUxHatchPattern pattern;
    // A single pattern suggests its own name, so "Bricks" gives "Bricks.PAT". Several leave the
    // file name empty.
    const bool hasName = ids.size() == 1 && m_manager->GetUnmodifiedPattern(ids.front(), pattern);
    ZOxFileDialog dialog(false, extension, hasName ? CString(pattern.Name() + L".PAT") : CString(),
                         OFN_OVERWRITEPROMPT | OFN_HIDEREADONLY, JAxUtil::LoadJAxMessage(MSG_HATCH_FILTER));
    dialog.SetTitle(JAxUtil::LoadJAxMessage(MSG_HATCH_FILE));
    // The export runs only if the user confirms the file dialog, and a failure is reported with
    // the path.
    if (dialog.DoModal() == IDOK && !m_manager->ExportHatchPatterns(ids, dialog.GetPathName()))
        ZOxPrompter::PromptEx(L"qi_QV_HATCHPATTERN_EXPORT_FAILED", this, dialog.GetPathName());
}

void QVxSelectHatchPatternDlg::OnOK()
{
    // Reads the selection while the list still has its window.
    TakeCurrent();
    OnPatternsChanging();
    // The whole list of offered ids is sent, whether or not a tick has changed.
    m_document->ProcessChangeRequest(*MakeCounted<QVxOfferedHatchPatternsRequest>(m_offered));
    OnPatternsChanged();
    QVxStylesDlg::OnOK();
}

void QVxSelectHatchPatternDlg::OnPatternsChanging()
{
    // Called by OnOK and, as this dialog is the parent of the load dialog, also by that one. The
    // dialog's own parent may be null.
    if (m_parent)
        m_parent->OnPatternsChanging();
}

void QVxSelectHatchPatternDlg::OnPatternsChanged()
{
    if (m_parent)
        m_parent->OnPatternsChanged();
}
