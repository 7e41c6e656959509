// What workbooks of before keep of their formulas: the value to which each came when the file was saved.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct QVxFormulaCell
{
    uint32_t sheet = 0, row = 0, column = 0;
    std::string text{}; // empty when it came to an empty text
    bool hasValue = false;
};

// Formulas of a whole ".xls" file. What is damaged, or older than tables with several sheets, has no values.
std::vector<QVxFormulaCell> QVxReadFormulaCells(std::string_view file);

// Whole numbers in full, such as those of articles, others with 15 digits.
std::string QVxFormatCellNumber(double number);
