// The results of measuring as rows: what they are called, what they look like in the view, and what they add up to.
#include "Command/Measure/MeasureDisplayListNode.h"
#include "Command/Measure/MeasureDlgState.h"
#include "Command/Measure/Resources.h"
#include "Command/Measure/UIMMeasureDialog.h"
#include "JAx/Message.h"
#include "Main/GlobalConstants.h"
#include "QvSrv/Measure/Measurement.h"
#include "Windows/Controls/ListView.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>
#include <numbers>

namespace {
using Values = QVxMeasureValues;

// --- Names of results ------------------------------------------------------------------------------------------------

bool IsBetween(int type, int first, int last)
{
    // Both ends count, so a vector is tested from its X to X + 2.
    return type >= first && type <= last;
}

// A place or a difference, of which each component is a result.
bool IsVectorResult(int type)
{
    // The fourth range runs from the X of CenterPosition to the Z of Position, so it takes in the
    // places numbered between them as well. New vectors have to be added here, or they are treated
    // as single numbers.
    return IsBetween(type, Values::CenterDelta, Values::CenterDelta + 2) ||
           IsBetween(type, Values::MinDelta, Values::MinDelta + 2) ||
           IsBetween(type, Values::MaxDelta, Values::MaxDelta + 2) ||
           IsBetween(type, Values::CenterPosition, Values::Position + 2) ||
           IsBetween(type, Values::PointPosition, Values::PointPosition + 2);
}

// Tells the deltas from the places by their numbers, so the deltas have to stay below
// CenterPosition. The vector test keeps out single results with low numbers, such as a distance.
bool IsDifference(int type)
{
    return IsVectorResult(type) && type < Values::CenterPosition;
}

// Which component it is: 0 for X.
int GetComponentOf(int type)
{
    // Rests on the numbering: the X of each difference has to be a multiple of 4, and the places
    // from CenterPosition on have to follow one another in threes. CenterPosition + 4 gives 4 % 3
    // = 1, the Y of the second place. For a type that is no vector the answer means nothing.
    return IsDifference(type)              ? type % 4
           : type >= Values::PointPosition ? type - Values::PointPosition
                                           : (type - Values::CenterPosition) % 3;
}

// Gives the name of the whole result, so all three components of a vector lead to the same key.
// The reference stays valid after the call, as it refers to a named constant and not to a local
// string.
const std::wstring& GetResultKey(int type)
{
    using namespace MeasureName;
    // Built at the first call and kept. It lists vectors by their X alone and leaves out the
    // differences, which are dealt with before the search.
    static const std::map<int, const std::wstring*> keys{
        {Values::Intersection, &kDistIntersection},
        {Values::NoProperties, &kNoProperties},
        {Values::CenterDistance, &kDistToCenter},
        {Values::MinDistance, &kDistanceMin},
        {Values::MaxDistance, &kDistanceMax},
        {Values::Radius, &kDistRadius},
        {Values::MajorRadius, &kMajorRadius},
        {Values::MinorRadius, &kMinorRadius},
        {Values::Diameter, &kDistDiameter},
        {Values::MajorDiameter, &kMajorDiameter},
        {Values::MinorDiameter, &kMinorDiameter},
        {Values::Length, &kDistLength},
        {Values::Angle, &kDistAngle},
        {Values::Perimeter, &kDistPerimeter},
        {Values::LoopLength, &kDistLoopLength},
        {Values::Area, &kDistArea},
        {Values::Mass, &kMass},
        {Values::Volume, &kDistSolidVolume},
        {Values::CenterPosition, &kCenterPosition},
        {Values::VolumeCenterPosition, &kVolumeCenterPosition},
        {Values::Position, &kPosition},
        {Values::ThreadDesignation, &kThreadDesignation},
        {Values::ThreadClass, &kThreadClass},
        {Values::ThreadDepth, &kThreadDepth},
        {Values::ThreadDirection, &kThreadDirection},
        {Values::PointPosition, &kPointPosition},
        {Values::TotalDistance, &kAccumulatedDistance},
        {Values::TotalArea, &kAccumulatedArea},
        {Values::TotalVolume, &kAccumulatedVolume},
        {Values::TotalAngle, &kAccumulatedAngle},
        {Values::TotalMass, &kAccumulatedMass},
    };
    // The differences between centers, nearest and farthest points share one name.
    if (IsDifference(type))
        return kDeltaPosition;
    // A component is taken back to its X before the search: Position + 2 has component 2 and is
    // looked up as Position.
    const auto found = keys.find(IsVectorResult(type) ? type - GetComponentOf(type) : type);
    return found == keys.end() ? kNone : *found->second;
}

// Names a single component, where GetResultKey names the whole vector. A result without components
// keeps its own name, so callers need not tell the two apart.
const std::wstring& GetComponentKey(int type)
{
    using namespace MeasureName;
    if (!IsVectorResult(type))
        return GetResultKey(type);
    // Places fill the first three entries and differences the last three: MinDelta + 1 is
    // component 1 of a difference, so entry 4, the distance along Y.
    const std::wstring* const keys[] = {&kPositionX, &kPositionY, &kPositionZ, &kDistanceX, &kDistanceY, &kDistanceZ};
    return *keys[GetComponentOf(type) + (IsDifference(type) ? 3 : 0)];
}

CString LoadResultName(const std::wstring& key)
{
    // An empty key yields an empty label and is not looked up among the messages.
    return key.empty() ? CString() : CString(JAx::LoadNamedMessage(key));
}

// Of which sum it can be a part; none for what is no number.
int GetSumOf(int type)
{
    // Whatever is not named here but lies in the range of the default case adds up as a distance,
    // components and radii included. A new result of another kind in that range needs a case of
    // its own, or it would be mixed into the lengths.
    switch (type) {
    case Values::Angle:
        return Values::TotalAngle;
    case Values::Area:
        return Values::TotalArea;
    case Values::Mass:
        return Values::TotalMass;
    case Values::Volume:
        return Values::TotalVolume;
    case Values::ThreadDesignation:
    case Values::ThreadClass:
    case Values::ThreadDirection:
        return Values::Nothing;
    default:
        return IsBetween(type, Values::CenterDistance, Values::PointPosition + 2) ? int(Values::TotalDistance)
                                                                                  : int(Values::Nothing);
    }
}

// With small digits for the powers of units.
CString WritePowers(std::wstring text)
{
    // Each match shrinks from two characters to one without a caret, so searching again from the
    // start comes to an end. "mm^2" becomes "mm²".
    for (const auto& [power, digit] : {std::pair(L"^2", L"²"), std::pair(L"^3", L"³")})
        for (size_t at = text.find(power); at != text.npos; at = text.find(power))
            text.replace(at, 2, digit);
    return CString(text);
}

// A row without that cell gives an empty text, so copying needs no check of its own.
CString GetCellText(const JEVxTableRow& row, int column)
{
    CString text;
    if (const JEVxWnd* cell = row.GetCell(column))
        cell->GetWindowText(text);
    return text;
}

// Does nothing when the row lacks the cell.
void SetCellText(const JEVxTableRow& row, int column, const CString& text)
{
    if (JEVxWnd* cell = row.GetCell(column))
        cell->SetWindowTextW(text, false);
}

// Rows are found by the key in their data and not by a remembered index, because indices shift
// when rows are added or deleted. Callers have to expect kNoRow, as the user can delete rows of
// the totals.
int FindRowOf(const JEVxTable::JEVxTableWnd& table, uint64_t key)
{
    for (int i = 0; i < table.GetRowCount(); ++i)
        if (table.GetRow(i)->GetData() == key)
            return i;
    return JEVxTable::JEVxTableWnd::kNoRow;
}
} // namespace

