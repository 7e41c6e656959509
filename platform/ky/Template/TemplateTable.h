// The table from which an argument of a feature template takes its values, a row at a time: the sizes of a screw.
#pragma once

#include "ky/Template/TemplateArg.h"

class KYxComponent;

// Hangs on an argument of the kind Table.
class KYxTemplateTableArgAttr : public KYxAttribute
{
    TQU_META(KYxTemplateTableArgAttr)

public:
    KYxTemplateTableArgAttr();
    // The cells row by row; the default row is counted from 1 on.
    KYxTemplateTableArgAttr(const std::vector<std::wstring>& columns, const std::vector<std::wstring>& cells,
                            int32_t defaultRow);

    int32_t DefRow() const { return m_defaultRow; }
    const std::vector<std::wstring>& GetColumns() const { return m_columns; } // their labels
    const std::vector<std::wstring>& GetCells() const { return m_cells; }

protected:
    bool IsWhole() const override { return !m_columns->empty() && m_cells->size() % m_columns->size() == 0; }

private:
    TQuValue<std::vector<std::wstring>> m_columns{this, {}, "columns"};
    TQuValue<std::vector<std::wstring>> m_cells{this, {}, "cells"};
    TQuValue<int32_t> m_defaultRow{this, 1, "defaultRow"};
};

class KYxTemplateTableUtil
{
public:
    // The argument about which a column of a family's table is, such as "screw1:Size": the placed feature, and for what
    // the argument asks. Empty for other columns.
    static TQuRef<KYxTemplateArg> FindTableArg(const KYxComponent& component, const std::wstring& label);
};
