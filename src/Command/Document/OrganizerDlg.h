// The dialog that copies styles from other parts into a part, and deletes styles of it. There is a page for each
// collection whose styles parts exchange: so far that of sheet metal.
#pragma once

#include "KU/StylesManager.h"
#include "MFC/ComboBox.h"
#include "MFC/ListBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ZOUI/Dialogs/PropertySheet.h"

#include <memory>

class ZOxSceneDoc;

class COrganizerStylePg : public CPropertyPage
{
    DECLARE_MESSAGE_MAP()

public:
    COrganizerStylePg(ZOxSceneDoc* document, const TQuRef<ZOxStylesCollection>& collection);

    std::wstring GetTitle() const { return m_collection->GetStylesCollectionName(); }
    void SetSource(ZOxSceneDoc& document); // from which styles are copied

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnCopy();
    void OnDelete();

    ZOxSceneDoc* const m_document;
    const TQuRef<ZOxStylesCollection> m_collection;
    TQuRef<ZOxStylesCollection> m_sourceCollection; // empty until a document is chosen that has one
    CListBox m_source, m_target;
};

// Has a page for each collection.
using COrgnzrPreTransPropertySheet = ZOxPropertySheet;

class COrganizerDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit COrganizerDlg(ZOxSceneDoc* document, CWnd* parent = nullptr);
    ~COrganizerDlg() override; // closes the documents that were opened only for it

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    struct OtherDocument
    {
        std::wstring path; // the document is another one once its file was read anew
        std::shared_ptr<const void> keepsOpen;
        bool isOpenedHere;
    };

    void OnOpenDocument();
    void OnChooseDocument();

    ZOxSceneDoc* const m_document;
    std::vector<OtherDocument> m_others; // in the order of the box
    QojButton m_open, m_help;
    CComboBox m_documents;
    COrgnzrPreTransPropertySheet m_sheet;
    std::vector<std::unique_ptr<COrganizerStylePg>> m_pages;
};