// --- Tables and what they show ---------------------------------------------------------------------------------------

QVxUIMMeasureDialog::Table* QVxUIMMeasureDialog::GetTable(UINT id) const
{
    // The cast gives null for an item that is no table. OnNotify depends on this to leave the
    // messages of other controls to the base class.
    return dynamic_cast<Table*>(GetItem(int(id)));
}

// Takes one of the four groups. The key of a vector, which also serves as a group for its
// components, must be resolved first; any unknown value ends up at the third table.
QVxUIMMeasureDialog::Table* QVxUIMMeasureDialog::GetTableOf(uint64_t group) const
{
    return GetTable(group == Results           ? IDC_MEASURE_RESULTS
                    : group == FirstSelection  ? IDC_MEASURE_FIRST
                    : group == SecondSelection ? IDC_MEASURE_SECOND
                                               : IDC_MEASURE_THIRD);
}

// The indices have to agree with the order in which ShowResults fills the array.
const QVxUIMMeasureDialog::Shown& QVxUIMMeasureDialog::GetShownIn(uint64_t group) const
{
    return m_shown[group == Results ? 0 : group == FirstSelection ? 1 : group == SecondSelection ? 2 : 3];
}

// Null for a type that is no sum. AccumulateRow uses this to turn away rows that cannot be added
// up.
QVxUIMMeasureDialog::Table* QVxUIMMeasureDialog::GetTableOfSum(int sum) const
{
    switch (sum) {
    case Values::TotalDistance:
        return GetTable(IDC_MEASURE_TOTAL_DISTANCE);
    case Values::TotalAngle:
        return GetTable(IDC_MEASURE_TOTAL_ANGLE);
    case Values::TotalArea:
        return GetTable(IDC_MEASURE_TOTAL_AREA);
    case Values::TotalVolume:
        return GetTable(IDC_MEASURE_TOTAL_VOLUME);
    case Values::TotalMass:
        return GetTable(IDC_MEASURE_TOTAL_MASS);
    default:
        return nullptr;
    }
}

