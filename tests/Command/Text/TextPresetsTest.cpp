// Presets of the text formatting dialog: what a saved text becomes in another document, and which are refused.
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Hands.h"
#include "KU/PropertyManager.h"
#include "LoadedLibrary.h"
#include "QvSrv/Style/FontUtil.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "WyKernel/Fragment.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Part/Part.h"

#include <gmock/gmock.h>

#include <numbers>

namespace {

// Saves the state of the text dialog as a preset, applies it to the same or another text and
// checks what arrives and what is refused. A test sets up a Text, opens the dialog on it with
// Edit, and works through the dialog's preset support; this name ties the dialog's context to the
// store that the tests read and damage directly. A preset has to be saved before GetSaved or the
// short form of Apply is used. What counts is the string after OK, so a refused preset must leave
// no trace there.
constexpr wchar_t kKind[] = L"TestText";

class TextPresets : public Workbench
{
protected:
    using Action = std::function<void(QVxTextFormater& dialog)>;

    // A text in a part of its own, which has the parameter Width.
    struct Text
    {
        Text(ZOxSceneDoc* owner, const wchar_t* width) : document(owner)
        {
            const KYxUnitComplex millimetre(KYxUnitSimple(KYxUnitSimple::Metre, 0.001));
            // Each Text has its own model with a parameter called Width, so the same name can
            // stand for different values in two documents.
            EXPECT_TRUE(KYxPart::Create(document->GetTQuDb())
                            ->GetFragment()
                            ->NewUserParameter(L"Width", width, millimetre, parameter)
                            .IsOk());
            string->SetDefaultFont(QVxFontUtil::AddStyle({.face = L"Tahoma", .height = 0.35}, *document));
        }

        std::wstring Read() const { return string->GetCurrentValue(); }

        // Has to be declared before the string, whose initializer takes the database from it.
        ZOxSceneDoc* document;
        TQuRef<KYxReal> parameter;
        TQuOwned<KYxString> string{TQuNew<KYxString>(document->GetTQuDb().TransientSegment())};
    };

    void AddProject()
    {
        // The value Tower belongs to this text alone; a preset brings along just the name, shown
        // as "<Project>".
        QVxTextParameter project;
        project.kind = QVxTextFormater::CustomProperties;
        project.text = L"Project";
        project.value = L"Tower";
        text.string->AddTextParameter(project);
    }

    static PresetsSupportContext Context()
    {
        // Lists the controls whose state goes into a preset. The last flag says that the text has
        // no field for a dimension value.
        return {.presetsId = kKind,
                .controls = {IDC_TEXT_AREA, IDC_TEXT_ROTATION, IDC_TEXT_FILL, IDC_TEXT_COLOR},
                .hasNoDimensionValueField = true};
    }

