/*
 * Reads and writes a component through the texts of a table attached to it, and judges whether
 * such a table makes sense. A component can carry two of these tables, told apart by IsOfFamily:
 * one with the members of a family and one with the model states. Row 0 stands for the headings,
 * members start at row 1, and -1 means that there is no such row or column. GetModelText and
 * GetDifference go from the model to text. ApplyRow goes the other way: it gathers what the cells
 * ask for, then carries it out in a fixed order. An empty cell asks for nothing.
 */
#include "QvSrv/Family/PartDeselUtil.h"

#include "JAx/Message.h"
#include "KU/PropertyManager.h"
#include "MFC/String.h"
#include "QvSrv/Document/DTUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/Family/TableRequests.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "QvSrv/SheetMetal/Part.h"
#include "QvSrv/Text/TextProperties.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Component/PartDeselUtil.h"
#include "ky/Family/FamilyMember.h"
#include "ky/LocalizedStrings.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Part/Suppression.h"
#include "ky/Template/TemplateTable.h"
#include "tqu/Owned.h"

#include <algorithm>
#include <optional>
#include <set>
#include <unordered_set>

using Content = KYxDeselColumn::EContent;

using ParameterTexts = std::vector<std::pair<TQuRef<KYxScalar>, std::wstring>>;

// --- Tables of documents ---------------------------------------------------------------------------------------------

namespace {
// The first attached table of the wanted kind. Without a document, a component or such a table the
// result is an empty reference, which the methods that look for a table here pass on to their
// callers.
TQuRef<KYxDeselTable> FindTable(const ZOxSceneDoc* document, bool isOfFamily)
{
    if (const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr)
        for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*component))
            if (const auto table = TQuRefCast<KYxDeselTable>(attribute); table && table->IsOfFamily() == isOfFamily)
                return table;
    return {};
}

// A table that is in no database has no component. CheckTable tests for this, while the methods
// that compare texts use the result as it comes and so need a table that belongs to a document.
TQuRef<KYxComponent> ComponentOf(const KYxDeselTable& table)
{
    const TQuDatabase* database = TQu::DatabaseOf(&table);
    return database ? KYxComponent::Of(*database) : nullptr;
}

// An empty result has two meanings: the column is not about a node at all (its id is 0), or the
// node it was about is gone. Whoever has to tell them apart looks at nodeId too, as CheckTable
// does.
TQuRef<KYxNode> FindNodeOf(const KYxComponent& component, const KYxDeselTable& table, int column)
{
    const uint32_t id = table.GetColumn(column).nodeId;
    return id ? component.GetFragment()->GetNode(id) : nullptr;
}

// What the column chooses for the parameters of a placed feature template, by the texts of its rows.
std::vector<std::pair<std::wstring, ParameterTexts>> GetTemplateRows(const KYxComponent& component,
                                                                     const std::wstring& label)
{
    const TQuRef<KYxTemplateArg> arg = KYxTemplateTableUtil::FindTableArg(component, label);
    const TQuOwned table(QVxTooformUtil::TableArgToDeselTable(arg));
    std::vector<std::pair<std::wstring, ParameterTexts>> rows;
    // The values lie in one sequence, row after row, so the count runs on and is not reset for
    // each row. With 3 parameters the second row takes values 3 to 5. It has to advance for a
    // missing parameter or an empty value too, or all that follow would shift; that is why it is
    // raised before either is tested.
    size_t cell = 0;
    for (const std::wstring& text : QVxPartDeselUtil::GetRowValueStrings(table)) {
        ParameterTexts& values = rows.emplace_back(text, ParameterTexts()).second;
        const auto sizes = TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg);
        for (const TQuRef<KYxReal>& parameter : sizes->GetParameters())
            if (const std::wstring value = sizes->GetValue(cell++); parameter && !value.empty())
                values.emplace_back(parameter, value);
    }
    return rows;
}
} // namespace

// The table of the model states, which is the one that is not of a family.
TQuRef<KYxDeselTable> QVxPartDeselUtil::FindDeselTable(const ZOxSceneDoc* document)
{
    return FindTable(document, false);
}

// The table of the family. The row is written only when the caller asks for it, and is -1 when
// there is no table.
TQuRef<KYxDeselTable> QVxPartDeselUtil::GetTableAndDefaultRow(const ZOxSceneDoc* document, int* defaultRow)
{
    const TQuRef<KYxDeselTable> table = FindTable(document, true);
    if (defaultRow)
        *defaultRow = GetDefaultRow(table);
    return table;
}

int QVxPartDeselUtil::GetDefaultRow(const TQuRef<KYxDeselTable>& table)
{
    return table ? table->GetDefaultRow() : -1;
}

// --- Columns ---------------------------------------------------------------------------------------------------------

std::wstring QVxPartDeselUtil::GetColumnLabel(const TQuRef<KYxDeselTable>& table, int column)
{
    return table ? table->GetColumnLabel(column) : std::wstring();
}

// The place in the result is the number of the key and the entry is its column, with -1 where a
// number is not in use. If column 0 has key 2 and column 3 has key 0, the result is {3, -1, 0}. A
// negative key marks a column that is no key; of two columns with the same key the later one
// stays.
std::vector<int> QVxPartDeselUtil::GetKeyList(const TQuRef<KYxDeselTable>& table)
{
    std::vector<int> keys;
    for (int column = 0; table && column < table->NumCols(); ++column)
        if (const int key = table->GetColumn(column).key; key >= 0) {
            keys.resize(std::max(keys.size(), size_t(key) + 1), -1);
            keys[size_t(key)] = column;
        }
    return keys;
}

// A value is free when the whole column is custom or just the cell in this row. A row outside the
// members gives an empty list, so the -1 of a name that was not found can be passed in as it is.
std::vector<int> QVxPartDeselUtil::GetFreeList(const TQuRef<KYxDeselTable>& table, int row)
{
    std::vector<int> columns;
    if (table && row >= 1 && row < table->NumRows())
        for (int column = 0; column < table->NumCols(); ++column)
            if (table->GetColumn(column).isCustom || table->GetField(row, column).IsCustom())
                columns.push_back(column);
    return columns;
}

