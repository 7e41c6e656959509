/*
 * Stores members as rows of texts under typed columns, and makes the browser's entries for them.
 * Callers count rows from 1, because row 0 stands for the labels; in m_rows the same row is one
 * place lower. Labels are worked out from the model's nodes when asked for, so a column follows
 * its renamed parameter. A changed cell goes from SetField through SetRow into m_rows. The default
 * row and the browser's nodes remember a row by its id, so they survive a new order. The naming
 * proposals and cell infos at the end only read the table.
 */
#include "ky/Family/DeselTable.h"

#include "QE/Entry.h"
#include "WyKernel/UnitEquationParser.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Family/ExtractedFeature.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDeselTable, TQuIDed)
TQU_META_IMPL(KYxXLSDeselTable, KYxDeselTable)
TQU_TRANSIENT_META_IMPL(KYxDeselTableNode, TQuIDed)

uint64_t KYxDeselTable::s_changeCount = 0;

KYxDeselTable::KYxDeselTable() = default;
KYxXLSDeselTable::KYxXLSDeselTable() = default;

void KYxDeselTable::OnMemberChanged()
{
    // One counter for all tables: who remembers an earlier count learns that some table changed,
    // not which one.
    ++s_changeCount;
    QExEntry::SetModified();
}

void KYxDeselTable::SetOfFamily(const JAxGUID& id)
{
    m_isOfFamily = true;
    m_familyId = id;
}

void KYxDeselTable::SetEditScope(YAZxScopeEdit::EScope scope, const std::vector<uint32_t>& members)
{
    m_scope = scope;
    m_members = members;
}

void KYxDeselTable::SetNamingScheme(const KYxDeselNamingScheme& scheme)
{
    m_hasNamingScheme = true;
    m_namingScheme = scheme;
}

// Row ids, the last id given and the default row go together: the default is an id and must find
// its row in the copy. Status, edit scope and wanted differences stay those of this table.
void KYxDeselTable::CopyDataFrom(const KYxDeselTable& other)
{
    m_isOfFamily = other.m_isOfFamily;
    m_familyId = other.m_familyId;
    m_columns = other.m_columns.Get();
    m_rows = other.m_rows.Get();
    m_lastRowId = other.m_lastRowId;
    m_defaultRow = other.m_defaultRow;
    m_hasNamingScheme = other.m_hasNamingScheme;
    m_namingScheme = other.m_namingScheme;
    m_helpItem = other.m_helpItem;
}

std::wstring KYxDeselTable::GetRowName(int row) const
{
    const int column = FindColumn(KYxDeselColumn::MemberName);
    const std::wstring name = column < 0 ? std::wstring() : GetField(row, column).GetData();
    // A row without a name goes by its number: the third is "3".
    return name.empty() ? std::to_wstring(row) : name;
}

// --- Columns ---------------------------------------------------------------------------------------------------------

TQuRef<KYxNode> KYxDeselTable::FindNode(const KYxDeselColumn& column) const
{
    // Node id 0 means that the column is about no node, so nothing is looked up and the stored
    // label counts.
    const TQuDatabase* database = column.nodeId ? TQu::DatabaseOf(this) : nullptr;
    const TQuRef<KYxDesignUnit> unit = database ? KYxDesignUnit::Of(*database) : nullptr;
    return unit ? unit->GetFragment()->GetNode(column.nodeId) : nullptr;
}

std::wstring KYxDeselTable::GetColumnLabel(int column) const
{
    if (column < 0 || column >= NumCols())
        return {};
    const KYxDeselColumn& head = GetColumn(column);
    const TQuRef<KYxNode> node = FindNode(head);
    if (!node)
        return head.label;
    const bool isAboutMore = head.content == KYxDeselColumn::Component || head.content == KYxDeselColumn::TemplateRow;
    // The stored label ends in what the column says of the node, which has to survive a renaming.
    // With "Arm:1: Include" and a node now named "Lever:1", the last colon starts ": Include",
    // which gives "Lever:1: Include".
    return isAboutMore ? node->GetName() + head.label.substr(head.label.rfind(L':')) : node->GetName();
}

// Compares the labels as they are now, not as stored: after a renaming only the new name finds the
// column. The first of equal labels wins.
int KYxDeselTable::FindColumn(const std::wstring& label) const
{
    for (int column = 0; column < NumCols(); ++column)
        if (GetColumnLabel(column) == label)
            return column;
    return -1;
}

