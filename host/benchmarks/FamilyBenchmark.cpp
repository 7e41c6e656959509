/*
 * Saves a part family of 5000 members, then times how long an assembly takes to open the dialog
 * for placing one, to show the table in it and to narrow the table by a typed character. The
 * dialog is worked through control numbers and window messages, and each time includes the pumping
 * of messages that lets it react. Checks of the row count before and after the typing make sure
 * that the dialog did what was timed. The file is in the temporary folder and goes at the end.
 */
#include "benchmarks/FamilyBenchmark.h"

#include "Application.h"
#include "Controls.h"
#include "Grid/GridWnd.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "QvSrv/Family/TableRequests.h"
#include "Windows/Controls/CommonControls.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

#include <filesystem>

namespace {
constexpr int kMembers = 5000;
constexpr int kTabs = 3008, kTable = 3626, kCancel = 2; // controls

std::wstring DescribeTable()
{
    std::wstring text = L"Member; d0 key; d1 key\n";
    // Remainder and quotient by 500 together give each member a pair of keys of its own. Member
    // 499 has 500 mm and 1 mm, member 500 has 1 mm and 2 mm, and member 5000 has 1 mm and 11 mm.
    for (int i = 1; i <= kMembers; ++i)
        text += L"M" + std::to_wstring(i) + L"; " + std::to_wstring(i % 500 + 1) + L" mm; " +
                std::to_wstring(i / 500 + 1) + L" mm\n";
    return text;
}
} // namespace

void MeasureFamily(Application& application, std::ostream& output)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "family-of-many.qpk";
    ZOxSceneDoc& family = *application.ShowNewDocument(QOxDocument::PartDocument);
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(family.GetTQuDb()));
    Change(family, [&] { Require(KYxSolidFeature::Create(part, {.dimensions = {L"4 cm", L"3 cm", L"2 cm"}})); });
    Require(family.ProcessChangeRequest(*MakeCounted<QVxCreateTableRequest>(DescribeTable())));
    // PlaceMember takes the path of a file, so the family has to be on disk before the command
    // runs.
    Require(family.Save(FromPath(file)));
    application.ShowNewDocument(QOxDocument::AssemblyDocument);
    PumpMessages();

    const double opening = Milliseconds([&] {
        JAxTextCommand::Run(L"PlaceMember \"" + FromPath(file) + L"\"");
        PumpMessages();
    });
    constexpr int kTableTab = 2;
    const double table = Milliseconds([&] {
        // Unlike TCM_SETCURSEL, this message makes the tab control notify its parent of the
        // change, which is what a dialog needs to switch pages. The index counts from zero.
        SendMessage(FindControl(kTabs), TCM_SETCURFOCUS, kTableTab, 0);
        PumpMessages();
    });
    auto& grid = dynamic_cast<CGXGridWnd&>(*CWnd::FromHandlePermanent(FindControl(kTable)));
    // The grid has one row more than there are members. Editing has to begin before the typing is
    // timed, as the character goes to whatever has the focus.
    if (grid.GetRowCount() != kMembers + 1 || !grid.BeginEditing(1, 2))
        throw std::runtime_error("the dialog doesn't show the members");
    const double typing = Milliseconds([] {
        Input::Type(L"4");
        PumpMessages();
    });
    // Only 111 of the keys from 1 to 500 begin with 4, so a table narrowed by that character has
    // far less than half of its rows.
    if (grid.GetRowCount() > kMembers / 2)
        throw std::runtime_error("the dialog shows members that begin otherwise");
    // The dialog is closed, and its command given the chance to end, before the file is deleted.
    SendMessage(FindControl(kCancel), BM_CLICK, 0, 0);
    PumpMessages();
    std::filesystem::remove(file);
    output << kMembers << " members: open their dialog " << opening << " ms, show their table " << table
           << " ms, type a character there " << typing << " ms\n";
}