int QVxPartDeselUtil::GetMemberNameCol(const TQuRef<KYxDeselTable>& table)
{
    return table ? table->FindColumn(Content::MemberName) : -1;
}

int QVxPartDeselUtil::GetPartNumberCol(const TQuRef<KYxDeselTable>& table)
{
    return table ? table->FindColumn(Content::PartNumber) : -1;
}

int QVxPartDeselUtil::GetFilenameCol(const TQuRef<KYxDeselTable>& table)
{
    return table ? table->FindColumn(Content::FileName) : -1;
}

std::wstring QVxPartDeselUtil::StripExtension(const std::wstring& name, const std::wstring& extension)
{
    // The smaller of both lengths keeps the subtraction from going below zero when the name is
    // shorter than the extension. "Plate.IPT" with ".ipt" gives 9 - 4 = 5 and so "Plate", since
    // case does not count; "a" gives 0, is compared as a whole and stays.
    const size_t size = name.size() - std::min(name.size(), extension.size());
    const bool hasOne = CString(name.substr(size)).CompareNoCase(extension.c_str()) == 0;
    return CString(hasOne ? name.substr(0, size) : name).Trim();
}

// --- Cells -----------------------------------------------------------------------------------------------------------

std::wstring QVxPartDeselUtil::GetCellValue(const TQuRef<KYxDeselTable>& table, int row, int column)
{
    // Row 0 reads the heading, so that callers can go over the table as the user sees it.
    return !table ? std::wstring() : row == 0 ? table->GetColumnLabel(column) : table->GetField(row, column).GetData();
}

void QVxPartDeselUtil::SetCellValue(const TQuRef<KYxDeselTable>& table, int row, int column, const std::wstring& text)
{
    if (!table)
        return;
    // The field is taken as a copy and put back whole, so that what it holds besides its text goes
    // along.
    YAZxTableField field = table->GetField(row, column);
    field.SetData(text);
    table->SetField(row, column, field);
}

// A member without a name goes by its row number. GetIndexFromRowName compares only the texts in
// the cells, so it does not find a row by this substitute.
std::wstring QVxPartDeselUtil::GetRowName(const TQuRef<KYxDeselTable>& table, int row)
{
    const std::wstring name = GetCellValue(table, row, GetMemberNameCol(table));
    return name.empty() ? std::to_wstring(row) : name;
}

// The first row with exactly this name, case included, or -1 when no row or no name column is
// there.
int QVxPartDeselUtil::GetIndexFromRowName(const TQuRef<KYxDeselTable>& table, const std::wstring& memberName)
{
    const int column = GetMemberNameCol(table);
    for (int row = 1; column >= 0 && row < table->NumRows(); ++row)
        if (table->GetField(row, column).GetData() == memberName)
            return row;
    return -1;
}

bool QVxPartDeselUtil::GetMinMax(const TQuRef<KYxDeselTable>& table, int row, int column, std::wstring& nominal,
                                 std::wstring& lower, std::wstring& upper)
{
    if (!table)
        return false;
    const KYxTableCellInfo cell(*table, row, column);
    const KYxTableHeaderInfo head(*table, column);
    if (!cell.IsValid() || (!cell.IsRanged() && !head.IsRanged()))
        return false;
    nominal = cell.Value();
    // Each limit is taken by itself: one that the cell leaves empty comes from the heading. With 1
    // to 10 in the heading and only an upper limit of 8 in the cell, the result is 1 to 8. A limit
    // that neither gives stays empty.
    lower = cell.Lower().empty() ? head.Lower() : cell.Lower();
    upper = cell.Upper().empty() ? head.Upper() : cell.Upper();
    return true;
}

bool QVxPartDeselUtil::IsValidKeyValue(const std::wstring& value, int column, const TQuRef<KYxDeselTable>& table)
{
    for (int row = 1; table && row < table->NumRows(); ++row)
        if (table->GetField(row, column).GetData() == value)
            return true;
    return false;
}

// Compares what was typed for this member with what the family's row says now. A family that
// cannot be loaded, or that no longer has a row of this name, gives false, since there is nothing
// to compare with.
bool QVxPartDeselUtil::HasOwnValues(const KYxFamilyMember& member)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    ZOxSceneDoc* family = nullptr;
    if (documents.LoadDocument(member.GetFamilyFile(), family).IsError())
        return false;
    // Has to live until the end of the method: the table and the texts compared below belong to
    // the family's document.
    const std::shared_ptr<const void> keeper = documents.KeepOpen(*family);
    const TQuRef<KYxDeselTable> table = GetTableAndDefaultRow(family);
    const KYxFamilyMember::Origin& origin = member.GetOrigin();
    const int row = GetIndexFromRowName(table, origin.memberName);
    return std::ranges::any_of(GetFreeList(table, row), [&](int column) {
        const std::wstring* const typed = origin.FindTyped(*table, column);
        return typed && !IsSameText(*ComponentOf(*table), *table, column, *typed, GetCellValue(table, row, column));
    });
}

// --- The whole table -------------------------------------------------------------------------------------------------

JAxResult QVxPartDeselUtil::SortTable(const TQuRef<KYxDeselTable>& table, int column, bool isAscending)
{
    // The table is not sorted here but by a request to its own document, so a table for which no
    // document is found gives an error.
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(table);
    return document ? document->ProcessChangeRequest(*MakeCounted<QVxSortTableRequest>(column, isAscending))
                    : JAxResult(MSG_QV_NO_FAMILY);
}

