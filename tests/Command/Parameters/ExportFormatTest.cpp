// How exported parameters are written, what the rules engine exchanges, and links that are given up.
#include "QvSrv/Parameters/ExportFormat.h"
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ExportFormat/Resources.h"
#include "Command/Parameters/Resources.h"
#include "Hands.h"
#include "Text.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/ManagedCommand.h"
#include "ZOUI/Resources.h"
#include "ky/Component/DesignUnit.h"

using testing::HasSubstr;

namespace {

// Each test opens the format dialog of one parameter, reads its preview and then looks at the
// format stored on the parameter. A test has to open the Parameters dialog itself before it calls
// Edit.
class ExportFormat : public testing::Test
{
protected:
    ExportFormat() { bench.Play({"part", "box 0 0 0  4 3 2"}); }

    // Goes through a change request rather than the dialog, so a test can add parameters before
    // the dialog is opened. A refused request is reported but does not stop the test.
    TQuRef<KYxScalar> Add(const wchar_t* name, const wchar_t* unit, const wchar_t* equation)
    {
        ParamData data;
        data.SetName(name);
        data.SetUnit(unit);
        data.SetEquation(equation);
        data.SetExported(true);
        const auto request = MakeCounted<QVxCreateParamEqnReq>(data);
        EXPECT_TRUE(bench.GetApplication().GetActiveDocument()->ProcessChangeRequest(*request).IsOk());
        return request->GetParameter();
    }
    // Opens the dialog for the parameter's row, and works in it.
    void Edit(const TQuRef<KYxScalar>& parameter, UINT command, const std::function<void(CWnd&)>& action)
    {
        EquationParamDlg& dialog = *EquationParamDlg::GetDlg();
        // The command carries no parameter, so the row must have the focus before it is sent.
        dialog.GetTree().SetFocusedNode(dialog.GetTree().FindRow(parameter));
        // Must exist before the command is sent: SendMessage returns only when the command has
        // been handled, and the action works in the window that is open meanwhile. The action also
        // has to close that window, as the callers do with Esc or Enter.
        const ModalActions actions({action});
        dialog.SendMessage(WM_COMMAND, command);
    }
    static std::wstring Preview(const CWnd& window)
    {
        CString text;
        window.GetDlgItemText(IDC_EXPORT_PREVIEW, text);
        return text;
    }
    // The unit "none" stands for a parameter without a stored format, which tells "nothing was
    // saved" from a format with a real unit.
    static KYxExportFormat FormatOf(const TQuRef<KYxScalar>& parameter)
    {
        const auto attribute = TQu::FindAttribute<KYxFormatExportParamAttribute>(*parameter);
        return attribute ? attribute->GetFormat() : KYxExportFormat{.unit = L"none"};
    }

    Bench bench;
};

TEST_F(ExportFormat, BeginsAsTheEquationIsWritten)
{
    // The preview keeps the inches, or feet and inches, of the equation as long as the parameter's
    // unit is in or ft. With mm the same length is converted: 1' 2 1/2" is 14.5 in, and 14.5 *
    // 25.4 = 368.3 mm. Angles begin with two decimals, lengths in mm and forces with three.
    const struct
    {
        const wchar_t *unit, *equation, *preview;
    } cases[] = {
        {L"in", L"14 1/2 in", L"14 1/2 in"},   {L"ft", L"14 1/2 in", L"14 1/2 in"},
        {L"in", L"1' 2 1/2\"", L"1' 2 1/2\""}, {L"mm", L"1' 2 1/2\"", L"368.300 mm"},
        {L"deg", L"12.5 deg", L"12.50 deg"},   {L"kN", L"3 kN", L"3.000 kN"},
    };
    std::vector<TQuRef<KYxScalar>> parameters;
    // The names are P0, P1 and so on, taken from the number of parameters added so far.
    for (const auto& each : cases)
        parameters.push_back(Add((L"P" + std::to_wstring(parameters.size())).c_str(), each.unit, each.equation));
    bench.Play({"command ID_PARAMETERS"});
    for (size_t i = 0; i < parameters.size(); ++i) {
        Edit(parameters[i], ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
            EXPECT_EQ(Preview(window), cases[i].preview) << ToUtf8(cases[i].equation);
            Press({VK_ESCAPE});
        });
        // Looking at the preview and leaving with Esc must not store a format.
        EXPECT_EQ(FormatOf(parameters[i]).unit, L"none");
    }
}

