// The base of the dialogs that move styles between a document and the style library, or purge them: a list that says of
// each style where it is and whether it has changed, and in which the user decides what happens to it.
//
// A dialog is opened for a document, or for given styles and what they use. In the second case it asks only about those
// that need a decision; without any it does its work at once.
#pragma once

#include "Control/Styles/ManageStylesListCtrl.h"
#include "JAx/Result.h"
#include "KU/StylesManager.h"
#include "MFC/ComboBox.h"
#include "WJ/Dialog.h"

#include <map>

class KUxTavrineLib;
class ZOxSceneDoc;

class QVxManageStylesDialog : public QVxDialog
{
    DECLARE_DYNAMIC(QVxManageStylesDialog)
    DECLARE_MESSAGE_MAP()

public:
    enum eListActions : int
    {
        Yes = 0, // the dialog does its work on the style
        No = 1,
    };

    QVxManageStylesDialog(const std::vector<TQuRef<ZOxStyle>>& styles, ZOxSceneDoc* document,
                          CCmdTarget* target = nullptr, CWnd* parent = nullptr);
    explicit QVxManageStylesDialog(ZOxSceneDoc* document, CCmdTarget* target = nullptr, CWnd* parent = nullptr);
    QVxManageStylesDialog(const TQuRef<ZOxStyle>& style, ZOxSceneDoc* document, CCmdTarget* target = nullptr,
                          CWnd* parent = nullptr);

    const JAxResult& RequestResult() const { return m_requestResult; }  // of what OK did
    bool DeepOperation() const { return m_isDeepOperation; }            // it was opened for given styles
    bool UnloadedStylesLibrary() const { return m_hasUnloadedLibrary; } // references to the library's styles are empty

    // For the list
    const std::wstring& GetFullyQualifiedStyleName(int record) const { return m_records[size_t(record)].name; }
    void OnClickStyleList(int row, int column);

    BOOL OnInitDialog() override;

protected:
    virtual void InitializeMaterialList(); // fills the box of material libraries
    virtual void InitializeDialog() = 0;   // texts and controls of the dialog
    virtual bool ShowDisabledMessage() const { return false; }
    // Whether the style is listed. Another one may be shown in its place.
    virtual bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const = 0;
    virtual void AddStyleToList(const TQuRef<ZOxStyle>& style, const std::wstring& name, ZOxSceneDoc* document) = 0;
    virtual UINT GetIDD() const = 0; // the help topic

    void DoDataExchange(CDataExchange* exchange) override;

    void InitializeColumns(uint32_t title, uint32_t explanation, uint32_t actionHeading);
    int CommonAddStyleToList(const TQuRef<ZOxStyle>& style, const std::wstring& name,
                             ZOxSceneDoc* document); // the row; −1: not listed
    void SetStyleAction(const TQuRef<ZOxStyle>& style, eListActions action);
    std::vector<TQuRef<ZOxStyle>> GetStylesWith(eListActions action) const;
    // The names of those that are overwritten, for the requests that take all given styles. None: there was nothing to
    // decide.
    std::optional<std::vector<std::wstring>> StylesToOverwrite() const;

    void EnableChildCheckbox(UINT id);
    bool IsChildCheckboxSet() const;
    bool IsTicked(UINT id) const;
    std::vector<ZOxSceneDoc*> GetAllDependents() const; // the documents that this one refers to
    static std::vector<std::string> GetOfferedCollections(const ZOxSceneDoc& document);
    static ZOxSceneDoc* DocumentOf(const TQuRef<ZOxStyle>& style);
    static bool IsMaterial(const ZOxStyle& style); // or an appearance

    KUxTavrineLib* GetSelectedLibrary() const; // null: none
    std::wstring GetSelectedLibraryID() const;
    void AddLibrary(int index, std::wstring_view name, KUxTavrineLib* library); // −1: at the end
    void SelectActiveLibrary();
    static std::wstring GetMajorFileName(const std::wstring& name); // without the extension

    void AddToolTip(UINT control, uint32_t text);
    int Ask(uint32_t text, uint32_t caption); // yes or no
    void Finish(const JAxResult& result);     // ends the dialog with it

    ZOxSceneDoc* const m_document;
    const std::vector<TQuRef<ZOxStyle>> m_givenStyles;
    std::map<TQuRef<ZOxStyle>, eListActions> m_actions; // of the listed styles
    bool m_hasUnloadedLibrary = false;
    CComboBox m_libraries;

private:
    struct Record
    {
        TQuRef<ZOxStyle> style;
        std::wstring name;
    };

    void HideFilters();
    void AddStylesToList(ZOxSceneDoc* document);
    void OnYesToAll() { SetAllActions(Yes); }
    void OnNoToAll() { SetAllActions(No); }
    void SetAllActions(eListActions action);
    void OnChildDocuments(); // fills the list anew
    void OnClickMaterials();
    void OnClickStyles() { OnChildDocuments(); }
    BOOL OnHelpInfo(HELPINFO* info);

    const bool m_isDeepOperation;
    JAxResult m_requestResult;
    std::vector<Record> m_records; // a row's data is the index
    QVxManageStylesListCtrl m_list;
};