namespace {
// What the cells of a column about a component can say.
bool SaysOf(QVxPartDeselUtil::EComponentAction action, const std::wstring& text)
{
    using Words = KYxPartDeselUtil;
    const auto isOneOf = [&](std::initializer_list<Words::EWord> words) {
        return std::ranges::any_of(words, [&](Words::EWord word) { return Words::IsWord(text, word); });
    };
    // Include and Suppress share their words, as a cell of either may say that the component is
    // there or away. Other actions, such as choosing a member, take names that no fixed list of
    // words could hold, so any text passes here.
    switch (action) {
    case QVxPartDeselUtil::Ground:
        return isOneOf({Words::Grounded, Words::Ungrounded});
    case QVxPartDeselUtil::Adapt:
        return isOneOf({Words::Adaptive, Words::NonAdaptive, Words::Flexible});
    case QVxPartDeselUtil::Structure:
        return isOneOf({Words::StructureDefault, Words::StructureOverride});
    case QVxPartDeselUtil::Include:
    case QVxPartDeselUtil::Suppress:
        return isOneOf({Words::Included, Words::Excluded, Words::Suppressed, Words::Unsuppressed});
    default:
        return true;
    }
}

bool IsThereWord(const std::wstring& text)
{
    // Words for being away count here as well. This asks whether the text speaks of presence at
    // all; IsAwayWord then tells which of the two it says.
    return KYxPartDeselUtil::IsInclude(text) || KYxPartDeselUtil::IsExclude(text) ||
           KYxPartDeselUtil::IsSuppress(text) || KYxPartDeselUtil::IsUnSuppress(text);
}

bool IsAwayWord(const std::wstring& text)
{
    return KYxPartDeselUtil::IsExclude(text) || KYxPartDeselUtil::IsSuppress(text);
}

// Of sheet metal, that the column chooses.
std::optional<ZUxSheetMetalPart::ERule> GetRuleOf(const KYxDeselColumn& column)
{
    // No value means that the column chooses no rule, so callers also use this as the test for
    // such a column.
    if (column.content == Content::SheetMetalRule)
        return ZUxSheetMetalPart::SheetMetalRule;
    return column.content == Content::UnfoldRule ? std::optional(ZUxSheetMetalPart::UnfoldRule) : std::nullopt;
}

// What the cells of a column can say.
class ColumnWords
{
public:
    // Made once for a column and then asked for each of its rows, so that the choices of a
    // template or of the rules are gathered only once. A component column whose heading does not
    // resolve to an instance and an action is not held to any words.
    ColumnWords(const TQuRef<KYxComponent>& component, const KYxDeselTable& table, int column)
        : m_parameter(TQuRefCast<KYxScalar>(FindNodeOf(*component, table, column)))
    {
        const KYxDeselColumn& head = table.GetColumn(column);
        const std::wstring label = table.GetColumnLabel(column);
        m_isStep = head.content == Content::Feature || head.content == Content::WorkFeature;
        m_isOfComponent =
            head.content == Content::Component && QVxPartDeselUtil::DeselUIIsComponent(component, label, m_action);
        if (head.content == Content::TemplateRow) {
            // Made before it is filled, because an empty set and no set differ in Admit: the empty
            // one turns every text away, while no set lets every text through.
            m_choices.emplace();
            for (const auto& [text, values] : GetTemplateRows(*component, label))
                m_choices->insert(text);
        } else if (const auto rule = GetRuleOf(head)) {
            const auto rules = ZUxSheetMetalPart::GetRules(*KAxDocUtil::DocumentOf(component), *rule);
            m_choices.emplace(rules.begin(), rules.end());
        }
    }

    bool Admit(const std::wstring& text) const
    {
        // Each test counts only for the kind of column that it is about. A column of none of these
        // kinds takes any text.
        return (!m_parameter || KYxPartDeselUtil::IsValue(*m_parameter, text)) && (!m_isStep || IsThereWord(text)) &&
               (!m_isOfComponent || SaysOf(m_action, text)) && (!m_choices || m_choices->contains(text));
    }

private:
    const TQuRef<KYxScalar> m_parameter;
    bool m_isStep, m_isOfComponent;
    QVxPartDeselUtil::EComponentAction m_action = QVxPartDeselUtil::NoAction;
    std::optional<std::set<std::wstring>> m_choices;
};

// Of a cell with limits the value has to be between them.
JAxResult CheckRange(const TQuRef<KYxDeselTable>& table, int row, int column, const KYxReal& parameter,
                     const std::wstring& text)
{
    std::wstring nominal, lower, upper;
    double value = 0, limit = 0;
    // Lets a value that should equal its limit pass in spite of rounding: 0.1 + 0.2 is about
    // 5.6e-17 above 0.3 and is still within a limit of 0.3.
    constexpr double kTolerance = 1e-9;
    // A text that is no number is not judged here; whether it is a value at all was asked of
    // ColumnWords before.
    if (!QVxPartDeselUtil::GetMinMax(table, row, column, nominal, lower, upper) ||
        !KYxPartDeselUtil::GetNumber(parameter, text, value))
        return {};
    // A limit that cannot be read as a number sets no bound on its side. The comparison has to
    // come after GetNumber, which fills the limit for this side.
    const bool isBelow = KYxPartDeselUtil::GetNumber(parameter, lower, limit) && value < limit - kTolerance;
    const bool isAbove = KYxPartDeselUtil::GetNumber(parameter, upper, limit) && value > limit + kTolerance;
    return isBelow || isAbove ? JAxResult(MSG_QV_TABLE_RANGE, {table->GetColumnLabel(column), text}) : JAxResult();
}
} // namespace

