/*
 * Remembers the chosen member and answers two questions about it: which file the user wants for
 * it, and what its cells hold. Both answers depend on the columns that the table leaves free in
 * the current row.
 */
#include "Command/Placement/PlaceDeselDlgData.h"

#include "QvSrv/Family/PartDeselUtil.h"
#include "ky/Component/Component.h"

void QVxPlaceDeselDlgData::Reset()
{
    m_lastRowPreviewed = m_currentRow = -1;
    m_isFileNameSpecified = false;
    m_fileName.Empty();
    m_generatesFileName = true;
    m_component = {};
    m_table = {};
}

CString QVxPlaceDeselDlgData::GetMemberFile() const
{
    // While names are generated, one counts only if the row has a free column; a chosen name
    // always counts.
    const bool isNamed = !m_generatesFileName || !QVxPartDeselUtil::GetFreeList(m_table, m_currentRow).empty();
    return m_isFileNameSpecified && isNamed ? m_fileName : CString();
}

YAZxTableFields QVxPlaceDeselDlgData::GetRowFields() const
{
    // Row 0 is no member either.
    if (!m_table || m_currentRow < 1)
        return {};
    YAZxTableFields fields = m_table->GetFields(m_currentRow);
    // A free column without a typed value keeps the table's cell.
    for (const int column : QVxPartDeselUtil::GetFreeList(m_table, m_currentRow))
        if (const QVxFreeData* typed = FindFreeData(column))
            fields[size_t(column)].SetData(typed->CurValue());
    return fields;
}
