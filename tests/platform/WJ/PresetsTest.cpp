// Presets of a dialog: what its controls hold, saved under a name and applied to another one.
#include "MFC/ComboBox.h"
#include "Pravik/Resources.h"
#include "WJ/Dialog.h"
#include "WJ/DialogPresets.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Question.h"
#include "Workbench.h"

namespace {
using testing::ElementsAre;

// The ids start at 5, so they run from 5 to 8 and stay clear of IDOK (1) and IDCANCEL (2) in the
// same dialog.
enum Control
{
    Text = 5,
    Hollow,
    Kind,
    Symbols, // has no control
};

// Holds an edit, a check box, a list and one value without a control, all kept by presets. Fill
// writes to them directly, Contents reads them through the preset support, and Row, Choose, Click
// and Name work the row of presets from outside.
class Dialog : public QVxDialog, public QVxDialogPresets
{
public:
    // The controls have to exist before CreatePresetSupport is given their ids, so the template is
    // created and the list filled first.
    explicit Dialog(CWnd* parent) : QVxDialog(0), QVxDialogPresets(static_cast<CDialog&>(*this))
    {
        DialogTemplate description;
        description.style = WS_POPUP | WS_CAPTION | WS_VISIBLE;
        description.cx = 220;
        description.cy = 80;
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        description.controls = {{WC_EDIT, L"", Text, style, 0, 5, 5, 80, 12},
                                {WC_BUTTON, L"Hollow", Hollow, style | BS_AUTOCHECKBOX, 0, 5, 20, 80, 12},
                                {WC_COMBOBOX, L"", Kind, style | CBS_DROPDOWNLIST, 0, 5, 35, 80, 60},
                                {WC_BUTTON, L"OK", IDOK, style | BS_DEFPUSHBUTTON, 0, 5, 62, 80, 12},
                                {WC_BUTTON, L"Cancel", IDCANCEL, style, 0, 90, 62, 80, 12}};
        CreateIndirect(description, parent);
        // Without CBS_SORT the entries keep this order, so index 0 is "plain" and index 1 is
        // "fancy".
        for (const wchar_t* kind : {L"plain", L"fancy"})
            SendDlgItemMessage(Kind, CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(kind));
        SendDlgItemMessage(Kind, CB_SETCURSEL, 0);
        // Only Text has a built-in value. What "Defaults" does to the other values is seen at the
        // end of the first test.
        CreatePresetSupport(
            {.presetsId = L"Test", .controls = {Text, Hollow, Kind}, .builtInValues = {{Text, L"10 mm"}}});
        PresetsSupport()->RegisterCustomDataObj(&symbols);
        PresetsSupport()->PresetsSetupPadding(8, 5, 10, 5);
        // Messages told while the dialog was being set up would otherwise stand before those a
        // test waits for.
        told.clear();
    }

    void Fill(const wchar_t* text, bool isHollow, int kind, const wchar_t* symbol)
    {
        SetDlgItemText(Text, text);
        SendDlgItemMessage(Hollow, BM_SETCHECK, isHollow);
        SendDlgItemMessage(Kind, CB_SETCURSEL, kind);
        symbols.SetValue(symbol);
    }
    // Hands each current value to the preset support first, as GetValue would otherwise answer
    // with what it was last given. Values come back as text, for instance "True" for the checked
    // box.
    std::vector<std::wstring> Contents()
    {
        std::vector<std::wstring> texts;
        for (const int id : {Text, Hollow, Kind, Symbols}) {
            PassValueToPresets(id);
            texts.push_back(PresetsSupport()->GetValue(id));
        }
        return texts;
    }

    // As the user does it in the row.
    CWnd& Row() { return *GetDescendantWindow(IDC_PRESET_LIST)->GetParent(); }
    // CB_SETCURSEL doesn't notify the parent, so the notification that a user's choice would cause
    // is sent by hand. Index 0 is "Defaults".
    void Choose(int index)
    {
        Row().SendDlgItemMessage(IDC_PRESET_LIST, CB_SETCURSEL, index);
        Row().SendMessage(WM_COMMAND, MAKEWPARAM(IDC_PRESET_LIST, CBN_SELENDOK),
                          reinterpret_cast<LPARAM>(Row().GetDlgItem(IDC_PRESET_LIST)->m_hWnd));
    }
    void Click(int button) { Row().SendDlgItemMessage(button, BM_CLICK); }
    // The key goes to whatever has the focus, so Save or Rename must have been clicked before.
    // Return takes the name and Escape drops it.
    void Name(const wchar_t* name, UINT key)
    {
        Row().SetDlgItemText(IDC_PRESET_NAME, name);
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }
    std::vector<std::wstring> Listed()
    {
        std::vector<std::wstring> names;
        for (const JEVxPreset& preset : PresetsSupport()->GetPresets())
            names.push_back(preset.name);
        return names;
    }