// Keeps the values together with the picks they belong to, so that the tables can be filled again
// later without measuring and the preview can reach the geometry of a pick.
void QVxUIMMeasureDialog::ShowResults(const SmartPtr<QVxMeasureValues>& values,
                                      const SmartPtr<QVxMeasureValues>& values1,
                                      const SmartPtr<QVxMeasureValues>& values2,
                                      const SmartPtr<QVxMeasureValues>& values3)
{
    const QVxMeasurement* measurement = m_state->GetMeasurement();
    if (!measurement || !m_hWnd)
        return;
    // The results belong to no single pick, hence the null.
    m_shown[0] = {values, nullptr};
    m_shown[1] = {values1, measurement->GetFirstSelection()};
    m_shown[2] = {values2, measurement->GetSecondSelection()};
    m_shown[3] = {values3, measurement->GetVertexSelection()};
    // Turns the order first, second, vertex into vertex, first, second. From here on
    // FirstSelection means the first table, not the first pick, and values and pick move together.
    if (values3)
        std::rotate(m_shown + 1, m_shown + 3, m_shown + 4); // the vertex comes first
    ShowAgain();
}

// Rebuilds the rows from the values kept by ShowResults. The rows of the totals stay and just have
// their texts written anew.
void QVxUIMMeasureDialog::ShowAgain()
{
    // Has to come before any text is written, since the texts depend on the units.
    ReadUnitSettings();
    // Both maps describe the rows about to be deleted, so they are emptied together. The counter
    // for keys is not set back, because the rows of the totals keep theirs and a new row must not
    // get the same one.
    m_rowByKey.clear();
    m_keyOfRow.clear();
    const struct
    {
        uint64_t group;
        UINT title;
        const wchar_t* format;
    } tables[] = {{Results, 0, nullptr},
                  {FirstSelection, IDC_MEASURE_FIRST_TITLE, L"MeasureSelectionOneFormat"},
                  {SecondSelection, IDC_MEASURE_SECOND_TITLE, L"MeasureSelectionTwoFormat"},
                  {ThirdSelection, IDC_MEASURE_THIRD_TITLE, L"MeasureSelectionThreeFormat"}};
    for (const auto& table : tables) {
        // Done before the check for values, so that a table with nothing to show loses its old
        // rows too.
        GetTableOf(table.group)->DeleteAllRows();
        const SmartPtr<QVxMeasureValues>& values = GetShownIn(table.group).values;
        if (!values)
            continue;
        if (table.title) {
            const std::wstring title = values->GetTitle();
            SetDlgItemText(int(table.title), JAx::LoadNamedMessage(table.format, {&title, 1}));
        }
        FillTable(table.group);
    }
    // Each of these was added under a type that has a sum, so its table exists. The texts are made
    // again from the stored internal values, which do not depend on the chosen units.
    for (const auto& [key, accumulated] : m_accumulatedRows) {
        const Table* table = GetTableOfSum(GetSumOf(accumulated.type));
        if (const JEVxTableRow* row = table->GetRow(FindRowOf(*table, key)))
            WriteAccumulatedRow(*row, accumulated);
    }
    // Selecting comes last because it looks up the remembered row in the maps that FillTable has
    // just filled.
    ShowTotals();
    Arrange();
    SelectCurrentRow();
}

// --- Filling them ----------------------------------------------------------------------------------------------------

struct QVxUIMMeasureDialog::Vector
{
    // The position in the list is the component: entry 1 belongs to type + 1. Each pair holds the
    // text in the own unit and the one in the dual unit.
    int type = Values::Nothing; // of its X
    std::vector<std::pair<CString, CString>> texts;
};

// Runs through the results once and gathers the components of a vector until something else
// follows. Needs a measurement and values for this group, which ShowAgain has checked.
void QVxUIMMeasureDialog::FillTable(uint64_t group)
{
    const QVxMeasurement& measurement = *m_state->GetMeasurement();
    const Values& values = *GetShownIn(group).values;
    // What the measurement is about comes first, with its difference when it is a distance.
    std::vector<int> types;
    // With MinDistance as the main result, its three deltas move to the top along with it. Any
    // other main result moves alone.
    const int main = values.GetMainType();
    const auto belongsToMain = [&](int type) {
        return type == main || (main == Values::MinDistance && IsBetween(type, Values::MinDelta, Values::MinDelta + 2));
    };
    for (const auto& [type, value] : values.GetAll())
        types.push_back(type);
    // Stable, so that X, Y and Z stay in order and next to each other; the loop below depends on
    // that.
    std::ranges::stable_partition(types, belongsToMain);

    Vector vector;
    // Writes the vector gathered so far and starts an empty one. Calling it with nothing gathered
    // does no harm, as AddVector ignores it.
    const auto close = [&] {
        AddVector(group, vector);
        vector = {};
    };
    for (const int type : types) {
        std::wstring text, cell;
        double value = 0;
        CString dualText;
        // The text asked for here only decides whether there is a dual value; the cell gets the
        // other form, asked for below. Without an internal value the dual column stays empty.
        if (measurement.GetMeasureResultbyKey(values, type, false, text) && !text.empty() &&
            measurement.GetMeasureInternalValuebyKey(values, type, value))
            dualText = FormatDualValue(type, value);
        // These two say everything by their name, so they get a row even with an empty value.
        // Other results without a text are left out.
        const bool isStatement = type == Values::Intersection || type == Values::NoProperties;
        if (!measurement.GetMeasureResultbyKey(values, type, true, cell) || (cell.empty() && !isStatement))
            continue;
        // A single result ends the vector before it, which keeps the rows in the order of the
        // types.
        if (!IsVectorResult(type)) {
            close();
            AddResultRow(group, type, WritePowers(cell), dualText);
            continue;
        }
        // An X begins a new vector, even right behind the Z of another one.
        if (GetComponentOf(type) == 0) {
            close();
            vector.type = type;
        }
        vector.texts.emplace_back(WritePowers(cell), dualText);
    }
    // The last vector has no successor that would close it.
    close();
}

