/*
 * Carries out changes to the table of a family: creating, adding, updating, sorting, renaming and
 * deleting. Each request keeps plain values such as text, row numbers or a node id, and looks up
 * the table only when it is executed; all but the creating one fail when there is none. Where
 * cells change, CheckTable comes last, after UnifyKeys if new values may have come into the key
 * columns. Its error is returned with the table already changed, as the requests undo nothing
 * themselves. Members start at row 1, and so do the loops.
 */
#include "QvSrv/Family/TableRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Family/TableOffer.h"
#include "QvSrv/Family/TableText.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/Family/ExtractedFeature.h"
#include "ky/Part/Part.h"

#include <algorithm>

IMPLEMENT_CHANGE_REQUEST(QVxCreateTableRequest, ZOxChangeRequest, L"CreateFamilyTable")
IMPLEMENT_CHANGE_REQUEST(QVxAddTableRowRequest, ZOxChangeRequest, L"AddMember")
IMPLEMENT_CHANGE_REQUEST(QVxPushTableRequest, ZOxChangeRequest, L"UpdateMembers")
IMPLEMENT_CHANGE_REQUEST(QVxSortTableRequest, ZOxChangeRequest, L"SortMembers")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteTableRequest, ZOxChangeRequest, L"DeleteFamilyTable")
IMPLEMENT_CHANGE_REQUEST(QVxDeleteFeatureTableRequest, ZOxChangeRequest, L"DeleteFeatureTable")
IMPLEMENT_CHANGE_REQUEST(QIxDeselRenameReq, ZOxChangeRequest, L"RenameMember")

namespace {
// Who chooses a member by its keys finds each value once: 40 beside 40 mm becomes 40 mm too. What names parameters
// comes to something else in each row.
void UnifyKeys(const KYxComponent& component, const TQuRef<KYxDeselTable>& table)
{
    const KYxUnitContext context(component.GetFragment()->GetUnitManager());
    for (const int column : QVxPartDeselUtil::GetKeyList(table)) {
        // The first spelling from the top wins, separately in each column. With 40 mm, 40 and 4 cm
        // in rows 1 to 3, the list gets 40 mm from row 1, and the other two cells are overwritten
        // with it.
        std::vector<std::wstring> known;
        // A key that has lost its column comes as −1, and the condition then skips it without
        // reading a cell.
        for (int row = 1; column >= 0 && row < table->NumRows(); ++row) {
            const std::wstring text = QVxPartDeselUtil::GetCellValue(table, row, column);
            if (!KYxUnitEquationParser::ParseSimpleExpression(text, context))
                continue;
            const auto same = std::ranges::find_if(known, [&](const std::wstring& other) {
                return QVxPartDeselUtil::IsSameText(component, *table, column, text, other);
            });
            if (same == known.end())
                known.push_back(text);
            else
                QVxPartDeselUtil::SetCellValue(table, row, column, *same);
        }
    }
}
} // namespace

// --- The whole table -------------------------------------------------------------------------------------------------

QVxCreateTableRequest::QVxCreateTableRequest(const std::wstring& text)
    : ZOxChangeRequest(MSG_QV_CREATE_TABLE, TQU_CHANGES_MODEL), m_text(text)
{
}

JAxResult QVxCreateTableRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    if (!component)
        return JAxResult(MSG_QV_NO_FAMILY);
    const TQuRef<KYxDeselTable> before = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    const auto table = TQuNew<KYxDeselTable>(document->GetTQuDb().MainSegment());
    JAxGUID id = before ? before->GetFamilyId() : JAxGUID(); // its members stay members
    if (!before)
        id.Randomize();
    table->SetOfFamily(id);
    // The new table isn't attached yet and the old one is still there, so a text that can't be
    // read leaves the family with the table it had.
    if (const JAxResult error = QVxTableText::Read(m_text, *component, *table); error.IsError())
        return error;
    // The old table has to go before anything below looks up the table by the document, as
    // QVxTableOffer does; it must find the new one.
    TQuRefDeleteTarget(before);
    TQu::AddAttribute(*component, *table);
    QVxPartDeselUtil::MarkParameters(*component);
    if (const JAxResult error = QVxPartDeselUtil::CheckTable(table); error.IsError())
        return error;
    UnifyKeys(*component, table);
    // An assembly that already is what its row says is finished here. A part goes on in either
    // case and gets its row applied.
    if (!TQuRefCast<KYxPart>(component) && !QVxTableOffer(*document).IsNeeded())
        return {};
    // This is a copy, so emptying its component cells leaves the table itself complete. ApplyRow
    // takes an empty cell as "leave the model as it is". The fields have the same order as the
    // columns, so one index serves both.
    YAZxTableFields shown = table->GetFields(table->GetDefaultRow());
    for (size_t column = 0; column < shown.size(); ++column)
        if (table->GetColumn(int(column)).content == KYxDeselColumn::Component)
            shown[column].SetData({}); // other members need the components that the row leaves out
    if (const JAxResult error = QVxPartDeselUtil::ApplyRow(*component, *table, shown); error.IsError())
        return error;
    // What still differs now is recorded as wanted. The offer made for the documents in
    // TableOffer.cpp compares this text and stays silent until the differences read otherwise.
    table->SetWantedDifferences(QVxTableOffer(*document).GetDifferences()); // the assembly keeps its components
    return {};
}

void QVxCreateTableRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Table", m_text);
}

QVxDeleteTableRequest::QVxDeleteTableRequest() : ZOxChangeRequest(MSG_QV_DELETE_TABLE, TQU_CHANGES_MODEL) {}

namespace {
JAxResult DeleteTable(const ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    TQuRefDeleteTarget(table);
    // The marks depend on which parameters have a column, so they are renewed only once the table
    // is gone.
    QVxPartDeselUtil::MarkParameters(*KYxComponent::Of(document->GetTQuDb()));
    return {};
}
} // namespace

JAxResult QVxDeleteTableRequest::_Execute(ZOxSceneDoc* document)
{
    return DeleteTable(document);
}

QVxDeleteFeatureTableRequest::QVxDeleteFeatureTableRequest(const TQuRef<KYxInstance>& feature)
    : ZOxChangeRequest(MSG_QV_DELETE_TABLE, TQU_CHANGES_MODEL), m_featureId(feature ? feature->GetNodeId() : 0)
{
}

JAxResult QVxDeleteFeatureTableRequest::_Execute(ZOxSceneDoc* document)
{
    const auto* extracted =
        TQu::InterfaceSet(document->GetTQuDb()).Find<QOxExtractedFeature>(JAxGuidForQOxExtractedFeature);
    const TQuRef<KYxInstance> feature = extracted ? extracted->GetInstance() : nullptr;
    // The id doesn't select a table, it only confirms that the request means the feature this
    // document was extracted with. Another feature gets the same error as a document without a
    // table.
    return feature && feature->GetNodeId() == m_featureId ? DeleteTable(document) : JAxResult(MSG_QV_NO_FAMILY);
}

void QVxDeleteFeatureTableRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_featureId);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

QVxAddTableRowRequest::QVxAddTableRowRequest() : QVxAddTableRowRequest(YAZxTableFields()) {}

QVxAddTableRowRequest::QVxAddTableRowRequest(const YAZxTableFields& fields)
    : ZOxChangeRequest(MSG_QV_ADD_TABLE_ROW, TQU_CHANGES_MODEL), m_fields(fields)
{
}

JAxResult QVxAddTableRowRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    // Being last, the new row adapts to the others in UnifyKeys and not the reverse: its 4 cm
    // becomes the 40 mm of an earlier member.
    table->InsertRow(table->NumRows(), m_fields);
    UnifyKeys(*KYxComponent::Of(document->GetTQuDb()), table);
    return QVxPartDeselUtil::CheckTable(table);
}

void QVxAddTableRowRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    QVxExchangeFields(arguments, m_fields);
}

void QVxExchangeFields(ZOxRequestArguments& arguments, YAZxTableFields& fields)
{
    // Each cell's values go through locals because the field is read and written by separate
    // methods. The cell's number is appended to the argument names, which keeps the cells of one
    // row apart.
    arguments.List(L"Cell", fields, [&](YAZxTableField& field, const std::wstring& number) {
        std::wstring text = field.GetData();
        bool isCustom = field.IsCustom();
        YAZxFieldRange range = field.GetRange();
        arguments(L"Cell" + number, text);
        arguments.Optional(L"Custom" + number, isCustom);
        arguments.Optional(L"Lower" + number, range.lower);
        arguments.Optional(L"Upper" + number, range.upper);
        arguments.Optional(L"Increment" + number, range.increment);
        field.SetData(text);
        field.SetCustom(isCustom);
        field.SetRange(range);
    });
}

QVxPushTableRequest::QVxPushTableRequest(const std::set<int>& rows)
    : ZOxChangeRequest(MSG_QV_PUSH_TABLE, TQU_CHANGES_MODEL), m_rows(rows.begin(), rows.end())
{
}

