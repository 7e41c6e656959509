// The table of an assembly's positions: a row for each, and a column for each value that differs between them.
#pragma once

#include "WyKernel/NamingTexts.h"
#include "WyKernel/Object.h"

class WoRxConfigurationTable : public KYxAttribute, public KYxNamingTexts
{
    TQU_META(WoRxConfigurationTable)

public:
    struct Cell
    {
        enum EKind : int // files hold the numbers
        {
            Label = 0,
            Value = 1, // an expression, which may name parameters
        };
        friend constexpr EKind TQuLast(EKind) { return Value; }

        EKind kind = Label;
        std::wstring text{};

        bool operator==(const Cell&) const = default;
    };

    explicit WoRxConfigurationTable(uint32_t columns = 0);

    void AddRow(const std::vector<Cell>& cells); // as many as there are columns

    void ChangeExpressions(const Change& change) override;
    bool Names(const std::wstring& parameter, const KYxNodeSet& without = {}) const override;

    // --- For other modules
    uint32_t NumRows() const { return m_columns ? uint32_t(m_cells.size()) / m_columns : 0; }
    uint32_t NumCols() const { return m_columns; }
    const Cell& GetCell(uint32_t row, uint32_t column) const { return m_cells[row * m_columns + column]; }

private:
    TQuValue<uint32_t> m_columns;
    TQuVector<Cell> m_cells{this, "cells"};
};

template <class Archive> void TQuFields(Archive& archive, WoRxConfigurationTable::Cell& cell)
{
    archive(cell.kind, cell.text);
}