// Stops at the first error, going down one column before it turns to the next, so the message is
// about the leftmost column that has an error.
JAxResult QVxPartDeselUtil::CheckTable(const TQuRef<KYxDeselTable>& table)
{
    const TQuRef<KYxComponent> component = table ? ComponentOf(*table) : nullptr;
    if (!component)
        return JAxResult(MSG_QV_NO_FAMILY);
    for (int column = 0; column < table->NumCols(); ++column) {
        const KYxDeselColumn& head = table->GetColumn(column);
        const TQuRef<KYxNode> node = FindNodeOf(*component, *table, column);
        if (head.nodeId && !node) // what it was about was deleted, and comes back with undo
            continue;
        const auto real = TQuRefCast<KYxReal>(node);
        const ColumnWords words(component, *table, column);
        std::unordered_set<std::wstring> known; // a long table has the same few values again and again
        for (int row = 1; row < table->NumRows(); ++row) {
            const std::wstring& text = table->GetField(row, column).GetData();
            // Names come before the skip for known texts below, because here a repeat is itself
            // the error: two members with one name could not be told apart by GetIndexFromRowName.
            if (head.content == Content::MemberName &&
                (!YAZxDocument::IsSuitableUserName(text) || known.contains(text)))
                return JAxResult(MSG_QV_MEMBER_NAME, {text});
            // A text seen before needs another look only when its cell has its own limits. A 5
            // that was fine under 1 to 10 in the heading fails in a later cell with limits of 6 to
            // 8.
            const bool hasOwnRange = !table->GetField(row, column).GetRange().IsEmpty();
            if (!known.insert(text).second && !hasOwnRange)
                continue;
            if (text.empty())
                continue;
            if (!words.Admit(text))
                return JAxResult(MSG_QV_TABLE_VALUE, {table->GetColumnLabel(column), text});
            if (real)
                if (const JAxResult error = CheckRange(table, row, column, *real, text); error.IsError())
                    return error;
        }
    }
    return {};
}

// Shows the error to the user as well. IsTableGoodVerify does the same check in silence.
bool QVxPartDeselUtil::VerifyTable(const TQuRef<KYxDeselTable>& table)
{
    const JAxResult result = CheckTable(table);
    if (result.IsError())
        result.PostResult();
    return result.IsOk();
}

bool QVxPartDeselUtil::IsTableGoodVerify(const ZOxSceneDoc* document)
{
    const TQuRef<KYxDeselTable> table = GetTableAndDefaultRow(document);
    return table && CheckTable(table).IsOk();
}

// The result tells whether the comparison could be made, not whether the row agrees; that is in
// needsPush. The text and the rows are added to and not cleared, so a caller starts with both
// empty if needsPush is to speak of this table alone. When the result is false, none of them was
// touched.
bool QVxPartDeselUtil::VerifyDefaultRow(const ZOxSceneDoc* document, const TQuRef<KYxDeselTable>& table,
                                        std::wstring& text, bool& needsPush, std::set<int>& rows)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    const int row = GetDefaultRow(table);
    if (!component || row < 1)
        return false;
    for (int column = 0; column < table->NumCols(); ++column) {
        const std::wstring inModel = GetDifference(*component, *table, row, column);
        if (inModel.empty())
            continue;
        text += (text.empty() ? L"" : L"\n") + JAx::LoadJAxMessage(MSG_QV_ROW_DIFFERS, table->GetColumnLabel(column),
                                                                   inModel, GetCellValue(table, row, column));
        rows.insert(row);
    }
    needsPush = !rows.empty();
    return true;
}

// Finds sizes with which a model state goes its own way, each as a line such as "Width = 12
// (Short)". It needs both tables and a default row, and gives an empty list otherwise.
std::vector<std::wstring> QVxPartDeselUtil::GetOwnOfStates(const ZOxSceneDoc& family)
{
    int row = -1;
    const TQuRef<KYxDeselTable> table = GetTableAndDefaultRow(&family, &row), states = FindDeselTable(&family);
    std::vector<std::wstring> sizes;
    if (row < 1 || !states)
        return sizes;
    const int primary = states->FindRow(family.GetYAZxRep()->RepID());
    for (int each = 0; each < states->NumCols(); ++each) {
        const int column = table->FindColumnOf(states->GetColumn(each).nodeId);
        const std::wstring& inTable = table->GetField(row, column).GetData();
        if (inTable.empty())
            continue;
        for (const TQuRef<ZOxModelState>& state : ZOxModelState::GetAll(family)) {
            const std::wstring& text = states->GetField(states->FindRow(state->GetRepID()), each).GetData();
            const auto isSame = [&](const std::wstring& other) {
                return IsSameText(*ComponentOf(*table), *table, column, text, other);
            };
            // A size has to differ from the family's row and from the primary state. With 10 in
            // the row and in the primary state, a state with 12 is listed. If the primary state
            // has 12 too, the state only goes along with it, and VerifyDefaultRow reports that
            // difference instead.
            if (!text.empty() && !isSame(inTable) && !isSame(states->GetField(primary, each).GetData()))
                sizes.push_back(table->GetColumnLabel(column) + L" = " + text + L" (" + state->GetName() + L")");
        }
    }
    return sizes;
}

// --- The model that a row describes ----------------------------------------------------------------------------------

