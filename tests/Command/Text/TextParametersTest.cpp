// Parameters of a model that the text formatting dialog offers to a text.
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QvSrv/Style/FontUtil.h"
#include "Workbench.h"
#include "Ze/CharInfo.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Component/FinishSinkerConstraint.h"
#include "ky/Part/Part.h"

namespace {

// Offers the parameters of a model to a string through the dialog and checks the lists, the
// inserted fields and the resulting value. The constructor fills the model with two user
// parameters and one dimension that belongs to a finish; Edit opens the dialog on it, and Choose
// and GetText work its lists. Entries are picked by position, so the order in which parameters are
// created matters to the tests.
class TextParameters : public Workbench
{
protected:
    TextParameters()
    {
        TQuRef<KYxReal> angle, width, coat;
        model->GetFragment()->NewUserParameter(L"Angle", L"0.5 deg", KYxUnitSimple(KYxUnitSimple::Degree), angle);
        model->GetFragment()->NewUserParameter(L"Width", L"0.5 mm", KYxUnitSimple(KYxUnitSimple::Metre, 0.001), width);
        model->GetFragment()->NewDimension(L"0.1 mm", KYxUnitSimple(KYxUnitSimple::Metre, 0.001), coat);
        // Tying the dimension to a finish moves it out of the model parameters into a category of
        // its own, which is why the first category starts empty.
        const auto finish = TQuNew<JUxFinishSinkerConstraint>(part->GetTQuDb().MainSegment());
        finish->AddParameter(coat);
        TQu::AddAttribute(*model, *finish);
        string->SetDefaultFont(QVxFontUtil::AddStyle({.face = L"Tahoma", .height = 0.35}, *part));
    }

    void Edit(const std::function<void(QVxTextFormater&)>& action)
    {
        const QVxCharInfo characters;
        QVxTextFormaterOptions options;
        options.parameterSources = {{part->GetYAZxRep(), PartComponent}};
        QVxTextFormater dialog(string, part, characters, std::move(options), frame);
        dialog.SetTextStyle(ZExTextStyleUtil::GetDefaultTextStyle(part));
        // Concerns angles alone: 0.5 deg reads ".5", while a length of 0.5 mm keeps its zero.
        dialog.SetAngularLeadingZero(false);
        // Registered before DoModal, which blocks until the OK sent here.
        const ModalActions actions({[&](CWnd&) {
            action(dialog);
            dialog.GetDlgItem(IDOK)->SendMessage(BM_CLICK);
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
    }

    static void Choose(QVxTextFormater& dialog, UINT list, int entry)
    {
        // CB_SETCURSEL doesn't notify the parent, so the selection change is sent separately; the
        // dialog would otherwise keep working with the previous entry.
        const CWnd* window = dialog.GetDlgItem(list);
        window->SendMessage(CB_SETCURSEL, entry);
        dialog.SendMessage(WM_COMMAND, MAKEWPARAM(list, CBN_SELCHANGE), LPARAM(window->m_hWnd));
    }
    static std::wstring GetText(QVxTextFormater& dialog, UINT list)
    {
        CString text;
        dialog.GetDlgItemText(list, text);
        return text;
    }

    LoadedLibrary library;
    TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    TQuOwned<KYxString> string{TQuNew<KYxString>(part->GetTQuDb().TransientSegment())};
};

} // namespace

TEST_F(TextParameters, AreOfferedByKindWithTheirValues)
{
    Edit([](QVxTextFormater& dialog) {
        EXPECT_EQ(GetText(dialog, IDC_TEXT_CATEGORY), L"Model Parameters");
        EXPECT_EQ(GetText(dialog, IDC_TEXT_PARAMETER), L"") << "the only one belongs to the finish";
        // With no parameter to choose there is nothing to insert.
        EXPECT_FALSE(dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->IsWindowEnabled());
        Choose(dialog, IDC_TEXT_CATEGORY, 1);
        EXPECT_EQ(GetText(dialog, IDC_TEXT_PARAMETER), L"d0 (0.10 mm)");

        // Category 2 holds the user parameters in the order of their creation: Angle is entry 0,
        // Width entry 1.
        Choose(dialog, IDC_TEXT_CATEGORY, 2);
        Choose(dialog, IDC_TEXT_PARAMETER, 1);
        // A new precision changes the values in the list, here to one decimal. The refilled list
        // must not fall back to its first entry.
        Choose(dialog, IDC_TEXT_PRECISION, 1);
        EXPECT_EQ(GetText(dialog, IDC_TEXT_PARAMETER), L"Width (0.5 mm)") << "it stays chosen";
        dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK);
        Choose(dialog, IDC_TEXT_PARAMETER, 0);
        dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK);
    });
    // Width gives "0.5" and Angle ".5", inserted one behind the other with nothing in between.
    EXPECT_EQ(string->GetCurrentValue(), L"0.5.5") << "angles have no leading zeros";
}

TEST_F(TextParameters, ShowTextsAndWhatIsTrue)
{
    TQuRef<KYxSimpleString> colour;
    TQuRef<KYxBool> lid;
    // Created after Angle and Width, these two become entries 2 and 3 of the user parameters.
    ASSERT_TRUE(model->GetFragment()->NewUserParameter(L"Colour", colour).IsOk());
    ASSERT_TRUE(model->GetFragment()->NewUserParameter(L"Lid", lid).IsOk());
    // The value looks like a formatting code and ends with a blank. It has to come through
    // literally, both in the list and in the text.
    colour->SetValue(L"red\\P; ");
    Edit([](QVxTextFormater& dialog) {
        Choose(dialog, IDC_TEXT_CATEGORY, 2);
        Choose(dialog, IDC_TEXT_PARAMETER, 2);
        EXPECT_EQ(GetText(dialog, IDC_TEXT_PARAMETER), L"Colour (red\\P; )");
        // Decimals mean nothing for a text.
        EXPECT_FALSE(dialog.GetDlgItem(IDC_TEXT_PRECISION)->IsWindowEnabled());
        dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK);
        Choose(dialog, IDC_TEXT_PARAMETER, 3);
        dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK);
    });
    EXPECT_EQ(string->GetCurrentValue(), L"red\\P; True");
}

TEST_F(TextParameters, EndATextThatIsOnlyAskedFor)
{
    TQuRef<KYxReal> size;
    // This dimension belongs to no finish, so it is in the category shown first and already
    // chosen; the action can insert it without touching a list.
    model->GetFragment()->NewDimension(L"2 mm", KYxUnitSimple(KYxUnitSimple::Metre, 0.001), size);
    QVxTextParameter asked;
    asked.kind = QVxTextParameter::ValueText;
    asked.text = L"Name";
    string->AddTextParameter(asked);
    // The string consists of nothing but the reference to the text parameter added above.
    string->SetFormattedValue(L"\\T0;");
    Edit([](QVxTextFormater& dialog) { dialog.GetDlgItem(IDC_TEXT_INSERT_FIELD)->SendMessage(BM_CLICK); });
    // Inserting a real parameter has to replace the placeholder: its text parameter goes from the
    // string, and the dimension is the single one left.
    EXPECT_TRUE(string->GetTextParaList().empty());
    ASSERT_EQ(string->GetParaList().size(), 1u);
    EXPECT_EQ(string->GetParaList()[0].scalar, size);
}
