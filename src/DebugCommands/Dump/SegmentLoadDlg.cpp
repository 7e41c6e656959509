/*
 * Offers a text command that shows or hides a window with the records of the SegLoadAnalyzer
 * singleton. The command owns the dialog and creates its window when needed. A timer makes the
 * dialog call Refresh, which refills the tree only if the analyzer has set hasChanged; the buttons
 * call it at once. Selecting a record in the tree calls back into the dialog, which puts the
 * details together. The tree items hold plain pointers to records of the analyzer, so they must
 * not be used once those records are gone.
 */
#include "DebugCommands/Dump/SegmentLoadDlg.h"

#include "DebugCommands/Dump/DebugGraphDialogs.h"
#include "DebugCommands/Dump/Resources.h"
#include "JAxShared/TextCommand.h"

namespace {
constexpr wchar_t kMarkerText[] = L"--------------------";
}

// --- The text command ------------------------------------------------------------------------------------------------

class QVxDebugSegmentLoadCmd : public JAxTextCommand
{
public:
    QVxDebugSegmentLoadCmd() : JAxTextCommand(L"SegmLoad", L"Segment load realtime monitor") {}
    ~QVxDebugSegmentLoadCmd() override
    {
        // m_dialog itself is destroyed only after this body. Destroying the window here lets
        // OnDestroy run while the dialog object is still whole.
        if (m_dialog && m_dialog->GetSafeHwnd())
            m_dialog->DestroyWindow();
        DeleteDebugGraphDialogs(); // the library goes
    }

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // Object and window are checked separately, because the object stays when its window is
        // destroyed. The window is then created again for the same object.
        if (!m_dialog)
            m_dialog = std::make_unique<QVxDebugSegmentLoadDlg>();
        if (!m_dialog->GetSafeHwnd())
            m_dialog->Create(IDD_SEGMENT_LOADS);
        const bool isShown = m_dialog->IsWindowVisible();
        SegLoadAnalyzer& analyzer = SegLoadAnalyzer::Singleton();
        // Hiding the window does not stop the recording. When it is shown again, a marker
        // therefore separates what was loaded in the meantime from what follows. If nothing is
        // being recorded, showing the window starts it.
        if (!isShown && analyzer.isRecording)
            analyzer.AddMarker(kMarkerText);
        else if (!isShown)
            analyzer.isRecording = true;
        m_dialog->ShowWindow(isShown ? SW_HIDE : SW_SHOW);
        return {};
    }

private:
    std::unique_ptr<QVxDebugSegmentLoadDlg> m_dialog;
};
static const QVxDebugSegmentLoadCmd s_segmentLoadCommand;

// --- The tree --------------------------------------------------------------------------------------------------------

void QVxSegmentLoadTreeCtrl::PreSubclassWindow()
{
    QVxTreeCtrl::PreSubclassWindow();
    // A control without a font of its own returns null, so the stock GUI font serves as the model
    // for the bold one.
    LOGFONT font{};
    (GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))))->GetLogFont(&font);
    // The usual weight of 400 becomes 700, which is bold.
    font.lfWeight = LONG(font.lfWeight * 1.75);
    m_boldFont.DeleteObject(); // of the window before
    m_boldFont.CreateFontIndirect(&font);
    m_allowsMultiSelection = false;
    SetShowStateImage(false);
}

const SegLoadAnalyzer::Record* QVxSegmentLoadTreeCtrl::GetRecord(HTREEITEM item) const
{
    // The line for a target is inserted without item data, which thus stays zero and gives null
    // here.
    return item ? reinterpret_cast<const Record*>(GetItemData(item)) : nullptr;
}

