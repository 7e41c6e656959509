// A button that shows a picture and opens a menu of pictures to choose another.
#pragma once

#include "JAx/Message.h"
#include "MFC/Button.h"
#include "MFC/Menu.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/SelectableInterface.h"
#include "WJ/PopupTextTip.h"

#include <vector>

class QVxBitmapMenu : public CMenu
{
public:
    struct BitmapInfo
    {
        UINT bitmapId = 0;
        uint32_t tooltipId = 0;   // a message
        HMODULE module = nullptr; // of the bitmap; null: the library that has it
        uint32_t value = 0;       // the owner's
        bool isFlipped = false;   // the picture is shown upside down
    };
    using BitmapTooltipPair = BitmapInfo;

    static constexpr int kMargin = 3; // around each picture

    // In columns of equal length. The commands are the entries' numbers from 1. The menu doesn't keep the entries.
    QVxBitmapMenu(const std::vector<BitmapInfo>& bitmaps, int columns, bool fillsRowsFirst, COLORREF transparent);

    void DrawItem(DRAWITEMSTRUCT* item) override;
    void MeasureItem(MEASUREITEMSTRUCT* item) override;

private:
    const std::vector<BitmapInfo>& m_bitmaps;
    COLORREF m_transparent;
};

// What the target hears when the user has picked an entry: this command, with the code CN_RELAYED_EVENT.
constexpr UINT ID_PICKED_BITMAP = 24752;
class QVxBitmapPopup;
struct QVxPickedBitmap
{
    QVxBitmapPopup* popup = nullptr;
    UINT bitmapId = 0;
};

class QVxBitmapPopup : public CButton, public JEVxSelectableInterface
{
    DECLARE_DYNAMIC(QVxBitmapPopup)
    DECLARE_MESSAGE_MAP()

public:
    // Without a target the parent window hears of the choice. The first picture is shown when the initial one is none
    // of them.
    QVxBitmapPopup(CCmdTarget* target, std::vector<QVxBitmapMenu::BitmapInfo> bitmaps, UINT initialBitmap,
                   COLORREF transparent);

    void SetBitmapIds(std::vector<QVxBitmapMenu::BitmapInfo> bitmaps, UINT initialBitmap);
    UINT GetCurrentBitmap() const;        // 0 when there are no pictures
    void SetCurrentBitmap(UINT bitmapId); // tells nobody; an unknown one changes nothing
    void ExecuteCurrentCommand();         // as if the current picture were picked again

    void SetColumns(int columns) { m_columns = columns; }           // of the menu
    void SetFillOrder(int order) { m_fillsRowsFirst = order == 0; } // 0: row by row
    void ShowDropArrow(bool show);
    void SizeToFirstBitmap(bool size);
    void SetToolTipCtrl(CToolTipCtrl* toolTip); // the dialog's, which tells what the current picture means

    int SplitWidth() const; // of the part with the arrow
    void DisplayMenu();
    void DrawButtonUpOrDown(bool isDown);
    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override;
    int GetSelected() const override { return m_current; }
    int NumberOfSelections() const override { return static_cast<int>(m_bitmaps.size()); }
    CString GetUniqueIdOfSelected(int index) const override; // the number of the bitmap

    void OnLButtonUp(UINT keys, CPoint point);
    UINT OnGetDlgCode() { return UINT(Default()) | DLGC_WANTARROWS; } // one of them opens the menu
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    LRESULT OnClick(WPARAM wParam, LPARAM lParam); // Enter and the letter of its label press it, too
    void OnMenuSelect(UINT item, UINT flags, HMENU menu);

protected:
    void PreSubclassWindow() override;

private:
    const QVxBitmapMenu::BitmapInfo* GetCurrent() const;
    void Change(); // the looks follow
    void Fit();
    static void DrawArrow(CDC* dc, const CRect& place, bool isDisabled);

    CCmdTarget* m_target;
    std::vector<QVxBitmapMenu::BitmapInfo> m_bitmaps;
    int m_current = 0;
    COLORREF m_transparent;
    int m_columns = 1;
    bool m_fillsRowsFirst = true;
    bool m_showsArrow = true;
    bool m_fitsFirst = false;
    bool m_isDown = false;
    CToolTipCtrl* m_toolTip = nullptr;
    QVxPopupTextTip m_menuTip;
};