JAxResult QVxPushTableRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    for (const int row : m_rows) {
        // The numbers may come from the arguments and not from a comparison with this table, so
        // each is checked before its row is touched.
        if (row < 1 || row >= table->NumRows())
            return JAxResult(MSG_QV_NO_TABLE_ROW, {std::to_wstring(row)});
        // An empty difference means that the cell is right or leaves the matter open. Writing it
        // would erase the cell.
        for (int column = 0; column < table->NumCols(); ++column)
            if (const std::wstring text = QVxPartDeselUtil::GetDifference(*component, *table, row, column);
                !text.empty())
                QVxPartDeselUtil::SetCellValue(table, row, column, text);
    }
    // The model may spell a size otherwise than the members that already have this key value.
    UnifyKeys(*component, table);
    return QVxPartDeselUtil::CheckTable(table);
}

void QVxPushTableRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Row", m_rows, [&](int& row, const std::wstring& number) { arguments(L"Row" + number, row); });
}

QVxSortTableRequest::QVxSortTableRequest(int column, bool isAscending)
    : ZOxChangeRequest(MSG_QV_SORT_TABLE, TQU_CHANGES_MODEL), m_column(column), m_isAscending(isAscending)
{
}

JAxResult QVxSortTableRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    if (m_column < 0 || m_column >= table->NumCols())
        return JAxResult(MSG_QV_NO_TABLE_COLUMN, {std::to_wstring(m_column)});
    // Without a numeric parameter behind the column, every entry below counts as text.
    const auto parameter = TQuRefCast<KYxReal>(
        KYxComponent::Of(document->GetTQuDb())->GetFragment()->GetNode(table->GetColumn(m_column).nodeId));
    // The sort key of a row, worked out once, with the row's id, since row numbers lose their
    // meaning when the order changes.
    struct Entry
    {
        bool isText = true;
        double value = 0;
        std::wstring text{};
        uint32_t id = 0;
    };
    std::vector<Entry> entries;
    for (int row = 1; row < table->NumRows(); ++row) {
        Entry entry{.text = table->GetField(row, m_column).GetData(), .id = table->GetRowId(row)};
        entry.isText = !parameter || !KYxPartDeselUtil::GetNumber(*parameter, entry.text, entry.value);
        entries.push_back(std::move(entry));
    }
    std::ranges::stable_sort(entries, [&](const Entry& left, const Entry& right) {
        // Numbers come before texts and are compared by value: 9 mm, 10 mm, then a word. As plain
        // text, 10 mm would precede 9 mm.
        const auto less = [](const Entry& one, const Entry& other) {
            return one.isText != other.isText ? other.isText
                   : one.isText               ? one.text < other.text
                                              : one.value < other.value; // however it is written
        };
        // Swapping the sides, instead of negating the result, keeps equal entries "not less" both
        // ways, as the sort requires. They stay in their former order in either direction, while
        // texts come first when descending.
        return m_isAscending ? less(left, right) : less(right, left);
    });
    std::vector<uint32_t> order;
    for (const Entry& entry : entries)
        order.push_back(entry.id);
    // The shown member is remembered by its id before the rows move. If it goes from row 3 to row
    // 1, FindRow gives 1 and the family still shows the same member.
    const uint32_t shown = table->GetRowId(table->GetDefaultRow());
    table->SetOrder(order);
    table->SetDefaultRow(table->FindRow(shown)); // also when it was only the first one
    return {};
}

void QVxSortTableRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Column", m_column);
    arguments(L"Ascending", m_isAscending);
}

// Without a node the row is 0, which _Execute refuses as no member.
QIxDeselRenameReq::QIxDeselRenameReq(const TQuRef<KYxDeselTableNode>& node, const std::wstring& name)
    : ZOxChangeRequest(MSG_QV_RENAME, TQU_CHANGES_MODEL), m_row(node ? node->GetRow() : 0), m_name(name)
{
}

JAxResult QIxDeselRenameReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(document);
    if (!table)
        return JAxResult(MSG_QV_NO_FAMILY);
    if (m_row < 1 || m_row >= table->NumRows())
        return JAxResult(MSG_QV_NO_TABLE_ROW, {std::to_wstring(m_row)});
    int column = QVxPartDeselUtil::GetMemberNameCol(table);
    if (column < 0) { // the others are still called by their numbers
        // The count before AddColumn is the index of the column to come: with columns 0 to 2 it is
        // 3.
        column = table->NumCols();
        table->AddColumn({.label = L"Member", .content = KYxDeselColumn::MemberName});
        for (int row = 1; row < table->NumRows(); ++row)
            QVxPartDeselUtil::SetCellValue(table, row, column, std::to_wstring(row));
    }
    // The name is written after the numbers, which would otherwise overwrite it. Calling row 2 "3"
    // in a family that had no names clashes with row 3, and CheckTable looks for such doubles.
    QVxPartDeselUtil::SetCellValue(table, m_row, column, m_name);
    return QVxPartDeselUtil::CheckTable(table);
}

void QIxDeselRenameReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Row", m_row);
    arguments(L"Name", m_name);
}
