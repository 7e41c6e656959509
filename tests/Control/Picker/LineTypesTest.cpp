// Line types as the user sees and picks them.
#include "Control/Picker/LineStyleComboBox.h"
#include "Control/Picker/LoadLineTypeDlg.h"
#include "Control/Picker/Resources.h"
#include "Control/Picker/SelectLineTypeDlg.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/DC.h"
#include "QvSrv/Style/UpdateLineTypeReq.h"
#include "Util/DialogUtil.h"
#include "Util/LineTypeSample.h"
#include "Windows/Question.h"
#include "Workbench.h"

#include <fstream>

using testing::ElementsAre;

namespace {

// The tests put line types into a document and pick them in a box, in the dialog behind it and in
// the one that loads files. The number of a type is what ties these together: the box stores it
// with an entry, the dialogs return it, and the definition is read back by it.
class LineTypes : public Workbench
{
protected:
    LineTypes()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), L"", WS_POPUP | WS_VISIBLE, CRect(0, 0, 400, 300), nullptr, 0);
    }
    ~LineTypes() override { parent.DestroyWindow(); }

    // The number is found by looking the name up again after the request has been processed.
    uint32_t Add(const std::wstring& name)
    {
        part->ProcessChangeRequest(*MakeCounted<QVxUpdateLineTypeRequest>(name, L"", std::vector{1., -1.}));
        KUxLineType type;
        ZExLineTypeUtil::GetLineType(name, type, part);
        return type.Id();
    }
    void Make(QVxLineStyleComboBox& box)
    {
        const DWORD style = WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
        box.Create(style, {0, 0, 200, 200}, &parent, 5);
        PumpMessages();
    }

    const LoadedLibrary library;
    CWnd parent;
    // This marks the entry that opens the dialog. It stands last in the box, where it is allowed.
    static constexpr uint32_t kOther = uint32_t(-10);
};

TEST_F(LineTypes, BoxHasTheEntriesThatItsFlagsAllow)
{
    const uint32_t own = Add(L"Own");
    const struct
    {
        uint32_t flags;
        int count;
        // The full list has 8 entries. Leaving out the two special ones gives 6, and leaving out
        // only Own gives 7.
        uint32_t first, last;
    } cases[] = {
        {0, 8, kByLayerLineType, kOther},
        {QVxLineStyleComboBox::NoOther | QVxLineStyleComboBox::NoByLayer, 6, ENativeStylePattern, own},
        {QVxLineStyleComboBox::OnlyStandard, 7, kByLayerLineType, kOther},
    };
    for (const auto& [flags, count, first, last] : cases) {
        QVxLineStyleComboBox box(part, flags);
        Make(box);
        ASSERT_EQ(box.GetCount(), count);
        EXPECT_EQ(box.GetItemData(0), first);
        EXPECT_EQ(box.GetItemData(count - 1), last);
        // Nothing has been selected so far, so this is false even where the entry for the layer
        // exists.
        EXPECT_FALSE(box.GetIsByLayer());
        EXPECT_EQ(box.SelectLineType(kByLayerLineType), first == kByLayerLineType);
        EXPECT_EQ(box.GetIsByLayer(), first == kByLayerLineType);
        // The result tells whether the box has such an entry. A number without one is still kept
        // and returned as the selected line type.
        EXPECT_FALSE(box.SelectLineType(12345));
        EXPECT_EQ(box.GetSelectedLineType(), 12345);

        // The type is made after the box was filled, and selecting it brings it into the list,
        // even where only standard ones are shown.
        const uint32_t late = Add(L"Late");
        EXPECT_TRUE(box.SelectLineType(late));
        // With 8 entries Late takes index 7 and moves the last one on. With 6, none of which opens
        // the dialog, it goes to the end, at index 6.
        EXPECT_EQ(box.GetCurSel(), count - (last == kOther)) << "before the entry that opens the dialog";
        // Late must go again, or the next box would have one entry more than its count.
        part->Undo();
    }
}