    void Edit(const Text& text, const Action& action, const PresetsSupportContext& context = Context(),
              uint32_t shown = QVxTextFormaterOptions::ShowsTextFill,
              uint64_t behaviors = QVxTextFormater::Hyperlinks | QVxTextFormater::AnyAngle)
    {
        const QVxCharInfo characters;
        QVxTextFormater dialog(text.string, text.document, characters, {.shown = shown, .offersRotation = true}, frame);
        dialog.SetTextStyle(ZExTextStyleUtil::GetDefaultTextStyle(text.document));
        dialog.RestoreBehavior(behaviors);
        dialog.SetupTextFieldPresetData();
        // The dialog takes ownership of its context, so each one gets a copy and the caller's
        // stays usable for the next call.
        dialog.SetPresetContext(std::make_unique<PresetsSupportContext>(context));
        const ModalActions actions({[&](CWnd&) {
            action(dialog);
            PumpMessages();
            dialog.GetDlgItem(IDOK)->SendMessage(BM_CLICK);
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }

    // Takes the first preset in the store, which must not be empty.
    static JEVxPreset GetSaved() { return JEVxPresetStore(kKind).Load().front(); }
    static bool Apply(QVxTextFormater& dialog, const std::wstring& id = GetSaved().id)
    {
        return dialog.PresetsSupport()->ApplyPreset(id);
    }

    LoadedLibrary library;
    Text text{part, L"10 mm"};
};

TEST_F(TextPresets, FillTheTextOfAnotherPart)
{
    // Twice the height that a Text starts with, so the check at the end can tell the preset's font
    // from the other text's own.
    const int large = QVxFontUtil::AddStyle({.face = L"Tahoma", .height = 0.7}, *part);
    text.string->SetDefaultFont(large);
    text.string->AddParameter({.scalar = text.parameter, .name = L"Width"});
    AddProject();
    text.string->AddHyperlinkParameter(L"norm", L"https://example.org/a");
    // One field of each kind: a model parameter, a text parameter and a link.
    text.string->SetFormattedValue(L"\\V0; \\T0; \\L0;");
    KYxTextLook look;
    look.isColorByLayer = false;
    look.color = {1, 0, 0, 1};
    look.fitEnd = 3;
    text.string->SetLook(look);
    text.string->SetRotationAngle(1);
    Edit(text, [](auto& dialog) {
        const long end = dialog.GetTextControl()->GetTextLengthEx();
        dialog.GetTextControl()->SetSel(end, end);
        Type(L" wide");
        // The suggested name uses the names of the fields instead of their values, and includes
        // the text typed just now.
        EXPECT_EQ(dialog.PresetsSupport()->SuggestName(), L"<Width> <Project> <norm> wide");
        EXPECT_TRUE(dialog.PresetsSupport()->SavePreset(L"Big"));
    });

    const Text other(app.NewDocument(QOxDocument::PartDocument), L"4 mm");
    other.string->SetValue(L"other");
    Edit(other, [](auto& dialog) { EXPECT_TRUE(Apply(dialog)); });
    // Width is looked up by name in the other document and gives its 4 mm, not the 10 mm of the
    // saved text. Project has no counterpart there and stays a placeholder.
    EXPECT_EQ(other.Read(), L"4.00 <Project> norm wide");
    EXPECT_EQ(other.string->GetHyperlinkParameters(), text.string->GetHyperlinkParameters());
    EXPECT_EQ(other.string->GetLook().color, look.color);
    EXPECT_EQ(other.string->GetLook().fitEnd, 0) << "the place's own";
    const auto lines = QVxStringUtil::GetDialogLineFrags(*other.string, other.document);
    for (const RichStringFrag& fragment : lines.front())
        EXPECT_NEAR(fragment.height, 0.7, 1e-9);
}

TEST_F(TextPresets, AreRefusedAsAWhole)
{
    text.string->AddParameter({.scalar = text.parameter, .name = L"Width"});
    AddProject();
    text.string->AddHyperlinkParameter(L"norm", L"https://example.org/a");
    text.string->SetFormattedValue(L"\\V0;\\T0;\\L0;");
    Edit(text, [](auto& dialog) { dialog.PresetsSupport()->SavePreset(L"Whole"); });
    const JEVxPreset whole = GetSaved();

    // The text is emptied and replaced, so that anything a refused preset still applied would
    // show.
    text.string->SetFormattedText({});
    text.string->SetValue(L"old");
    // Damages one stored value at a time by cutting off its last four characters; the check on the
    // size makes sure that something remains to be read. One bad value must be enough to refuse
    // the whole preset.
    for (const int control : {int(IDC_TEXT_AREA), 4277, 4278, 4281}) {
        JEVxPreset damaged = whole;
        std::wstring& value = damaged.values[control];
        ASSERT_GT(value.size(), 4u) << control;
        value.resize(value.size() - 4);
        JEVxPresetStore(kKind).Save(damaged);
        Edit(text, [](auto& dialog) {
            // The refusal shows a message, so its answer has to be ready before Apply is called.
            GiveAnswer(L"OK");
            EXPECT_FALSE(Apply(dialog));
        });
        EXPECT_EQ(text.Read(), L"old") << control;
    }

    JEVxPreset filled = whole;
    // This preset is intact, but sets a fill. It is refused where the dialog is opened without the
    // fill button and accepted in the next dialog, which has one.
    filled.values[IDC_TEXT_FILL] = L"R255_G0_B0_A255_IsLayer0";
    JEVxPresetStore(kKind).Save(filled);
    Edit(
        text,
        [](auto& dialog) {
            GiveAnswer(L"OK");
            EXPECT_FALSE(Apply(dialog)) << "there is no such button";
        },
        Context(), 0);
    Edit(text, [](auto& dialog) { EXPECT_TRUE(Apply(dialog)); });
    EXPECT_EQ(text.Read(), L"10.00<Project>norm");
}

TEST_F(TextPresets, DefaultsLeaveTheText)
{
    text.string->SetValue(L"old");
    text.string->SetRotationAngle(1);
    const auto applyDefaults = [](auto& dialog) {
        // The built-in preset resets the turn from 1 to 0 but leaves the text. Saving afterwards
        // shows that the defaults are stored as empty values.
        Apply(dialog, JEVxLegacyDialogPresetsSupport::kBuiltInPreset);
        EXPECT_TRUE(dialog.PresetsSupport()->SavePreset(L"Defaults of mine"));
    };
    Edit(text, applyDefaults);
    EXPECT_EQ(text.Read(), L"old");
    EXPECT_EQ(text.string->GetRotationAngle(), 0);
    EXPECT_EQ(GetSaved().values[IDC_TEXT_ROTATION], L"");
    EXPECT_EQ(GetSaved().values[IDC_TEXT_FILL], L"");

    PresetsSupportContext ofDimension = Context();
    // With a field for the dimension value, the defaults put that field in front of the text,
    // which is kept.
    ofDimension.hasNoDimensionValueField = false;
    GiveAnswer(L"Yes"); // in place of the first one
    Edit(text, applyDefaults, ofDimension);
    EXPECT_EQ(text.Read(), L"<<>>old");
}

TEST_F(TextPresets, KeepTheTurnThatAPictureShows)
{
    const auto edit = [&](const Action& action) {
        // Leaves out AnyAngle, so the angle isn't given as free text in these dialogs.
        Edit(text, action, Context(), QVxTextFormaterOptions::ShowsTextFill, QVxTextFormater::Hyperlinks);
    };
    text.string->SetRotationAngle(std::numbers::pi / 2);
    edit([](auto& dialog) { EXPECT_TRUE(dialog.PresetsSupport()->SavePreset(L"Upright")); });
    text.string->SetRotationAngle(0);
    edit([](auto& dialog) { EXPECT_TRUE(Apply(dialog)); });
    // Compared exactly: a quarter turn must survive saving and applying without rounding.
    EXPECT_EQ(text.string->GetRotationAngle(), std::numbers::pi / 2);
}

TEST_F(TextPresets, RenamingLeavesTheText)
{
    text.string->SetValue(L"old");
    Edit(text, [](auto& dialog) {
        dialog.PresetsSupport()->SavePreset(L"One");
        const long end = dialog.GetTextControl()->GetTextLengthEx();
        dialog.GetTextControl()->SetSel(end, end);
        Type(L"er");
        // Renaming must neither store the letters typed since saving nor take them back: the text
        // ends as "older", while the renamed preset still gives "old".
        EXPECT_TRUE(dialog.PresetsSupport()->RenamePreset(L"Two"));
    });
    EXPECT_EQ(text.Read(), L"older");
    Edit(text, [](auto& dialog) { Apply(dialog); });
    EXPECT_EQ(text.Read(), L"old");
}

} // namespace
