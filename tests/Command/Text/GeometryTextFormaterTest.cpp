// What the dialog of texts along geometry takes from the user, and what it refuses.
#include "Command/Text/GeometryTextFormater.h"
#include "Command/Text/Resources.h"
#include "Hands.h"
#include "TextBench.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/CharInfo.h"

namespace {

class GeometryTextFormater : public TextBench
{
protected:
    using Action = std::function<void(QVxGeometryTextFormater& dialog, QVxRichEditCtrl& text)>;

    GeometryTextFormater() { ResetQuestions(); }
    ~GeometryTextFormater() override { ResetQuestions(); }

    // Opens the dialog for the string. Each action finds it open; after the last one the button closes it.
    void Edit(const std::vector<Action>& steps, int button = IDOK)
    {
        const QVxCharInfo characters;
        QVxGeometryTextFormater dialog(string, part, characters, {.styleFont = font, .offset = 0.1}, frame);
        dialog.GetSelectButton().SetFilledState(true);
        std::vector<ModalActions::Action> actions;
        for (const Action& step : steps)
            actions.push_back([&](CWnd& window) {
                ASSERT_EQ(&window, &dialog);
                step(dialog, dialog.GetTextControl());
                PumpMessages();
            });
        actions.push_back([&](CWnd&) { Push(dialog, button); });
        const ModalActions running(std::move(actions));
        EXPECT_EQ(dialog.DoModal(), button);
        offset = dialog.GetOffsetDistance();
        widthFactor = dialog.GetAspectRatio();
    }

    // Instead of what an edit shows.
    static Action Enter(int edit, const wchar_t* value)
    {
        return [=](QVxGeometryTextFormater& dialog, QVxRichEditCtrl&) {
            dialog.GetDlgItem(edit)->SetFocus();
            dialog.GetDlgItem(edit)->SendMessage(EM_SETSEL, 0, -1);
            Type(value);
        };
    }

    double offset = 0, widthFactor = 0;
};

TEST_F(GeometryTextFormater, StaysOpenWithAnInvalidValue)
{
    const struct
    {
        int edit;
        const wchar_t *invalid, *valid;
    } cases[] = {{IDC_ALONG_OFFSET, L"2 nothing", L"2 mm"},
                 {IDC_ALONG_START_ANGLE, L"3 mm", L"30 deg"},
                 {IDC_TEXT_WIDTH_FACTOR, L"40000", L"200"}};
    for (const auto& [edit, invalid, valid] : cases) {
        SetText(L"ab");
        const Action confirm = [](auto& dialog, auto&) {
            GiveAnswer(L"OK");
            Push(dialog, IDOK);
        };
        Edit({Enter(edit, invalid), confirm, Enter(edit, valid)});
        EXPECT_EQ(TakeQuestions().size(), 1u) << edit;
        ResetQuestions();
    }
    EXPECT_DOUBLE_EQ(offset, 0.1);
    EXPECT_DOUBLE_EQ(widthFactor, 2);
}

TEST_F(GeometryTextFormater, KeepsProtectedTextWhole)
{
    const struct
    {
        std::wstring before;
        long from, to;
        int key;
        std::wstring after;
    } cases[] = {
        {L"a\\V0;b", 3, 3, 'X', L"a10.00b"},       // inside the field
        {L"a\\V0;b", 0, 3, VK_DELETE, L"a10.00b"}, // a part of it
        {L"a\\V0;b", 0, 6, VK_DELETE, L"b"},
        {L"a\\V0;b", 1, 1, 'X', L"ax10.00b"},
    };
    for (const auto& [before, from, to, key, after] : cases) {
        SetText(before);
        Edit({[&](auto&, auto& text) {
            text.SetSel(from, to);
            if (key == 'X')
                Type(L"x");
            else
                Press({key});
        }});
        EXPECT_EQ(string->GetFormattedText().GetCurrentValue(), after) << from << " to " << to;
    }
}

TEST_F(GeometryTextFormater, AnUpdateKeepsTheCaretAndCancelTheRest)
{
    SetText(L"ab");
    Edit({[](auto& dialog, auto& text) {
             text.SetSel(1, 1);
             Type(L"x");
             Push(dialog, IDC_ALONG_UPDATE);
             Type(L"y");
         }},
         IDCANCEL);
    EXPECT_EQ(string->GetFormattedText().GetCurrentValue(), L"axb");
}

TEST_F(GeometryTextFormater, HugeLettersKeepTheirHeight)
{
    SetText(L"ab");
    Edit({[](auto& dialog, auto& text) {
        text.SetSel(1, 2);
        dialog.GetDlgItem(IDC_TEXT_SIZE)->SetFocus();
        Type(L"500 mm");
        Press({VK_RETURN});
    }});
    const auto lines = QVxStringUtil::GetDialogLineFrags(*string, part);
    ASSERT_EQ(lines.at(0).size(), 2u);
    EXPECT_NEAR(lines[0][0].height, 0.35, 1e-6);
    EXPECT_NEAR(lines[0][1].height, 50, 1e-3);
}

TEST_F(GeometryTextFormater, ATextThatIsAskedForStaysOne)
{
    QVxTextParameter asked;
    asked.kind = QVxTextParameter::ValueText;
    asked.text = L"Name";
    string->AddTextParameter(asked);
    string->SetFormattedValue(L"\\T0;");
    const QVxCharInfo characters;
    QVxGeometryTextFormater dialog(string, part, characters, {.styleFont = font}, frame);
    dialog.GetSelectButton().SetFilledState(true);
    const ModalActions actions({[&](CWnd&) { Push(dialog, IDC_ALONG_EDITOR); },
                                [](CWnd& editor) { Push(editor, IDOK); }, [&](CWnd&) { Push(dialog, IDOK); }});
    EXPECT_EQ(dialog.DoModal(), IDOK);
    ASSERT_EQ(string->GetTextParaList().size(), 1u);
    EXPECT_EQ(string->GetTextParaList()[0].kind, QVxTextParameter::ValueText);
    EXPECT_EQ(string->GetTextParaList()[0].text, L"Name");
    EXPECT_NE(string->GetOriginalValue().find(L"\\T0;"), std::wstring::npos);
}

} // namespace