// Enters a row in both maps, which have to agree. The group is a table's group for results and
// vectors, but the key of the vector for its components; the two are told apart by comparing with
// FirstKey, so keys must not fall below it.
uint64_t QVxUIMMeasureDialog::AddKey(int type, uint64_t group)
{
    const uint64_t key = m_nextRowKey++;
    m_rowByKey[key] = {type, group};
    m_keyOfRow[{type, group}] = key;
    return key;
}

void QVxUIMMeasureDialog::AddResultRow(uint64_t group, int type, const CString& text, const CString& dualText)
{
    Table& table = *GetTableOf(group);
    // The number makes the name unique, so each single result stands by itself and joins no group.
    // It uses up a key that no row gets.
    const std::wstring name = table.GetName() + L"_" + std::to_wstring(m_nextRowKey++);
    JEVxTableRow* row = table.AddRow(name, {LoadResultName(GetResultKey(type)), text, dualText, L"+", L"−"});
    if (!row)
        return;
    // Keys are given only to rows that exist, so the maps never name a row that the table refused.
    row->SetData(AddKey(type, group));
    // Texts such as a thread class have no sum, so their plus and minus are hidden.
    for (const int column : {ButtonColumn, SubtractColumn})
        row->GetCell(column)->ShowWindow(GetSumOf(type) == Values::Nothing ? SW_HIDE : SW_SHOW);
}

void QVxUIMMeasureDialog::AddVector(uint64_t group, const Vector& vector)
{
    // Also catches the empty vector that is closed when one single result follows another.
    if (vector.texts.size() < 2)
        return;
    Table& table = *GetTableOf(group);
    // Unique in the table, and the same at every measurement.
    const std::wstring name = table.GetName() + L"_" + GetResultKey(vector.type) + std::to_wstring(vector.type);
    // Made before the rows because the components are filed under it. The header is {type, group}
    // and its X {type, key}, so the two do not collide although their type is the same.
    const uint64_t key = AddKey(vector.type, group);
    for (size_t i = 0; i < vector.texts.size(); ++i) {
        const auto& [text, dualText] = vector.texts[i];
        const int type = vector.type + int(i);
        // Borrows the labels of a place, as the header already says that it is a difference. In
        // the totals, where that header is missing, AccumulateRow uses the full name instead.
        const std::wstring& label = GetComponentKey(Values::Position + int(i)); // also of differences
        if (JEVxTableRow* row = table.AddRow(name, {LoadResultName(label), text, dualText, L"+", L"−"}))
            row->SetData(AddKey(type, key));
    }
    // The same name as for the rows ties the header to them.
    if (JEVxTableRow* header = table.SetGroupValues(name, {LoadResultName(GetResultKey(vector.type))}))
        header->SetData(key);
}