    std::vector<UINT> told; // messages of presets, and commands of the data that has no control
    // Makes the dialog turn down a preset when it is asked to validate one.
    bool refuses = false;

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        // Compares by range, so it relies on the numbers of the preset messages lying between
        // these two.
        if (message >= PRESET_BEGIN_APPLYING && message <= PRESET_ROW_CREATED)
            told.push_back(message);
        // Compares the whole wParam, so only a command with notification code 0 counts.
        if (message == WM_COMMAND && wParam == Symbols)
            told.push_back(Symbols);
        if (message == PRESET_SUGGEST_NAME)
            *reinterpret_cast<std::wstring*>(lParam) = L"Suggested";
        // Unless it refuses, the dialog leaves the validity as it was handed over, and the preset
        // is applied.
        if (message == PRESET_VALIDATE && refuses)
            *reinterpret_cast<JEVxPresetValidity*>(lParam) = {false, L"It doesn't fit."};
        return QVxDialog::WindowProc(message, wParam, lParam);
    }

private:
    JEVxLegacyDialogCustomData symbols{Symbols, this};
};

using Presets = Workbench;

TEST_F(Presets, AreSavedAndAppliedInAnotherDialog)
{
    // The last text has a percent sign, a semicolon, quotes and a line break, which storing must
    // bring back unchanged.
    const std::wstring saved[]{L"25 mm", L"True", L"fancy", L"%t; \"x\"\n"};
    {
        // The block destroys the first dialog before the second is made, so the values can only
        // come from what was stored.
        Dialog first(frame);
        first.Fill(L"25 mm", true, 1, saved[3].c_str());
        first.Click(IDC_PRESET_SAVE);
        EXPECT_EQ(GetWindowText(first.Row().GetDlgItem(IDC_PRESET_NAME)->m_hWnd), L"Suggested");
        // The blanks around the name are dropped: the second dialog lists it as "Big".
        first.Name(L" Big ", VK_RETURN);
        EXPECT_THAT(first.told, ElementsAre(PRESET_SUGGEST_NAME, PRESET_BEGIN_SAVING, PRESET_BEFORE_STORING));
        EXPECT_TRUE(first.IsWindowVisible()) << "Enter was meant for the name";
    }
    Dialog second(frame);
    EXPECT_THAT(second.Listed(), ElementsAre(L"Defaults", L"Big"));
    second.Choose(1);
    EXPECT_THAT(second.Contents(), testing::ElementsAreArray(saved));
    // PRESET_BEFORE_LOADING comes four times, once for each of the four values. The command of
    // Symbols still arrives before the end of applying.
    EXPECT_THAT(second.told,
                ElementsAre(PRESET_VALIDATE, PRESET_BEGIN_APPLYING, PRESET_BEFORE_LOADING, PRESET_BEFORE_LOADING,
                            PRESET_BEFORE_LOADING, PRESET_BEFORE_LOADING, Symbols, PRESET_END_APPLYING));
    EXPECT_EQ(second.PresetsSupport()->GetPresetName(), L"Big");
    second.Choose(0);
    // Text gets its built-in value and the other three get empty ones. That unchecks the box and
    // empties the symbols, but finds no entry in the list, which stays at "fancy".
    EXPECT_THAT(second.Contents(), ElementsAre(L"10 mm", L"False", L"fancy", L"")) << "a list has no empty entry";

    second.refuses = true;
    // The answer has to lie ready beforehand, because Choose returns only after the refusal has
    // been shown.
    GiveAnswer(L"OK");
    second.Choose(1);
    EXPECT_EQ(second.PresetsSupport()->GetPresetName(), L"Defaults");
    // The list had already moved to index 1, so a refusal must set it back to the preset still in
    // force.
    EXPECT_EQ(second.Row().SendDlgItemMessage(IDC_PRESET_LIST, CB_GETCURSEL), 0);
}

