// The table from which a feature template takes several values at once, a row at a time: the sizes of a screw.
#pragma once

#include "ky/Parameters/ParameterCopies.h"
#include "ky/Template/TemplateArg.h"

class KYxComponent;

// Hangs on an argument of the kind Table.
class KYxTemplateTableArgAttr : public KYxAttribute
{
    TQU_META(KYxTemplateTableArgAttr)

public:
    KYxTemplateTableArgAttr();
    // The cells row by row; the default row is counted from 1 on. A column without a parameter only describes the rows.
    // What isn't named means the parameter that is called so.
    KYxTemplateTableArgAttr(const std::vector<std::wstring>& columns, const std::vector<TQuRef<KYxReal>>& parameters,
                            const std::vector<std::wstring>& cells, int32_t defaultRow, const KYxNamedReals& named);

    int32_t DefRow() const { return m_defaultRow; }
    void SetDefRow(int32_t row) { m_defaultRow = row; }
    const std::vector<std::wstring>& GetColumns() const { return m_columns; }          // their labels
    const std::vector<TQuRef<KYxReal>>& GetParameters() const { return m_parameters; } // one for each column
    const std::vector<std::wstring>& GetCells() const { return m_cells; } // by which the user knows the rows
    std::wstring GetValue(size_t cell) const { return kyx::NameNow(m_cells.Get()[cell], m_named.Get()); }

protected:
    bool IsWhole() const override
    {
        return !m_columns->empty() && m_cells->size() % m_columns->size() == 0 &&
               m_parameters.size() == m_columns->size();
    }

private:
    TQuValue<std::vector<std::wstring>> m_columns{this, {}, "columns"};
    TQuVector<TQuRef<KYxReal>> m_parameters{this, "parameters"};
    TQuValue<std::vector<std::wstring>> m_cells{this, {}, "cells"};
    TQuValue<int32_t> m_defaultRow{this, 1, "defaultRow"};
    TQuOrderedMap<std::wstring, TQuRef<KYxReal>> m_named{this, "named"};
};

class KYxTemplateTableUtil
{
public:
    // The argument about which a column of a family's table is, such as "screw1:Size". Empty for other columns.
    static TQuRef<KYxTemplateArg> FindTableArg(const KYxComponent& component, const std::wstring& label);
};