// Writes an internal value in the second unit, or nothing where there is none. Works for results
// and for totals alike.
CString QVxUIMMeasureDialog::FormatDualValue(int type, double value) const
{
    const int dual = GetDualUnit();
    const QVxMeasurement& measurement = *m_state->GetMeasurement();
    const TQuRef<KYxUnitManager> manager = measurement.GetUnitManager();
    // Reduces the type to its kind: a radius counts as TotalDistance. A total that is itself part
    // of no sum keeps its own type, so both take the same branches below.
    const int sum = GetSumOf(type) == Values::Nothing ? type : GetSumOf(type);
    // Mass has no dual value, nor has anything that neither is a sum nor belongs to one.
    if (dual == DualUnit::None || !manager || sum < Values::TotalDistance || sum == Values::TotalMass)
        return {};

    const KYxUnitContext units(manager);
    // Starts as the chosen unit of length. For an area it is combined with that unit once more,
    // for a volume twice more; for angles it is replaced.
    KYxUnitComplex unit(DualUnit::GetUnit(dual));
    constexpr int kAllDigits = 14, kMostDecimals = 6;
    int precision = measurement.GetPrecision();
    // The chosen dual unit does not matter for angles: degrees get radians beside them and radians
    // get degrees. With any other unit of angle the column stays empty.
    if (sum == Values::TotalAngle) {
        // The other one of the two.
        const KYxUnitSimple::ECode own = units.System().Angle().Code();
        if (own != KYxUnitSimple::Degree && own != KYxUnitSimple::Radian)
            return {};
        unit = KYxUnitComplex(own == KYxUnitSimple::Degree ? KYxUnitSimple::Radian : KYxUnitSimple::Degree);
        precision = measurement.GetAnglePrecision();
    } else if (sum == Values::TotalDistance) {
        // Feet and inches are no plain number with a unit, so the measurement writes them itself.
        if (dual == DualUnit::FractionalFoot)
            return CString(measurement.WriteLength(value, KYxUnit::FeetAndInches));
    } else
        unit.Combine(DualUnit::GetUnit(dual), sum == Values::TotalArea ? 1 : 2);
    if (!measurement.GetDecimals()) { // more digits would be traces of computing
        // At least 1, so that the logarithm is not negative and zero does no harm. 1234.5 leaves
        // 14 - 1 - 3 = 10 decimals, cut to 6; 123456789012 leaves 14 - 1 - 11 = 2.
        const double shown = std::max(std::abs(KYxUnitConversion::FromInternal(unit, value)), 1.);
        precision = std::min(kAllDigits - 1 - int(std::log10(shown)), kMostDecimals);
    }
    return WritePowers(sum == Values::TotalArea || sum == Values::TotalVolume
                           ? KYxUnitUtil::DisplayQuantity(units, unit, value, precision)
                           : KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, unit, value, precision));
}

// --- The chosen row --------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::ActivateOnly(const Table& table)
{
    // Goes through all items of the dialog, so that at most one table, the given one, keeps an
    // active row.
    for (const auto& item : GetItems())
        if (auto* other = dynamic_cast<Table*>(item.get()); other && other != &table)
            other->ActivateRow(Table::kNoRow);
}

// Finds the row again by type and group, since each filling gives out new keys. If the new results
// lack it, the row at the beginning of the map is taken, and with no rows nothing happens.
void QVxUIMMeasureDialog::SelectCurrentRow()
{
    const auto current = m_keyOfRow.find({m_currentType, m_currentGroup});
    if (m_currentGroup != NoGroup && current != m_keyOfRow.end())
        SelectRow(current->second);
    else if (!m_rowByKey.empty())
        SelectRow(m_rowByKey.begin()->first);
}

// Looks for the key in each of the four tables, because the key alone does not tell which one
// holds it.
void QVxUIMMeasureDialog::SelectRow(uint64_t key)
{
    for (const uint64_t group : {Results, FirstSelection, SecondSelection, ThirdSelection}) {
        Table& table = *GetTableOf(group);
        const int row = FindRowOf(table, key);
        if (row == Table::kNoRow)
            continue;
        // Asked before activating, which would make it true. A row that was active already is not
        // previewed again.
        const bool isActive = table.GetActiveRow() == row;
        table.ActivateRow(row);
        if (!isActive)
            SelectResultRow(key);
        return;
    }
}

// Remembers the choice for the next filling and shows it in the view. What is remembered is a
// result or a whole vector with the group of its table, never a component.
void QVxUIMMeasureDialog::SelectResultRow(uint64_t key)
{
    // Rows of the totals take keys from the same counter but are not entered in this map, which is
    // how they are recognized.
    auto found = m_rowByKey.find(key);
    if (found == m_rowByKey.end())
        return m_state->InvalidateDisplay(); // a total
    if (found->second.group >= FirstKey)     // a component stands for its vector
        found = m_rowByKey.find(found->second.group);
    if (found == m_rowByKey.end())
        return;
    const Row row = found->second;
    m_currentType = row.type;
    m_currentGroup = row.group;
    // Only a row of the results can change the distance referred to; the rows of a pick leave it
    // as it is.
    if (row.group == Results)
        ReferToDistance(row.type);
    PreviewResultRow(row.type, row.group);
}

