// The entries of object defaults: for each kind of object of a drawing the style and the layer that new ones get. The
// user picks others from lists; each pick becomes a part of the page's change request.
#pragma once

#include "KU/ObjectDefaultsStyle.h"
#include "Layers/Commands/StylesListCtrl.h"
#include "MFC/ComboBox.h"
#include "MFC/ToolTipCtrl.h"

class QVxObjectDefaultsRequest;
class ZOxSceneDoc;

// Its list opens as wide as the longest name.
class QVxObjectDefaultsCombo : public CComboBox
{
    DECLARE_MESSAGE_MAP()

private:
    void OnDropDown();
};

// Draws the picture of an entry's kind.
class QVxEntryTypeEditor : public ZOxListCellEditor
{
public:
    explicit QVxEntryTypeEditor(UINT bitmap) : m_bitmap(bitmap) {}

    void Display(CDC* dc, const RECT& rect) override;

private:
    UINT m_bitmap;
};

class QVxObjectDefaultsListCtrl : public QVxStylesListCtrl
{
    DECLARE_DYNAMIC(QVxObjectDefaultsListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn : int
    {
        EntryType,
        Name,
        ObjectStyle,
        Layer,
    };
    static constexpr uint32_t kAllObjects = 2; // the category that every entry has

    explicit QVxObjectDefaultsListCtrl(ZOxSceneDoc* document) : m_document(document) {}

    void SetRequest(QVxObjectDefaultsRequest* request) { m_request = request; } // the page's
    // Without a style those of the document's current standard.
    void UpdateObjectDefaults(const TQuRef<KUxObjectDefaultsStyle>& style);
    void FilterChoices(uint32_t categories); // shows the entries that have one of them
    uint32_t GetCategoryFilter() const { return m_categoryFilter; }

    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    void SetIsEditable(bool isEditable) { m_isEditable = isEditable; }

protected:
    void Initialize() override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;
    bool IsSelecting() const override { return false; }
    bool CanEditMultipleRows(int /*column*/) const override { return false; }
    COLORREF GetFirstColumnBackgroundColor() const override;
    int _GetItemHeight() override { return 18; }

private:
    using Entry = KUxObjectDefaultsStyleEntry;

    void ShowEntries();
    Entry* GetEntry(int row) const;           // null when there is no such row
    int GetPicture(const Entry& entry) const; // -1: none
    std::wstring GetTypeLabel(const Entry& entry) const;
    std::wstring GetText(const Entry& entry, int column) const;
    void CheckEntry(const Entry& entry);
    void Sort();
    void UpdateTip(CPoint point);

    void OnColumnClick(NMHDR* header, LRESULT* result);
    void OnGetCellEditor(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditor(NMHDR* header, LRESULT* result);
    void OnGetDisplayEditor(NMHDR* header, LRESULT* result);
    std::vector<std::wstring> GetChoices(const Entry& entry, int column);
    void Take(Entry& entry, int column, const std::wstring& name);

    ZOxSceneDoc* const m_document;
    QVxObjectDefaultsRequest* m_request = nullptr;
    TQuRef<KUxObjectDefaultsStyle> m_style;
    bool m_isStandards = false;   // nobody has given a style
    std::vector<Entry> m_entries; // copies, with what the user has picked; the rows point to them
    QVxObjectDefaultsCombo m_picker;
    uint32_t m_categoryFilter = kAllObjects;
    bool m_isEditable = true;
    CToolTipCtrl m_tip;
    int m_tipRow = -1;
};
