// A user who writes, marks, deletes, formats, copies and undoes in any order. Whatever happens, fields stay whole, the
// text survives the way through rich text, and undo leads back to the beginning.
// RANDOM_SEEDS="FIRST COUNT" plays others than the usual ones.
#include "Control/MTextEditor/RegistryAccess.h"
#include "QOBSrv/TextRegistry.h"
#include "TextEditorBench.h"

#include <random>
#include <sstream>

namespace {

// Plays random but repeatable sessions: Act performs one step, FindFault examines the control
// after it, and CompareWithCopy loads the final rich text into a second control, other. The
// history is then run back to the empty text and forward again. Everything random comes from the
// seed's one generator, so a failing seed can be replayed.
class TextSession : public TextEditorBench
{
protected:
    TextSession()
    {
        // Fractions stack without a question.
        const std::wstring key = QOBx::ZedadaroTextRegistryKey();
        // Has to be set before anything is typed, since a dialog popping up during a session would
        // have nobody to answer it.
        CRegistryWriteAccess(HKEY_CURRENT_USER, key).SetDWORD(L"AutoStack", 1);
        CRegistryWriteAccess(HKEY_CURRENT_USER, key + L"\\Discretionary Dialogs").SetDWORD(L"AutoStack Properties", 0);
        other.Create(WS_CHILD | ES_MULTILINE, CRect(0, 0, 380, 200), &stage, 8);
    }

    static void PressWith(int held, int key)
    {
        Input::KeyDown(held);
        Press({key});
        Input::KeyUp(held);
    }

    void Act(std::mt19937& random)
    {
        // Takes the raw output of mt19937, whose sequence the standard fixes, so a seed means the
        // same steps with any library; the results of the standard distributions may differ.
        const auto pick = [&](const auto& from) { return from[random() % std::size(from)]; };
        constexpr const wchar_t* kTexts[] = {L"a", L" ", L"1/2 ", L"%%d", L"3#4 ", L"\r", L"x{\\y} ", L"12/24 "};
        constexpr int kMoves[] = {VK_LEFT, VK_RIGHT, VK_HOME, VK_END, VK_UP, VK_DOWN};
        // Repeated entries make a step more likely: typing and selecting appear twice, and "ZZY"
        // undoes twice as often as it redoes.
        const std::function<void()> actions[] = {
            [&] { Type(pick(kTexts)); },
            [&] { Type(pick(kTexts)); },
            [&] { Press({pick(kMoves)}); },
            [&] { PressWith(VK_SHIFT, pick(kMoves)); },
            [&] { PressWith(VK_SHIFT, pick(kMoves)); },
            [&] { Press({pick(std::array{VK_BACK, VK_DELETE})}); },
            [&] { PressWith(VK_CONTROL, pick(std::string_view("CXVV"))); },
            [&] { PressWith(VK_CONTROL, pick(std::string_view("ZZY"))); },
            [&] { PressWith(VK_CONTROL, 'B'); },
            [&] { edit.SetSelectionTwipSize(200 + int(random() % 50)); },
            [&] { edit.OnStack(); },
            [&] { edit.OnUpperDefault(); },
            [&] {
                std::unique_ptr<KYxTextField> field(NewField(L"10.00"));
                // The check comes first because an insertion replaces the selection. If either
                // call fails, field still owns the object and frees it.
                if (edit.CanDeleteProtectedSelection(true) && edit.InsertField(field.get()))
                    field.release(); // the list has it
            },
        };
        pick(actions)();
    }

    // Each field has all of its text, and no height is a rounded one.
    std::string FindFault() const
    {
        const CString text = edit.GetTextUC();
        for (int at = 0; at < text.GetLength(); ++at) {
            const std::string place = " at " + std::to_string(at);
            if (FormatAt(edit, at).wKerning >= 1000)
                return "rounded height" + place;
            const auto id = uint16_t(edit.GetFieldIdAt(at));
            if (id == 0)
                continue;
            const auto field = dialog->GetFieldCodesMap().find(id);
            if (field == dialog->GetFieldCodesMap().end())
                return "unknown field" + place;
            const CString shown = field->second->getFieldCode(PkDbField::ShownText);
            // The walk meets a field at its first character, so the whole shown text must begin
            // right here; a field that lost its beginning or end fails.
            if (text.Mid(at, shown.GetLength()) != shown)
                return "part of a field" + place;
            // Moves at to the last character of the field, and the outer loop then goes on behind
            // it. For "10.00" at 3 it checks positions 4 to 7 and continues with 8.
            for (const int end = at + shown.GetLength() - 1; at < end; ++at)
                if (edit.GetFieldIdAt(at + 1) != id)
                    return "broken field" + place;
        }
        return {};
    }

    static CHARFORMAT2W FormatAt(const CPelmRichEdit& control, int position)
    {
        CHARFORMAT2W format;
        control.GetCharFormat({position, position + 1}, format);
        return format;
    }

    void CompareWithCopy()
    {
        CString rtf;
        edit.GetRichText(rtf);
        other.SetRichText(rtf);
        // Positions can only be compared if both texts are equal. A failure here leaves this
        // method but not the test that called it.
        ASSERT_EQ(other.GetTextUC(), edit.GetTextUC());
        for (int at = 0; at < edit.GetTextLength(); ++at) {
            const CHARFORMAT2W a = FormatAt(edit, at), b = FormatAt(other, at);
            EXPECT_EQ(std::tuple(a.yHeight, a.dwEffects, a.wKerning), std::tuple(b.yHeight, b.dwEffects, b.wKerning))
                << "at " << at << " of " << ToUtf8(rtf);
        }
    }

    CPelmRichEdit other;
};

TEST_F(TextSession, AnyOrderOfStepsHolds)
{
    uint32_t first = 1, count = 10;
    // "5 3", for example, plays the seeds 5, 6 and 7.
    if (const char* seeds = std::getenv("RANDOM_SEEDS"))
        std::istringstream(seeds) >> first >> count;
    for (uint32_t seed = first; seed < first + count; ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        std::mt19937 random(seed);
        Show(L"|");
        for (int step = 0; step < 60; ++step) {
            const CString before = Shown();
            Act(random);
            // Checked after every step, so the message names the one that did the damage, with the
            // text before and after it.
            ASSERT_EQ(FindFault(), "") << "step " << step << "\n" << ToUtf8(before) << "\n" << ToUtf8(Shown());
        }
        CompareWithCopy();

        // A session may end with undone steps. Redoing them first makes last the true end of the
        // history, which the final round of redos must reach again.
        while (edit.CanRedo())
            edit.HandleRedo();
        const CString last = Shown(false);
        while (edit.CanUndo())
            edit.HandleUndo();
        EXPECT_EQ(Shown(false), L"");
        while (edit.CanRedo())
            edit.HandleRedo();
        EXPECT_EQ(Shown(false), last);
    }
}

} // namespace
