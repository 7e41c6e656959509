// The controls in which symbols of welds are chosen.
#include "Command/Weld/SymbolButton.h"
#include "Command/Weld/WeldButtons.h"
#include "Command/Weld/WeldSymbolRc.h"
#include "Stage.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/WeldCatalog.h"

#include <set>

namespace {

// Works the button with its grid of symbols and the list of contours by clicks, keys and calls,
// and checks what is selected and what the parent window hears. Owner is that parent and counts
// the choices reported to it. What is to happen in the grid is set up before the click that opens
// it. A further test goes through the catalogue of welds and checks the pictures behind the
// symbols.
class Owner : public Stage
{
public:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // The low word holds the number of the control. IsChoosing keeps other messages of the
        // button out of the count.
        if (LOWORD(wParam) == kButton && button.IsChoosing())
            ++choices;
        return Stage::OnCommand(wParam, lParam);
    }

    static constexpr UINT kButton = 5;
    QVxSymbolButton button;
    int choices = 0;
};

TEST(QVxSymbolButton, OpensAGridOfItsSymbols)
{
    Owner owner;
    QVxSymbolButton& button = owner.button;
    button.Create(L"", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, {20, 20, 64, 44}, &owner, Owner::kButton);
    button.CreateImageList(32, 16, RGB(255, 255, 255));
    // The three lists run in parallel: symbol 6 has the second picture and the second name. The
    // last argument is a symbol, not a position, so position 1 is selected at first.
    button.SetSymbols({0, 6, 21, 22, 8},
                      {IDB_WELD_NONE, IDB_WELD_FILLET, IDB_WELD_V_GROOVE, IDB_WELD_BEVEL, IDB_WELD_PLUG},
                      {L"None", L"Fillet", L"V", L"Bevel", L"Plug"}, 6);
    EXPECT_EQ(button.GetSelected(), 1);

    // Two columns and three rows, of which the first stands over the button.
    const auto clickCell = [](int column, int row) {
        return [=](CWnd& grid) {
            CRect place;
            grid.GetClientRect(place);
            // This is the middle of a cell: columns at 1/4 and 3/4 of the width, rows at 1/6, 3/6
            // and 5/6 of the height.
            CPoint cell(place.Width() / 4 * (2 * column + 1), place.Height() / 6 * (2 * row + 1));
            Click(grid, cell);
        };
    };
    {
        // Column 0 of row 1 is position 1 * 2 + 0 = 2, which holds symbol 21.
        const ModalActions choose({clickCell(0, 1)});
        Click(button, {10, 10});
    }
    EXPECT_EQ(button.GetSymbolId(button.GetSelected()), 21);
    EXPECT_EQ(owner.choices, 1);
    {
        const ModalActions beside({clickCell(1, 2)}); // five symbols leave the sixth cell empty
        Click(button, {10, 10});
    }
    EXPECT_EQ(button.GetUniqueIdOfSelected(button.GetSelected()), L"21")
        << "a click beside the symbols changes nothing";
    {
        const ModalActions escape({VK_ESCAPE});
        Click(button, {10, 10});
    }
    // Neither the click beside the symbols nor Esc may be reported to the parent as a choice.
    EXPECT_EQ(owner.choices, 1);
    button.SelectSymbol(99);
    // A symbol that the button does not have selects the first one.
    EXPECT_EQ(button.GetSelected(), 0);
}

// Whoever picks a picture has to get the symbol that he saw.
TEST(WeldSymbols, OfAStandardHavePicturesOfTheirOwn)
{
    for (int standard = 0; standard <= 6; ++standard) {
        std::set<UINT> pictures;
        const auto symbols = ZExWeldCatalog::GetSymbols(ZExWeldCatalog::Standard(standard));
        for (const ZExWeldCatalog::Symbol& symbol : symbols) {
            const UINT picture = QVxWeldSymbolRc::GetServiceBmpId(ZExWeldSrvUtils::GetBmpType(symbol.type));
            CBitmap bitmap;
            EXPECT_TRUE(bitmap.LoadBitmap(picture)) << "standard " << standard << ", symbol " << symbol.type;
            pictures.insert(picture);
        }
        // The set keeps equal pictures once, so its size falls short as soon as two symbols share
        // one.
        EXPECT_EQ(pictures.size(), symbols.size()) << "standard " << standard;
    }
}

TEST(QVxWeldComboBox, RemembersContoursByTheirTypes)
{
    Stage stage;
    QVxWeldComboBox combo;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED, {10, 10, 80, 120}, &stage, 5);
    // With no items yet there is nothing to select, and the call says so.
    EXPECT_FALSE(combo.SelectType(0));
    combo.AddSymbolItem(nullptr, 39);
    combo.AddSymbolItem(nullptr, 41);
    combo.AddSymbolItem(nullptr, 0);
    EXPECT_EQ(combo.GetSelectedType(), 0u);
    EXPECT_TRUE(combo.SelectType(41));
    EXPECT_EQ(combo.GetUniqueIdOfSelected(combo.GetSelected()), L"41");
    combo.ResetContent();
    // After clearing, position 0 no longer exists, and asking for it gives an empty text.
    EXPECT_EQ(combo.GetUniqueIdOfSelected(0), L"");
}

} // namespace