namespace {
bool SplitProperty(const std::wstring& label, std::wstring& set, std::wstring& name)
{
    // The last colon divides, so the first part may have colons of its own: "Plate:1:Word" gives
    // "Plate:1" and "Word". The headings of component columns are split here too and depend on
    // this. Neither part may be empty, and on failure both results keep what they had.
    const size_t colon = label.rfind(L':');
    if (colon == std::wstring::npos || colon == 0 || colon + 1 == label.size())
        return false;
    set = label.substr(0, colon);
    name = label.substr(colon + 1);
    return true;
}

KUxProperty MakeProperty(const std::wstring& set, const std::wstring& name, const std::wstring& value)
{
    // A property of the general set goes by its number and then carries no name; any other goes by
    // its name with number 0. Reading and writing both build their key here, so that they agree on
    // the property.
    const int id = set == KUxPropertyManager::kGeneralSet ? QVxDTUtil::FindGenProp(name) : 0;
    return {id, id ? std::wstring() : name, value};
}

std::wstring GetPropertyText(const TQuDatabase& database, const std::wstring& label)
{
    std::wstring set, name;
    const KUxPropertyManager* manager = KUxPropertyManager::Find(database);
    const KUxPropertySet* properties = manager && SplitProperty(label, set, name) ? manager->PropertySet(set) : nullptr;
    const KUxProperty sought = MakeProperty(set, name, {});
    const KUxProperty* found = properties ? properties->Find(sought.id, sought.name) : nullptr;
    // A missing manager, set or property all read as an empty text, the same as a property that is
    // there but empty.
    return found ? found->value : std::wstring();
}

void SetPropertyText(TQuDatabase& database, const std::wstring& label, const std::wstring& text)
{
    std::wstring set, name;
    if (SplitProperty(label, set, name))
        KUxPropertyManager::Of(database).SetProperty(set, MakeProperty(set, name, text));
}

std::wstring GetPartNumberLabel()
{
    // The part number lives in the general set, so its column can be written the same way as a
    // property column once it has such a label. The name is loaded because MakeProperty looks up
    // general properties by name.
    return QVxPartDeselUtil::PropertyTabCombine(KUxPropertyManager::kGeneralSet,
                                                JAxUtil::LoadJAxMessage(QVxDTUtil::GetResID(7)));
}

// The table of a family tells of the primary model state, whichever one the user looks at.
std::wstring GetPrimaryText(const KYxScalar& parameter)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(&parameter);
    const TQuRef<KYxDeselTable> states = QVxPartDeselUtil::FindDeselTable(document);
    const bool isShown = !states || ZOxModelState::GetActiveName(*document) == ZOxModelState::GetPrimaryName(*document);
    // A column of -1 means that the model itself can be asked: either the primary state is the
    // active one, or the parameter has no column because the states do not differ in it. Only
    // otherwise does the text come from the row of the primary state.
    const int column = isShown ? -1 : states->FindColumnOf(parameter.GetNodeId());
    return column < 0 ? KYxPartDeselUtil::GetParameterText(parameter)
                      : states->GetField(states->FindRow(document->GetYAZxRep()->RepID()), column).GetData();
}

// Which member of its family the component is, or its model state when the cell names one.
std::wstring GetChosenText(const KYxDeselTable& table, int row, int column)
{
    auto action = QVxPartDeselUtil::NoAction;
    TQuRef<KYxComponentInstance> instance;
    // The instance is filled whenever an action is found, so the test of the action below is
    // enough before it is used.
    QVxPartDeselUtil::DeselUIIsComponent(ComponentOf(table), table.GetColumnLabel(column), action, &instance);
    const ZOxSceneDoc* shown =
        action == QVxPartDeselUtil::ChooseMember ? KAxDocUtil::OriginalOf(instance->GetComponent()) : nullptr;
    if (!shown)
        return {};
    // The text in the cell decides which question is answered. If it names a model state of the
    // shown document, the instance's state is the thing to compare; otherwise it is the name of
    // the member.
    if (ZOxModelState::Has(*shown, table.GetField(row, column).GetData()))
        return instance->GetModelState();
    const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(shown->GetTQuDb());
    return member ? member->GetOrigin().memberName : std::wstring();
}
} // namespace

// The text that the cell would hold if the table were filled from the model. It is empty where the
// model has nothing to tell for such a column, and GetDifference then reports no difference.
std::wstring QVxPartDeselUtil::GetModelText(const KYxComponent& component, const KYxDeselTable& table, int row,
                                            int column)
{
    const KYxDeselColumn& head = table.GetColumn(column);
    const TQuRef<KYxNode> node = FindNodeOf(component, table, column);
    if (const auto parameter = TQuRefCast<KYxScalar>(node))
        return GetPrimaryText(*parameter);
    const auto feature = TQuRefCast<KYxFeature>(node);
    if (feature && head.content == Content::WorkFeature)
        return feature->HasState(kyx::Suppressed) ? KYxPartDeselUtil::GetExcludeStr()
                                                  : KYxPartDeselUtil::GetIncludeStr();
    if (feature && head.content == Content::Feature)
        return feature->HasState(kyx::Suppressed) ? KYxPartDeselUtil::GetSuppressStr()
                                                  : KYxPartDeselUtil::GetUnSuppressStr();
    // The model does not note which row was chosen, so the row is found by its values: the first
    // one with which all parameters agree. When the user has changed one of them, no row may fit,
    // and the text is then empty.
    if (head.content == Content::TemplateRow)
        for (const auto& [text, values] : GetTemplateRows(component, table.GetColumnLabel(column)))
            if (std::ranges::all_of(values, [](const auto& each) {
                    return KYxPartDeselUtil::IsSameValue(*each.first, GetPrimaryText(*each.first), each.second);
                }))
                return text;
    if (const auto rule = GetRuleOf(head))
        return ZUxSheetMetalPart::GetActiveRule(*KAxDocUtil::DocumentOf(&component), *rule);
    if (head.content == Content::Component)
        return GetChosenText(table, row, column);
    return head.content == Content::Property ? GetPropertyText(*TQu::DatabaseOf(&component), head.label)
                                             : std::wstring();
}

// Gives the model's text when it differs from the cell, and an empty one when they agree, when the
// cell is empty or when the model has no text to give.
std::wstring QVxPartDeselUtil::GetDifference(const KYxComponent& component, const KYxDeselTable& table, int row,
                                             int column)
{
    const std::wstring& inTable = table.GetField(row, column).GetData();
    const std::wstring inModel = inTable.empty() ? std::wstring() : GetModelText(component, table, row, column);
    return IsSameText(component, table, column, inTable, inModel) ? std::wstring() : inModel;
}

bool QVxPartDeselUtil::IsSameText(const KYxComponent& component, const KYxDeselTable& table, int column,
                                  const std::wstring& text, const std::wstring& other)
{
    const TQuRef<KYxNode> node = FindNodeOf(component, table, column);
    if (const auto parameter = TQuRefCast<KYxScalar>(node))
        return KYxPartDeselUtil::IsSameValue(*parameter, text, other);
    // For a step only being there or away counts, so the words for excluded and suppressed are the
    // same. A template column can have a step as its node too, but its text names a row and has to
    // match exactly.
    const bool isStep = TQuRefCast<KYxFeature>(node) && table.GetColumn(column).content != Content::TemplateRow;
    return text == other || (isStep && IsAwayWord(text) == IsAwayWord(other));
}

