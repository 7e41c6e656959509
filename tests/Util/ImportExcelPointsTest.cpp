/*
 * Checks the import of points from a workbook through the spreadsheet program's automation
 * interface, with puppets in place of the program. The fixture registers a class id for the
 * program and turns the other reading path off; Import then starts a server under that id, runs
 * the import and returns the points together with a log of how the workbook and the program were
 * left. Calls travel from application to workbooks, workbook, sheets and ranges, each object being
 * a list of named functions.
 */
#include "Bench.h"
#include "JAx/Edition.h"
#include "QvSrv/Workbook/Workbook.h"
#include "Util/ImportExcelPointsUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Automation.h"
#include "Windows/System/Registry.h"

#include <map>
#include <sstream>

namespace {

// An object of the spreadsheet program.
class SheetPuppet : public IDispatch
{
public:
    using Member = std::function<VARIANT(const std::vector<VARIANT>& arguments)>;
    using Members = std::vector<std::pair<std::wstring, Member>>;

    explicit SheetPuppet(Members members) : m_members(std::move(members)) {}

    // A member's position in the list serves as its id, which Invoke uses as an index. For an
    // unknown name the id is left one past the end.
    HRESULT GetIDsOfNames(std::wstring_view name, DWORD, int32_t& id) override
    {
        for (id = 0; id < int32_t(m_members.size()); ++id)
            if (m_members[id].first == name)
                return S_OK;
        return DISP_E_UNKNOWNNAME;
    }
    HRESULT Invoke(int32_t id, DWORD, DispatchKind, const std::vector<VARIANT>& arguments, VARIANT& result) override
    {
        // Reading a property and calling a method are treated alike; a property simply ignores its
        // arguments.
        result = m_members.at(id).second(arguments);
        return S_OK;
    }

private:
    Members m_members;
};

// The spreadsheet program with one workbook, whose cells are numbers where they can be.
class PointsThroughProgram : public testing::Test
{
protected:
    using Cells = std::map<std::wstring, VARIANT>;

    PointsThroughProgram()
    {
        bench.Play({"part"});
        // The program is looked up by name, and this entry leads to the class id under which
        // Import puts its server.
        WriteRegistryValue(HKEY_CLASSES_ROOT, L"Excel.Application\\CLSID", {}, {kClass.AsString()});
        JAxUtil::SetUseLibXL(false);
    }
    // The setting is not part of the fixture and would otherwise carry over into later tests.
    ~PointsThroughProgram() override { JAxUtil::SetUseLibXL(true); }

    static VARIANT Object(SheetPuppet::Members members)
    {
        return SmartPtr<IDispatch>(MakeCounted<SheetPuppet>(std::move(members)));
    }
    static SheetPuppet::Member Always(const VARIANT& value)
    {
        // The value is captured by copy, as the function is called long after the argument has
        // gone.
        return [value](const auto&) { return value; };
    }

    static VARIANT Sheet(const Cells& cells)
    {
        // The used range starts at A1 and reaches to the farthest cell, so cells A1 to A5 and B3
        // make 5 rows and 2 columns. Places count from 0, hence the added 1. A sheet without cells
        // still reports one by one.
        int32_t rows = 1, columns = 1;
        for (const auto& [name, value] : cells) {
            const QVxCellPlace place = QVxCellPlace::FromText(name).value();
            rows = std::max(rows, int32_t(place.row) + 1);
            columns = std::max(columns, int32_t(place.column) + 1);
        }
        const VARIANT used = Object({{L"Row", Always(1)},
                                     {L"Column", Always(1)},
                                     {L"Rows", Always(Object({{L"Count", Always(rows)}}))},
                                     {L"Columns", Always(Object({{L"Count", Always(columns)}}))}});
        const auto range = [cells](const std::vector<VARIANT>& arguments) {
            // A cell that was not given reads as an empty value and not as an error.
            const auto found = cells.find(std::get<std::wstring>(arguments.at(0)));
            return Object({{L"Value", Always(found == cells.end() ? VARIANT() : found->second)}});
        };
        return Object({{L"UsedRange", Always(used)}, {L"Range", range}});
    }

