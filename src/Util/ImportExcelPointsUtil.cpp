/*
 * Reads points from a workbook, either directly from the file or by way of the spreadsheet
 * program. Both ways look for the first sheet with content and wrap it in a PointSheet, so that
 * PointReader needn't know which one is at work. The reader settles the unit first, then skips
 * titles, then collects rows until one has no X. Rows come back as a whole or not at all, and the
 * public functions append to the caller's points only afterwards, which is why a failure leaves
 * these untouched.
 */
#include "Util/ImportExcelPointsUtil.h"

#include "JAx/Edition.h"
#include "JAx/Message.h"
#include "MFC/String.h"
#include "QvSrv/Workbook/Resources.h"
#include "QvSrv/Workbook/SpreadsheetProgram.h"
#include "Util/Resources.h"
#include "Windows/System/Path.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Prompter.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

#include <algorithm>
#include <array>
#include <cwctype>
#include <functional>
#include <optional>

namespace {

// What either way of reading a workbook knows of a sheet.
struct PointSheet
{
    // Places count from zero in both functions, and the two numbers are counts, not last indices.
    uint32_t rows = 0, columns = 0;
    std::function<std::wstring(const QVxCellPlace&)> getText;
    std::function<bool(const QVxCellPlace&)> lacksValue;
};

class PointReader
{
public:
    using Row = std::array<double, 3>;

    // Count: how many coordinates a point has.
    PointReader(const PointSheet& sheet, uint32_t count, const TQuRef<KYxUnitManager>& units)
        : m_sheet(sheet), m_count(count), m_units(units), m_length(units->System().InstanceLength())
    {
    }

    // Nothing when it failed, or the user has refused.
    std::optional<std::vector<Row>> Read()
    {
        if (m_sheet.columns < m_count)
            return Fail();
        // Comes before the unit, which is read from the text of this same cell.
        if (m_sheet.lacksValue({0, 0}))
            return Fail(MSG_QV_CELL_WITHOUT_VALUE, {0, 0});
        // The unit has to be settled before the rows, because ReadValue puts it behind the text of
        // each cell. A refusal ends here without a further message, as the user has just answered.
        if (!ReadUnit())
            return {};
        std::vector<Row> rows;
        // With three coordinates no column is left over, so the question below is never asked. In
        // the plane it is asked once at most.
        bool ignoresThird = m_count == 3;
        for (uint32_t row = 0; row < m_sheet.rows; ++row) {
            Row point{};
            if (m_sheet.lacksValue({row, 0}))
                return Fail(MSG_QV_CELL_WITHOUT_VALUE, {row, 0});
            // Titles are looked for only until the first point is found. With "mm", "X" and "1"
            // below each other in the first column, the first two rows are skipped and the third
            // becomes a point. Rows with an empty first cell are skipped here too.
            if (rows.empty() && !ReadValue(row, 0, point[0]) && IsTitle(row))
                continue;
            // An empty X gets this far only behind the first point, where it marks the end. What
            // stands further down, such as notes, is not read.
            if (m_sheet.getText({row, 0}).empty())
                break;
            if (!ignoresThird && !m_sheet.getText({row, 2}).empty()) {
                if (ZOxPrompter::PromptEx(L"qi_IMPORTPOINTS_INVALID_DATA_MESSAGE") != IDYES)
                    return {};
                ignoresThird = true;
            }
            // X is read again here along with the others. An empty cell can't be read as a value
            // either, so a point with a gap stops the import and the message names the cell.
            for (uint32_t column = 0; column < m_count; ++column)
                if (const QVxCellPlace place{row, column}; m_sheet.lacksValue(place))
                    return Fail(MSG_QV_CELL_WITHOUT_VALUE, place);
                else if (!ReadValue(row, column, point[column]))
                    return Fail(MSG_POINT_CELL_NOT_READ, place);
            rows.push_back(point);
        }
        // The sheet had nothing but titles and empty rows.
        if (rows.empty())
            return Fail();
        TellWhichUnit();
        return rows;
    }

