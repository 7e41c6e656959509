/*
 * Lets the user replace the files behind a document's model references, one row at a time.
 * OnExplore asks for a file, has it loaded and checked, and writes the choice into the row's
 * record; the document's references are not altered here. OnOK copies the changed rows to a map,
 * from which the choices can still be read once the window is gone. The virtual methods supply the
 * file filter, an optional question and the verdict on a file.
 */
#include "Command/Document/Files/ReplaceModelReferenceDialog.h"

#include "Command/Document/Files/ReplaceModelReferenceDialogAccessible.h"
#include "Command/Document/Files/Resources.h"
#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Resources.h"
#include "Windows/System/Path.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/PartAssemblyFileOptions.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxReplaceModelReferenceDialog, QVxResizableDlg)

BEGIN_MESSAGE_MAP(QVxReplaceModelReferenceDialog, QVxResizableDlg)
ON_BN_CLICKED(IDC_REFERENCE_EXPLORE, OnExplore)
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

QVxReplaceModelReferenceDialog::QVxReplaceModelReferenceDialog(ZOxSceneDoc* document)
    : QVxResizableDlg(IDD_REPLACE_REFERENCE, nullptr, ZOxUtil::GetMainFrameWindow()), m_document(document)
{
}

// Clears the map first, so a document without a representation gives an empty one. A reference
// whose document or representation isn't found is still listed, with an empty name in its key; one
// that is found and is a LOD factory representation is left out.
void QVxReplaceModelReferenceDialog::GetTopLevelModelReference(const ZOxSceneDoc& document,
                                                               QVxModelReferenceMap& references)
{
    references.clear();
    const YAZxRep* rep = document.GetYAZxRep();
    if (!rep)
        return;
    for (const YAZxRep::RefdRepInfo& info : rep->GetRefdDocFileRepInfos()) {
        YAZxDocument* referenced = nullptr;
        const std::wstring path = rep->GetRefdDocLocation(info.documentId, referenced);
        const YAZxRep* shown = referenced ? referenced->RepByID(info.repId) : nullptr;
        if (!shown || !shown->IsLODFactoryRep())
            references.emplace(std::pair(info.documentId, shown ? shown->Name() : std::wstring()), path);
    }
}

void QVxReplaceModelReferenceDialog::GetChangedModelReference(QVxModelReferenceMap& references) const
{
    // Without a window there are no rows to read, so the choices kept by OnOK are given. In both
    // cases entries are only added, and one already in the map under the same key stays.
    if (!m_list.m_hWnd) {
        references.insert(m_confirmed.begin(), m_confirmed.end());
        return;
    }
    for (int row = 0; const QVxRMRItemData* record = m_list.GetRecord(row); ++row)
        if (record->isChanged)
            references.emplace(std::pair(record->documentId, record->rep),
                               YAZx::BuildPathWithRep(record->newPath, record->newRep));
}

// --- The window ------------------------------------------------------------------------------------------------------

void QVxReplaceModelReferenceDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_REFERENCE_EXPLORE, m_explore);
    DDX_Control(exchange, IDC_REFERENCE_LIST, m_list);
}

BOOL QVxReplaceModelReferenceDialog::OnInitDialog()
{
    static constexpr Control kControls[] = {{IDC_REFERENCE_LABEL, 0, 0, 100, 0},
                                            {IDC_REFERENCE_EXPLORE, 100, 0, 100, 0},
                                            {IDC_REFERENCE_LIST, 0, 0, 100, 100},
                                            {IDC_REFERENCE_HELP, 0, 100, 0, 100},
                                            {IDOK, 100, 100, 100, 100},
                                            {IDCANCEL, 100, 100, 100, 100},
                                            {0, 0, 0, 0, 0}};
    SetManualResize(1);
    const BOOL result = QVxResizableDlg::OnInitDialog();
    // The controls are bound in DoDataExchange, which runs within the base class's OnInitDialog,
    // so the button and the list can't be used before that call.
    EnableExploreButton(false);
    m_explore.SetIcon(IDI_BROWSE);
    m_list.Init();
    m_list.Populate(*m_document);
    RegisterControlMap(kControls);
    QVxReplaceModelReferenceDialogAccessible::Register<QVxReplaceModelReferenceDialogAccessible>(*this);
    return result;
}

void QVxReplaceModelReferenceDialog::OnOK()
{
    // GetChangedModelReference only adds, so choices of an earlier OK have to go first. The rows
    // must be read before the base class closes the window.
    m_confirmed.clear();
    GetChangedModelReference(m_confirmed);
    QVxResizableDlg::OnOK();
}

void QVxReplaceModelReferenceDialog::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxResizableDlg::OnGetMinMaxInfo(info);
    // Set after the base class, so that this minimum in pixels is the one that holds.
    info->ptMinTrackSize = {474, 290};
}