TEST_F(LineTypes, ThatOfTheLayerStaysTheFirst)
{
    QVxSelectLineTypeDlg dialog(part, kByLayerLineType, 0);
    const ModalActions actions({[](CWnd& window) {
        auto& list = dynamic_cast<CListCtrl&>(*window.GetDlgItem(IDC_SELECT_LINE_TYPE_LIST));
        constexpr uintptr_t kFirst = EChainPattern, kLast = EDoubleDashChainPattern;
        // The first click sorts by name and the second turns the order round, so the neighbor in
        // row 1 changes while the layer stays in row 0.
        for (const uintptr_t second : {kFirst, kLast}) { // by name, there and back
            Click(*list.GetHeaderCtrl(), {10, 5});
            EXPECT_EQ(list.GetItemData(0), kByLayerLineType);
            EXPECT_EQ(list.GetItemData(1), second);
        }
        Click(*window.GetDlgItem(IDOK), {9, 5});
    }});
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.GetSelectedLineType(), kByLayerLineType);
}

TEST_F(LineTypes, FixedOnesAreNotReplaced)
{
    const std::filesystem::path path = std::filesystem::temp_directory_path() / "own.lin";
    KUxLineType fixed;
    // The definition is kept from before loading, both for its name in the file and for the
    // comparison afterwards.
    ZExLineTypeUtil::GetLineType(EDashedPattern, fixed, part);
    const uint32_t own = Add(L"Own");
    // The file defines both types anew with other dashes: row 0 is the fixed one and row 1 is Own.
    std::ofstream(path) << "linetype " << ToUtf8(fixed.Name()) << "\ndashes 7 -7\nlinetype Own\ndashes 7 -7\n";

    const auto load = [&](int row, const wchar_t* answer) {
        GiveAnswer(path.wstring());
        // The second answer is for the message about the type that exists already: a notice for
        // the fixed one, a question for Own.
        GiveAnswer(answer);
        QVxSelectLineTypeDlg dialog(part, ENativeStylePattern, 0);
        // Two dialogs are nested here. The first opens the loading one, which gets two actions,
        // one before and one after the file is chosen, and the last closes the first again.
        const ModalActions actions({[](CWnd& window) { Click(*window.GetDlgItem(IDC_SELECT_LINE_TYPE_LOAD), {9, 5}); },
                                    [](CWnd& window) {
                                        // No line type can be taken before a file has been read.
                                        EXPECT_FALSE(window.GetDlgItem(IDOK)->IsWindowEnabled());
                                        Click(*window.GetDlgItem(IDC_LOAD_LINE_TYPE_BROWSE), {5, 5});
                                    },
                                    [row](CWnd& window) {
                                        auto& list =
                                            dynamic_cast<CListCtrl&>(*window.GetDlgItem(IDC_LOAD_LINE_TYPE_LIST));
                                        CRect place;
                                        list.GetItemRect(row, place, LVIR_BOUNDS);
                                        // A double click on the row takes the type and closes the
                                        // loading dialog without its OK button.
                                        DoubleClick(list, place.CenterPoint());
                                    },
                                    [](CWnd& window) { Click(*window.GetDlgItem(IDOK), {9, 5}); }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        return dialog.GetSelectedLineType();
    };
    EXPECT_EQ(load(0, L"OK"), EDashedPattern) << "it is selected all the same";
    // Refusing leaves the old definition alone but still selects Own.
    EXPECT_EQ(load(1, L"No"), own);
    const auto dashes = [&](uint32_t id) {
        KUxLineType type;
        ZExLineTypeUtil::GetLineType(id, type, part);
        return type.LineTypePattern();
    };
    EXPECT_EQ(dashes(EDashedPattern), fixed.LineTypePattern());
    EXPECT_THAT(dashes(own), ElementsAre(1, -1));
    // Own is replaced under the same number, so whatever refers to it by number finds the new
    // dashes.
    EXPECT_EQ(load(1, L"Yes"), own);
    EXPECT_THAT(dashes(own), ElementsAre(7, -7));
}

} // namespace