    // What was read, and how the program was left.
    std::string Import(const std::vector<Cells>& sheets, const std::wstring& path = L"/points.XLSX")
    {
        std::string log;
        const auto item = [&](const auto& arguments) {
            // Sheets are numbered from 1 in the automation interface and from 0 in the vector.
            return Sheet(sheets.at(ToInteger(arguments.at(0)).value() - 1));
        };
        const auto close = [&](const auto& arguments) {
            // Closing with false means discarding changes; anything else is logged as saved, which
            // would be wrong for a mere import.
            log += arguments.at(0) == VARIANT(false) ? " closed" : " saved";
            return VARIANT();
        };
        const auto quit = [&](const auto&) {
            log += " quit";
            return VARIANT();
        };
        const auto open = [&](const auto&) {
            // A case without sheets stands for a file that can't be opened: Open gives back no
            // workbook.
            if (sheets.empty())
                return VARIANT();
            const VARIANT all = Object({{L"Count", Always(int32_t(sheets.size()))}, {L"Item", item}});
            return Object({{L"Worksheets", Always(all)}, {L"Close", close}});
        };
        const auto start = [&] {
            const VARIANT books = Object({{L"Open", open}});
            return std::get<SmartPtr<IDispatch>>(Object({{L"Workbooks", Always(books)}, {L"Quit", quit}}));
        };
        // The server exists just for this call, and the functions above refer to locals that
        // outlive it.
        const AutomationServer server(kClass, start);
        std::vector<PkGePoint2d> points;
        std::ostringstream text;
        text << (QVxImportExcelPointsUtil::GetImportExcel2DPoints(path, points) ? "read" : "failed");
        for (const PkGePoint2d& point : points)
            text << " (" << point.x << "," << point.y << ")";
        return text.str() + log;
    }

    static constexpr JAxGUID kClass{0x23456789, 0xabcd, 0xef01, {1, 2, 3, 4, 5, 6, 7, 8}};
    Bench bench;
};

TEST_F(PointsThroughProgram, AreReadAndTheProgramIsLeft)
{
    const Cells cells{{L"A1", std::wstring(L"mm")}, {L"A2", 10.0}, {L"B2", 20.0},
                      {L"A3", std::wstring(L"30")}, {L"B3", 2.5},  {L"A5", 7.0}};
    // The first sheet is empty, so the second is read. Millimetres become centimetres: 10 and 20
    // give (1,2), and the text "30" counts as a number, giving (3,0.25). The heading, the empty
    // row and A5 without its Y yield no points.
    EXPECT_EQ(Import({{}, cells}), "read (1,2) (3,0.25) closed quit");
    // The program must be quit even when there is no workbook to close.
    EXPECT_EQ(Import({}), "failed quit") << "it can't open the file";
    EXPECT_TRUE(TakeQuestions().empty());

    // The answer has to be ready before the import asks its question, which would otherwise wait
    // for one.
    GiveAnswer(L"OK");
    EXPECT_EQ(Import({{{L"A1", std::wstring(L"mm")}}}), "failed closed quit") << "no column with Y";
    GiveAnswer(L"OK");
    // The log is empty, so this file name is refused before the program is started.
    EXPECT_EQ(Import({cells}, L"/points.txt"), "failed");
    EXPECT_EQ(TakeQuestions().size(), 2);
}

TEST_F(PointsThroughProgram, AreNotReadWithoutTheProgram)
{
    std::vector<PkGePoint3d> points;
    // The registry still names the class, but no server stands behind it here. The import fails
    // without a question.
    EXPECT_FALSE(QVxImportExcelPointsUtil::GetImportExcel3DPoints(L"/points.xls", points));
    EXPECT_TRUE(TakeQuestions().empty());
}

} // namespace
