// Leads the user in three steps from what is wrong to what can be done about it: he selects objects, reads what is
// wrong with them, and chooses a treatment.
#pragma once

#include "Command/Recover/RecoverData.h"
#include "Control/Common/ResizableDlg.h"
#include "Control/Common/TreeCtrl.h"
#include "KU/SelectionSet.h"
#include "MFC/ListBox.h"
#include "MFC/Static.h"
#include "Pravik/ColorButton.h"

class QVxRecoverDlg;
class ZOxHospitalAdministrator;

class QVxRecoverDlgMultiSelTreeCtrl : public QVxTreeCtrl
{
public:
    explicit QVxRecoverDlgMultiSelTreeCtrl(QVxRecoverDlg& dialog);

    HTREEITEM Insert(const std::wstring& text, uint16_t picture, UINT sign, HTREEITEM parent); // of QVxBrowserUtil

protected:
    bool OnSelect(HTREEITEM item, bool on, Keys keys) override;
    void OnSelectionSetModified() override;
    int _GetItemDispStateImageIndex(HTREEITEM, int proposed) override { return proposed; }
    void _PostDrawItem(CDC* dc, HTREEITEM item, void* preDrawn) override;

private:
    QVxRecoverDlg& m_dialog;
    CImageList m_signs;
};

// The steps at the top of the dialog, of which one is active.
struct QVxRecoverSteps
{
    void Attach(CWnd& dialog);
    void Activate(int step);

    QVxColorButton buttons[3];
};

class QVxRecoverDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxRecoverDlg(RecoverData& data, ZOxSceneDoc* document, CCmdTarget* owner, CWnd* parent);
    ~QVxRecoverDlg() override;

    BOOL OnInitDialog() override;
    void OnOK() override; // treats the patients
    void OnCancel() override;
    void OnModelChanged(); // the tree follows, and with it what is chosen

protected:
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;

private:
    friend class QVxRecoverDlgMultiSelTreeCtrl;
    class QVxRecoverDlgMultiselectObserver;

    // --- The tree
    struct Opening // what is selected at the beginning
    {
        TQuRef<TQuIDed> patient{};
        SmartPtr<JAxDiagnosis> diagnosis{};
    };
    Opening FindOpening() const;
    ZOxHospitalAdministrator* GetAdministrator() const;
    std::vector<JAxPatient> ListPatients() const;
    void FillTree(const Opening& opening);
    void Fill(HTREEITEM parent, ZOxHospitalAdministrator& administrator, const Opening& opening);
    void AddPatient(HTREEITEM parent, const JAxPatient& patient, const Opening& opening);
    void AddDocuments(ZOxHospitalAdministrator& administrator, const std::function<HTREEITEM()>& getParent);
    HTREEITEM AddDocument(HTREEITEM parent, ZOxHospitalAdministrator& document);
    bool FillDocument(HTREEITEM item, const Opening& opening); // false: it was filled already, or is no document
    void Open(const Opening& opening);                         // looks for it in the documents below, too
    void OnItemExpanding(NMHDR* header, LRESULT* result);
    void OnCaretMoved(NMHDR* header, LRESULT* result);
    bool OnSelect(HTREEITEM item, bool on);
    void OnSelectionChanged();
    void MarkRelated(JAxDiagnosis& diagnosis);
    void ClearMarks();

    // --- Steps
    void ShowStep(int step);
    void ShowWhatIsWrong();
    void ShowTreatments();
    void OnNext();
    void OnBack();
    void OnExamine();
    void OnToggle();
    void OnTreatment();
    void CollectChoices();
    void CollectTreatments();
    bool Validate(); // false: the user has to choose anew
    bool ActivateDocument(const RecoverData::Choice& choice);
    bool ChooseRelated(const RecoverData::Choice& choice);

    // --- What is seen in the scene
    void ShowOne(const SmartPtr<JAxDiagnosis>& diagnosis, bool isShown);
    void ShowAll(bool isShown);
    void Treat();

    static bool s_isShown; // what is chosen, also in the next dialog

    RecoverData& m_data;
    ZOxSceneDoc* m_document; // in whose views the command runs; another one may be in front
    QVxRecoverSteps m_steps;
    QVxRecoverDlgMultiSelTreeCtrl m_tree{*this};
    CListBox m_treatments;
    HTREEITEM m_rangeStart = nullptr, m_rangeEnd = nullptr; // selected by keys
    int m_step = 0;
    std::vector<JAxPatient> m_listed; // in all documents
    bool m_isApplied = false;
    bool m_isFollowing = false;                                   // the model, and not the user
    std::unique_ptr<QVxRecoverDlgMultiselectObserver> m_observer; // of what is selected in the document
};