    static std::nullopt_t Fail() { return Fail(JAx::LoadJAxMessage(MSG_POINTS_NOT_READ)); }

private:
    static std::nullopt_t Fail(const std::wstring& message)
    {
        ZOxUIUtil::MessageBoxDummy(message, MB_OK | MB_ICONWARNING, 0, JAx::LoadJAxMessage(MSG_IMPORT_POINTS));
        return std::nullopt;
    }
    static std::nullopt_t Fail(uint32_t message, const QVxCellPlace& cell)
    {
        return Fail(JAxUtil::LoadJAxMessageN(message, cell.GetText()));
    }

    // People write "Inches" too. Below a title, and where the points begin at once, their unit is that of the document.
    bool ReadUnit()
    {
        const std::wstring text = m_sheet.getText({0, 0});
        std::wstring name(CString(text).Trim().MakeLower());
        // The name is tried as written, then without "s", then without "es": "Inches" becomes
        // "inches", "inche" and at last "inch". The unchanged name goes first so that a unit which
        // itself ends in "s" isn't cut.
        for (const wchar_t* ending : {L"", L"s", L"es"}) {
            if (!name.ends_with(ending))
                continue;
            m_unit = name.substr(0, name.size() - std::wcslen(ending));
            if (KYxUnitSimple::FromText(m_unit).Type() == KYxUnitSimple::Length)
                return true;
        }
        m_unit.clear();
        // Only an empty cell makes the user decide. Any other text passes as a title or a first
        // coordinate, with no unit set.
        return !name.empty() || ZOxPrompter::PromptEx(L"qi_IMPORTPOINTS_INVALID_UNIT_MESSAGE") == IDYES;
    }

    // Where the unit belongs may stand a title, but also a unit that somebody has mistyped.
    void TellWhichUnit() const
    {
        const std::wstring text = m_sheet.getText({0, 0});
        ZOxStatusBar* const statusBar = ZOxUtil::GetStatusBar();
        // Speaks up only if the cell holds text that is neither a unit nor a number. With "12.5"
        // there, the points simply begin in the first row, and nothing needs explaining.
        if (double value = 0; statusBar && m_unit.empty() && !text.empty() && !ReadValue(0, 0, value))
            statusBar->ShowNotice(JAxUtil::LoadJAxMessageN(MSG_POINTS_IN_UNIT_OF_DOCUMENT, text, m_length->GetText()));
    }

    // The unit, and words above the numbers. Beside a number, or when they begin with one, they are a coordinate that
    // somebody has mistyped.
    bool IsTitle(uint32_t row) const
    {
        const std::wstring text = m_sheet.getText({row, 0});
        // Signs and separators in front are skipped, so "-12,5x" counts as beginning with a digit;
        // it is then reported as unreadable instead of being passed over. The first row is exempt,
        // so a heading may begin with a digit there.
        if (const size_t start = text.find_first_not_of(L" +-.,"); row > 0 && start != std::wstring::npos)
            if (std::iswdigit(text[start]))
                return false;
        double value = 0;
        // A number to the right speaks against a title: "abc" beside 5 is a broken point. In the
        // first row this is checked only when no unit was recognised, since numbers may well stand
        // beside a unit.
        for (uint32_t column = 1; (row > 0 || m_unit.empty()) && column < m_count; ++column)
            if (ReadValue(row, column, value) && !text.empty())
                return false;
        return true;
    }

    bool ReadValue(uint32_t row, uint32_t column, double& value) const
    {
        const std::wstring text = m_sheet.getText({row, column});
        // With the unit "mm" a cell "12" is evaluated as "12mm"; with an empty one the length unit
        // of the document applies. The test for empty text keeps the unit from being evaluated on
        // its own.
        return !text.empty() && KYxUnitUtil::EqnIsDouble(text + m_unit, value, m_units, m_length.get());
    }

