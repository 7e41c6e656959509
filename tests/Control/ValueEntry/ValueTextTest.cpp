// What the texts of value fields mean.
#include "QvSrv/Dimension/UnitUtil.h"
#include "ValueBench.h"
#include "Vy-Qoj/Geometry.h"

namespace {

class ValueText : public ValueBench
{
protected:
    // Names are looked up in the fragment, a number without a unit counts as mm, and `width` is
    // the parameter being edited, whose own name may stand before an equals sign.
    QVxValueContext Context(bool allowRename = false)
    {
        KYxUnitContext context(units);
        context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
        return {context, fragment, Unit(L"mm"), width, allowRename};
    }
};

TEST_F(ValueText, IsEvaluated)
{
    // Serves twice: as the start value and as the mark of a refusal. A refused text must leave the
    // value as it was, so no valid case here may amount to -1.
    constexpr double kNone = -1;
    // Values are held in centimeters: 25 is read as 25 mm and gives 2.5, and Length*2 + 1 mm is 5
    // + 0.1 = 5.1. A new name before the equals sign is accepted only if renaming is allowed, and
    // not if another parameter has it.
    const struct
    {
        const wchar_t* text;
        bool allowRename;
        double value;
    } cases[] = {
        {L"25", false, 2.5},
        {L"1 in", false, 2.54},
        {L"Length*2 + 1 mm", false, 5.1},
        {L"5*", false, kNone},
        {L" ", false, kNone},
        {L"Depth", false, kNone},
        {L"Width = 3 mm", false, 0.3}, // its own name
        {L"Depth = 3 mm", true, 0.3},
        {L"Depth = 3 mm", false, kNone},
        {L"Length = 3 mm", true, kNone}, // another's name
        {L" = 3 mm", false, 0.3},
    };
    for (const auto& [text, allowRename, expected] : cases) {
        double value = kNone;
        EXPECT_EQ(QVxRealEditCtrlBase::ParseCurrentValue(text, Context(allowRename), value), expected != kNone);
        EXPECT_NEAR(value, expected, 1e-12) << ToUtf8(text);
    }

    // Without units, and where parameters belong to other documents.
    double value = kNone;
    // Without units even a plain 25 can't be read.
    EXPECT_FALSE(QVxRealEditCtrlBase::ParseCurrentValue(L"25", {KYxUnitContext({}), fragment, {}}, value));
    app.SetActiveDocument(app.NewDocument(QOxDocument::DrawingDocument));
    QVxValueContext drawing = Context(true);
    // Renaming is allowed in this context, but with a drawing active and no fragment there is no
    // parameter to carry the new name.
    drawing.fragment = {};
    EXPECT_FALSE(QVxRealEditCtrlBase::ParseCurrentValue(L"Depth = 3 mm", drawing, value));
}

TEST_F(ValueText, ThatIsAcceptedIsTakenByTheModel)
{
    // The cases build on each other, as each one may rename the same parameter: Width becomes
    // Height and then Depth. The model keeps the part behind the equals sign as the equation, with
    // unusual spaces and minus signs turned into plain ones.
    const struct
    {
        const wchar_t* text;
        const wchar_t* name;
        const wchar_t* equation;
        double value;
    } cases[] = {
        {L"= 5 mm", L"Width", L"5 mm", 0.5},
        {L"Width=20 in", L"Width", L"20 in", 50.8},
        {L"Height\u00A0=\u00A0\u22127\u00A0mm", L"Height", L"-7 mm", -0.7}, // copied from a page
        {L"Depth = Length*2", L"Depth", L"Length*2", 5},
    };
    for (const auto& [text, name, equation, expected] : cases) {
        double value = 0;
        // The check comes before the change, with a new context each time, and the model then has
        // to take the same text.
        EXPECT_TRUE(QVxRealEditCtrlBase::ParseCurrentValue(text, Context(true), value));
        EXPECT_TRUE(width->SetEquation(text).IsOk()) << ToUtf8(text);
        EXPECT_EQ(width->GetName(), name);
        EXPECT_EQ(width->GetEquation(), equation);
        EXPECT_DOUBLE_EQ(width->GetValue(), expected);
    }
    EXPECT_TRUE(width->SetEquation(L"Length = 3 mm").IsError()) << "another's name";
    // The refused equation leaves the last one in force: Length*2 with Length = 2.5 is 5.
    EXPECT_DOUBLE_EQ(width->GetValue(), 5);
    TQuRef<KYxReal> dimension;
    // Height is free again because the last case renamed the parameter to Depth. A new dimension
    // takes its name from the text in the same way.
    ASSERT_TRUE(fragment->NewDimension(L"Height = 7 mm", Unit(L"mm"), dimension).IsOk());
    EXPECT_EQ(fragment->FindVariable(L"Height"), dimension);
}

TEST_F(ValueText, MustHaveTheExpectedUnit)
{
    // An empty message stands for a valid text. A bare 5 passes, since it can take the expected
    // unit, but Length / Width doesn't: its units cancel out, and that is told apart from a number
    // typed without one.
    const struct
    {
        const wchar_t* text;
        std::wstring message;
    } cases[] = {
        {L"5", L""},
        {L"Length / 2", L""},
        {L"50 deg", L"> The value must be in mm, not in deg."},
        {L"Length / Width", L"> The value has no unit."},
    };
    for (const auto& [text, expected] : cases) {
        std::wstring message;
        EXPECT_EQ(QVxRealEditCtrlBase::AreUnitsValid(text, Context(), &message, L"> "), expected.empty());
        EXPECT_EQ(message, expected);
    }
    QVxValueContext plain = Context();
    // This is the unit of plain numbers, so here a length is what doesn't fit.
    plain.expectedUnit = Unit(L"ul");
    std::wstring message;
    EXPECT_FALSE(QVxRealEditCtrlBase::AreUnitsValid(L"5 mm", plain, &message, {}));
    EXPECT_EQ(message, L"The value must be a number without a unit, not in mm.");
}

TEST_F(ValueText, StaysWithinItsLimits)
{
    // Values closer to a limit than this count as equal to it.
    const double r = vyx::get_resabs();
    const QVxValueLimit none, cleared{-1, true};
    // The first flag says whether the limit itself is allowed, the second whether there is a
    // limit. With 10 excluded, 10 - r / 2 counts as 10 and is refused, while 10 - 2 * r passes;
    // with 0 included, -r / 2 still passes. Two equal limits restrict nothing, so 7 is valid
    // between 3 and 3. A cleared limit of -1 differs from 0, and the lower limit then applies to
    // -5.
    const struct
    {
        QVxValueLimit lower, upper;
        double value;
        bool isValid;
    } cases[] = {
        {none, none, -1e9, true},
        {{0, true, true}, {10, false, true}, 10 - r / 2, false},
        {{0, true, true}, {10, false, true}, 10 - 2 * r, true},
        {{0, true, true}, {10, false, true}, -r / 2, true},
        {{0, true, true}, {10, false, true}, -2 * r, false},
        {{0, false, true}, {10, true, true}, r / 2, false},
        {{0, false, true}, {10, true, true}, 2 * r, true},
        {{3, true, true}, {3, true, true}, 7, true},
        {{0, true, true}, none, -5, true}, // the one that is missing is 0 as well
        {{0, true, true}, cleared, -5, false},
    };
    for (const auto& [lower, upper, value, isValid] : cases)
        EXPECT_EQ(QVxRealEditCtrlBase::IsRangeValid(value, lower, upper), isValid) << value;
}

TEST_F(ValueText, ShowsANumberWithTheDigitsItNeeds)
{
    const struct
    {
        double value;
        std::wstring text;
    } cases[] = {
        {2.5, L"25 mm"},
        {0.12345678, L"1.2345678 mm"},
        {1 / 3.0, L"3.33333333 mm"},
        {-0.5, L"-5 mm"},
    };
    QVxRealEditCtrl edit(units, Unit(L"mm"));
    for (const auto& [value, text] : cases) {
        edit.SetValue(value);
        EXPECT_EQ(edit.GetValueText(), text);
        double number = 0;
        EXPECT_TRUE(edit.GetValueAsReal(number));
        // Compared exactly: the edit keeps the number it was given. Reading 3.33333333 mm back
        // would not give 1 / 3.
        EXPECT_EQ(number, value) << "not what the digits say";
    }
    edit.SetAllowedBehaviors(QVxRealEditCtrlBase::PlainNumbers);
    edit.SetValue(2.5);
    EXPECT_EQ(edit.GetValueText(), L"25");
}

TEST_F(ValueText, ToolTipTellsTheValueOrWhatIsWrong)
{
    CString name = L"Depth", text;
    QVxRealEditCtrl edit(fragment, name, text, units, Unit(L"mm"));
    edit.SetLowerRange(0, false);
    edit.SetValidRangeToolTip(L" (> 0)");
    // The edit refers to the string outside, so assigning to `text` is enough to change what the
    // tip describes.
    const auto tip = [&](const wchar_t* value) {
        text = value;
        return edit.GetToolTipText();
    };
    EXPECT_EQ(tip(L"Length*2"), L"Depth = 50 mm (> 0)");
    // The lower limit of 0 is excluded, so -1 is out of range. The note on the range follows a
    // value and this message, but not the two about texts that can't be read or have the wrong
    // unit.
    EXPECT_EQ(tip(L"-1"), L"The value is out of range. (> 0)");
    EXPECT_EQ(tip(L"5*"), L"This expression can't be read.");
    EXPECT_EQ(tip(L"50 deg"), L"The units don't fit. The value must be in mm, not in deg.");

    edit.SetValidRangeToolTip({});
    edit.SetParameter(width);
    // The name of the field and that of the parameter differ, so both are told. Once they are
    // equal but for their case, one line is enough, in the parameter's spelling.
    EXPECT_EQ(tip(L"1"), L"Depth\nWidth = 1 mm");
    name = L"WIDTH";
    EXPECT_EQ(tip(L"1"), L"Width = 1 mm");
    // Just the %s is replaced. The other percent sign stays as it is, though in a printf format it
    // would begin a conversion of its own.
    edit.SetToolTipFormat(L"100% of %s");
    EXPECT_EQ(tip(L"1"), L"100% of 1 mm");
    edit.SetParameter({});
    edit.SetToolTipFormat({});
    // This name counts as none, and the value stands alone.
    name = L"-1";
    EXPECT_EQ(tip(L"1"), L"1 mm");
}

TEST_F(ValueText, HasUnitsBehindItsNumber)
{
    QVxRealEditCtrl edit(units, Unit(L"mm"));
    // A unit counts only behind a number, with or without a space. The m and the mm1 have letters
    // but no number in front of them.
    const std::pair<const wchar_t*, bool> cases[] = {{L"5 mm", true}, {L"5mm", true}, {L"5", false},
                                                     {L"mm1", false}, {L"m", false},  {L"", false}};
    for (const auto& [text, hasUnits] : cases) {
        edit.SetValue(CString(text));
        EXPECT_EQ(edit.IsValueWithUnits(), hasUnits) << ToUtf8(text);
    }
}

TEST_F(ValueText, OfInchesAndFeetIsRewrittenWithoutLoss)
{
    using Display = KYxUnit::EnglishLengthDisplay;
    Display display = KYxUnit::AsInDocument;
    double value = 0;
    // Writes the form it recognizes to `display` and the length to `value`, so each call replaces
    // the results of the one before.
    const auto canRewrite = [&](const std::wstring& text) {
        KYxUnitContext context(units);
        return QVxRealEditCtrlBase::CanDisplayImperialConversionMenus(context, Unit(L"in"), text, display, value);
    };
    EXPECT_FALSE(canRewrite(L"14.5 in")) << "the document is metric";
    SetLengthUnit(L"in");
    // Even with inches in the document, the text has to be a single length in inches or feet:
    // neither another unit nor a calculation will do.
    EXPECT_FALSE(canRewrite(L"25 mm"));
    EXPECT_FALSE(canRewrite(L"2 in * 3"));

    const struct
    {
        const wchar_t* text;
        Display display;
        // Indexed by the display itself, so the texts stand in the order Decimal, Fractional,
        // FeetAndInches. 14.5 in is 12 + 2 1/2, hence 1' 2 1/2". For -3/8 in the sign goes before
        // the zero feet, or it would be lost.
        const wchar_t* rewritten[3];
    } cases[] = {
        {L"14.5 in", KYxUnit::Decimal, {L"14.5 in", L"14 1/2 in", L"1' 2 1/2\""}},
        {L"1' 2 1/2\"", KYxUnit::FeetAndInches, {L"14.5 in", L"14 1/2 in", L"1' 2 1/2\""}},
        {L"-3/8 in", KYxUnit::Fractional, {L"-0.375 in", L"-3/8 in", L"-0' 3/8\""}},
        {L"0.1 in", KYxUnit::Decimal, {L"0.1 in", L"0.1 in", L"0' 0.1\""}}, // no fraction of 128ths
    };
    for (const auto& [text, expected, rewritten] : cases) {
        ASSERT_TRUE(canRewrite(text));
        EXPECT_EQ(display, expected);
        // Kept apart, because reading each result back overwrites `value`.
        const double length = value;
        for (const Display each : {KYxUnit::Decimal, KYxUnit::Fractional, KYxUnit::FeetAndInches}) {
            const std::wstring result = QVxUnitUtil::ConvertValueFormat(KYxUnitContext(units), length, each);
            EXPECT_EQ(result, rewritten[each]);
            // Each form is read again and must give the same length, so switching between them
            // loses nothing.
            ASSERT_TRUE(canRewrite(result));
            EXPECT_NEAR(value, length, 1e-9) << ToUtf8(result);
        }
    }
}

} // namespace
