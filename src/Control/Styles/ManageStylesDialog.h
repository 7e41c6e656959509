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

#include <optional>

class KUxTavrineLib;
class ZOxCompositChangeRequest;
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
    const std::wstring& GetFullyQualifiedStyleName(int record) const;
    void OnClickStyleList(int row, int column);

    BOOL OnInitDialog() override;

protected:
    virtual void InitializeMaterialList(); // fills the box of material libraries
    virtual void InitializeDialog() = 0;   // texts and controls of the dialog
    virtual bool ShowDisabledMessage() const { return false; }
    // Whether the style is listed. Another one may be shown in its place.
    virtual bool ShowStyleInList(const TQuRef<ZOxStyle>& style, TQuRef<ZOxStyle>& shown) const = 0;
    virtual eListActions GetFirstAction(const ZOxStyle& style) const = 0; // until the user decides
    virtual UINT GetIDD() const = 0;                                      // the help topic

    void DoDataExchange(CDataExchange* exchange) override;

    void InitializeColumns(uint32_t title, uint32_t explanation, uint32_t actionHeading);
    void InitializeFilters(uint32_t libraryLabel, uint32_t stylesTip, uint32_t materialsTip, uint32_t libraryTip);
    bool IsTicked(UINT id) const;
    void EnableChildCheckbox(UINT id);
    bool IsChildCheckboxSet() const;
    std::vector<ZOxSceneDoc*> GetAllDependents() const; // the documents that this one shows
    // The collections of which the document lets styles be listed.
    static std::vector<std::string> GetOfferedCollections(const ZOxSceneDoc& document);

    std::vector<TQuRef<ZOxStyle>> GetStyles(eListActions action) const; // as listed
    // Those that the user lets be overwritten. None when there was nothing to decide about the given styles.
    std::optional<std::vector<TQuRef<ZOxStyle>>> StylesToOverwrite() const;
    void Execute(ZOxCompositChangeRequest& request); // and closes the dialog
    void Finish(const JAxResult& result);            // closes it

    // True: somebody has changed the library since the user has decided. He is told, and decides anew.
    bool IsListOutdated();

    KUxTavrineLib* GetSelectedLibrary() const; // null: none
    std::wstring GetSelectedLibraryID() const;
    void AddLibrary(const std::wstring& name, KUxTavrineLib* library);
    void SelectActiveLibrary();
    static std::wstring GetMajorFileName(const std::wstring& name); // without the extension

    ZOxSceneDoc* const m_document;
    std::vector<TQuRef<ZOxStyle>> m_givenStyles;
    bool m_hasUnloadedLibrary = false;

private:
    struct Record
    {
        TQuRef<ZOxStyle> style;
        eListActions action;
    };

    bool SynchronizeLibrary(); // true: references to its styles are empty
    void HideFilters();
    void AddStylesToList(ZOxSceneDoc* document);
    void AddStyleToList(const TQuRef<ZOxStyle>& style, ZOxSceneDoc* document);
    std::wstring GetLocation(const ZOxStyle& style) const;
    std::wstring GetChanges(const ZOxStyle& style) const;
    void SetStyleAction(int row, eListActions action);
    void SetAllActions(eListActions action);
    void OnYesToAll() { SetAllActions(Yes); }
    void OnNoToAll() { SetAllActions(No); }
    void OnChildDocuments(); // fills the list anew
    void OnClickMaterials();
    void OnClickStyles() { OnChildDocuments(); }
    BOOL OnHelpInfo(HELPINFO* info);

    const bool m_isDeepOperation;
    JAxResult m_requestResult;
    std::vector<Record> m_records; // a row's data is the index
    QVxManageStylesListCtrl m_list;
    CComboBox m_libraries;
};
