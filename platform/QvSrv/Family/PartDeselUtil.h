// Reads and checks the tables of families.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Family/DeselTable.h"

#include <set>

class KYxComponent;
class KYxComponentInstance;
class KYxFamilyMember;

class QVxPartDeselUtil
{
public:
    // That of the model states; empty when there is none.
    static TQuRef<KYxDeselTable> FindDeselTable(const ZOxSceneDoc* document);
    // That of the family, with the row that it shows; empty when the document is no family.
    static TQuRef<KYxDeselTable> GetTableAndDefaultRow(const ZOxSceneDoc* document, int* defaultRow = nullptr);
    static int GetDefaultRow(const TQuRef<KYxDeselTable>& table); // −1 when there is none

    // --- Columns
    static std::wstring GetColumnLabel(const TQuRef<KYxDeselTable>& table, int column);
    // The columns by which the user chooses a member, in their order; −1 for a key that has lost its column.
    static std::vector<int> GetKeyList(const TQuRef<KYxDeselTable>& table);
    // The columns for which the user types a value when he makes this member.
    static std::vector<int> GetFreeList(const TQuRef<KYxDeselTable>& table, int row);
    static int GetMemberNameCol(const TQuRef<KYxDeselTable>& table); // −1 when there is none
    static int GetPartNumberCol(const TQuRef<KYxDeselTable>& table);
    static int GetFilenameCol(const TQuRef<KYxDeselTable>& table);
    // Such a cell names the file with its extension, however that is written, or without.
    static std::wstring StripExtension(const std::wstring& name, const std::wstring& extension);

    // --- Cells
    static std::wstring GetCellValue(const TQuRef<KYxDeselTable>& table, int row, int column);
    // Only in a table that isn't shown to the user yet, or in a change request.
    static void SetCellValue(const TQuRef<KYxDeselTable>& table, int row, int column, const std::wstring& text);
    static std::wstring GetRowName(const TQuRef<KYxDeselTable>& table, int row); // as the user knows the member
    static int GetIndexFromRowName(const TQuRef<KYxDeselTable>& table, const std::wstring& memberName); // −1: none
    // What the user may type into a custom cell; false when it has no limits.
    static bool GetMinMax(const TQuRef<KYxDeselTable>& table, int row, int column, std::wstring& nominal,
                          std::wstring& lower, std::wstring& upper);
    static bool IsValidKeyValue(const std::wstring& value, int column, const TQuRef<KYxDeselTable>& table);

    // Whether the user has given the member other values than its family proposes.
    static bool HasOwnValues(const KYxFamilyMember& member);

    // --- The whole table
    static JAxResult SortTable(const TQuRef<KYxDeselTable>& table, int column, bool isAscending); // one undo step
    static JAxResult
    CheckTable(const TQuRef<KYxDeselTable>& table);              // values of other units, two members of one name, …
    static bool VerifyTable(const TQuRef<KYxDeselTable>& table); // the same, and tells the user
    // The family was changed and no longer is what its row says: the text names what differs, for a question whether
    // the row is to follow (QVxPushTableRequest). False when that can't be told.
    static bool VerifyDefaultRow(const ZOxSceneDoc* document, const TQuRef<KYxDeselTable>& table, std::wstring& text,
                                 bool& needsPush, std::set<int>& rows);
    // The sizes that only a model state has, though the row of the family says something else: "d0 = 8 cm (Low)".
    static std::vector<std::wstring> GetOwnOfStates(const ZOxSceneDoc& family);
    static bool IsTableGoodVerify(const ZOxSceneDoc* document); // without telling anybody

    // --- The model that a row describes
    static std::wstring GetModelText(const KYxComponent& component, const KYxDeselTable& table, int row, int column);
    // What the cell should say; empty when it is right, or leaves that open.
    static std::wstring GetDifference(const KYxComponent& component, const KYxDeselTable& table, int row, int column);
    static bool IsSameText(const KYxComponent& component, const KYxDeselTable& table, int column,
                           const std::wstring& text, const std::wstring& other); // 4 cm is 40 mm
    // Makes the model what the cells say, and computes it. Empty ones leave it as it is. The model states of a member
    // don't differ in what the table of its family tells.
    static JAxResult ApplyRow(KYxComponent& component, const KYxDeselTable& table, const YAZxTableFields& fields,
                              bool isForAllStates = false);
    // Says of the parameters that have a column in a family's table who decides about them. Those in which model states
    // differ are edited as all others.
    static void MarkParameters(const KYxComponent& component);

    // --- Properties of documents. A column names one as "General:Title".
    static bool IsPropertyCombine(const ZOxSceneDoc* document, const std::wstring& label, std::wstring& set,
                                  std::wstring& name);
    static std::wstring PropertyTabCombine(const std::wstring& set, const std::wstring& name);
    static bool PropertyTabNameToUIName(const ZOxSceneDoc* document, const std::wstring& set, const std::wstring& name,
                                        std::wstring& uiName);
    static bool PropertyUINameToTabName(const ZOxSceneDoc* document, const std::wstring& uiName, std::wstring& set,
                                        std::wstring& name);

    // --- Assemblies. "Plate:1:Include/Exclude" is a column about the component Plate:1.
    enum EComponentAction : int
    {
        NoAction = 0,
        Include = 1,
        ChooseMember = 2,
        Ground = 3,
        Adapt = 4,
        Structure = 5,
        Suppress = 7,
    };
    static bool DeselUIIsComponent(const TQuRef<KYxComponent>& component, const std::wstring& label,
                                   EComponentAction& action, TQuRef<KYxComponentInstance>* instance = nullptr);
    // Steps, work features and constraints of an assembly that a member can go without.
    static bool IsExclusionCandidate(const TQuRef<KYxComponent>& component, const std::wstring& label);
    static bool IsExclusionOrSuppressionCandidateUniqueName(const TQuRef<KYxComponent>& component,
                                                            const std::wstring& label);

    // --- Members
    static bool MatchingCustomMemberFile(const ZOxSceneDoc* family,
                                         const std::wstring& path); // a member of it, or of a variant of it

    // --- Tables of feature templates, whose rows the user sees as one text each
    static std::vector<int> GetToofmTableReplaceVector(const TQuRef<KYxDeselTable>& table); // the columns that count
    static int GetDifferenceColumn(const TQuRef<KYxDeselTable>& table); // the first in which rows differ; −1: none
    static std::wstring GetRowValueString(const TQuRef<KYxDeselTable>& table, int row, int column,
                                          const std::vector<int>& columns);
    static std::vector<std::wstring> GetRowValueStrings(const TQuRef<KYxDeselTable>& table); // from row 1 on
};