int KYxDeselTable::FindColumn(KYxDeselColumn::EContent content) const
{
    for (int column = 0; column < NumCols(); ++column)
        if (GetColumn(column).content == content)
            return column;
    return -1;
}

int KYxDeselTable::FindColumnOf(uint32_t nodeId) const
{
    for (int column = 0; column < NumCols(); ++column)
        if (GetColumn(column).nodeId == nodeId)
            return column;
    return -1;
}

void KYxDeselTable::AddColumn(const KYxDeselColumn& column, const std::wstring& value)
{
    m_columns.push_back(column);
    // All rows are extended in a copy and put back at once, so the stored rows are set once, not
    // once for each row. The value lands under the new column only if the row had a field for
    // every earlier one.
    std::vector<Row> rows = m_rows;
    for (Row& row : rows)
        row.fields.emplace_back(value);
    m_rows = rows;
}

// --- Names of parameters in the cells --------------------------------------------------------------------------------

TQuRef<KYxReal> KYxDeselTable::FindNumber(int column) const
{
    // Empty for a column that holds no expressions; ChangeExpressions and Names skip such columns
    // by it.
    return GetColumn(column).content == KYxDeselColumn::Parameter ? TQuRefCast<KYxReal>(FindNode(GetColumn(column)))
                                                                  : nullptr;
}

void KYxDeselTable::ChangeExpressions(const Change& change)
{
    for (int column = 0; column < NumCols(); ++column) {
        const TQuRef<KYxReal> parameter = FindNumber(column);
        if (!parameter)
            continue;
        const auto changeText = [&](const std::wstring& text) { return change(text, parameter.get()); };
        const auto changeRange = [&](const YAZxFieldRange& range) {
            return YAZxFieldRange{changeText(range.lower), changeText(range.upper), changeText(range.increment)};
        };
        KYxDeselColumn head = GetColumn(column);
        head.range = changeRange(head.range);
        // Written only if a limit really changed, so that an unaffected column isn't set again.
        // SetField makes the same comparison for the cells.
        if (head != GetColumn(column))
            m_columns.Set(size_t(column), head);
        for (int row = 1; row < NumRows(); ++row) {
            YAZxTableField field = GetField(row, column);
            field.SetData(changeText(field.GetData()));
            field.SetRange(changeRange(field.GetRange()));
            SetField(row, column, field);
        }
    }
}

bool KYxDeselTable::Names(const std::wstring& parameter, const KYxNodeSet& without) const
{
    const auto names = [&](const std::wstring& text) { return KYxUnitEquationParser::Names(text, parameter); };
    const auto isInRange = [&](const YAZxFieldRange& range) {
        return names(range.lower) || names(range.upper) || names(range.increment);
    };
    for (int column = 0; column < NumCols(); ++column) {
        // Columns whose own parameter is in the given set don't count. FindNumber comes first, so
        // the set is only asked about a node that exists.
        if (!FindNumber(column) || without.contains(FindNode(GetColumn(column))))
            continue;
        if (isInRange(GetColumn(column).range))
            return true;
        for (int row = 1; row < NumRows(); ++row)
            if (names(GetField(row, column).GetData()) || isInRange(GetField(row, column).GetRange()))
                return true;
    }
    return false;
}

// Model states take theirs from what the user changes, and do without.
bool KYxDeselTable::HasValuesOf(const KYxScalar& parameter) const
{
    // The column alone decides, by node id: its cells may be empty, and the parameter may have
    // been renamed.
    return IsOfFamily() && std::ranges::any_of(m_columns, [&](const KYxDeselColumn& each) {
               return each.content == KYxDeselColumn::Parameter && each.nodeId == parameter.GetNodeId();
           });
}

// --- Rows ------------------------------------------------------------------------------------------------------------

const YAZxTableField& KYxDeselTable::GetField(int row, int column) const
{
    // Static, because a reference to it is returned. It also stands for fields that a short row
    // lacks, so callers need no check of their own.
    static const YAZxTableField kNone;
    if (row < 1 || row >= NumRows() || column < 0)
        return kNone;
    const YAZxTableFields& fields = m_rows[size_t(row) - 1].fields;
    return size_t(column) < fields.size() ? fields[size_t(column)] : kNone;
}

YAZxTableFields KYxDeselTable::GetFields(int row) const
{
    YAZxTableFields fields;
    if (row == 0)
        for (int column = 0; column < NumCols(); ++column)
            fields.emplace_back(GetColumnLabel(column));
    else if (row > 0 && row < NumRows())
        fields = m_rows[size_t(row) - 1].fields;
    return fields;
}

