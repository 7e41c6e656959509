/*
 * Reads line types from a file and adds the selected ones to the document, asking before an
 * existing one is replaced. The base class calls OfferFiles, ReadFile and AddToDocument in turn.
 * Each row carries a pointer to its record in m_records, which lets the user sort the rows freely
 * but forbids changing that vector while rows exist.
 */
#include "Control/Picker/LoadLineTypeDlg.h"

#include "Control/Picker/Resources.h"
#include "JAx/String.h"
#include "JAx/Util.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "QvSrv/Style/UpdateLineTypeReq.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Prompter.h"
#include "Ze/StandardStyle.h"

BEGIN_MESSAGE_MAP(QVxLoadLineTypeDlg, QVxLoadStylesDlg)
ON_BN_CLICKED(IDC_LOAD_LINE_TYPE_BROWSE, OnBrowse)
ON_CBN_SELCHANGE(IDC_LOAD_LINE_TYPE_FILES, OnFileChosen)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_LOAD_LINE_TYPE_LIST, OnListChanged)
END_MESSAGE_MAP()

static constexpr QVxStylesDlg::Control kLoadControls[] = {
    {IDOK, 100, 100, 100, 100},
    {IDCANCEL, 100, 100, 100, 100},
    {IDC_STYLES_DLG_HELP, 0, 100, 0, 100},
    {IDC_LOAD_LINE_TYPE_LIST_LABEL, 0, 0, 0, 0},
    {IDC_LOAD_LINE_TYPE_FILES_LABEL, 0, 0, 0, 0},
    {IDC_LOAD_LINE_TYPE_FILES, 0, 0, 100, 0},
    {IDC_LOAD_LINE_TYPE_BROWSE, 100, 0, 100, 0},
    {IDC_LOAD_LINE_TYPE_LIST, 0, 0, 100, 100},
    {},
};

const QVxLoadStylesDlg::Form QVxLoadLineTypeDlg::kForm{
    IDD_LOAD_LINE_TYPE,   IDC_LOAD_LINE_TYPE_LIST, IDC_LOAD_LINE_TYPE_FILES,  IDC_LOAD_LINE_TYPE_BROWSE,
    kLoadControls,        MSG_LINE_TYPE_NAME,      MSG_LINE_TYPE_DESCRIPTION, MSG_LINE_TYPE_EXTENSION,
    MSG_LINE_TYPE_FILTER, MSG_LINE_TYPE_FILE,
};

int CLoadLinetypeListCtrl::Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const
{
    using Record = QVxLoadLineTypeDlg::Record;
    // Item data is the address of a record, as ReadFile stores it. Every column but the first
    // compares descriptions.
    const auto text = [column](uintptr_t data) {
        const auto& record = *reinterpret_cast<const Record*>(data);
        return column == 0 ? record.name : record.description;
    };
    return CompareTexts(text(first), text(second), isAscending);
}

QVxLoadLineTypeDlg::QVxLoadLineTypeDlg(ZOxSceneDoc* document) : QVxLoadStylesDlg(kForm, document, m_list) {}

// Those that come with the application, and first the one in the units of the drawing's standard.
void QVxLoadLineTypeDlg::OfferFiles()
{
    const std::wstring folder = JAxUtil::GetCompatibilitySupportPathName();
    if (folder.empty())
        return;
    // Without a document or a standard neither file gets selected, and the list stays empty until
    // the user picks one.
    const TQuRef<ZExStandardStyle> standard =
        m_document ? ZExStandardManager::GetCurrentStandardStyle(*m_document) : nullptr;
    constexpr ZExUnitUtil::ELengthUnit kMetric[] = {ZExUnitUtil::Centimeter, ZExUnitUtil::Millimeter,
                                                    ZExUnitUtil::Meter, ZExUnitUtil::Micron};
    // A standard in millimetres selects pelmiso.lin; one whose unit isn't in the list above
    // selects pelm.lin.
    const bool isMetric = standard && std::ranges::count(kMetric, standard->GetData().lengthUnit);
    OfferFile(folder + L"pelm.lin", standard && !isMetric);
    OfferFile(folder + L"pelmiso.lin", isMetric);
}

void QVxLoadLineTypeDlg::ReadFile(const CString& path)
{
    // The rows that pointed to the old records were deleted by the caller. New rows are added only
    // after the vector is complete, since its growth could move the records.
    m_records.clear();
    ZExLineTypeUtil::LoadLinetypesFromFile(JAx::MakeNarrowString(path), m_records); // what can't be read isn't offered
    for (const Record& record : m_records)
        m_list.AddRow({record.name, record.description}, reinterpret_cast<uintptr_t>(&record));
}

bool QVxLoadLineTypeDlg::MayAdd(const Record& record)
{
    KUxLineType known;
    // A name that the document doesn't know needs no question. A known line type is replaced only
    // if it can be modified and the user agrees; otherwise the user is merely told.
    if (!ZExLineTypeUtil::GetLineType(record.name, known, m_document))
        return true;
    if (known.CanModify())
        return ZOxPrompter::PromptEx(L"qi_QV_LINETYPE_RELOAD", this) == IDYES;
    ZOxPrompter::PromptEx(L"qi_QV_LINETYPE_NO_REDEFINE", this);
    return false;
}

void QVxLoadLineTypeDlg::AddToDocument()
{
    const SmartPtr<ZOxCompositChangeRequest> request = QVxCompositeRequests::CreateLineTypeCompositeRequest();
    for (const int row : m_list.GetSelectedRows()) {
        const Record& record = *reinterpret_cast<const Record*>(m_list.GetItemData(row));
        // Recorded before the question, so a line type that the user declines to reload still
        // counts as chosen. It is a copy, independent of m_records.
        m_chosen.push_back(record);
        if (MayAdd(record))
            request->AddRequest(MakeCounted<QVxUpdateLineTypeRequest>(record.name, record.description, record.dashes));
    }
    // All accepted line types go to the document in a single composite request; none is sent if
    // nothing was accepted.
    if (!request->IsEmpty())
        m_document->ProcessChangeRequest(*request);
    m_document->UpdateAllViews();
}
