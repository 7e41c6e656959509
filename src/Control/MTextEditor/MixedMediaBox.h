// A combo box whose entries have a picture, a text and a value. A tab splits the text into two columns. While the box
// has the focus, typing looks for an entry.
//
// Its template wants CBS_OWNERDRAWFIXED and not CBS_HASSTRINGS; with CBS_SORT the entries follow the sort order.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/GdiObject.h"

#include <cstdint>
#include <memory>
#include <vector>

class CMixedMediaBox : public CComboBox
{
    DECLARE_DYNAMIC(CMixedMediaBox)
    DECLARE_MESSAGE_MAP()

public:
    enum class SortOrder
    {
        None,
        Text,
        Tile,
        Value
    };

    CMixedMediaBox();
    ~CMixedMediaBox() override;

    // --- Pictures. A bitmap has them one below the other, and beside each its mask, white where it is transparent.
    void SetBitmapTileSize(int height);  // before any is added
    int AddBitmapTiles(CBitmap& bitmap); // the first of them; -1: none
    bool SetTileBitmap(int firstTile, const CBitmap& bitmap, int count);
    bool GetTileBitmap(int firstTile, CBitmap& bitmap, int count) const;
    int GetTileCount() const { return int(m_tiles.size()); }
    bool ShowDisabledBitmaps(bool show); // in colour; the setting before

    // --- Entries. Index -1: where the sort order wants it, or at the end. Without a picture the tile is -1.
    void SetSortOrder(SortOrder order) { m_sortOrder = order; }
    int InsertEntry(int index, const CString& text, int tile, uint32_t value);
    int InsertEntry(int index, const CString& text, CBitmap& bitmap, uint32_t value);
    int MoveEntry(int from, int to); // where it is then
    int DeleteEntry(int index) { return DeleteString(index); }

    CString GetEntryText(int index) const; // empty when there is no such entry
    uint32_t GetEntryExtraData(int index) const;

    // --- Finding: behind `start`, -1 when there is none. Texts are compared without case, by their beginning; one that
    // begins with a tab looks in the second column.
    int FindEntry(const CString& text, int start = -1) const;
    int FindExactEntry(const CString& text, int start = -1) const;
    int FindEntryWithValue(uint32_t value, int start = -1) const;
    int FindEntryWithTile(int tile, int start = -1) const;

    int GetSelectedEntry() const { return GetCurSel(); }
    int SelectEntry(int index);
    int SelectEntry(const CString& text); // empty: none
    int SelectEntryWithValue(uint32_t value);

    // --- Sizes
    void SetEntryHeight(int height); // -1: what text and pictures need
    struct Widths
    {
        int tile;
        int firstColumn; // where it ends
        int secondColumn;
        int margin; // with the scroll bar
    };
    bool IsScrollBarPresent() const;
    bool IsScrollBarActive() const; // there are more entries than the open list shows

    // An entry for test tools, which get it instead of the plain text.
    CString BuildQAPString(int index) const;

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;
    int CompareItem(COMPAREITEMSTRUCT* compare) override;
    void DeleteItem(DELETEITEMSTRUCT* deleted) override;

    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnChar(UINT character, UINT repeats, UINT flags);
    void OnSetFocus(CWnd* old);
    void OnSize(UINT type, int width, int height);
    void OnTimer(uintptr_t id);
    void OnDestroy();

    // --- For other modules
    void SetEntryText(int index, const CString& text);
    int GetEntryTileIndex(int index) const;
    void SetEntryTileIndex(int index, int tile);
    void SetEntryExtraData(int index, uint32_t value);
    Widths GetWidths() const;

protected:
    void PreSubclassWindow() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    virtual BOOL OnSelChange(); // FALSE: the parent hears of it, too

private:
    struct Entry;

    Entry* GetEntry(int index) const;
    template <class Predicate> int FindIf(int start, Predicate matches) const;
    void ApplyUserUiFont();
    void Widen(const CString& text);
    void SetDroppedListWidth();
    void DrawTile(CDC& dc, const RECT& item, int tile, bool isGrey) const;

    void UpdateSelectionFromKeyBuffer();
    bool UpdateSelectionFromSingleChar();
    void ScheduleKeyTimer();
    void ClearKeys();
    void NotifyParent();

    std::vector<std::unique_ptr<Entry>> m_entries; // in no order: the list has them
    std::vector<Image> m_tiles;
    CFont m_font; // the user's, if there is one
    int m_tileWidth = 0;
    int m_tileHeight = 0;
    int m_textHeight;
    int m_entryHeight = 0;
    int m_firstColumn = 0; // widest texts
    int m_secondColumn = 0;
    SortOrder m_sortOrder = SortOrder::None;
    bool m_showsDisabledTiles = false;

    CString m_keys; // typed in a row
    bool m_isTimerRunning = false;
    bool m_isNotifying = false; // of a choice by typing
};
