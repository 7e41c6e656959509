// Fields in a text that is edited, above all links: asked for, opened, changed and taken away.
#include "Command/Text/Hyperlink/Resources.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Hands.h"
#include "KU/PropertyManager.h"
#include "LoadedLibrary.h"
#include "QvSrv/Document/PropertyReq.h"
#include "QvSrv/Style/FontUtil.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Shell.h"
#include "Workbench.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Part/Part.h"

namespace {

// Each test prepares the string, works on it in the real dialog through Edit, and then looks at
// what OK has written back to the string, to the clipboard or to the requests for the shell.
class TextFormaterFields : public Workbench
{
protected:
    using Action = std::function<void(QVxTextFormater& dialog, QVxFullCachedRichText& text)>;
    using Links = std::vector<KYxHyperlinkParameter>;

    // The string's default font has the same face that Edit gives the dialog as its initial font.
    TextFormaterFields()
    {
        KYxPart::Create(part->GetTQuDb());
        string->SetDefaultFont(QVxFontUtil::AddStyle({.face = L"DejaVu Sans", .height = 0.35}, *part));
    }

    // Works in the dialog, then ends it with OK. The answers go to the dialogs that ask for links.
    void Edit(const Action& action, std::vector<ModalActions::Action> answers = {})
    {
        const QVxCharInfo characters;
        QVxTextFormater dialog(string, part, characters, {}, frame);
        dialog.SetTextStyle(ZExTextStyleUtil::GetDefaultTextStyle(part));
        dialog.SetInitialFont(L"DejaVu Sans");
        dialog.RestoreBehavior(QVxTextFormater::Hyperlinks);
        // Actions are used up in the order in which modal windows open. The text dialog opens
        // first, so its action goes before the answers for the link dialogs that it opens in turn.
        answers.insert(answers.begin(), [&](CWnd&) {
            action(dialog, *dialog.GetTextControl());
            // Lets waiting messages take effect before OK ends the dialog.
            PumpMessages();
            dialog.GetDlgItem(IDOK)->SendMessage(BM_CLICK);
        });
        // Has to exist before DoModal, which doesn't return until the actions have closed the
        // dialog.
        const ModalActions actions(std::move(answers));
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }

    static ModalActions::Action Answer(const std::wstring& text, const std::wstring& address)
    {
        // The texts are captured by value, as the action runs long after this function has
        // returned.
        return [=](CWnd& window) {
            window.SetDlgItemText(IDC_HYPERLINK_TEXT, text);
            window.SetDlgItemText(IDC_HYPERLINK_ADDRESS, address);
            Press({VK_RETURN});
        };
    }
    static void Send(QVxTextFormater& dialog, UINT command)
    {
        // The commands of the link menu go to the text control, not to the dialog.
        dialog.GetTextControl()->SendMessage(WM_COMMAND, command);
    }
    static void PutCaret(QVxFullCachedRichText& text, const std::wstring& before, int offset = 0)
    {
        // A link shows in the control's text with angle brackets, as in "<one><two> x". Searching
        // for "one>" finds 1, and an offset of 1 puts the caret at 2, inside the link. A failed
        // search ends only this function, not the test.
        const int at = text.GetTextUC().Find(before);
        ASSERT_GE(at, 0) << before.c_str();
        text.SetSel(at + offset, at + offset);
    }

