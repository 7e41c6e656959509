// The text command that changes dimensions without the Parameters dialog.
#include "Bench.h"
#include "JAxShared/TextCommand.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"

using testing::HasSubstr;

namespace {

// Runs the command directly and returns its reply, so refusals can be compared as text.
std::wstring Edit(const std::wstring& arguments)
{
    return JAxTextCommand::Run(L"QVxEditParameter " + arguments);
}

TEST(EditParameter, ChangesWhatTheDialogWouldChange)
{
    Bench bench{testing::TempDir()};
    // With no part yet, the command has to answer instead of looking for a document.
    EXPECT_EQ(Edit(L"d0 \"5 cm\""), L"There is no active document");
    bench.Play({"part", "box 0 0 0  4 3 2"});
    KYxFragment& fragment = *KYxDesignUnit::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb())->GetFragment();
    TQuRef<KYxReal> measured, fromTable;
    ASSERT_TRUE(fragment.NewDimension(L"Gap", L"12 mm", KYxUnitSimple::Metre, measured).IsOk());
    ASSERT_TRUE(fragment.NewDimension(L"Size", L"8 mm", KYxUnitSimple::Metre, fromTable).IsOk());
    // The attributes decide how the two are treated: Gap becomes a driven dimension, whose value
    // can't be set, and Size one that follows a table.
    KYxNewAttribute<KYxDrivenParameterAttr>(*measured, *fragment.GetSegment());
    KYxNewAttribute<KYxTableDrivenAttribute>(*fromTable, *fragment.GetSegment(), false);
    // Own is made by another command. It is missing from the list below and is refused as if it
    // didn't exist.
    bench.Play({"text Length Own \"7 mm\""});

    const std::wstring list = L"d0 (4 cm)\r\nd1 (3 cm)\r\nd2 (2 cm)\r\nGap (0.012 m)\r\nSize (8 mm)\r\n";
    // With /list the other arguments are ignored: d0 is still 4 cm.
    EXPECT_EQ(Edit(L"d0 1 /list"), list);
    const std::string before = bench.Print("model"), steps = bench.Print("undo");
    // Two of these aren't refusals: giving d0 or Gap the value it already has returns an empty
    // reply. The checks after the loop show that they leave no undo step either. Labels are case
    // sensitive, so D0 isn't found.
    constexpr std::pair<const wchar_t*, const wchar_t*> kRefused[] = {
        {L"d0", L"Change a parameter on the active document\r\nQVxEditParameter <label> <new equation>"},
        {L"d0 1 2", L"Change a parameter on the active document\r\nQVxEditParameter <label> <new equation>"},
        {L"D0 \"5 cm\"", L"The parameter doesn't exist"},
        {L"Own \"5 cm\"", L"The parameter doesn't exist"},
        {L"d0 \"5 kg\"", L"The equation is invalid"},
        {L"d0 \"4 cm\"", L""},
        {L"Gap \"5 cm\"", L"Couldn't change the value"},
        {L"Gap \"0.012 m\"", L""},
        {L"Size \"5 cm\"", L"Size has its value from the table of the family, and can only be changed there."},
    };
    for (const auto& [arguments, reply] : kRefused)
        EXPECT_EQ(Edit(arguments), reply);
    // The answer is set up before the command that needs it.
    bench.Play({"answer OK", "text QVxEditParameter d0 \"d0 / 2\"", "wait 0"}); // it can't follow itself
    EXPECT_EQ(bench.Print("model"), before);
    EXPECT_EQ(bench.Print("undo"), steps);

    bench.Play({"command ID_PARAMETERS", "text QVxEditParameter d0 \"d1 * 2\""});
    // d1 is 3 cm, so d0 becomes 6 and the volume 6 * 3 * 2 = 36. The Parameters dialog is open
    // meanwhile and has to show the new equation.
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 36 "));
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"d1 * 2\""));
    // A single undo must bring back the whole model as it was before the change.
    bench.Play({"undo"});
    EXPECT_EQ(bench.Print("model"), before);
}

} // namespace
