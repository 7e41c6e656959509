// What a component's quantity is counted in: a unit, or a count or one of the document's parameters. Both lists drop
// from the field that opens them.
#pragma once

#include "Pravik/TreeCtrl.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "WJ/Dialog.h"
#include "WyKernel/Real.h"

#include <map>

class ZOxSceneDoc;

// A tree over OK and Cancel, as wide as the field. OK is enabled while something is selected that can be chosen.
class DropDownTreeDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL OnInitDialog() override;

protected:
    DropDownTreeDlg(UINT templateId, UINT anchorId, bool hasGaps, CWnd* parent)
        : QVxDialog(templateId, nullptr, parent), m_anchorId(anchorId), m_hasGaps(hasGaps)
    {
    }

    void DoDataExchange(CDataExchange* exchange) override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }

    virtual void FillTree() = 0;
    virtual bool CanChoose(HTREEITEM item) const = 0;

    QojTreeCtrl m_tree;

private:
    void PlaceUnderAnchor();
    void EnableOK();
    void OnSelectionChanged(NMHDR* header, LRESULT* result);
    void OnSize(UINT type, int width, int height);
    void OnGetMinMaxInfo(MINMAXINFO* info);

    UINT m_anchorId;
    bool m_hasGaps; // over and under the buttons, as wide as in the template
    int m_gap = 0;
};

class CUnitSelector : public DropDownTreeDlg
{
public:
    CUnitSelector(CWnd* parent, UINT anchorId);

    void SetUnitType(QVxUnitUtil::EUnitType type) { m_type = type; }
    const std::wstring& GetUnit() const { return m_unit; } // "mm^3"; empty when none was chosen

    void OnOK() override;

protected:
    void FillTree() override;
    bool CanChoose(HTREEITEM item) const override { return !m_tree.ItemHasChildren(item); }

private:
    std::wstring m_unit;
    QVxUnitUtil::EUnitType m_type = QVxUnitUtil::AnyUnit;
};

class CUnitQtyPopup : public DropDownTreeDlg
{
    DECLARE_DYNCREATE(CUnitQtyPopup)

public:
    explicit CUnitQtyPopup(CWnd* parent = nullptr) : CUnitQtyPopup(nullptr, parent) {}
    CUnitQtyPopup(ZOxSceneDoc* document, CWnd* parent);

    // That of a count is the text "Each", and its value is empty.
    const CString& GetSelectedName() const { return m_name; }
    const CString& GetSelectedValue() const { return m_value; }
    const std::map<std::wstring, TQuRef<KYxReal>>& GetParameters() const { return m_parameters; } // all in the list

    void OnOK() override;

protected:
    void FillTree() override;
    bool CanChoose(HTREEITEM item) const override { return m_choices.contains(item); }

private:
    struct Choice
    {
        std::wstring name, value;
    };

    HTREEITEM AddGroup(uint32_t title);
    void AddParameters(uint32_t title, const std::vector<TQuRef<KYxReal>>& parameters);

    ZOxSceneDoc* m_document;
    std::map<std::wstring, TQuRef<KYxReal>> m_parameters;
    std::map<HTREEITEM, Choice> m_choices;
    CString m_name, m_value;
};
