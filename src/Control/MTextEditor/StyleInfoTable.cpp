/*
 * Appends a style and returns its index, counted from 0.
 */
#include "Control/MTextEditor/StyleInfoTable.h"

int CStyleInfoTable::AddEntry(const CStyleInfoEntry& entry)
{
    m_entries.push_back(entry);
    return GetSize() - 1;
}
