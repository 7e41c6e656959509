// Reads workbooks through the spreadsheet program, where it is installed. What can't be had is null, 0 or without a
// text.
#pragma once

#include "QvSrv/Workbook/Workbook.h"
#include "Windows/System/Automation.h"

class ExcelObject
{
public:
    explicit ExcelObject(const VARIANT& object = {});

    explicit operator bool() const { return m_object != nullptr; }

protected:
    VARIANT Get(std::wstring_view property) const;
    VARIANT Call(std::wstring_view method, const std::vector<VARIANT>& arguments = {}) const;

private:
    SmartPtr<IDispatch> m_object;
};

class ExcelRange : public ExcelObject
{
public:
    using ExcelObject::ExcelObject;

    std::wstring GetText() const; // of its only cell
    uint32_t GetLastRow() const;  // counted from 1
    uint32_t GetLastColumn() const;

private:
    uint32_t GetLast(std::wstring_view first, std::wstring_view all) const;
};

class ExcelWorksheet : public ExcelObject
{
public:
    using ExcelObject::ExcelObject;

    ExcelRange GetUsedRange() const { return ExcelRange(Get(L"UsedRange")); }
    ExcelRange GetCell(const QVxCellPlace& place) const; // in the columns A to Z
};

class ExcelWorksheets : public ExcelObject
{
public:
    using ExcelObject::ExcelObject;

    int32_t GetCount() const { return ToInteger(Get(L"Count")).value_or(0); }
    ExcelWorksheet GetItem(int32_t index) const { return ExcelWorksheet(Call(L"Item", {index})); } // counted from 1
};

// Closed at its end, without being saved.
class ExcelWorkbook : public ExcelObject
{
public:
    using ExcelObject::ExcelObject;
    ExcelWorkbook(const ExcelWorkbook&) = delete;
    ~ExcelWorkbook();

    ExcelWorksheets GetWorksheets() const { return ExcelWorksheets(Get(L"Worksheets")); }
};

class ExcelWorkbooks : public ExcelObject
{
public:
    using ExcelObject::ExcelObject;

    ExcelWorkbook Open(const std::wstring& path) const { return ExcelWorkbook(Call(L"Open", {path})); }
};

// Runs as long as this exists.
class ExcelApplication : public ExcelObject
{
public:
    ExcelApplication();
    ExcelApplication(const ExcelApplication&) = delete;
    ~ExcelApplication();

    ExcelWorkbooks GetWorkbooks() const { return ExcelWorkbooks(Get(L"Workbooks")); }
};