TEST_F(Presets, AreRenamedReplacedAndDeleted)
{
    Dialog dialog(frame);
    const auto save = [&](const wchar_t* text, const wchar_t* name) {
        dialog.Fill(text, false, 0, L"");
        dialog.Click(IDC_PRESET_SAVE);
        dialog.Name(name, VK_RETURN);
    };
    save(L"1 mm", L"One");
    save(L"2 mm", L"Two");
    // "one" and "One" count as the same name, so saving asks whether to replace. After "No" the
    // old spelling stays.
    GiveAnswer(L"No");
    save(L"4 mm", L"one");
    EXPECT_THAT(dialog.Listed(), ElementsAre(L"Defaults", L"One", L"Two"));
    // After "Yes" the preset takes the new spelling and the new values but keeps its place in the
    // list.
    GiveAnswer(L"Yes");
    save(L"3 mm", L"one");
    EXPECT_THAT(dialog.Listed(), ElementsAre(L"Defaults", L"one", L"Two"));

    dialog.told.clear();
    dialog.Click(IDC_PRESET_RENAME);
    dialog.Name(L"Three", VK_ESCAPE);
    EXPECT_THAT(dialog.told, ElementsAre(PRESET_BEGIN_RENAMING, PRESET_END_RENAMING));
    dialog.Click(IDC_PRESET_RENAME);
    GiveAnswer(L"OK");
    dialog.Name(L"two", VK_RETURN);
    EXPECT_THAT(dialog.Listed(), ElementsAre(L"Defaults", L"one", L"Two")) << "the name is taken";
    dialog.Click(IDC_PRESET_RENAME);
    dialog.Name(L"Three", VK_RETURN);
    EXPECT_THAT(dialog.Listed(), ElementsAre(L"Defaults", L"Three", L"Two"));
    // Renaming leaves the values alone: these are still the ones saved when "one" was replaced.
    EXPECT_EQ(dialog.Contents()[0], L"3 mm");

    GiveAnswer(L"Yes");
    dialog.Click(IDC_PRESET_DELETE);
    // A fresh dialog reads the list anew, which shows that the deletion was stored and not just
    // made in the row.
    EXPECT_THAT(Dialog(frame).Listed(), ElementsAre(L"Defaults", L"Two"));
    dialog.Choose(0);
    EXPECT_FALSE(dialog.Row().GetDlgItem(IDC_PRESET_DELETE)->IsWindowEnabled()) << "the defaults stay";
}

TEST_F(Presets, AreSavedWhenTheUserGoesOnAndNotWhenHeCancels)
{
    // Moving the focus to another field finishes the naming, while moving it to Cancel gives it
    // up. The ids serve as names, "5" and "2".
    for (const auto& [next, isSaved] : {std::pair(int(Text), true), std::pair(int(IDCANCEL), false)}) {
        Dialog dialog(frame);
        // Counted anew in each round, since the preset saved in the first is still there in the
        // second.
        const size_t before = dialog.Listed().size();
        dialog.Click(IDC_PRESET_SAVE);
        dialog.Row().SetDlgItemText(IDC_PRESET_NAME, std::to_wstring(next));
        dialog.GetDlgItem(next)->SetFocus();
        PumpMessages();
        EXPECT_EQ(dialog.Listed().size(), before + isSaved) << next;
        // Destroying the dialog while a name is being entered must not add a preset either.
        dialog.Click(IDC_PRESET_SAVE);
        dialog.DestroyWindow();
        EXPECT_EQ(Dialog(frame).Listed().size(), before + isSaved) << next;
    }
}

// The controls make place for the row, which lies on top of them.
TEST_F(Presets, StandAboveTheControls)
{
    Dialog dialog(frame);
    CRect row, text, client, ok;
    dialog.Row().GetWindowRect(&row);
    dialog.GetDlgItem(Text)->GetWindowRect(&text);
    dialog.GetDlgItem(IDOK)->GetWindowRect(&ok);
    dialog.GetClientRect(&client);
    dialog.ClientToScreen(&client);
    EXPECT_EQ(row.TopLeft(), client.TopLeft());
    EXPECT_GE(text.top, row.bottom);
    // OK ends at 74 of the template's 80 units, so a row that pushes it down by more than 6 needs
    // a taller dialog.
    EXPECT_LE(ok.bottom, client.bottom);
}

} // namespace