TEST_F(ExportFormat, KeepsWhatWasChosen)
{
    const TQuRef<KYxScalar> angle = Add(L"Angle", L"deg", L"12.51 deg"), length = Add(L"Length", L"mm", L"0.5 mm");
    bench.Play({"command ID_PARAMETERS"});
    Edit(angle, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
        bench.Play({"choose IDC_EXPORT_FORM \"Degrees, minutes, seconds\""});
        // 0.51 of a degree is 30.6 minutes, and 0.6 of a minute is 36 seconds.
        EXPECT_EQ(Preview(window), L"12\u00B030'36\"");
        EXPECT_FALSE(window.GetDlgItem(IDC_EXPORT_WITH_UNIT)->IsWindowEnabled());
        bench.Play({"choose IDC_EXPORT_UNIT rad"}); // which has no minutes
        // 12.51 degrees are 0.2183 rad, shown with two decimals and without a unit.
        EXPECT_EQ(Preview(window), L"0.22");
        // Going back to degrees does not bring back the minutes: the value is decimal now, and the
        // unit appears only because its box is pushed.
        bench.Play({"choose IDC_EXPORT_UNIT deg", "push IDC_EXPORT_WITH_UNIT"});
        EXPECT_EQ(Preview(window), L"12.51 deg");
        Press({VK_RETURN});
    });
    EXPECT_EQ(FormatOf(angle).unit, L"deg");

    Edit(length, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
        EXPECT_EQ(Preview(window), L"0.500 mm");
        bench.Play({"push IDC_EXPORT_LEADING_ZEROS", "push IDC_EXPORT_TRAILING_ZEROS"});
        // Without zeros at either end 0.500 becomes .5, while the unit stays.
        EXPECT_EQ(Preview(window), L".5 mm");
        Press({VK_RETURN});
    });
    Edit(length, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
        // A second visit begins with the stored format, not with the form of the equation, which
        // would give 0.500 mm again.
        EXPECT_EQ(Preview(window), L".5 mm");
        Press({VK_RETURN});
    });
    EXPECT_FALSE(FormatOf(length).withLeadingZeros);
    Edit(length, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
        bench.Play({"choose IDC_EXPORT_TYPE Number", "choose IDC_EXPORT_UNIT cm"});
        // 0.5 mm are 0.05 cm. A number has its leading zero although the stored format leaves it
        // out for text, and the box for it is disabled.
        EXPECT_EQ(Preview(window), L"0.05");
        EXPECT_FALSE(window.GetDlgItem(IDC_EXPORT_LEADING_ZEROS)->IsWindowEnabled());
        Press({VK_RETURN});
    });
    EXPECT_EQ(FormatOf(length).type, KYxExportFormat::Number);
}

TEST_F(ExportFormat, LosesAFormThatTheNewUnitHasNot)
{
    const TQuRef<KYxScalar> angle = Add(L"Angle", L"deg", L"12.5 deg"), length = Add(L"Length", L"ft", L"2 ft");
    // Stores a format past the dialog, so that it can be one that does not suit the parameter. The
    // ASSERT leaves only this lambda, not the test.
    const auto store = [&](const TQuRef<KYxScalar>& parameter, const KYxExportFormat& format, bool isForAll = false) {
        QVxFormatExportParamData data(format);
        data.SetApplyToAll(isForAll);
        const auto request = MakeCounted<FormatExportParamReq>(parameter, data);
        ASSERT_TRUE(bench.GetApplication().GetActiveDocument()->ProcessChangeRequest(*request).IsOk());
    };
    store(angle, {.unit = L"ft", .englishLengthDisplay = KYxUnit::FeetAndInches}); // as if it had been a length
    store(length, {.unit = L"deg", .degreeDisplay = 1});
    bench.Play({"command ID_PARAMETERS"});
    // Each parameter holds the other's kind of unit here. The dialog must fall back to the
    // parameter's own unit, and Enter must store that.
    for (const auto& [parameter, unit] : {std::pair(angle, L"deg"), std::pair(length, L"ft")}) {
        Edit(parameter, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
            EXPECT_THAT(ToUtf8(Preview(window)), testing::EndsWith(ToUtf8(unit)));
            Press({VK_RETURN});
        });
        EXPECT_EQ(FormatOf(parameter).unit, unit);
    }
    store(length, {.unit = L"ft", .englishLengthDisplay = KYxUnit::FeetAndInches, .generalPrecision = 5}, true);
    // A format applied to all reaches the angle too, but only as far as it fits: the precision of
    // 5 is taken over, while the unit is deg and the feet and inches are dropped.
    EXPECT_EQ(FormatOf(angle), (KYxExportFormat{.unit = L"deg", .generalPrecision = 5}));
}

