// The table of a family: which members it has, and in what they differ. The model states of a document have such a
// table too, which is another one.
#pragma once

#include "Windows/Guid.h"
#include "WyKernel/NamingTexts.h"
#include "tqu/FamilyTable.h"
#include "tqu/Value.h"

#include <functional>
#include <map>

class KYxDeselTable;
class KYxNode;
class KYxReal;
class ZOxSceneDoc;

// Which model states a change of the model applies to. The browser shows it and changes it.
struct YAZxScopeEdit
{
    enum EScope : uint32_t // files hold the numbers
    {
        ActiveState = 1,
        AllStates = 2,
        SomeStates = 3,
    };
    friend constexpr EScope TQuLast(EScope) { return SomeStates; }

    static EScope GetEditScope(const ZOxSceneDoc& document);
    static std::vector<uint32_t> GetMultiEditMembers(const ZOxSceneDoc& document); // the ids of those states
};

struct KYxDeselColumn
{
    enum EContent : int // files hold the numbers
    {
        Other = 0, // the table only keeps it
        Parameter = 1,
        Property = 2,
        Feature = 3,     // whether it is there
        WorkFeature = 4, // the same
        Component = 5,   // of an assembly: see QVxPartDeselUtil::EComponentAction
        MemberName = 6,
        PartNumber = 7,
        FileName = 8,
        TemplateRow = 9, // of the table that a placed feature template has
        SheetMetalRule = 10,
        UnfoldRule = 11,
    };
    friend constexpr EContent TQuLast(EContent) { return UnfoldRule; }

    std::wstring label{};
    EContent content = Other;
    uint32_t nodeId = 0; // what it is about: the label follows its name
    int key = -1;        // the place among the keys by which the user chooses a member; −1: it is none
    bool isCustom = false;
    YAZxFieldRange range{}; // where the cells have none of their own

    bool operator==(const KYxDeselColumn&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxDeselColumn& column)
    {
        archive(column.label, column.content, column.nodeId, column.key, column.isCustom, column.range);
    }
};

// Proposes names for new members: "plate-04" is that of the fourth row.
struct KYxDeselNamingScheme
{
    std::wstring memberName{}; // in front of the number
    std::wstring partNumber{}; // the same; empty: there is no proposal
    uint32_t digits = 2;       // at least

    // What the next row should have. Names that are taken are left out, also by a member whose row is gone.
    using IsMember = std::function<bool(const std::wstring& name)>;
    void GetStrings(const KYxDeselTable& table, std::wstring& partNumber, std::wstring& memberName,
                    const IsMember& wasMember = {}) const;

    bool operator==(const KYxDeselNamingScheme&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, KYxDeselNamingScheme& scheme)
    {
        archive(scheme.memberName, scheme.partNumber, scheme.digits);
    }
};

// An entry of the table in the browser: the table itself, a row, or a value of a key, below which the rows that have it
// stand. The table keeps them, and they never outlive it.
class KYxDeselTableNode : public TQuIDed
{
    TQU_META(KYxDeselTableNode)

public:
    enum ERow : int
    {
        Table = -1,
        Folder = -2,
    };

    KYxDeselTableNode(const TQuRef<KYxDeselTable>& table, const TQuRef<TQuIDed>& parent, std::wstring label,
                      uint32_t rowId);
    ~KYxDeselTableNode() override;

    int GetRow() const;                           // as it is now in the table, or one of ERow
    uint32_t GetRowId() const { return m_rowId; } // 0 for what is no row
    TQuRef<KYxDeselTable> GetTable() const;
    const TQuRef<TQuIDed>& GetParent() const { return m_parent; } // another such node or, above the table, what has it
    std::wstring GetLabel() const;                                // the name of the member; "d0 = 40 mm"

    // The next renaming asks nothing.
    bool SkipsRenameQuestion() const { return m_skipsRenameQuestion; }
    void SkipRenameQuestion(bool skips) { m_skipsRenameQuestion = skips; }

private:
    TQuRef<TQuIDed> m_table, m_parent;
    std::wstring m_label;
    uint32_t m_rowId;
    bool m_skipsRenameQuestion = false;
};

class KYxDeselTable : public TQuIDed, public KYxNamingTexts
{
    TQU_META(KYxDeselTable)

public:
    static constexpr uint32_t kIsEditable = 0x8;

    KYxDeselTable();

    bool IsOfFamily() const { return m_isOfFamily; } // otherwise it is that of the model states
    void SetOfFamily(const JAxGUID& id);
    const JAxGUID& GetFamilyId() const { return m_familyId; }
    uint32_t GetStatus() const { return m_status; }
    void SetStatus(uint32_t status) { m_status = status; }

    // --- Rows and columns. Row 0 has the labels.
    int NumRows() const { return int(m_rows.size()) + 1; }
    int NumCols() const { return int(m_columns.size()); }
    const KYxDeselColumn& GetColumn(int column) const { return m_columns[size_t(column)]; }
    std::wstring GetColumnLabel(int column) const;   // empty when there is none
    int FindColumn(const std::wstring& label) const; // −1 when there is none
    int FindColumn(KYxDeselColumn::EContent content) const;
    int FindColumnOf(uint32_t nodeId) const;
    const YAZxTableField& GetField(int row, int column) const; // an empty one when there is none
    YAZxTableFields GetFields(int row) const;

    void AddColumn(const KYxDeselColumn& column, const std::wstring& value = {}); // which all rows get
    void InsertRow(int row, YAZxTableFields fields = {});                         // moves those from there on
    void RemoveRow(int row);
    void SetField(int row, int column, const YAZxTableField& field);
    void SetRow(int row, const YAZxTableFields& fields);
    void SetOrder(const std::vector<uint32_t>& rowIds); // of all rows
    void CopyDataFrom(const KYxDeselTable& other);