void QVxReplaceModelReferenceDialog::EnableExploreButton(bool enable)
{
    GetToolTip().UpdateTipText(JAxUtil::LoadJAxMessage(enable ? MSG_REFERENCE_EXPLORE : MSG_REFERENCE_SELECT_FIRST),
                               &m_explore);
    m_explore.EnableWindow(enable);
}

void QVxReplaceModelReferenceDialog::UIA_OnCellLeftClick(int row, int column)
{
    using Element = QVxReplaceModelReferenceDialogAccessible;
    // Does nothing when the dialog has no accessible element.
    if (auto* element = Element::Find<Element>(*this))
        element->PostCellLeft(row, column);
}

// --- Choosing a file -------------------------------------------------------------------------------------------------

// False when the user chose none that could be another one for the reference.
bool QVxReplaceModelReferenceDialog::PromptForFile(const QVxRMRItemData& record, std::wstring& path, std::wstring& rep)
{
    // Works with the file now shown, not the original one: after a row has changed from a to b, b
    // is refused as the same file, but a may be chosen again.
    const int type = JAxPath(record.GetShownPath()).GetFileType();
    std::wstring filter, extension;
    GetFileDialogTexts(type, filter, extension);
    path = record.GetShownPath();
    if (!ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                                                  KAxUtilTypes::OpenFile, filter, extension))
        return false;
    const auto* options = dynamic_cast<const ZOxPartAssemblyFileOptions*>(ZOxUtil::GetApp()->GetCurrentFileOptions());
    // Stays empty when the options are of another kind; IsAccepted then finds a representation.
    rep = options ? options->GetAlternateRep() : std::wstring();

    const JAxPath chosen(path);
    // Upper and lower case don't count, so another spelling of the same path is no new choice.
    const bool isSame = CString(path).CompareNoCase(record.GetShownPath()) == 0;
    const bool isPossible = !path.empty() && chosen.FileTypeIsZedadaroDocument() && chosen.GetFileType() == type;
    if (isPossible && !isSame)
        return true;
    // Only an unsuitable file turns the button off; after a cancelled prompt it stays on for
    // another try.
    EnableExploreButton(false);
    return false;
}

// Opens the file without showing it.
bool QVxReplaceModelReferenceDialog::IsAccepted(const QVxRMRItemData& record, const std::wstring& path,
                                                std::wstring& rep)
{
    const CWaitCursor wait;
    ZOxDocUtil::FollowFilesOfOthers(path, m_document);
    ZOxSceneDoc* document = nullptr;
    const JAxResult result = KAxUtil::GetDocManager()->LoadDocument(path, document);
    result.PostResult();
    // Held until the function returns, so the document stays open during the check and the second
    // load.
    const auto keepsOpen = document ? KAxUtil::GetDocManager()->KeepOpen(*document) : nullptr;
    // The error has to be tested first, since the document is dereferenced for CanReplace.
    if (result.IsError() || !CanReplace(*document, path))
        return false;
    // What was made anew for that, such as a member whose family has changed, is another document now.
    if (KAxUtil::GetDocManager()->LoadDocument(path, document).IsError())
        return false;
    // The chosen representation is kept if the file has it, otherwise the one of the old reference
    // if the file has one of that name, otherwise the file's current one. A reference to "Simple"
    // thus stays with "Simple" wherever the new file has it.
    if (!ZOxModelState::Find(*document, rep)) // the user has chosen none
        rep = ZOxModelState::Find(*document, record.rep) ? record.rep : document->GetYAZxRep()->Name();
    return true;
}

// Each step can end the exchange, and the record is written only after the last of them, so a
// refused or cancelled choice leaves the row as it was.
void QVxReplaceModelReferenceDialog::OnExplore()
{
    QVxRMRItemData* record = m_list.GetRecord(m_list.GetActiveRow());
    std::wstring path, rep;
    if (!record || !PromptForFile(*record, path, rep))
        return;
    // Without an identifier there is no question; any answer other than No and Cancel goes on.
    if (const wchar_t* question = GetPrompterId()) {
        const int answer = ZOxPrompter::PromptEx(question, GetParent());
        if (answer == IDNO || answer == IDCANCEL)
            return;
    }
    if (!IsAccepted(*record, path, rep)) {
        // The check may have loaded documents that nothing refers to now.
        KAxDocUtil::CloseUnreferencedDocuments();
        return;
    }
    if (AcceptFile(record->GetShownPath(), path, *record)) {
        // The original path and representation are kept beside the new ones, because
        // GetChangedModelReference still needs the old representation for its key.
        record->newPath = path;
        record->newRep = rep;
        record->isChanged = true;
        record->displayName = YAZx::BuildPathWithRep(FromPath(ToPath(path).stem()), rep);
        Invalidate();
        m_list.Invalidate();
    }
    // Also reached when AcceptFile has refused; the user has to click a row or press a key in the
    // list to go on.
    EnableExploreButton(false);
}