TEST_F(ExportFormat, OffersTheUnitsThatMeasureTheSame)
{
    const TQuRef<KYxScalar> force = Add(L"Force", L"kN", L"3 kN"), tension = Add(L"Tension", L"V", L"5 V"),
                            other = Add(L"Other", L"kg m", L"2 kg m");
    const auto unitsOf = [&](const TQuRef<KYxScalar>& parameter) {
        std::string units;
        Edit(parameter, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
            CWnd* const list = window.GetDlgItem(IDC_EXPORT_UNIT);
            // CB_SETCURSEL sends no selection change to the dialog, so walking through the list
            // reads the texts without choosing a unit.
            for (int i = 0; i < list->SendMessage(CB_GETCOUNT); ++i) {
                list->SendMessage(CB_SETCURSEL, i);
                CString text;
                window.GetDlgItemText(IDC_EXPORT_UNIT, text);
                units += (i ? ", " : "") + ToUtf8(text);
            }
            Press({VK_ESCAPE});
        });
        return units;
    };
    bench.Play({"command ID_PARAMETERS"});
    // The parameter's own unit comes first, then the others for a force. A unit without such
    // relatives, simple or composed, is offered alone.
    EXPECT_EQ(unitsOf(force), "kN, N, lbforce, dyn, kgforce");
    EXPECT_EQ(unitsOf(tension), "V");
    EXPECT_EQ(unitsOf(other), "kg m");
    Edit(force, ID_PARAM_EXPORT_FORMAT, [&](CWnd& window) {
        bench.Play({"choose IDC_EXPORT_UNIT N"});
        EXPECT_EQ(Preview(window), L"3000.000 N");
        Press({VK_RETURN});
    });
    EXPECT_EQ(FormatOf(force).unit, L"N");
}

TEST_F(ExportFormat, TrueAndFalseHaveWordsOrNumbers)
{
    // Add() is of no use here, since the value is set as a boolean and not as an equation.
    ParamData data;
    data.SetName(L"Painted");
    data.SetBooleanValue(true);
    const auto request = MakeCounted<QVxCreateParamEqnReq>(data);
    ASSERT_TRUE(bench.GetApplication().GetActiveDocument()->ProcessChangeRequest(*request).IsOk());
    bench.Play({"command ID_PARAMETERS"});
    Edit(request->GetParameter(), ID_PARAM_BOOLEAN_EXPORT_FORMAT, [&](CWnd& window) {
        EXPECT_EQ(Preview(window), L"Yes");
        bench.Play({"choose IDC_EXPORT_TYPE Text"});
        EXPECT_EQ(Preview(window), L"True");
        bench.Play({"choose IDC_EXPORT_TYPE Number"});
        Press({VK_RETURN});
    });
    Edit(request->GetParameter(), ID_PARAM_BOOLEAN_EXPORT_FORMAT, [&](CWnd& window) {
        // The number chosen before is kept and shows true as 1, where the first visit began with
        // Yes.
        EXPECT_EQ(Preview(window), L"1");
        Press({VK_ESCAPE});
    });
}

TEST_F(ExportFormat, AnotherModuleExchangesTheParameters)
{
    Add(L"Width", L"mm", L"5 mm");
    bench.Play({"command ID_PARAMETERS"});
    // Nobody has registered the two commands yet, so there is nothing for the buttons to start.
    for (const int button : {IDC_PARAM_EXPORT, IDC_PARAM_IMPORT})
        EXPECT_FALSE(EquationParamDlg::GetDlg()->GetDlgItem(button)->IsWindowEnabled()) << button;
    // Undo and redo stand for what it does with the model.
    const ZOxManagedCommand save(L"Rulekit.XmlExport", ID_EDIT_UNDO), load(L"Rulekit.XmlImport", ID_EDIT_REDO);
    // The dialog was opened before the commands existed, so it is closed and opened again. Undo
    // then takes back the creation of Width.
    bench.Play({"key Esc", "command ID_PARAMETERS", "push IDC_PARAM_EXPORT"});
    EXPECT_THAT(bench.Print("model"), testing::Not(HasSubstr("Width")));
    bench.Play({"push IDC_PARAM_IMPORT"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("Width"));
    // Redo has brought the parameter back behind the dialog's back, and its rows must show that as
    // well.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("Width"));
}

} // namespace