void QVxSegmentLoadTreeCtrl::Fill(const SegLoadAnalyzer& analyzer)
{
    // Read before the items go. The pointer is only compared below and not followed, because the
    // analyzer may have dropped that record by now.
    const Record* const selected = GetSelSet().empty() ? nullptr : GetRecord(GetSelSet().front());
    RemoveAllItems();
    HTREEITEM item = nullptr, toSelect = nullptr;
    for (const auto& record : analyzer.GetRecords()) {
        // A label A with the segment B reads "A [B ]".
        item = InsertItem(record->hasSegment ? record->label + L" [" + record->segment + L" ]" : record->label);
        SetItemData(item, reinterpret_cast<uintptr_t>(record.get()));
        if (record->hasTarget) {
            InsertItem(record->target, item);
            Expand(item, TVE_EXPAND);
        }
        if (record.get() == selected)
            toSelect = item;
    }
    // If the record selected before is still there, it is selected again and the view stays with
    // it. Otherwise the view follows the last record, so new loads come into sight.
    if (toSelect) {
        UnselectAllItems();
        SelectItem(toSelect, true, true);
    } else if (item) {
        EnsureVisible(item);
    }
    // Bringing a long line into view can scroll the tree sideways; this goes back to the left
    // edge.
    SendMessage(WM_HSCROLL, SB_LEFT);
}

bool QVxSegmentLoadTreeCtrl::OnHighlight(HTREEITEM item, bool on, Keys)
{
    // Turning the highlight off is always allowed, turning it on only for a record that has a
    // segment.
    return !on || (GetRecord(item) && GetRecord(item)->hasSegment);
}

bool QVxSegmentLoadTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys)
{
    const Record* const record = GetRecord(item);
    if (on && record)
        m_onSelect(*record);
    // Refuses to select the line of a target, which has no record. Deselecting is never refused.
    return !on || record;
}

CFont* QVxSegmentLoadTreeCtrl::OnGetItemFont(HTREEITEM item, bool, bool)
{
    const Record* const record = GetRecord(item);
    return record && record->state == SegLoadAnalyzer::Failed ? &m_boldFont : nullptr;
}

COLORREF QVxSegmentLoadTreeCtrl::OnGetItemTextCol(HTREEITEM item, bool isHot, bool isSelected)
{
    const Record* const record = GetRecord(item);
    // Depends on the order of the states: whatever is at or after Needed is red, so a state added
    // to the enumeration must go on the right side of it. A selected item keeps the colour of the
    // base class.
    return !isSelected && record && record->state >= SegLoadAnalyzer::Needed
               ? RGB(255, 0, 0)
               : QVxTreeCtrl::OnGetItemTextCol(item, isHot, isSelected);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDebugSegmentLoadDlg, QVxSplitDlg)
ON_BN_CLICKED(IDC_LOADS_RECORD, OnRecord)
ON_BN_CLICKED(IDC_LOADS_CLEAR, OnClear)
ON_BN_CLICKED(IDC_LOADS_MARKER, OnMarker)
ON_BN_CLICKED(IDC_LOADS_FILTER, OnFilter)
ON_WM_TIMER()
ON_WM_DESTROY()
END_MESSAGE_MAP()

QVxDebugSegmentLoadDlg::QVxDebugSegmentLoadDlg()
    : QVxSplitDlg(IDD_SEGMENT_LOADS), m_analyzer(SegLoadAnalyzer::Singleton()),
      m_tree([this](const SegLoadAnalyzer::Record& record) { ShowDetails(record); })
{
    m_registryName = L"DebugSegmentLoadDlg";
}

void QVxDebugSegmentLoadDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxSplitDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LOADS_TREE, m_tree);
}

BOOL QVxDebugSegmentLoadDlg::OnInitDialog()
{
    EnableMinSizeCheck(kDivider, true);
    QVxSplitDlg::OnInitDialog();
    CheckDlgButton(IDC_LOADS_FILTER, BST_CHECKED);
    m_analyzer.hasChanged = true; // since there was a window
    Refresh();

    static constexpr Control kMap[] = {
        {IDC_LOADS_TREE, 0, 0, 100, 100}, {IDOK, 100, 100, 100, 100}, {IDC_LOADS_DETAILS, 100, 0, 100, 100}, {}};
    InitSplitter(IDC_LOADS_TREE, IDC_LOADS_DETAILS);
    RegisterControlMap(kMap);
    // A change shows up after about 300 ms. A tick without one only sets the caption of the button
    // again.
    SetTimer(1, 300);
    return TRUE;
}