    // Only a reference, so the sheet has to outlive the reader.
    const PointSheet& m_sheet;
    uint32_t m_count;
    KYxUnitContext m_units;
    KYxUnitPtr m_length;
    std::wstring m_unit; // what stands behind each number
};

using PointRows = std::optional<std::vector<PointReader::Row>>;

PointRows ReadPointsDirectly(const std::wstring& path, uint32_t count, const TQuRef<KYxUnitManager>& units)
{
    const std::unique_ptr<QVxWorkbook> book = LibXLUtil::CreateBook(path);
    if (!book) {
        ZOxUIUtil::OkBox(MSG_NO_WORKBOOK);
        return {};
    }
    const auto found = std::ranges::find_if(*book, [](const QVxWorksheet& each) { return each.GetRowCount() > 0; });
    if (found == book->end())
        return PointReader::Fail();
    // The functions refer to the local worksheet, so this object must not leave the function.
    const PointSheet sheet{found->GetRowCount(), found->GetColumnCount(),
                           [&](const QVxCellPlace& place) { return found->GetText(place); },
                           [&](const QVxCellPlace& place) { return found->LacksValue(place); }};
    return PointReader(sheet, count, units).Read();
}

PointRows ReadPointsThroughProgram(const std::wstring& path, uint32_t count, const TQuRef<KYxUnitManager>& units)
{
    const CString extension(FromPath(ToPath(path).extension()));
    // Checked before the program is started, which would be wasted on another kind of file.
    if (extension.CompareNoCase(L".xls") != 0 && extension.CompareNoCase(L".xlsx") != 0) {
        ZOxUIUtil::OkBox(MSG_NO_WORKBOOK);
        return {};
    }
    // Declared first and so destroyed last, after the workbook and the sheets that came from it.
    const ExcelApplication application;
    const ExcelWorkbook book = application.GetWorkbooks().Open(path);
    const ExcelWorksheets sheets = book.GetWorksheets();
    if (!sheets)
        return {};
    // The collections of the program count from 1, whereas the places in a PointSheet count from
    // 0.
    for (int32_t i = 1; i <= sheets.GetCount(); ++i) {
        const ExcelWorksheet each = sheets.GetItem(i);
        const ExcelRange used = each.GetUsedRange();
        const PointSheet sheet{used.GetLastRow(), used.GetLastColumn(),
                               [&](const QVxCellPlace& place) { return each.GetCell(place).GetText(); },
                               [](const QVxCellPlace&) { return false; }}; // the program computes all
        // The used range of an empty sheet is still one cell, so a single cell has to be looked
        // into before the sheet counts as filled.
        if (sheet.rows > 1 || sheet.columns > 1 || !sheet.getText({0, 0}).empty())
            return PointReader(sheet, count, units).Read();
    }
    return PointReader::Fail();
}

PointRows ReadPoints(const std::wstring& path, uint32_t count)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(KAxDocUtil::GetActiveDocument());
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!component)
        return {};
    // Both functions have the same parameters and result, so the choice is made in this one place.
    const auto read = JAxUtil::UseLibXL() ? ReadPointsDirectly : ReadPointsThroughProgram;
    return read(path, count, component->GetUnitManager());
}

} // namespace

bool QVxImportExcelPointsUtil::GetImportExcel2DPoints(const std::wstring& path, std::vector<PkGePoint2d>& points)
{
    const auto rows = ReadPoints(path, 2);
    if (rows)
        for (const auto& [x, y, z] : *rows)
            points.push_back({x, y});
    // True also means at least one point, because the reader treats a sheet without any as a
    // failure.
    return rows.has_value();
}

bool QVxImportExcelPointsUtil::GetImportExcel3DPoints(const std::wstring& path, std::vector<PkGePoint3d>& points)
{
    const auto rows = ReadPoints(path, 3);
    if (rows)
        for (const auto& [x, y, z] : *rows)
            points.push_back({x, y, z});
    return rows.has_value();
}