void KYxDeselTable::InsertRow(int row, YAZxTableFields fields)
{
    fields.resize(size_t(NumCols()));
    // Counts up before use, so the first id is 1 and 0 stays free for "no row". Removing a row
    // doesn't lower it, so the id isn't given out again.
    m_lastRowId = m_lastRowId + 1;
    // NumRows() is one behind the last row. With three rows, 99 becomes 4 and appends at index 3,
    // while 0 becomes 1 and inserts in front.
    m_rows.Insert(size_t(std::clamp(row, 1, NumRows())) - 1, {m_lastRowId, std::move(fields)});
}

// A removed default row leaves its id behind, which finds nothing any more; GetDefaultRow then
// takes the first row.
void KYxDeselTable::RemoveRow(int row)
{
    if (row >= 1 && row < NumRows())
        m_rows.Erase(size_t(row) - 1);
}

void KYxDeselTable::SetField(int row, int column, const YAZxTableField& field)
{
    if (column < 0 || column >= NumCols() || GetField(row, column) == field)
        return;
    YAZxTableFields fields = GetFields(row);
    // A row may have fewer fields than there are columns; without this the index could lie behind
    // its end.
    fields.resize(size_t(NumCols()));
    fields[size_t(column)] = field;
    SetRow(row, fields);
}

void KYxDeselTable::SetRow(int row, const YAZxTableFields& fields)
{
    // The row keeps its id. Row 0 is refused, so labels can't be overwritten through SetField
    // either.
    if (row >= 1 && row < NumRows())
        m_rows.Set(size_t(row) - 1, {GetRowId(row), fields});
}

void KYxDeselTable::SetOrder(const std::vector<uint32_t>& rowIds)
{
    std::map<uint32_t, const Row*> byId;
    for (const Row& row : m_rows)
        byId[row.id] = &row;
    std::vector<Row> rows;
    for (const uint32_t id : rowIds)
        if (const auto found = byId.find(id); found != byId.end())
            rows.push_back(*found->second);
    // Unknown ids were skipped above. The order is taken only if as many rows came together as the
    // table has: for rows 1, 2, 3 the list 3, 1 changes nothing. Until here byId points into
    // m_rows, so it mustn't change earlier.
    if (rows.size() == m_rows.size())
        m_rows = rows;
}

uint32_t KYxDeselTable::GetRowId(int row) const
{
    return row >= 1 && row < NumRows() ? m_rows[size_t(row) - 1].id : 0;
}

void KYxDeselTable::SetRowId(int row, uint32_t id)
{
    if (row >= 1 && row < NumRows())
        m_rows.Set(size_t(row) - 1, {id, GetFields(row)});
}

int KYxDeselTable::FindRow(uint32_t id) const
{
    const auto found = std::ranges::find(m_rows, id, &Row::id);
    // Id 0 is "none" and finds nothing, even if a row should have it.
    return id && found != m_rows.end() ? int(found - m_rows.begin()) + 1 : -1;
}

int KYxDeselTable::GetDefaultRow() const
{
    const int row = FindRow(m_defaultRow);
    return row > 0 ? row : m_rows.empty() ? -1 : 1;
}

// --- In the browser --------------------------------------------------------------------------------------------------

TQuRef<KYxDeselTableNode> KYxDeselTable::NeedNode(const std::wstring& key, const TQuRef<TQuIDed>& parent,
                                                  const std::wstring& label, uint32_t rowId) const
{
    // The same key gives the same node each time, so the browser's entries keep their identity.
    // Parent, label and row id count only when the node is first made; whatever tells two entries
    // apart must be in the key.
    TQuRef<KYxDeselTableNode>& node = m_nodes[key];
    if (!node)
        node = TQuNew<KYxDeselTableNode>(TQu::DatabaseOf(this)->TransientSegment(),
                                         TQuRef<KYxDeselTable>(const_cast<KYxDeselTable*>(this)), parent, label, rowId);
    return node;
}

