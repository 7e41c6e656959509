// Adds line types of a file to the document.
#pragma once

#include "Control/Picker/LoadStylesDlg.h"
#include "Ze/LineTypeUtil.h"

class CLoadLinetypeListCtrl : public CPickListCtrl
{
protected:
    int Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const override;
};

class QVxLoadLineTypeDlg : public QVxLoadStylesDlg
{
    DECLARE_MESSAGE_MAP()

public:
    using Record = QOxPkIOxUtilities::LinetypeTableRecordInfo;

    explicit QVxLoadLineTypeDlg(ZOxSceneDoc* document);

    // What the user has selected, also what the document has kept as it was.
    const std::vector<Record>& GetChosenRecords() const { return m_chosen; }

private:
    void OfferFiles() override;
    void ReadFile(const CString& path) override;
    void AddToDocument() override;
    bool MayAdd(const Record& record); // asks before it replaces one

    static const Form kForm;

    std::vector<Record> m_records; // of the file; the rows point to them
    std::vector<Record> m_chosen;
    CLoadLinetypeListCtrl m_list;
};