namespace {
// The step itself and, of one that holds others, all that the user sees as one with it.
void CollectSteps(const TQuRef<KYxFeature>& step, std::set<TQuRef<KYxFeature>>& steps)
{
    // A step that is in the set already is not entered again, so groups that share a step, or lead
    // back to each other, come to an end. Children that are no features arrive here empty and are
    // dropped.
    if (!step || !steps.insert(step).second)
        return;
    if (const auto group = TQuRefCast<KYxBrowserCollector>(step))
        for (const TQuRef<KYxNode>& each : group->GetChildren())
            CollectSteps(TQuRefCast<KYxFeature>(each), steps);
}

// What a cell about a component that is there makes of it.
void ApplyTo(KYxComponentInstance& instance, QVxPartDeselUtil::EComponentAction action, const std::wstring& text)
{
    using Words = KYxPartDeselUtil;
    switch (action) {
    case QVxPartDeselUtil::Suppress:
        instance.Suppress(IsAwayWord(text));
        break;
    case QVxPartDeselUtil::Ground:
        instance.Ground(Words::IsWord(text, Words::Grounded));
        break;
    case QVxPartDeselUtil::Structure:
        instance.SetReference(Words::IsWord(text, Words::StructureOverride));
        break;
    case QVxPartDeselUtil::Adapt:
        // Both are set from the one word, so each word also ends what another had set: Flexible
        // turns adaptive off, and NonAdaptive turns off both.
        instance.EnableAdaptive(Words::IsWord(text, Words::Adaptive));
        instance.EnableFlexible(Words::IsWord(text, Words::Flexible));
        break;
    // A cell that says a component is included gets here and needs nothing done, since the
    // component is there. Excluding does not come this way: ApplyCell puts it off.
    default:
        break;
    }
}

// A rule brings its own values, and the rule by which it unfolds.
JAxResult ActivateRules(const KYxComponent& component, const KYxDeselTable& table, const YAZxTableFields& fields)
{
    // The order counts. Activating the sheet metal rule also sets the rule for unfolding, so the
    // column for unfolding comes second and has the last word. An empty cell leaves the rule as it
    // is.
    for (const Content content : {Content::SheetMetalRule, Content::UnfoldRule}) {
        const int column = table.FindColumn(content);
        if (column < 0 || fields[size_t(column)].GetData().empty())
            continue;
        if (const JAxResult error =
                ZUxSheetMetalPart::ActivateRule(*KAxDocUtil::DocumentOf(&component),
                                                *GetRuleOf(table.GetColumn(column)), fields[size_t(column)].GetData());
            error.IsError())
            return error;
    }
    return {};
}

// What the row of a family says counts in each model state of the member.
void SetInAllStates(const KYxComponent& component, const ParameterTexts& texts)
{
    const TQuRef<KYxDeselTable> states = QVxPartDeselUtil::FindDeselTable(KAxDocUtil::DocumentOf(&component));
    if (!states)
        return;
    for (const auto& [parameter, text] : texts) {
        const int column = states->FindColumnOf(parameter->GetNodeId());
        // A new column gets the text as it is added and the number stays -1, so the loop below
        // runs only for a column that was there before, where it writes over the cell of every
        // state.
        if (column < 0)
            states->AddColumn(
                {.label = parameter->GetName(), .content = Content::Parameter, .nodeId = parameter->GetNodeId()}, text);
        for (int row = 1; column >= 0 && row < states->NumRows(); ++row)
            QVxPartDeselUtil::SetCellValue(states, row, column, text);
    }
}

// What a row says that can only be done once all of it was read.
struct RowChanges
{
    std::set<TQuRef<KYxFeature>> suppressed; // already, and not brought back
    std::set<TQuRef<KYxFeature>> away;       // another column may bring back the group that they are in
    ParameterTexts parameters;
    std::vector<TQuRef<KYxComponentInstance>> excluded;
    bool hasProperties = false;
};

// Does at once what no other column can affect, such as flags of a component and properties, and
// only notes the rest in the changes. A template column is asked about before features, because
// its node may be a feature although its text is about sizes.
void ApplyCell(KYxComponent& component, const KYxDeselTable& table, int column, const std::wstring& text,
               RowChanges& changes)
{
    const KYxDeselColumn& head = table.GetColumn(column);
    const TQuRef<KYxNode> node = FindNodeOf(component, table, column);
    if (const auto parameter = TQuRefCast<KYxScalar>(node)) {
        changes.parameters.emplace_back(parameter, text);
    } else if (head.content == Content::TemplateRow) {
        // A text that no row of the template has adds nothing, so the sizes then stay as they are.
        for (const auto& [row, values] : GetTemplateRows(component, table.GetColumnLabel(column)))
            if (row == text)
                changes.parameters.insert(changes.parameters.end(), values.begin(), values.end());
    } else if (const auto feature = TQuRefCast<KYxFeature>(node)) {
        std::set<TQuRef<KYxFeature>> steps;
        CollectSteps(feature, steps);
        // Steps to take away are kept apart from those brought back, and ApplyRow joins them only
        // at the end. So away wins in whatever order the columns stand: if one column brings back
        // a group and another suppresses a step in it, the step stays away.
        if (IsAwayWord(text))
            changes.away.merge(steps);
        else if (feature->HasState(kyx::Suppressed)) // otherwise what is away in it went by itself
            std::erase_if(changes.suppressed, [&](const auto& each) { return steps.contains(each); });
    } else if (const auto instance = TQuRefCast<KYxComponentInstance>(node)) {
        auto action = QVxPartDeselUtil::NoAction;
        QVxPartDeselUtil::DeselUIIsComponent(TQuRef<KYxComponent>(&component), table.GetColumnLabel(column), action);
        // Only noted here, because deleting the component now would take it from columns that are
        // still to be read.
        if (action == QVxPartDeselUtil::Include && IsAwayWord(text))
            changes.excluded.push_back(instance);
        else
            ApplyTo(*instance, action, text);
    } else if (head.content == Content::Property || head.content == Content::PartNumber) {
        SetPropertyText(*TQu::DatabaseOf(&component),
                        head.content == Content::Property ? head.label : GetPartNumberLabel(), text);
        changes.hasProperties = true;
    }
}
} // namespace

