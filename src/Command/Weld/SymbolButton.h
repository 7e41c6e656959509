// A button that shows one symbol of a list, and opens a small grid of all of them to choose another.
#pragma once

#include "MFC/Button.h"
#include "MFC/Dialog.h"
#include "MFC/ToolBar.h"
#include "MFC/ToolTipCtrl.h"
#include "Pravik/ScalingImageListHelper.h"
#include "Pravik/SelectableInterface.h"

#include <memory>
#include <vector>

class QVxSymbolButton : public CButton, public JEVxSelectableInterface
{
    DECLARE_DYNAMIC(QVxSymbolButton)
    DECLARE_MESSAGE_MAP()

public:
    void CreateImageList(int width, int height, COLORREF background);
    // The lists are parallel.
    void SetSymbols(const std::vector<int>& ids, const std::vector<UINT>& bitmaps, const std::vector<CString>& names,
                    int current);
    void ResetSymbols();
    void AddSymbol(int id, UINT bitmap, const CString& name);

    void SelectSymbol(int id); // the first one when there is no such symbol
    void SetCurrentIndex(int index);
    int GetSymbolId(int index) const; // of the nearest one; there must be some

    CSize GetImageSize() const { return m_images ? m_images->GetImageSize() : CSize(); }
    const CString& GetSymbolName(int index) const { return m_symbols.at(size_t(index)).name; }
    void DrawSymbol(CDC& dc, int index, POINT corner) const;
    // The parent asks while it hears of a click: it was a choice, and not the button that opens the grid.
    bool IsChoosing() const { return m_isChoosing; }

    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override; // the parent hears of it
    int GetSelected() const override { return m_current; }
    int NumberOfSelections() const override { return int(m_symbols.size()); }
    CString GetUniqueIdOfSelected(int index) const override;

private:
    struct Symbol
    {
        int id;
        CString name;
    };

    void Choose(int index);
    BOOL OnClicked();
    void OnRButtonDown(UINT keys, CPoint point);

    std::vector<Symbol> m_symbols;
    std::unique_ptr<ScalingImageListHelper> m_images;
    CSize m_plainSize;
    COLORREF m_background = RGB(0xC0, 0xC0, 0xC0);
    int m_current = 0;
    bool m_isChoosing = false;
};

// The grid. It has the mouse while it is open, and hands a click beside its buttons on to whatever is there. Arrow keys
// go from one symbol to the next.
class QVxSymbolToolBar : public CToolBarCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    void Mark(int index);                      // instead of the one before; nothing without such a button
    int GetMarked() const { return m_marked; } // -1: none

private:
    UINT OnGetDlgCode() { return DLGC_WANTARROWS; }
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);

    int m_marked = -1;
};

class QVxSymbolDialog : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kFirstCommand = 100;

    explicit QVxSymbolDialog(const QVxSymbolButton& button) : m_button(button) {}

    int GetChosen() const { return m_chosen; } // -1: none

    intptr_t DoModal() override;
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void Place(CSize cells, CSize cell);
    void OnActivate(UINT state, CWnd* other, BOOL minimized);
    void OnTimer(uintptr_t id);

    const QVxSymbolButton& m_button;
    QVxSymbolToolBar m_grid;
    CToolTipCtrl m_tip; // the names
    int m_chosen = -1;
};
