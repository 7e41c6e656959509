// What the text formatting dialog makes of the text that it is given, and of what the user changes in it.
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Hands.h"
#include "TextBench.h"
#include "WJ/ColorByLayerButton.h"
#include "Windows/Text/Format.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/CharInfo.h"
#include "Ze/StringUtil.h"
#include "Ze/TextStyleUtil.h"

#include <numbers>

namespace {

// Opens the text dialog over a string, lets an action work its controls, closes it with OK and
// compares what the string has become. Edit does the round trip through the modal dialog; Describe
// turns the result into one short line, so that a case is just a pair of input and expected text.
// The string, its part and the usual font come from the base class and last for a whole test, so a
// test can call Edit repeatedly and each call starts from what the previous one left.
class TextFormater : public TextBench
{
protected:
    using Action = std::function<void(QVxTextFormater& dialog, QVxFullCachedRichText& text)>;

    // Opens the dialog for the string, and ends it with OK.
    void Edit(const Action& action = {})
    {
        const QVxCharInfo characters;
        QVxTextFormater dialog(string, part, characters, {.fontSizes = {L"3.5 mm", L"5 mm"}}, frame);
        dialog.SetTextStyle(ZExTextStyleUtil::GetDefaultTextStyle(part));
        // DoModal returns only when the dialog has closed, so the work inside it has to be
        // registered beforehand.
        const ModalActions actions({[&](CWnd&) {
            if (action)
                action(dialog, *dialog.GetTextControl());
            // Handles messages that the action left in the queue before OK ends the dialog.
            PumpMessages();
            dialog.GetDlgItem(IDOK)->SendMessage(BM_CLICK);
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }

    // The pieces of the text with what sets them apart from its usual font: "a*b" in bold with 7 mm "[a*b|b 7]".
    std::wstring Describe() const
    {
        std::wstring all;
        const auto lines = QVxStringUtil::GetDialogLineFrags(*string, part);
        for (size_t i = 0; i < lines.size(); ++i) {
            all += i ? L"/" : L"";
            for (const RichStringFrag& fragment : lines[i]) {
                std::wstring look = fragment.isBold ? L"b" : L"";
                look += fragment.isItalic ? L"i" : L"";
                look += fragment.isUnderlined ? L"u" : L"";
                look += fragment.isStruckOut ? L"s" : L"";
                // Heights are in centimetres and shown in millimetres: 0.7 becomes " 7". The
                // tolerance keeps rounding in a converted height from counting as a difference.
                if (std::abs(fragment.height - kHeight) > 1e-6)
                    look += FormatText(L" %g", {fragment.height * 10});
                if (fragment.face != L"Tahoma")
                    look += L" " + fragment.face;
                // Numbering, stacks and fields are written without their look, so a font change on
                // one of them doesn't show in the result.
                if (fragment.type == RichStringFrag::Numbering)
                    all += QOBxParser::GetNumberingLabel(fragment.numbering);
                else if (fragment.type == RichStringFrag::Stack)
                    all += L"{" + fragment.text + L"}";
                else if (fragment.type != RichStringFrag::Text)
                    all += L"<" + fragment.text + L">";
                else
                    all += look.empty() ? fragment.text : L"[" + fragment.text + L"|" + look + L"]";
            }
        }
        return all;
    }
};

TEST_F(TextFormater, LeavesATextAsItWas)
{
    // "\F" with a style number switches the font from there on, so the case with both codes has
    // one bold 7 mm letter between two usual ones.
    const int large = QVxFontUtil::AddStyle({.face = L"Tahoma", .height = 0.7, .weight = FW_BOLD}, *part);
    const std::wstring other = L"\\F" + std::to_wstring(large) + L";", usual = L"\\F" + std::to_wstring(font) + L";";
    // The left side is the formatted value with its codes, the right side what Describe makes of
    // it. Escaped backslashes and braces come out as plain characters, and an empty line shows as
    // two slashes in a row.
    const std::pair<std::wstring, std::wstring> cases[] = {
        {L"", L""},
        {L"the bolt", L"the bolt"},
        {L"blanks behind  ", L"blanks behind  "},
        {L"a\nb\n\nc", L"a/b//c"},
        {L"a\\\\b \\{c\\}", L"a\\b {c}"},
        {L"a" + other + L"b" + usual + L"c", L"a[b|b 7]c"},
        {L"w = \\V0; mm", L"w = <10.00> mm"},
        {L"a {\\H0.7x;\\S1/2;} b", L"a {1/2} b"},
        {L"\\N2,1;a\n\\N2,2;b\nc", L"1.a/2.b/c"},
    };
    for (const auto& [value, expected] : cases) {
        SetText(value);
        // Checked before the dialog opens, so that a wrong expectation isn't blamed on the dialog.
        ASSERT_EQ(Describe(), expected);
        Edit();
        EXPECT_EQ(Describe(), expected) << ToUtf8(value);
        // The first OK may write the same text with other codes, hence the comparison by Describe.
        // From then on the result has to be stable: a second OK must give exactly the same
        // formatted text.
        const KYxFormattedText once = string->GetFormattedText();
        Edit();
        EXPECT_EQ(string->GetFormattedText(), once) << ToUtf8(value);
    }
}

TEST_F(TextFormater, FormatsWhatIsSelected)
{
    // Each action starts with "bc" of "abcd" selected, so "a" and "d" show whether a format spills
    // over.
    const std::pair<Action, std::wstring> cases[] = {
        {[](auto& dialog, auto&) { Push(dialog, IDC_TEXT_BOLD); }, L"a[bc|b]d"},
        {[](auto& dialog, auto& text) {
             Push(dialog, IDC_TEXT_ITALIC);
             text.SetSel(0, 4);
             Push(dialog, IDC_TEXT_ITALIC); // a part has it: all of it gets it
         },
         L"[abcd|i]"},
        {[](auto& dialog, auto&) {
             // The second underline takes back the first and must leave the strikethrough that was
             // set in between.
             Push(dialog, IDC_TEXT_UNDERLINE);
             Push(dialog, IDC_TEXT_STRIKETHROUGH);
             Push(dialog, IDC_TEXT_UNDERLINE);
         },
         L"a[bc|s]d"},
        {[](auto& dialog, auto&) {
             // The size goes to the selection although the focus has moved from the text to the
             // size box; Return applies it.
             dialog.GetDlgItem(IDC_TEXT_SIZE)->SetFocus();
             Type(L"7 mm");
             Press({VK_RETURN});
         },
         L"a[bc| 7]d"},
        {[](auto& dialog, auto&) { dialog.SendMessage(WM_COMMAND, ID_TEXT_UPPERCASE); }, L"aBCd"},
    };
    for (const auto& [action, expected] : cases) {
        SetText(L"abcd");
        Edit([&](auto& dialog, auto& text) {
            text.SetSel(1, 3);
            action(dialog, text);
        });
        EXPECT_EQ(Describe(), expected);
    }
}

TEST_F(TextFormater, HugeLettersLeaveTheOthersTheirHeight)
{
    SetText(L"ab");
    Edit([](auto& dialog, auto& text) {
        text.SetSel(1, 2);
        dialog.GetDlgItem(IDC_TEXT_SIZE)->SetFocus();
        Type(L"500 mm");
        Press({VK_RETURN});
    });
    // The "a" is listed without a height, which means that it still has the usual one to within
    // the tolerance of Describe.
    EXPECT_EQ(Describe(), L"a[b| 500]");
}

TEST_F(TextFormater, FieldsStayWhole)
{
    SetText(L"w\\V0;");
    Edit([](auto&, auto& text) {
        // The field shows as "10.00" behind the "w", so position 3 lies within it. The typed "x"
        // must be dropped, and deleting the "w" must not touch the field.
        text.SetSel(3, 3);
        Type(L"x"); // inside the field
        text.SetSel(0, 1);
        Press({VK_DELETE});
    });
    EXPECT_EQ(Describe(), L"<10.00>");
    Edit([](auto& dialog, auto& text) {
        text.SetSel(0, -1);
        Push(dialog, IDC_TEXT_BOLD);
        // Position 5 is right behind the five characters of "10.00". The first Backspace removes
        // the typed blank, the second the field as a whole, not just its last digit.
        text.SetSel(5, 5);
        Type(L" ");
        Press({VK_BACK, VK_BACK});
    });
    EXPECT_EQ(Describe(), L"");
}

TEST_F(TextFormater, WhatIsPastedBeforeAFieldIsText)
{
    SetText(L"ab\\V0;");
    Edit([](auto&, auto& text) {
        text.SetSel(0, 1);
        text.HandleCopy();
        // Position 2 is the border between "b" and the field; text inserted there must not become
        // a part of the field.
        text.SetSel(2, 2);
        text.HandlePaste();
    });
    EXPECT_EQ(Describe(), L"aba<10.00>");
}

TEST_F(TextFormater, AlignsTheText)
{
    SetText(L"a\nb");
    Edit([](auto& dialog, auto& text) {
        Push(dialog, IDC_TEXT_RIGHT);
        Push(dialog, IDC_TEXT_BOTTOM);
        PARAFORMAT2 format;
        // With everything selected, the returned mask names just the attributes that both
        // paragraphs share, so this proves that each of them is aligned to the right.
        text.SetSel(0, -1);
        EXPECT_TRUE(text.GetParaFormat(format) & PFM_ALIGNMENT);
        EXPECT_EQ(format.wAlignment, PFA_RIGHT);
    });
    EXPECT_EQ(string->GetLook().horizontal, KYxTextLook::Right);
    EXPECT_EQ(string->GetLook().vertical, KYxTextLook::Bottom);
    EXPECT_EQ(Describe(), L"a/b");
}

TEST_F(TextFormater, KeepsTheWidthOfItsLettersToTheLastDigit)
{
    // A ratio with more digits than a percentage box would usually show. If OK wrote back the
    // displayed number instead of the untouched original, the exact comparison below would fail.
    const int narrow = QVxFontUtil::AddStyle({.face = L"Tahoma", .height = kHeight, .aspectRatio = 0.87654321}, *part);
    string->SetDefaultFont(narrow);
    SetText(L"\\F" + std::to_wstring(narrow) + L";ab");
    const auto widthOfLetters = [&] {
        const std::vector<int> fonts = ZExStringUtil::ExtractFonts(*string);
        return QVxFontUtil::GetStyle(fonts.back(), part)->aspectRatio;
    };
    Edit();
    EXPECT_EQ(widthOfLetters(), 0.87654321);
    Edit([](auto& dialog, auto&) {
        dialog.GetDlgItem(IDC_TEXT_WIDTH_FACTOR)->SetFocus();
        // The box takes percent, so 50 gives a ratio of 0.5. The focus is still in the box when OK
        // is pressed, and the entry has to count all the same.
        dialog.SetDlgItemText(IDC_TEXT_WIDTH_FACTOR, L"50");
    });
    EXPECT_EQ(widthOfLetters(), 0.5);
}

TEST_F(TextFormater, ATextThatLeavesItsBoxCanBeTurned)
{
    SetText(L"a");
    KYxTextLook look = string->GetLook();
    look.hasBox = true;
    string->SetLook(look);
    Edit([](auto& dialog, auto&) {
        // AnyAngle goes with an angle box that takes typed text, which the end of the action
        // relies on.
        dialog.RestoreBehavior(QVxTextFormater::Rotation | QVxTextFormater::AnyAngle);
        CWnd& box = *dialog.GetDlgItem(IDC_TEXT_BOX);
        // BM_SETCHECK changes the mark without telling the parent, so the click notification is
        // sent by hand; without it the dialog wouldn't react.
        box.SendMessage(BM_SETCHECK, BST_UNCHECKED);
        dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_TEXT_BOX, BN_CLICKED), LPARAM(box.m_hWnd));
        CWnd& angle = *dialog.GetDlgItem(IDC_TEXT_ROTATION);
        // The text began in a box; the angle has to become available as soon as the box is
        // switched off, without reopening the dialog.
        EXPECT_TRUE(angle.IsWindowVisible());
        angle.SetFocus();
        dialog.SetDlgItemText(IDC_TEXT_ROTATION, L"90 deg");
    });
    EXPECT_NEAR(string->GetRotationAngle(), std::numbers::pi / 2, 1e-9);
}

TEST_F(TextFormater, AStyleFormatsAllOfTheText)
{
    KUxStylesManager& manager = KUxStylesManager::Of(part->GetTQuDb());
    const TQuRef<ZOxStylesCollection> styles =
        manager.GetStylesCollection(ZExTextStyle::GetInternalStylesCollectionNameStatic());
    const auto title = TQuRefCast<ZExTextStyle>(styles->AddStyle(L"Title"));
    // Each value differs from what the string starts with or is checked on its own below: the size
    // and weight in the text, the rest in its look.
    ZExTextStyleData data{.size = 0.7, .isBold = true, .horizontal = KYxTextLook::Center};
    data.lineSpacingType = ZExTextStyleData::Double;
    data.isColorByLayer = false;
    data.color = {1, 0, 0, 1};
    title->SetData(data);

    SetText(L"a \\V0;");
    Edit([](auto& dialog, auto&) {
        auto& list = dynamic_cast<CComboBox&>(*dialog.GetDlgItem(IDC_TEXT_STYLE));
        // SetCurSel sends no CBN_SELCHANGE either, so the next line does.
        list.SetCurSel(list.FindStringExact(-1, L"Title"));
        dialog.SendMessage(WM_COMMAND, MAKEWPARAM(IDC_TEXT_STYLE, CBN_SELCHANGE), LPARAM(list.m_hWnd));
    });
    // The blank before the field takes the style too. The field appears bare because Describe
    // gives no look for fields.
    EXPECT_EQ(Describe(), L"[a |b 7]<10.00>");
    const KYxTextLook& look = string->GetLook();
    EXPECT_EQ(look.horizontal, KYxTextLook::Center);
    // Double spacing reaches the string as the factor 2.
    EXPECT_EQ(look.lineSpacing, 2);
    EXPECT_FALSE(look.isColorByLayer);
    EXPECT_EQ(look.color, data.color);
}

} // namespace