// Reads all cells first and then acts: rules, parameters, deletions, suppression, texts with
// properties, update. A list of fields shorter than the table leaves the other columns alone. An
// error ends the work at once, and what was done up to then is not taken back here.
JAxResult QVxPartDeselUtil::ApplyRow(KYxComponent& component, const KYxDeselTable& table, const YAZxTableFields& fields,
                                     bool isForAllStates)
{
    RowChanges changes;
    // Suppression is handed on below as one full set and not as a change, so it starts with what
    // is suppressed now. Without this, steps that no column mentions would be missing from that
    // set.
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures())
        if (each->HasState(kyx::Suppressed))
            changes.suppressed.insert(each);
    for (int column = 0; column < table.NumCols() && size_t(column) < fields.size(); ++column)
        if (const std::wstring& text = fields[size_t(column)].GetData(); !text.empty())
            ApplyCell(component, table, column, text, changes);
    // Rules bring their own values, so they come before the parameters. The other way round, a
    // rule could write over a size that the row gives.
    if (const JAxResult error = ActivateRules(component, table, fields); error.IsError())
        return error;
    // Has to come before SetParameters, which takes the list over by move; after that it must not
    // be read.
    if (isForAllStates)
        SetInAllStates(component, changes.parameters);
    if (const JAxResult error = KYxPartDeselUtil::SetParameters(std::move(changes.parameters)); error.IsError())
        return error;
    // Empty for a part, which is no trouble: a component gets into the excluded list only when its
    // heading was resolved in an assembly.
    const auto assembly = dynamic_cast<KYxAssembly*>(&component);
    if (!changes.excluded.empty())
        assembly->FollowValues();
    for (const TQuRef<KYxComponentInstance>& instance : changes.excluded) {
        // The reference can be empty by now, for instance when two columns exclude the same
        // component and the first deletion has already taken it.
        if (!instance)
            continue;
        // Needs the instance, so it comes before the deletion.
        QVxTextProperties::LeaveComponent(*instance);
        if (const JAxResult error = assembly->Delete(instance); error.IsError())
            return error;
    }
    changes.suppressed.merge(changes.away);
    if (const JAxResult error = kyx::Suppress(component, changes.suppressed); error.IsError())
        return error;
    // Waits until all the cells are in, so that several changed properties cost one pass over the
    // texts.
    if (changes.hasProperties)
        QVxTextProperties::UpdateAll(*TQu::DatabaseOf(&component));
    return component.Update();
}

// Works out the marks that the parameters should have from the attached tables and the member's
// origin, then brings the existing marks in line with that. It can be called again after any
// change to these.
void QVxPartDeselUtil::MarkParameters(const KYxComponent& component)
{
    std::map<uint32_t, bool> driven; // by id, whether the user can change them here
    const auto markOfTemplate = [&](const std::wstring& label, bool isEditable) {
        if (const TQuRef<KYxTemplateArg> arg = KYxTemplateTableUtil::FindTableArg(component, label))
            for (const auto& parameter : TQu::FindAttribute<KYxTemplateTableArgAttr>(*arg)->GetParameters())
                if (parameter && !driven.try_emplace(parameter->GetNodeId(), isEditable).second && !isEditable)
                    driven[parameter->GetNodeId()] = false;
    };
    for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(component)) {
        if (const auto table = TQuRefCast<KYxDeselTable>(attribute); table && table->IsOfFamily())
            for (int column = 0; column < table->NumCols(); ++column) {
                const KYxDeselColumn& head = table->GetColumn(column);
                if (head.content == Content::Parameter)
                    driven.try_emplace(head.nodeId, true);
                if (head.content == Content::TemplateRow)
                    markOfTemplate(table->GetColumnLabel(column), true);
            }
        if (const auto member = TQuRefCast<KYxFamilyMember>(attribute)) {
            const KYxFamilyMember::Origin& origin = member->GetOrigin();
            for (const uint32_t id : origin.nodes)
                driven[id] = false;
            for (const std::wstring& name : origin.names)
                markOfTemplate(name, false);
        }
    }
    for (const auto& [id, parameter] : component.GetFragment()->GetVariables()) {
        if (!parameter)
            continue;
        const auto known = TQu::FindAttribute<KYxTableDrivenAttribute>(*parameter);
        const auto found = driven.find(parameter->GetNodeId());
        // A mark that is right stays untouched, so a second call changes nothing. A wrong one is
        // deleted and made anew, one on a parameter that is no longer driven is just deleted, and
        // a driven parameter without a mark gets one.
        const bool isRight = known && found != driven.end() && known->IsEditable() == found->second;
        if (known && !isRight)
            TQuRefDeleteTarget(known);
        if (found != driven.end() && !isRight)
            KYxNewAttribute<KYxTableDrivenAttribute>(*parameter, *parameter->GetSegment(), found->second);
    }
}

// --- Properties ------------------------------------------------------------------------------------------------------

bool QVxPartDeselUtil::IsPropertyCombine(const ZOxSceneDoc* document, const std::wstring& label, std::wstring& set,
                                         std::wstring& name)
{
    std::wstring before, after;
    if (!SplitProperty(label, before, after))
        return false;
    const KUxPropertyManager* manager = document ? KUxPropertyManager::Find(document->GetTQuDb()) : nullptr;
    // How much is checked depends on the set: a general property must exist by name, a custom one
    // may have any name, and of another set only the set itself must be in the document. Without a
    // document only the first two are known.
    const bool isKnown = before == KUxPropertyManager::kGeneralSet  ? QVxDTUtil::FindGenProp(after) != 0
                         : before == KUxPropertyManager::kCustomSet ? true
                                                                    : manager && manager->PropertySet(before);
    if (isKnown) {
        set = before;
        name = after;
    }
    return isKnown;
}

