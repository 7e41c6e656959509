// A dialog that reads hatch patterns or line types from a file and adds those that the user selects to the document.
#pragma once

#include "Control/Picker/PickListCtrl.h"
#include "Control/Picker/StylesDlg.h"
#include "Pravik/Button.h"
#include "ZOUI/Controls/ComboBox.h"

class ZOxSceneDoc;

class QVxLoadStylesDlg : public QVxStylesDlg
{
protected:
    // What the two dialogs call things.
    struct Form
    {
        UINT dialog, list, files, browse; // controls
        const Control* controls;
        uint32_t nameTitle, descriptionTitle, fileExtension, fileFilter, filePrompt; // messages
    };
    QVxLoadStylesDlg(const Form& form, ZOxSceneDoc* document, CPickListCtrl& list);

    virtual void OfferFiles() = 0;                  // when the dialog opens
    virtual void ReadFile(const CString& path) = 0; // into the empty list
    virtual void AddToDocument() = 0;               // what is selected

    void OfferFile(const CString& path, bool isSelected);
    bool HasFiles() const { return m_files.GetCount() > 0; }

    void OnBrowse();
    void OnFileChosen() { LoadSelectedFile(); }
    virtual void OnListChanged(NMLISTVIEW* change, LRESULT* result);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

    ZOxSceneDoc* const m_document;

private:
    void LoadSelectedFile();

    const Form& m_form;
    CPickListCtrl& m_list;
    ZOxComboBoxWithTip m_files{true, false};
    QojButton m_browse;
};