    // Expressions for parameters, and their limits.
    void ChangeExpressions(const Change& change) override;
    bool Names(const std::wstring& parameter, const KYxNodeSet& without) const override;
    bool HasValuesOf(const KYxScalar& parameter) const override;

    // A row keeps its id for ever. In a table of model states it is that of the state.
    uint32_t GetRowId(int row) const;
    void SetRowId(int row, uint32_t id);
    std::wstring GetRowName(int row) const; // as the user knows the member
    int FindRow(uint32_t id) const;         // −1 when there is none

    int GetDefaultRow() const; // the one that the family itself shows; −1 without rows
    void SetDefaultRow(int row) { m_defaultRow = GetRowId(row); }

    const KYxDeselNamingScheme* GetNamingScheme() const { return m_hasNamingScheme ? &m_namingScheme.Get() : nullptr; }
    void SetNamingScheme(const KYxDeselNamingScheme& scheme);
    const std::wstring& GetHelpItem() const { return m_helpItem; }
    void SetHelpItem(const std::wstring& name) { m_helpItem = name; }
    // In what the family, or its model states, differ from its row, as the user knows: he isn't asked or told again.
    const std::wstring& GetWantedDifferences() const { return m_wantedDifferences; }
    void SetWantedDifferences(const std::wstring& text) { m_wantedDifferences = text; }

    // --- In the browser
    TQuRef<KYxDeselTableNode> GetRootNode() const;
    TQuRef<KYxDeselTableNode> GetRowNode(uint32_t rowId, const TQuRef<KYxDeselTableNode>& parent) const;
    TQuRef<KYxDeselTableNode> GetKeyNode(const std::wstring& label, const TQuRef<KYxDeselTableNode>& parent) const;

    // --- Of model states
    YAZxScopeEdit::EScope GetEditScope() const { return m_scope; }
    const std::vector<uint32_t>& GetMultiEditMembers() const { return m_members; }
    void SetEditScope(YAZxScopeEdit::EScope scope, const std::vector<uint32_t>& members = {});

    static uint64_t GetChangeCount() { return s_changeCount; } // grows with every change of any table, also by undo

protected:
    void OnMemberChanged() override; // the browser shows the table
    void OnErased() override { OnMemberChanged(); }
    void OnRestored() override { OnMemberChanged(); }

private:
    struct Row
    {
        uint32_t id = 0;
        YAZxTableFields fields{};

        bool operator==(const Row&) const = default;
        template <class Archive> friend void TQuFields(Archive& archive, Row& row) { archive(row.id, row.fields); }
    };

    static uint64_t s_changeCount;

    TQuRef<KYxNode> FindNode(const KYxDeselColumn& column) const;
    TQuRef<KYxReal> FindNumber(int column) const; // of whose expressions the column consists; may be empty
    TQuRef<KYxDeselTableNode> NeedNode(const std::wstring& key, const TQuRef<TQuIDed>& parent,
                                       const std::wstring& label, uint32_t rowId) const;

    TQuValue<uint32_t> m_status{this, kIsEditable, "status"};
    TQuValue<YAZxScopeEdit::EScope> m_scope{this, YAZxScopeEdit::ActiveState, "editScope"};
    TQuValue<std::vector<uint32_t>> m_members{this, {}, "multiEditMembers"};
    TQuValue<bool> m_isOfFamily{this, false, "isOfFamily"};
    TQuValue<JAxGUID> m_familyId{this, {}, "familyId"};
    TQuVector<KYxDeselColumn> m_columns{this, "columns"};
    TQuVector<Row> m_rows{this, "rows"};
    TQuValue<uint32_t> m_lastRowId{this, 0, "lastRowId"};
    TQuValue<uint32_t> m_defaultRow{this, 0, "defaultRow"}; // its id
    TQuValue<bool> m_hasNamingScheme{this, false, "hasNamingScheme"};
    TQuValue<KYxDeselNamingScheme> m_namingScheme{this, {}, "namingScheme"};
    TQuValue<std::wstring> m_helpItem{this, {}, "helpItem"};
    TQuValue<std::wstring> m_wantedDifferences{this, {}, "wantedDifferences"};
    mutable std::map<std::wstring, TQuRef<KYxDeselTableNode>> m_nodes; // by their labels, from the table on
};

// A copy in which somebody prepares a change: a new row, or the values that the user types for a member. Make it in a
// transient segment.
class KYxXLSDeselTable : public KYxDeselTable
{
    TQU_META(KYxXLSDeselTable)

public:
    KYxXLSDeselTable();
};

// What a cell, or the head of its column, says of the values that the user may type there.
class KYxTableCellInfo
{
public:
    KYxTableCellInfo(const KYxDeselTable& table, int row, int column);

    bool IsValid() const { return m_isValid; } // the cell is there
    bool IsRanged() const { return !m_range.IsEmpty(); }
    const std::wstring& Value() const { return m_value; }
    const std::wstring& Increment() const { return m_range.increment; }
    const std::wstring& Lower() const { return m_range.lower; }
    const std::wstring& Upper() const { return m_range.upper; }

protected:
    KYxTableCellInfo(bool isValid, YAZxFieldRange range) : m_isValid(isValid), m_range(std::move(range)) {}

private:
    bool m_isValid;
    std::wstring m_value;
    YAZxFieldRange m_range;
};

class KYxTableHeaderInfo : public KYxTableCellInfo
{
public:
    KYxTableHeaderInfo(const KYxDeselTable& table, int column);
};