// SplitProperty takes this apart again, as long as neither part is empty and the name has no
// colon.
std::wstring QVxPartDeselUtil::PropertyTabCombine(const std::wstring& set, const std::wstring& name)
{
    return set + L":" + name;
}

bool QVxPartDeselUtil::PropertyTabNameToUIName(const ZOxSceneDoc* document, const std::wstring& set,
                                               const std::wstring& name, std::wstring& uiName)
{
    std::wstring sameSet, sameName;
    // Called only to learn whether the pair is known. The name is the same on both sides, so the
    // parts that come back are not used.
    if (!IsPropertyCombine(document, PropertyTabCombine(set, name), sameSet, sameName))
        return false;
    uiName = name;
    return true;
}

// The general set is asked first, then the document's other sets in their order, and the first
// that has the name is taken. A name in two sets therefore always leads to the earlier one.
bool QVxPartDeselUtil::PropertyUINameToTabName(const ZOxSceneDoc* document, const std::wstring& uiName,
                                               std::wstring& set, std::wstring& name)
{
    const auto take = [&](const std::wstring& found) {
        set = found;
        name = uiName;
        return true;
    };
    if (QVxDTUtil::FindGenProp(uiName))
        return take(KUxPropertyManager::kGeneralSet);
    if (const KUxPropertyManager* manager = document ? KUxPropertyManager::Find(document->GetTQuDb()) : nullptr)
        for (const KUxPropertySet& each : manager->GetPropertySets())
            if (each.id != KUxPropertyManager::kGeneralSet && each.Find(0, uiName))
                return take(each.id);
    return false;
}

// --- Assemblies ------------------------------------------------------------------------------------------------------

namespace {
constexpr int kFirstAction = 1300; // the number of the action is added
}

bool QVxPartDeselUtil::DeselUIIsComponent(const TQuRef<KYxComponent>& component, const std::wstring& label,
                                          EComponentAction& action, TQuRef<KYxComponentInstance>* instance)
{
    // Reset first, so that a caller can rely on NoAction when the heading is not about a
    // component. The instance is written only on success.
    action = NoAction;
    std::wstring name, title;
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    const auto found = assembly && SplitProperty(label, name, title) ? assembly->FindInstance(name) : nullptr;
    if (!found)
        return false;
    // One text can belong to several ids, so all of them are looked at and those outside the range
    // are passed over. Id 1301 gives the action numbered 1, and Suppress is the highest that
    // counts: an action added beyond it would not be found until this bound moves.
    for (const int id : LIxManager::LookupStringId(LIxManager::kTableWords, title))
        if (id > kFirstAction && id <= kFirstAction + Suppress)
            action = EComponentAction(id - kFirstAction);
    if (action != NoAction && instance)
        *instance = found;
    return action != NoAction;
}

bool QVxPartDeselUtil::IsExclusionCandidate(const TQuRef<KYxComponent>& component, const std::wstring& label)
{
    return component && KYxPartDeselUtil::IsWorkFeature(component->GetFragment(), label);
}

bool QVxPartDeselUtil::IsExclusionOrSuppressionCandidateUniqueName(const TQuRef<KYxComponent>& component,
                                                                   const std::wstring& label)
{
    if (!component)
        return false;
    const std::vector<TQuRef<KYxFeature>> steps = component->GetAllFeatures();
    // The name has to be that of exactly one step. If several share it, a column could not tell
    // which of them it is about.
    return std::ranges::count_if(steps, [&](const auto& each) { return each->GetName() == label; }) == 1;
}

// --- Feature templates -----------------------------------------------------------------------------------------------

std::vector<int> QVxPartDeselUtil::GetToofmTableReplaceVector(const TQuRef<KYxDeselTable>& table)
{
    // Key columns in the order of their keys, with the gaps taken out: {3, -1, 0} becomes {3, 0}.
    // A table without keys gives all its columns as they stand.
    std::vector<int> columns = GetKeyList(table);
    std::erase(columns, -1);
    if (columns.empty() && table)
        for (int column = 0; column < table->NumCols(); ++column)
            columns.push_back(column);
    return columns;
}

// The first column whose texts are not all the same, each compared with row 1. With fewer than two
// rows nothing can differ and the result is -1.
int QVxPartDeselUtil::GetDifferenceColumn(const TQuRef<KYxDeselTable>& table)
{
    for (int column = 0; table && column < table->NumCols(); ++column)
        for (int row = 2; row < table->NumRows(); ++row)
            if (table->GetField(row, column).GetData() != table->GetField(1, column).GetData())
                return column;
    return -1;
}

// The given column leads and the others follow in their order, without empty values and without
// naming the leading one twice. For the cells "M8", "20" and "steel" with column 1 in front, the
// text is "20, M8, steel".
std::wstring QVxPartDeselUtil::GetRowValueString(const TQuRef<KYxDeselTable>& table, int row, int column,
                                                 const std::vector<int>& columns)
{
    std::wstring text = GetCellValue(table, row, column);
    for (const int each : columns)
        if (const std::wstring value = each == column ? std::wstring() : GetCellValue(table, row, each); !value.empty())
            text += (text.empty() ? L"" : L", ") + value;
    return text;
}

// Entry 0 belongs to row 1, and GetTemplateRows relies on this order to match the texts with their
// values. The texts are also what a template column holds in its cells, compared letter by letter,
// so a change to how they are built would leave existing cells without their row.
std::vector<std::wstring> QVxPartDeselUtil::GetRowValueStrings(const TQuRef<KYxDeselTable>& table)
{
    const std::vector<int> columns = GetToofmTableReplaceVector(table);
    const int difference = GetDifferenceColumn(table);
    std::vector<std::wstring> texts;
    for (int row = 1; table && row < table->NumRows(); ++row)
        texts.push_back(GetRowValueString(table, row, difference, columns));
    return texts;
}
