/*
 * Drives Excel through automation, calling its properties and methods by name. Each class wraps
 * one IDispatch pointer, and whatever fails gives an empty VARIANT, which becomes an object
 * without a pointer. Calls on such an object give empty results again, so a chain of calls needs a
 * check only at its end.
 */
#include "QvSrv/Workbook/SpreadsheetProgram.h"

#include <fmt/xchar.h>

ExcelObject::ExcelObject(const VARIANT& object)
{
    // A value that isn't an object leaves the pointer null.
    if (const auto* const pointer = std::get_if<SmartPtr<IDispatch>>(&object))
        m_object = *pointer;
}

VARIANT ExcelObject::Get(std::wstring_view property) const
{
    VARIANT value;
    return m_object && SUCCEEDED(GetProperty(*m_object, property, value)) ? value : VARIANT();
}

VARIANT ExcelObject::Call(std::wstring_view method, const std::vector<VARIANT>& arguments) const
{
    VARIANT result;
    return m_object && SUCCEEDED(CallMethod(*m_object, method, arguments, result)) ? result : VARIANT();
}

std::wstring ExcelRange::GetText() const
{
    // Values of other types, such as that of an empty cell, give an empty text.
    const VARIANT value = Get(L"Value");
    if (const auto* const text = std::get_if<std::wstring>(&value))
        return *text;
    if (const auto* const number = std::get_if<double>(&value))
        return fmt::format(L"{:.15g}", *number);
    if (const auto* const number = std::get_if<int32_t>(&value))
        return std::to_wstring(*number);
    if (const auto* const isTrue = std::get_if<bool>(&value))
        return *isTrue ? L"True" : L"False";
    return {};
}

uint32_t ExcelRange::GetLastRow() const
{
    return GetLast(L"Row", L"Rows");
}

uint32_t ExcelRange::GetLastColumn() const
{
    return GetLast(L"Column", L"Columns");
}

uint32_t ExcelRange::GetLast(std::wstring_view first, std::wstring_view all) const
{
    // A range that starts at row 3 and has 5 rows ends at 3 + 5 - 1 = 7.
    const int32_t start = ToInteger(Get(first)).value_or(0);
    const int32_t count = ToInteger(ExcelRange(Get(all)).Get(L"Count")).value_or(0);
    return start > 0 && count > 0 ? uint32_t(start) + uint32_t(count) - 1 : 0;
}

ExcelRange ExcelWorksheet::GetCell(const QVxCellPlace& place) const
{
    // Places count from 0 and names from 1: column 2 and row 4 give "C5".
    const std::wstring name = wchar_t(L'A' + place.column) + std::to_wstring(place.row + 1);
    return ExcelRange(Call(L"Range", {name}));
}

ExcelWorkbook::~ExcelWorkbook()
{
    // False stands for not saving; without it Excel may stop and ask about changes.
    Call(L"Close", {false});
}

static VARIANT StartSpreadsheetProgram()
{
    JAxGUID classId;
    SmartPtr<IDispatch> application;
    // If either step fails, the application is an object without a pointer, and its Quit does
    // nothing.
    if (!SUCCEEDED(CLSIDFromProgID(L"Excel.Application", classId)) ||
        !SUCCEEDED(CoCreateInstance(classId, application)))
        return {};
    return application;
}

ExcelApplication::ExcelApplication() : ExcelObject(StartSpreadsheetProgram()) {}

ExcelApplication::~ExcelApplication()
{
    Call(L"Quit");
}