// The picks tell where they were measured, and that differs for each of the distances.
void QVxUIMMeasureDialog::ReferToDistance(int type)
{
    // A result that is none of the three distances, such as an angle, keeps the present reference,
    // and then there is nothing to do.
    QVxMeasurement& measurement = *m_state->GetMeasurement();
    const auto distance = type == Values::CenterDistance ? QVxMeasurement::CenterToCenter
                          : type == Values::MinDistance  ? QVxMeasurement::Minimum
                          : type == Values::MaxDistance  ? QVxMeasurement::Maximum
                                                         : measurement.GetDistanceReference();
    if (distance == measurement.GetDistanceReference())
        return;
    // The reference has to be set before the places are computed, as the update is made for it.
    measurement.SetDistanceReference(distance);
    measurement.UpdateXYZAndDelta();
    // Writes the new places into the existing rows. Filling the tables again would give out new
    // keys while a row is being selected.
    for (const uint64_t group : {FirstSelection, SecondSelection, ThirdSelection}) {
        const auto place = m_keyOfRow.find({Values::PointPosition, group});
        if (place == m_keyOfRow.end())
            continue;
        const Table& table = *GetTableOf(group);
        const Values& values = *GetShownIn(group).values;
        for (int i = 0; i < 3; ++i) {
            // Two steps, as components are filed under their vector: if {PointPosition,
            // FirstSelection} has key 12, Y is found as {PointPosition + 1, 12}.
            const auto component = m_keyOfRow.find({Values::PointPosition + i, place->second});
            const JEVxTableRow* row =
                component == m_keyOfRow.end() ? nullptr : table.GetRow(FindRowOf(table, component->second));
            std::wstring text;
            if (!row || !measurement.GetMeasureResultbyKey(values, Values::PointPosition + i, true, text))
                continue;
            SetCellText(*row, ValueColumn, WritePowers(text));
            SetCellText(*row, DualColumn,
                        FormatDualValue(Values::PointPosition + i, values.Get(Values::PointPosition + i)));
        }
    }
}

// --- What it looks like in the view ----------------------------------------------------------------------------------

void QVxUIMMeasureDialog::PreviewResultRow(int type, uint64_t group)
{
    const TQuRef<QVxMeasureDisplayListNode> node = m_state->GetDisplayNode();
    if (!node)
        return;
    // Cleared before anything is decided, so that a result without a drawing also removes the
    // previous one; the views are updated in either case.
    node->Clear();
    const QVxMeasurement& measurement = *m_state->GetMeasurement();
    const auto& [values, pick] = GetShownIn(group);
    std::wstring text;
    if (values && measurement.GetMeasureResultbyKey(*values, type, false, text)) {
        const std::wstring label = WritePowers(text).c_str();
        // Other results of a pick, such as an area, get no drawing.
        if (group != Results) {
            const QVxGeometry geometry(pick);
            if (type == Values::Length)
                node->AddCurveLength(geometry, label);
            else if (type == Values::Angle)
                node->AddAngle(geometry, label);
            else if (type == Values::Radius || type == Values::Diameter)
                node->AddCircle(geometry, label);
        } else if (type == Values::Angle) {
            // At 0 or pi the three points lie on one line and span no arc, so angles within this
            // distance of either are not drawn.
            constexpr double kNothing = 1e-8;
            const double angle = values->Get(type);
            PkGePoint3d points[] = {measurement.GetPreviewAnglePoint1(), measurement.GetPreviewAnglePoint2(),
                                    measurement.GetPreviewAnglePoint3()};
            // Flattens the arc into the plane z = 0 before it is drawn.
            if (m_state->GetDocumentFlagA())
                for (PkGePoint3d& point : points)
                    point.z = 0;
            if (angle > kNothing && angle < std::numbers::pi - kNothing)
                node->AddAngleFromPoints(points[0], points[1], points[2], label);
        } else
            PreviewDifference(type, label);
    }
    m_state->UpdateViews(ZOX_UPDATE_TRANSIENTS);
}

// A distance, or its way along the axes one after the other.
void QVxUIMMeasureDialog::PreviewDifference(int type, const std::wstring& label)
{
    const TQuRef<QVxMeasureDisplayListNode> node = m_state->GetDisplayNode();
    const QVxMeasurement& measurement = *m_state->GetMeasurement();
    // Goes by the order of the numbers: below MinDistance lies what belongs to the centers, from
    // there to below MaxDistance the minimum, then the maximum. Each delta therefore has to be
    // numbered behind its own distance and before the next one.
    const bool isCenter = type < Values::MinDistance, isMinimum = !isCenter && type < Values::MaxDistance;
    PkGePoint3d from = isCenter    ? measurement.GetPreviewCenterToCenterPoint1()
                       : isMinimum ? measurement.GetPreviewPoint1()
                                   : measurement.GetPreviewMaxDistPoint1();
    const PkGePoint3d to = isCenter    ? measurement.GetPreviewCenterToCenterPoint2()
                           : isMinimum ? measurement.GetPreviewPoint2()
                                       : measurement.GetPreviewMaxDistPoint2();
    constexpr double kNothing = 1e-8;
    if (!IsDifference(type)) {
        // Points that coincide give no direction for a dimension.
        if (from.distanceTo(to) >= kNothing)
            node->AddDimension(from, to, label);
        return;
    }
    constexpr JOxColor kColors[] = {{0.9f, 0, 0}, {0, 0.6f, 0}, {0, 0, 0.9f}};
    constexpr PkGeVector3d kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    // The deltas are lengths along the axes of the measuring coordinate system, but the points are
    // in the scene, so each step is turned back by the inverse.
    const PkGeMatrix3d toScene = measurement.GetCoordinateSystemTransformation().inverse();
    const Values& values = *GetShownIn(Results).values;
    const TQuRef<KYxUnitManager> manager = measurement.GetUnitManager();
    // Brings a length to the unit that the precision refers to. With a precision of 2, a step of
    // up to 0.01 of that unit is left out below.
    const double unit = manager ? manager->System().Length().InternalFactor() : 1; // in which the user reads them
    for (int i = 0; i < 3; ++i) {
        const double length = values.Get(type + i);
        std::wstring text;
        if (std::abs(length) / unit <= std::pow(10, -measurement.GetPrecision()) ||
            !measurement.GetMeasureResultbyKey(values, type + i, false, text))
            continue;
        // Each step starts where the last one drawn ended. For the delta (3, 0, 4) X goes 3 along,
        // Y is skipped and leaves the point alone, and Z goes on from there by 4.
        const PkGePoint3d next = from + toScene * (kAxes[i] * length);
        node->AddDimension(from, next, JAxUtil::LoadJAxMessage(MSG_MEASURE_DELTA) + text, kColors[i]);
        from = next;
    }
}