void QVxDebugSegmentLoadDlg::OnDestroy()
{
    // WM_DESTROY reaches the dialog before its child windows are destroyed, so the tree can still
    // be emptied here and keeps no pointers to records.
    m_tree.RemoveAllItems();
    QVxSplitDlg::OnDestroy();
}

void QVxDebugSegmentLoadDlg::OnTimer(uintptr_t id)
{
    Refresh();
    QVxSplitDlg::OnTimer(id);
}

void QVxDebugSegmentLoadDlg::Refresh()
{
    CString text;
    text.LoadString(m_analyzer.isRecording ? IDS_LOADS_STOP : IDS_LOADS_START);
    SetDlgItemText(IDC_LOADS_RECORD, text);
    // The flag is reset before the tree is filled, so that a change reported during the filling is
    // kept for the next tick.
    if (std::exchange(m_analyzer.hasChanged, false))
        m_tree.Fill(m_analyzer);
}

void QVxDebugSegmentLoadDlg::ShowDetails(const SegLoadAnalyzer::Record& record)
{
    std::wstring text;
    if (record.hasTarget)
        text += L"Target = " + record.target + L"\n";
    text += L"Segment = " + record.segment + L"\nFilePath = " + record.filePath + L"\n";
    if (record.isDead)
        text += L"Dead = TRUE\n";
    text += L"\n";
    if (record.hasTarget) {
        text += L"Callstack:\n";
        const bool isShort = IsDlgButtonChecked(IDC_LOADS_FILTER);
        for (size_t start = 0, end = 0; start < record.callStack.size(); start = end) {
            // Takes one line with its line break. For "a\nb" the first round ends at 2 and gives
            // "a\n"; in the second no break is found, the end is limited to the size, 3, and the
            // line is "b". An empty call stack never gets here, so size() - 1 does not wrap
            // around.
            end = std::min(record.callStack.find(L'\n', start), record.callStack.size() - 1) + 1;
            std::wstring line = record.callStack.substr(start, end - start);
            if (isShort && line.find(L"_NA_") != std::wstring::npos)
                continue;
            // Cuts out each part in brackets together with the space before it: "f [x] g [y]"
            // becomes "f g". A bracket that is not closed ends the loop, which would otherwise
            // find the same one for ever.
            for (size_t from; isShort && (from = line.find(L" [")) != std::wstring::npos;) {
                const size_t to = line.find(L']', from);
                if (to == std::wstring::npos)
                    break;
                line.erase(from, to + 1 - from);
            }
            text += line;
        }
    }
    std::wstring lines;
    // Windows edit controls break lines at CR LF, while the text so far has only LF.
    for (const wchar_t c : text)
        lines += c == L'\n' ? std::wstring(L"\r\n") : std::wstring(1, c);
    SetDlgItemText(IDC_LOADS_DETAILS, lines);
}

void QVxDebugSegmentLoadDlg::OnRecord()
{
    m_analyzer.isRecording = !m_analyzer.isRecording;
    Refresh();
}

void QVxDebugSegmentLoadDlg::OnClear()
{
    // The handlers of the tree reach the records through the item data, so selection and highlight
    // are taken back before the analyzer is cleared.
    m_tree.UnselectAllItems();
    m_tree.HighlightItem(m_tree.GetHighlightItem(), false);
    SetDlgItemText(IDC_LOADS_DETAILS, {});
    m_analyzer.Clear();
    Refresh();
}

void QVxDebugSegmentLoadDlg::OnMarker()
{
    m_analyzer.AddMarker(kMarkerText);
    Refresh();
    // The item of the marker has to be in the tree already, hence Refresh comes first. Fill does
    // not scroll to the end while an older record stays selected, so it is done here.
    m_tree.EnsureVisible(m_tree.GetItemOfData(m_analyzer.GetRecords().back().get()));
}

void QVxDebugSegmentLoadDlg::OnFilter()
{
    // ShowDetails looks at the check box only when a record is selected. The records are the same,
    // but refilling the tree selects the current one again.
    m_analyzer.hasChanged = true;
    Refresh();
}
