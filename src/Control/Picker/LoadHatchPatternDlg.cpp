/*
 * Reads hatch patterns from a file, previews the one that is selected and adds the selected ones
 * to the document. The base class drives it: it calls OfferFiles when the dialog opens, ReadFile
 * for the chosen file and AddToDocument on OK. Row numbers double as indices into m_patterns, so
 * rows and vector must be filled together and keep the same order. The files read are remembered
 * for the life of the process and offered again by the next dialog.
 */
#include "Control/Picker/LoadHatchPatternDlg.h"

#include "Control/Picker/Resources.h"
#include "JAxShared/Util.h"
#include "KU/HatchPatternManager.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/HatchPatternReq.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"

#include <set>

BEGIN_MESSAGE_MAP(QVxLoadHatchPatternDlg, QVxLoadStylesDlg)
ON_BN_CLICKED(IDC_LOAD_HATCH_BROWSE, OnBrowse)
ON_CBN_SELCHANGE(IDC_LOAD_HATCH_FILES, OnFileChosen)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_LOAD_HATCH_LIST, OnListChanged)
END_MESSAGE_MAP()

namespace {

// Those that any of these dialogs has read.
struct RecentFiles
{
    std::set<std::wstring> all;
    std::wstring last;
};
RecentFiles& TheRecentFiles()
{
    static RecentFiles files;
    return files;
}

constexpr QVxStylesDlg::Control kLoadHatchControls[] = {
    {IDOK, 100, 100, 100, 100},
    {IDCANCEL, 100, 100, 100, 100},
    {IDC_STYLES_DLG_HELP, 0, 100, 0, 100},
    {IDC_LOAD_HATCH_LIST_LABEL, 0, 0, 0, 0},
    {IDC_LOAD_HATCH_FILES_LABEL, 0, 0, 0, 0},
    {IDC_LOAD_HATCH_FILES, 0, 0, 100, 0},
    {IDC_LOAD_HATCH_BROWSE, 100, 0, 100, 0},
    {IDC_LOAD_HATCH_PREVIEW, 100, 0, 100, 0},
    {IDC_LOAD_HATCH_LIST, 0, 0, 100, 100},
    {},
};

} // namespace

const QVxLoadStylesDlg::Form QVxLoadHatchPatternDlg::kForm{
    IDD_LOAD_HATCH, IDC_LOAD_HATCH_LIST,   IDC_LOAD_HATCH_FILES, IDC_LOAD_HATCH_BROWSE, kLoadHatchControls,
    MSG_HATCH_NAME, MSG_HATCH_DESCRIPTION, MSG_HATCH_EXTENSION,  MSG_HATCH_FILTER,      MSG_HATCH_FILE,
};

// The document must not be null here. The list is handed to the base before it is constructed, so
// the base constructor may do no more than keep the reference.
QVxLoadHatchPatternDlg::QVxLoadHatchPatternDlg(IQVxLoadHatchPatternDlgParent* parent, ZOxSceneDoc* document)
    : QVxLoadStylesDlg(kForm, document, m_list), m_parent(parent), m_manager(document->GetHatchPatternManager())
{
}

void QVxLoadHatchPatternDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxLoadStylesDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LOAD_HATCH_PREVIEW, m_preview);
}

BOOL QVxLoadHatchPatternDlg::OnInitDialog()
{
    QVxLoadStylesDlg::OnInitDialog();
    // Without a remembered file that still exists, the user is asked for one at once.
    if (!HasFiles())
        OnBrowse();
    // Cancelling the file dialog leaves nothing to pick from. The message is posted, so it is
    // handled only after the initialization has returned.
    if (!HasFiles())
        PostMessage(WM_COMMAND, IDCANCEL);
    return TRUE;
}

void QVxLoadHatchPatternDlg::OfferFiles()
{
    RecentFiles& recent = TheRecentFiles();
    // If the last file is gone, the others are still offered but none is selected. Missing files
    // stay in the set and are offered again once they are back.
    if (!JAxSharedUtil::VerifyFileExists(recent.last))
        recent.last.clear();
    for (const std::wstring& path : recent.all)
        if (JAxSharedUtil::VerifyFileExists(path))
            OfferFile(path, CString(path).CompareNoCase(recent.last) == 0);
}

void QVxLoadHatchPatternDlg::ReadFile(const CString& path)
{
    // The caller has emptied the list already, so no row refers to the patterns that are dropped
    // here.
    m_preview.SetPattern({});
    m_patterns.clear();
    KUxHatchPatternManager::ParsePatternFile(path, m_patterns); // what can't be read isn't offered
    for (const KUxHatchPattern& pattern : m_patterns)
        m_list.AddRow({pattern.Name(), pattern.Description()});
    TheRecentFiles().all.insert(path);
    TheRecentFiles().last = path;
}

void QVxLoadHatchPatternDlg::OnListChanged(NMLISTVIEW* change, LRESULT* result)
{
    QVxLoadStylesDlg::OnListChanged(change, result);
    // With no row or several rows selected this is −1, and a default pattern takes the place of
    // the last preview.
    const int row = m_list.GetOnlySelectedRow();
    m_preview.SetPattern(row >= 0 ? m_patterns[row] : KUxHatchPattern());
}

void QVxLoadHatchPatternDlg::AddToDocument()
{
    const SmartPtr<ZOxCompositChangeRequest> request = QVxCompositeRequests::CreateHatchPatternCompositeRequest();
    std::vector<std::wstring> newNames;
    KUxHatchPattern known;
    for (const int row : m_list.GetSelectedRows()) {
        const KUxHatchPattern& pattern = m_patterns[row];
        // Only a pattern whose name the document already has needs a confirmation. Any answer but
        // yes skips this one and goes on with the rest.
        const bool isKnown = m_manager->GetUnmodifiedPattern(pattern.Name(), known);
        if (isKnown && ZOxPrompter::PromptEx(L"qi_QV_HATCHPATTERN_RELOAD", this, pattern.Name()) != IDYES)
            continue;
        request->AddRequest(MakeCounted<QVxUpdateHatchPatternRequest>(pattern));
        if (!isKnown)
            newNames.push_back(pattern.Name());
    }
    // When every pattern was declined, the parent hears of no change.
    if (request->IsEmpty())
        return;

    if (m_parent)
        m_parent->OnPatternsChanging();
    m_document->ProcessChangeRequest(*request);
    if (m_parent)
        m_parent->OnPatternsChanged();
    // New patterns are looked up by name once the request has been processed, because only then
    // does the document have an id for them. Replaced ones don't count as loaded.
    for (const std::wstring& name : newNames)
        if (m_manager->GetUnmodifiedPattern(name, known))
            m_loaded.push_back(known.Id());
}
