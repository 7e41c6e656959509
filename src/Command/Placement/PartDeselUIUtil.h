// What the tables of families need of the user interface: choices in their cells, and the dialog in which the user
// chooses the member that he wants to open.
#pragma once

#include "tqu/Ref.h"

class KYxComponent;
class KYxDeselTable;
class QVxGridCtrl;
class ZOxSceneDoc;

class QVxPartDeselUIUtil
{
public:
    // Where a grid shows the columns of the table.
    class ColumnIndexConverter
    {
    public:
        virtual ~ColumnIndexConverter() = default;
        virtual uint32_t ToGrid(int column) const = 0;
        virtual int ToTable(uint32_t column) const = 0;
    };

    enum DropDownType
    {
        AssemblyFamily = 1,
        Representations = 2,
        SheetMetalFamily = 3,
        PartFamily = 4,
    };
    static DropDownType GetDropDownType(const TQuRef<KYxComponent>& component);

    // For rows of the grid in which new members are typed: the cells of columns with a closed set of values offer that
    // set, and empty ones show what members have without a value.
    static void DeselUIInitializeDropdowns(const TQuRef<KYxDeselTable>& table, const TQuRef<KYxComponent>& component,
                                           QVxGridCtrl& grid, uint32_t firstRow, uint32_t lastRow,
                                           const ColumnIndexConverter& converter, DropDownType type);

    // Lets the user choose a member of the family. Answers its document, and the given one when he has chosen none or
    // the document is no family.
    static ZOxSceneDoc* GetMemberDocumentThroughDialog(ZOxSceneDoc* document);
};