    LoadedLibrary library;
    TQuOwned<KYxString> string{TQuNew<KYxString>(part->GetTQuDb().TransientSegment())};
};

TEST_F(TextFormaterFields, LinksAreAskedForAndOpenedByAClick)
{
    string->SetFormattedValue(L"see norm here");
    Edit(
        [](auto& dialog, auto& text) {
            // Selects "norm". The link dialog takes it over as the text of the link.
            text.SetSel(4, 8);
            dialog.GetDlgItem(IDC_TEXT_HYPERLINK)->SendMessage(BM_CLICK);
            // The caret is behind the new link by then, so the mark becomes plain text after it
            // and not part of the link.
            Type(L"!");
        },
        {[](CWnd& window) {
            // Typed without choosing a field first, so the address must have the focus when the
            // dialog opens.
            Type(L"https://example.org/a");
            CString text;
            window.GetDlgItemText(IDC_HYPERLINK_TEXT, text);
            EXPECT_EQ(text, L"norm");
            Press({VK_RETURN});
        }});
    const Links links{{L"norm", L"https://example.org/a"}};
    EXPECT_EQ(string->GetHyperlinkParameters(), links);
    EXPECT_EQ(string->GetCurrentValue(), L"see norm! here");

    const KYxFormattedText before = string->GetFormattedText();
    Edit([](auto& dialog, auto& text) {
        // The caret is put far from the link, so that a click that moved it would be noticed.
        PutCaret(text, L"here");
        CHARRANGE caret, after;
        text.GetSel(caret);
        ::Click(text, text.GetCharPos(text.GetTextUC().Find(L"<norm>") + 2) + CPoint(1, 4));
        text.GetSel(after);
        EXPECT_EQ(after, caret);
    });
    EXPECT_EQ(TakeShellRequests(), (std::vector<ShellRequest>{{L"open", {L"https://example.org/a"}}}));
    // Opening the dialog and closing it with OK must not change the formatted text, links
    // included.
    EXPECT_EQ(string->GetFormattedText(), before);
}

TEST_F(TextFormaterFields, OnlyTheLinkAtTheCaretChanges)
{
    const auto reset = [&] {
        string->ClearHyperlinkParameters();
        string->AddHyperlinkParameter(L"one", L"a.org");
        string->AddHyperlinkParameter(L"two", L"b.org");
        // \L0; and \L1; stand for the first and second link parameter, so the parameters have to
        // be added again in this order.
        string->SetFormattedValue(L"\\L0;\\L1; x");
    };
    const Links both{{L"one", L"a.org"}, {L"two", L"b.org"}};
    struct Case
    {
        UINT command;
        std::wstring before;
        int offset;
        std::vector<ModalActions::Action> answers;
        Links links;
        std::wstring text;
    };
    // In the first case link "one" becomes "1", and the text "1two x". An empty address takes the
    // link away but leaves its word as plain text. Behind the links nothing happens, and no dialog
    // opens, so there is no answer to give.
    const Case cases[] = {
        {ID_HYPERLINK_EDIT, L"one>", 1, {Answer(L"1", L"c.org")}, {{L"1", L"c.org"}, {L"two", L"b.org"}}, L"1two x"},
        {ID_HYPERLINK_EDIT, L"one>", 1, {Answer(L"one", L"")}, {{L"two", L"b.org"}}, L"onetwo x"},
        {ID_HYPERLINK_REMOVE, L"two>", 1, {}, {{L"one", L"a.org"}}, L"onetwo x"},
        {ID_HYPERLINK_EDIT, L" x", 0, {}, both, L"onetwo x"}, // behind it
        {ID_HYPERLINK_REMOVE, L" x", 0, {}, both, L"onetwo x"},
    };
    for (const Case& each : cases) {
        // Edit writes to the string, so each case needs the links back.
        reset();
        Edit(
            [&](auto& dialog, auto& text) {
                PutCaret(text, each.before, each.offset);
                Send(dialog, each.command);
            },
            each.answers);
        EXPECT_EQ(string->GetHyperlinkParameters(), each.links);
        EXPECT_EQ(string->GetCurrentValue(), each.text);
    }

    reset();
    Edit([](auto& dialog, auto& text) {
        PutCaret(text, L"two>", 1);
        Send(dialog, ID_HYPERLINK_COPY);
        Send(dialog, ID_HYPERLINK_OPEN);
        // Undo has to bring back the link with its address, not only the word, so both parameters
        // are there at the end.
        Send(dialog, ID_HYPERLINK_REMOVE);
        text.HandleUndo();
    });
    EXPECT_EQ(GetClipboardText(), L"b.org");
    EXPECT_EQ(TakeShellRequests(), (std::vector<ShellRequest>{{L"open", {L"b.org"}}}));
    EXPECT_EQ(string->GetHyperlinkParameters(), both);
}

TEST_F(TextFormaterFields, LinksGoThroughTheClipboard)
{
    string->AddHyperlinkParameter(L"one", L"a.org");
    string->SetFormattedValue(L"\\L0; x");
    Edit([](auto& dialog, auto& text) {
        text.SetSel(0, -1);
        text.HandleCopy();
        EXPECT_EQ(GetClipboardText(), L"<one> x");
        // Drops the selection and leaves the caret at the end. Otherwise the paste would replace
        // the text that was copied.
        text.SetSel(-1, -1);
        text.HandlePaste();
        Type(L"y");
        // The last opening bracket belongs to the pasted link. The click shows that the copy has
        // kept its address, which the plain text of the clipboard doesn't contain.
        const int pasted = text.GetTextUC().ReverseFind(L'<');
        ::Click(text, text.GetCharPos(pasted + 2) + CPoint(1, 4));
    });
    EXPECT_EQ(TakeShellRequests(), (std::vector<ShellRequest>{{L"open", {L"a.org"}}}));
    // The pasted link gets a parameter of its own, even though it equals the first.
    EXPECT_EQ(string->GetHyperlinkParameters(), (Links{{L"one", L"a.org"}, {L"one", L"a.org"}}));
    EXPECT_EQ(string->GetCurrentValue(), L"one xone xy");
}

TEST_F(TextFormaterFields, LinksAreOfferedInTheMenuOfTheText)
{
    string->AddHyperlinkParameter(L"one", L"a.org");
    string->SetFormattedValue(L"\\L0; x");
    const auto entries = [](auto& text, const std::wstring& before, int offset) {
        PutCaret(text, before, offset);
        GiveAnswer(L"Cancel");
        // A position of -1 means that the menu was opened from the keyboard. It then belongs to
        // the caret, which was just placed.
        text.SendMessage(WM_CONTEXTMENU, WPARAM(text.m_hWnd), -1);
        const std::vector<std::wstring> all = TakeQuestions().at(0).choices;
        // Only the first four entries are compared, as many as a link has; the general ones
        // follow.
        return std::vector<std::wstring>(all.begin(), all.begin() + 4);
    };
    Edit([&](auto& dialog, auto& text) {
        // Until the custom menu is allowed, the dialog can't add its entries for links.
        EXPECT_NE(entries(text, L" x", 1)[0], L"Insert Link...");
        dialog.RestoreBehavior(kAllowCustomMenu);
        EXPECT_EQ(entries(text, L" x", 1)[0], L"Insert Link...");
        EXPECT_EQ(entries(text, L"one>", 1), (std::vector<std::wstring>{L"Open", L"Edit...", L"Copy", L"Remove"}));
    });
}

TEST_F(TextFormaterFields, PropertiesBringTheirListsBackAndCanBeReplaced)
{
    // The value is the first letter of the name, so "C" or "P" in the text tells which property it
    // shows.
    for (const wchar_t* name : {L"Client", L"Project"})
        ASSERT_TRUE(part
                        ->ProcessChangeRequest(*MakeCounted<QVxPropertyReq>(
                            KUxPropertyManager::kCustomSet, KUxProperty{.name = name, .value = std::wstring(name, 1)}))
                        .IsOk());
    QVxTextParameter project;
    project.kind = QVxTextFormater::CustomProperties;
    project.text = L"Project";
    string->AddTextParameter(project);
    // \T0; stands for the first text parameter, here the property Project.
    string->SetFormattedValue(L"\\T0; x");
    Edit([](auto& dialog, auto& text) {
        const auto chosen = [&](UINT id) {
            CString entry;
            dialog.GetDlgItemText(id, entry);
            return entry;
        };
        // The dialog starts with another category, so what the lists show after the click comes
        // from the clicked field.
        EXPECT_NE(chosen(IDC_TEXT_CATEGORY), L"Custom Properties");
        ::Click(text, text.GetCharPos(3) + CPoint(1, 4));
        EXPECT_EQ(chosen(IDC_TEXT_CATEGORY), L"Custom Properties");
        EXPECT_EQ(chosen(IDC_TEXT_PROPERTY), L"Project");

        auto& properties = dynamic_cast<CComboBox&>(*dialog.GetDlgItem(IDC_TEXT_PROPERTY));
        properties.SetFocus();
        // Client is the entry above Project, so one step up chooses it.
        Press({VK_UP});
        EXPECT_EQ(chosen(IDC_TEXT_PROPERTY), L"Client");
        // The clicked field is still the current one, so inserting replaces it instead of adding a
        // second.
        dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK);
        Type(L"!");
    });
    EXPECT_EQ(string->GetCurrentValue(), L"C! x");
    // The parameter of the replaced field must be gone, or unused ones would pile up in the
    // string.
    EXPECT_EQ(string->GetTextParaList().size(), 1u);
}

} // namespace