// --- Totals ----------------------------------------------------------------------------------------------------------

void QVxUIMMeasureDialog::AccumulateRow(uint64_t key, bool subtract)
{
    const auto found = m_rowByKey.find(key);
    if (found == m_rowByKey.end())
        return;
    const int type = found->second.type;
    // A component names its vector as group, so the table's group is taken from the vector; the
    // values can be found only with that one.
    const uint64_t group =
        found->second.group < FirstKey ? found->second.group : m_rowByKey.at(found->second.group).group;
    const int sum = GetSumOf(type);
    Table* table = GetTableOfSum(sum);
    double value = 0;
    if (!table || !m_state->GetMeasurement()->GetMeasureInternalValuebyKey(*GetShownIn(group).values, type, value))
        return;
    // All parts of a sum share this name, which ShowTotals uses for their header; the two have to
    // be changed together. The cells for the value stay empty until WriteAccumulatedRow fills
    // them.
    JEVxTableRow* row = table->AddRow(table->GetName() + L"_" + GetResultKey(sum) + L"0",
                                      {LoadResultName(GetComponentKey(type)), L"", L"", L"×"});
    if (!row)
        return;
    row->SetData(m_nextRowKey++);
    // Subtracting is kept as a negative value, so the total is a plain sum: 12 and -5 give 7. The
    // value is the internal one, so no digits are lost to the text.
    const AccumulatedRow& added = m_accumulatedRows[row->GetData()] = {subtract ? -value : value, type};
    WriteAccumulatedRow(*row, added);
    ShowTotals();
    Arrange();
}

// Used for a new row and again after a change of units, so both write the texts in the same way.
void QVxUIMMeasureDialog::WriteAccumulatedRow(const JEVxTableRow& row, const AccumulatedRow& accumulated) const
{
    std::wstring text;
    m_state->GetMeasurement()->GetMeasureResultbyValue(accumulated.type, accumulated.value, text);
    SetCellText(row, ValueColumn, WritePowers(text));
    SetCellText(row, DualColumn, FormatDualValue(accumulated.type, accumulated.value));
}

void QVxUIMMeasureDialog::ShowTotals()
{
    // Added up from all rows each time instead of being carried along, so a deleted row leaves no
    // remainder.
    std::map<int, double> totals;
    for (const auto& [key, row] : m_accumulatedRows)
        totals[GetSumOf(row.type)] += row.value;
    for (const auto& [type, total] : totals) {
        constexpr double kNoise = 1e-12; // of differences
        // Taking 0.3 from 0.1 + 0.2 leaves about 5.6e-17, which is shown as 0.
        const double value = std::abs(total) < kNoise ? 0 : total;
        Table* table = GetTableOfSum(type);
        std::wstring text;
        m_state->GetMeasurement()->GetMeasureResultbyValue(type, value, text);
        table->SetGroupValues(
            table->GetName() + L"_" + GetResultKey(type) + L"0",
            {LoadResultName(GetResultKey(type)), WritePowers(text), FormatDualValue(type, value), L"×"});
    }
}

// Compares the stored parts with the rows that the tables still have, so it does not matter
// whether one row or a whole group was deleted.
void QVxUIMMeasureDialog::ForgetDeletedRows()
{
    std::erase_if(m_accumulatedRows, [&](const auto& each) {
        return FindRowOf(*GetTableOfSum(GetSumOf(each.second.type)), each.first) == Table::kNoRow;
    });
    ShowTotals();
    Arrange();
}

// --- What the user does with them ------------------------------------------------------------------------------------

BOOL QVxUIMMeasureDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto& header = *reinterpret_cast<const NMHDR*>(lParam);
    // The window is compared as well as the number, because the cast below holds only for a
    // message that the table itself has sent.
    if (Table* table = GetTable(UINT(header.idFrom)); table && table->m_hWnd == header.hwndFrom) {
        OnTableNotify(*table, reinterpret_cast<const JEVxTableNotification&>(header));
        return TRUE;
    }
    return QVxUIMDialog::OnNotify(wParam, lParam, result);
}

