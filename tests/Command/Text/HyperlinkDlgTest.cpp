// The dialog that asks for a link, and the addresses that it remembers.
#include "Command/Text/HyperlinkDlg.h"
#include "Command/Text/Hyperlink/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Workbench.h"

namespace {

class HyperlinkDialog : public Workbench
{
protected:
    // Runs the dialog, and answers with the text and the address.
    std::pair<std::wstring, std::wstring> Ask(const std::wstring& text, const std::wstring& address,
                                              const ModalActions::Action& action)
    {
        QVxHyperlinkDlg dialog(frame, text, address);
        const ModalActions actions({[&](CWnd& window) {
            action(window);
            Press({VK_RETURN});
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        return {dialog.GetText(), dialog.GetAddress()};
    }

    static bool IsOkEnabled(CWnd& window) { return window.GetDlgItem(IDOK)->IsWindowEnabled(); }
    static std::wstring TextOf(CWnd& window, int id)
    {
        CString text;
        window.GetDlgItemText(id, text);
        return text;
    }
    static std::vector<std::wstring> Recent(CWnd& window)
    {
        auto& list = dynamic_cast<CListBox&>(*window.GetDlgItem(IDC_HYPERLINK_RECENT));
        std::vector<std::wstring> addresses;
        for (int i = 0; i < list.GetCount(); ++i) {
            CString text;
            list.GetText(i, text);
            addresses.push_back(text);
        }
        return addresses;
    }
    static void Choose(CWnd& window, int item)
    {
        auto& list = dynamic_cast<CListBox&>(*window.GetDlgItem(IDC_HYPERLINK_RECENT));
        list.SetFocus();
        Press({VK_HOME});
        for (int i = 0; i < item; ++i)
            Press({VK_DOWN});
    }

    LoadedLibrary library;
};

using Link = std::pair<std::wstring, std::wstring>;

TEST_F(HyperlinkDialog, TextFollowsTheAddressUntilItIsTyped)
{
    EXPECT_EQ(Ask({}, {},
                  [&](CWnd& window) {
                      EXPECT_FALSE(IsOkEnabled(window));
                      Type(L"a.org"); // the focus is there
                      EXPECT_TRUE(IsOkEnabled(window));
                  }),
              Link(L"a.org", L"a.org"));
    EXPECT_EQ(Ask(L"norm", {},
                  [&](CWnd& window) {
                      EXPECT_FALSE(IsOkEnabled(window));
                      Type(L"b.org");
                      window.SetDlgItemText(IDC_HYPERLINK_TEXT, L"");
                      EXPECT_FALSE(IsOkEnabled(window));
                      window.SetDlgItemText(IDC_HYPERLINK_TEXT, L"the norm");
                  }),
              Link(L"the norm", L"b.org"));
    EXPECT_EQ(Ask(L"norm", L"b.org",
                  [&](CWnd& window) {
                      window.SetDlgItemText(IDC_HYPERLINK_ADDRESS, L"");
                      EXPECT_TRUE(IsOkEnabled(window)) << "so a link is removed";
                  }),
              Link(L"norm", L""));
}

TEST_F(HyperlinkDialog, RemembersTheLastTenAddresses)
{
    for (int i = 0; i <= QVxHyperlinkDlg::kRecentCount; ++i)
        Ask({}, {}, [&](CWnd&) { Type(std::to_wstring(i)); });
    std::vector<std::wstring> expected{L"10", L"9", L"8", L"7", L"6", L"5", L"4", L"3", L"2", L"1"};
    EXPECT_EQ(Ask(L"norm", {},
                  [&](CWnd& window) {
                      EXPECT_EQ(Recent(window), expected);
                      Choose(window, 2);
                  }),
              Link(L"norm", L"8"));
    expected = {L"8", L"10", L"9", L"7", L"6", L"5", L"4", L"3", L"2", L"1"};
    EXPECT_EQ(Ask({}, {},
                  [&](CWnd& window) {
                      EXPECT_EQ(Recent(window), expected);
                      Choose(window, 3);
                      EXPECT_EQ(TextOf(window, IDC_HYPERLINK_TEXT), L"7");
                      Choose(window, 9);
                  }),
              Link(L"1", L"1"));
}

} // namespace
