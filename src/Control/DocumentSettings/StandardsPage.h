// The pages on which a document gets its lights, its material and its drafting standard, and says how its views begin:
// one for parts and drawings, one for assemblies.
#pragma once

#include "VO/DisplayAppearanceDlg.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"
#include "Ze/StandardStyle.h"

class QVxDocumentStylesPage : public ZOxExtendPropPage
{
public:
    BOOL OnSetActive() override;
    BOOL OnApply() override;
    void OnApplied() override;

protected:
    // A list with the styles of a collection, of which one is the active one.
    struct StyleList
    {
        UINT id;
        std::string collection;
        CComboBox list;
        std::wstring active{}; // as the document has it
    };

    QVxDocumentStylesPage(UINT templateId, ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    StyleList& AddList(UINT id, std::string collection);
    static std::wstring GetChosen(const StyleList& list); // empty: none
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    virtual void EnableControls(BOOL enable);

    ZOxSceneDoc* const m_document;
    ZOxExtendPropSheet* const m_sheet;

private:
    bool IsStandardOfModel(const StyleList& list) const;
    void Fill(StyleList& list);
    void NoteActive(StyleList& list) const;
    TQuRef<ZOxStyle> GetActiveStyle(const std::string& collection) const;
    void OnDisplayAppearanceSettingBtn();

    std::vector<std::unique_ptr<StyleList>> m_lists;
    std::unique_ptr<ZOxDisplayAppearanceDlg> m_appearanceDialog; // from the first click on
    std::optional<ZOxDisplayAppearanceData> m_appearance;        // that the user has chosen
};

class QVxStandardsPage : public QVxDocumentStylesPage
{
public:
    QVxStandardsPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    BOOL OnInitDialog() override;
};

class QVxAssemblyPage : public QVxDocumentStylesPage
{
public:
    QVxAssemblyPage(ZOxSceneDoc* document, ZOxExtendPropSheet* sheet);

    BOOL OnInitDialog() override;
    BOOL OnApply() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void EnableControls(BOOL enable) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    std::optional<ZExStandardStyle::StandardType> GetWeldTypeOfStandard() const;
    void ShowWeldStandard();

    const StyleList& m_standard;
    CComboBox m_weldStandard; // whose symbols welds have
};