void QVxUIMMeasureDialog::OnTableNotify(Table& table, const JEVxTableNotification& notification)
{
    // Can be null when the message concerns no row, hence the checks before each use.
    const JEVxTableRow* row = table.GetRow(notification.row);
    // The tables of totals are recognized by what their button column does: it deletes, where the
    // others add.
    const bool isTotal = table.GetColumns().at(ButtonColumn).action == JEVxTable::Delete;
    switch (int(notification.hdr.code)) {
    case int(JEVXN_TABLE_BUTTON):
        // Just removes the row; the stored part and the total follow at LVN_DELETEITEM.
        if (notification.action == JEVxTable::Delete)
            table.DeleteRow(notification.row);
        else if (row)
            AccumulateRow(row->GetData(), notification.action == JEVxTable::Subtract);
        break;
    case int(JEVXN_TABLE_GROUP_BUTTON):
        if (row)
            table.DeleteGroup(row->GetGroup());
        break;
    case int(JEVXN_TABLE_ACTIVE):
        // A table that loses its active row must not clear the others, so only gaining one counts.
        if (notification.isSet)
            ActivateOnly(table);
        break;
    case int(LVN_DELETEITEM):
        // Rows of the results are deleted at every filling and have no part in the sums.
        if (isTotal)
            ForgetDeletedRows();
        break;
    case int(LVN_ITEMACTIVATE):
        ActivateOnly(table);
        if (row)
            SelectResultRow(row->GetData());
        break;
    case int(NM_RCLICK):
        ShowMenu(notification.point, &table, notification.row, notification.column);
        break;
    default:
        break;
    }
}

// --- Copying ---------------------------------------------------------------------------------------------------------

std::wstring QVxUIMMeasureDialog::GetRowText(const JEVxTableRow& row) const
{
    std::wstring text = GetCellText(row, LabelColumn).c_str();
    // Relies on the value and dual columns lying next to each other, with the buttons behind them.
    // Without a dual unit that column is not copied.
    const int last = GetDualUnit() != DualUnit::None ? DualColumn : ValueColumn;
    for (int column = ValueColumn; column <= last && row.GetCell(column); ++column)
        text += L"\t" + GetCellText(row, column);
    // An empty value or dual cell leaves no tab at the end. If nothing but tabs is found, npos + 1
    // is 0 and the whole text goes.
    text.erase(text.find_last_not_of(L'\t') + 1);
    return text;
}

std::wstring QVxUIMMeasureDialog::GetTableText(const Table& table, int indentation) const
{
    std::wstring text;
    for (int i = 0; i < table.GetRowCount(); ++i) {
        const JEVxTableRow& row = *table.GetRow(i);
        // Counts as one more tab: with an indentation of 1, a component below its header gets two
        // and the header one.
        const bool isBelowHeader = !row.IsGroupHeader() && table.GetGroupHeader(row.GetGroup());
        text += std::wstring(indentation + isBelowHeader, L'\t') + GetRowText(row) + L"\r\n";
    }
    return text;
}

// The label of a row stands for the whole row.
void QVxUIMMeasureDialog::Copy(const Table& table, int row, int column) const
{
    // The row has to exist; callers check that before.
    const JEVxTableRow& copied = *table.GetRow(row);
    const bool isValue = column == ValueColumn || column == DualColumn;
    ZOxUIUtil::CopyTextToClipboard(isValue ? std::wstring(GetCellText(copied, column)) : GetRowText(copied));
}

void QVxUIMMeasureDialog::CopyAll() const
{
    std::wstring text;
    // Reads the heading from the dialog, so it matches what the user sees. A section without rows
    // is left out together with its heading.
    const auto addSection = [&](UINT title, std::initializer_list<UINT> tables) {
        std::wstring rows;
        for (const UINT table : tables)
            rows += GetTableText(*GetTable(table), 1);
        CString heading;
        GetDlgItemText(int(title), heading);
        if (!rows.empty())
            text += std::wstring(heading) + L"\r\n" + rows;
    };
    addSection(IDC_MEASURE_TOTALS_TITLE, {IDC_MEASURE_TOTAL_DISTANCE, IDC_MEASURE_TOTAL_ANGLE, IDC_MEASURE_TOTAL_AREA,
                                          IDC_MEASURE_TOTAL_VOLUME, IDC_MEASURE_TOTAL_MASS});
    addSection(IDC_MEASURE_RESULTS_TITLE, {IDC_MEASURE_RESULTS});
    addSection(IDC_MEASURE_FIRST_TITLE, {IDC_MEASURE_FIRST});
    addSection(IDC_MEASURE_SECOND_TITLE, {IDC_MEASURE_SECOND});
    addSection(IDC_MEASURE_THIRD_TITLE, {IDC_MEASURE_THIRD});
    // Each line ends in two characters, so a text that is not empty has at least these; for an
    // empty one the subtraction would wrap around.
    if (!text.empty())
        text.resize(text.size() - 2); // no line end behind the last one
    ZOxUIUtil::CopyTextToClipboard(text);
}
