// What the chosen object refers to, or what refers to it.
#pragma once

#include "DebugCommands/Dump/DumpText.h"
#include "MFC/GdiObject.h"
#include "MFC/ListBox.h"

class QVxDumpHealth;

class QVxDumpDocListBox : public CListBox
{
public:
    QVxDumpDocListBox(IDumpObj::ERelation relation, QVxDumpHealth& health) : m_relation(relation), m_health(health) {}

    // Answers the caption of the relation, which is empty when the object doesn't use it. An object that is still there
    // stays selected.
    std::wstring ShowRelations(const TQuDumpRef& object);
    TQuDumpRef GetObject(int row) const;
    void CopyItemText(int row) const;

    void PreSubclassWindow() override;
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

private:
    struct Row
    {
        TQuDumpRef object;
        std::optional<QVxDumpTextFormat> format;
    };

    const IDumpObj::ERelation m_relation;
    QVxDumpHealth& m_health;
    std::vector<Row> m_rows;
    CFont m_boldFont;
};