TQuRef<KYxDeselTableNode> KYxDeselTable::GetRootNode() const
{
    const TQuDatabase& database = *TQu::DatabaseOf(this);
    const auto* extracted = TQu::InterfaceSet(database).Find<QOxExtractedFeature>(JAxGuidForQOxExtractedFeature);
    const TQuRef<KYxInstance> feature = extracted ? extracted->GetInstance() : nullptr;
    // In a feature template the table stands below the feature, otherwise below the design unit.
    return NeedNode({}, feature ? TQuRef<TQuIDed>(feature) : TQuRef<TQuIDed>(KYxDesignUnit::Of(database)), {}, 0);
}

TQuRef<KYxDeselTableNode> KYxDeselTable::GetRowNode(uint32_t rowId, const TQuRef<KYxDeselTableNode>& parent) const
{
    // Row 5 below the node with object id 12 has the key "#5", line break, "12". With the parent
    // in it, one row can stand in several folders, with a node in each.
    return NeedNode(L"#" + std::to_wstring(rowId) + L"\n" + std::to_wstring(parent->GetObjID()), parent, {}, rowId);
}

TQuRef<KYxDeselTableNode> KYxDeselTable::GetKeyNode(const std::wstring& label,
                                                    const TQuRef<KYxDeselTableNode>& parent) const
{
    return NeedNode(label + L"\n" + std::to_wstring(parent->GetObjID()), parent, label, 0);
}

KYxDeselTableNode::KYxDeselTableNode(const TQuRef<KYxDeselTable>& table, const TQuRef<TQuIDed>& parent,
                                     std::wstring label, uint32_t rowId)
    : m_table(table), m_parent(parent), m_label(std::move(label)), m_rowId(rowId)
{
}

KYxDeselTableNode::~KYxDeselTableNode() = default;

TQuRef<KYxDeselTable> KYxDeselTableNode::GetTable() const
{
    return TQuRefCast<KYxDeselTable>(m_table);
}

int KYxDeselTableNode::GetRow() const
{
    const TQuRef<KYxDeselTable> table = GetTable();
    const int row = table && m_rowId ? table->FindRow(m_rowId) : -1;
    // A node whose row is gone counts as a folder, not as the table. Only one with neither row id
    // nor label is the table.
    return row > 0 ? row : m_rowId || !m_label.empty() ? Folder : Table;
}

std::wstring KYxDeselTableNode::GetLabel() const
{
    const TQuRef<KYxDeselTable> table = GetTable();
    // Asked of the table each time, so a renamed member shows its new name on the same node.
    return table && m_rowId ? table->GetRowName(GetRow()) : m_label;
}

// --- Proposals and cells ---------------------------------------------------------------------------------------------

void KYxDeselNamingScheme::GetStrings(const KYxDeselTable& table, std::wstring& newPartNumber,
                                      std::wstring& newMemberName, const IsMember& wasMember) const
{
    const auto propose = [&](const std::wstring& prefix, KYxDeselColumn::EContent content) {
        const int column = table.FindColumn(content);
        if (prefix.empty() || column < 0)
            return std::wstring();
        // With three rows, two digits and "plate-", this starts at 4 and tries "plate-04", then
        // "plate-05" and so on until a name is free.
        for (int number = table.NumRows();; ++number) { // that of the next row
            std::wstring text = std::to_wstring(number);
            // The comparison keeps the unsigned difference from wrapping: 100 with two digits gets
            // no zeros and isn't cut.
            text.insert(0, digits > text.size() ? digits - text.size() : 0, L'0');
            text.insert(0, prefix);
            // Only member names are checked against former members. An empty function must not be
            // called, hence the test before it.
            bool isTaken = content == KYxDeselColumn::MemberName && wasMember && wasMember(text);
            for (int row = 1; row < table.NumRows() && !isTaken; ++row)
                isTaken = table.GetField(row, column).GetData() == text;
            if (!isTaken)
                return text;
        }
    };
    newPartNumber = propose(partNumber, KYxDeselColumn::PartNumber);
    newMemberName = propose(memberName, KYxDeselColumn::MemberName);
}

KYxTableCellInfo::KYxTableCellInfo(const KYxDeselTable& table, int row, int column)
    : m_isValid(row >= 1 && row < table.NumRows() && column >= 0 && column < table.NumCols()),
      m_value(table.GetField(row, column).GetData()), m_range(table.GetField(row, column).GetRange())
{
}

KYxTableHeaderInfo::KYxTableHeaderInfo(const KYxDeselTable& table, int column)
    : KYxTableCellInfo(column >= 0 && column < table.NumCols(),
                       column >= 0 && column < table.NumCols() ? table.GetColumn(column).range : YAZxFieldRange())
{
}
