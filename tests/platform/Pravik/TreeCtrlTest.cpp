// Trees and headers that derived classes and lists give another look.
#include "Pravik/TreeCtrl.h"

#include "MFC/DC.h"
#include "Pravik/HeaderCtrl.h"
#include "Pravik/ScalingImageListHelper.h"
#include "Pravik/UIMagnifier.h"
#include "Stage.h"
#include "Windows/Screen.h"

namespace {

// Puts a tree, a list's header and scaled image lists to work and checks pixels, column widths and
// picture sizes. PaintedTree changes the look of a single item through the drawing hooks of its
// base: another state picture and a yellow background. It also counts the items whose value from
// _PreDrawItem comes back in _PostDrawItem. The tests then compare screen colors, drag the
// dividers of a header with one locked column, and double the scale of the user interface.
class PaintedTree : public QojTreeCtrl
{
public:
    HTREEITEM painted = nullptr;
    int drawn = 0;

protected:
    int _GetItemDispStateImageIndex(HTREEITEM item, int proposed) override { return item == painted ? 2 : proposed; }
    void* _PreDrawItem(CDC* dc, HTREEITEM item) override
    {
        if (item == painted)
            dc->SetBkColor(RGB(255, 255, 0));
        return item;
    }
    void _PostDrawItem(CDC*, HTREEITEM item, void* preDrawn) override { drawn += item == preDrawn; }
};

TEST(QojTreeCtrl, ItemsTakeColorsAndPicturesFromTheDerivedClass)
{
    Stage stage;
    PaintedTree tree;
    tree.Create(WS_CHILD | WS_VISIBLE, {0, 0, 200, 200}, &stage, 5);
    ScalingImageListHelper pictures;
    pictures.Create(16, 16, ILC_COLOR32 | ILC_MASK, 3, 1);
    // The order fixes the indexes: 0 is black, 1 blue and 2 red, the one that PaintedTree picks
    // for its painted item.
    for (const COLORREF color : {RGB(0, 0, 0), RGB(0, 0, 255), RGB(255, 0, 0)}) {
        CBitmap bitmap;
        // Attach hands the bitmap to the CBitmap, which deletes it at the end of each pass.
        bitmap.Attach(CreateBitmapFromImage(Image(16, 16, PixelOf(color))));
        pictures.AddBitmap(bitmap, RGB(255, 0, 255));
    }
    tree.SetImageList(pictures.GetImageList(), TVSIL_STATE);
    const HTREEITEM plain = tree.InsertItem(L"Plain");
    tree.painted = tree.InsertItem(L"Painted");
    // The picture's index is kept in the bits from 12 on, so 1 << 12 proposes picture 1 for both
    // items; only the painted one replaces it.
    for (const HTREEITEM item : {plain, tree.painted})
        tree.SetItemState(item, 1 << 12, TVIS_STATEIMAGEMASK);

    const Image& screen = TakeScreenPicture();
    const auto colors = [&](HTREEITEM item) {
        CRect label;
        tree.GetItemRect(item, label, TRUE);
        // The 16 wide picture stands directly left of the label, so 8 to the left is its middle.
        // The second point is a corner of the label, away from the letters.
        return std::pair(ColorOf(screen.At(label.left - 8, label.CenterPoint().y)),
                         ColorOf(screen.At(label.right - 1, label.top + 1)));
    };
    EXPECT_EQ(colors(plain), std::pair(RGB(0, 0, 255), RGB(255, 255, 255)));
    EXPECT_EQ(colors(tree.painted), std::pair(RGB(255, 0, 0), RGB(255, 255, 0)));
    // At least once for each item; repeated painting may raise the count.
    EXPECT_GE(tree.drawn, 2);
}

TEST(QojHeaderCtrl, KeepsLockedColumnsAtTheirWidth)
{
    Stage stage;
    CListCtrl list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, {0, 0, 300, 100}, &stage, 5);
    list.InsertColumn(0, L"A", LVCFMT_LEFT, 50);
    list.InsertColumn(1, L"B", LVCFMT_LEFT, 50);
    QojHeaderCtrl header;
    // Takes over the header that the list already has, so the list keeps working with it.
    header.SubclassWindow(list.GetHeaderCtrl()->m_hWnd);
    header.SetColumnLock(0);
    header.SetSortedColumn(1, false);
    HDITEM item;
    item.mask = HDI_FORMAT;
    header.GetItem(1, &item);
    EXPECT_TRUE(item.fmt & HDF_SORTDOWN);

    // The right edge of column 1 is dragged first, by 30, from 50 to 80. The second drag starts at
    // the edge of locked column 0 and must change nothing.
    for (int divider : {100, 50}) {
        CPoint grip(divider - 1, 5);
        header.ClientToScreen(&grip);
        Input::Move(grip);
        Input::Press();
        Input::Move(grip + CSize(30, 0));
        Input::Release();
        PumpMessages();
    }
    EXPECT_EQ(list.GetColumnWidth(0), 50);
    EXPECT_EQ(list.GetColumnWidth(1), 80);
}

TEST(ScalingImageListHelper, PicturesAreAsLargeAsTheUserInterface)
{
    QOxQojUIMagnifier::Get()->SetScale(2, 2);
    ScalingImageListHelper pictures;
    pictures.Create(16, 16, ILC_COLOR32 | ILC_MASK, 1, 1);
    CBitmap bitmap;
    bitmap.Attach(CreateBitmapFromImage(Image(16, 16, PixelOf(RGB(1, 2, 3)))));
    EXPECT_EQ(pictures.AddBitmap(bitmap, RGB(255, 0, 255)), 0);
    // A scale of 2 turns the requested 16 into 32, for the list and for the picture in it.
    EXPECT_EQ(pictures.GetImageSize(), CSize(32, 32));
    IMAGEINFO info;
    pictures.GetImageList()->GetImageInfo(0, &info);
    EXPECT_EQ(CRect(info.rcImage).Size(), CSize(32, 32));
    // The magnifier is shared by the whole program, so the scale is put back for the tests that
    // follow.
    QOxQojUIMagnifier::Get()->SetScale(1, 1);
}

} // namespace
