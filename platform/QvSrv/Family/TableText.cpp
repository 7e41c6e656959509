/*
 * Turns text into the columns and rows of a table, line by line. As long as the table has no
 * columns, a line is either a setting or the line of labels; after that each line is a row. A
 * label becomes a column only once it is matched with something in the component. The default
 * member is looked up at the very end, because its row has to be there first. The first error ends
 * the reading, and what the table got before it stays in the table.
 */
#include "QvSrv/Family/TableText.h"

#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/Resources.h"
#include "QvSrv/SheetMetal/Part.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/PartDeselUtil.h"

#include <optional>
#include <sstream>

namespace {
// Text of nothing but blanks gives an empty string; substr would throw if it were given npos as
// its start. The carriage return counts as a blank because getline cuts lines at the line feed
// only.
std::wstring Trim(const std::wstring& text)
{
    const size_t first = text.find_first_not_of(L" \t\r");
    return first == std::wstring::npos ? std::wstring()
                                       : text.substr(first, text.find_last_not_of(L" \t\r") - first + 1);
}

// Empty cells between semicolons are kept, so that later cells stay under their columns: "S;;30
// mm" gives three cells. Nothing is added after a last semicolon: "S; 40 mm;" gives two.
std::vector<std::wstring> SplitCells(const std::wstring& line)
{
    std::vector<std::wstring> cells;
    std::wistringstream stream(line);
    for (std::wstring cell; std::getline(stream, cell, L';');)
        cells.push_back(Trim(cell));
    return cells;
}

// What follows the word at the end of the text, which loses both. Nothing when the word isn't there.
std::optional<std::wstring> TakeAfter(std::wstring& text, const std::wstring& word)
{
    // The blank put at the end lets the last word match too. The word needs a blank before it, so
    // a text that begins with it doesn't match, and a label can't become empty that way.
    const size_t place = (text + L" ").rfind(L" " + word + L" ");
    if (place == std::wstring::npos)
        return std::nullopt;
    // In "d2 custom 10 mm" the place is 2 and the rest starts at 2 + 6 + 1 = 9, which leaves "10
    // mm". In "d0 key" it starts at 6, the length of the text, so nothing follows.
    const size_t rest = place + word.size() + 1;
    const std::wstring after = rest < text.size() ? Trim(text.substr(rest)) : std::wstring();
    text = Trim(text.substr(0, place));
    return after;
}

// Reads one text: the count of keys and the default name are never reset. It only refers to the
// component and the table, which must outlive it.
class TableReader
{
public:
    TableReader(const KYxComponent& component, KYxDeselTable& table) : m_component(component), m_table(table) {}

    JAxResult Read(const std::wstring& text)
    {
        std::wistringstream stream(text);
        for (std::wstring line; std::getline(stream, line);)
            if (line = Trim(line); !line.empty())
                if (const JAxResult error = ReadLine(line); error.IsError())
                    return error;
        // Text that is empty or has nothing but settings ends up here, since only a line of labels
        // adds columns.
        if (m_table.NumCols() == 0)
            return JAxResult(MSG_QV_TABLE_LINE, {Trim(text)});
        const TQuRef<KYxDeselTable> table(&m_table);
        // Rows count from 1 here. Without a "default" line it is row 1; an index below 1 means
        // that no row has the name.
        const int row = m_default.empty() ? 1 : QVxPartDeselUtil::GetIndexFromRowName(table, m_default);
        if (!m_default.empty() && row < 1)
            return JAxResult(MSG_QV_TABLE_LINE, {m_default});
        m_table.SetDefaultRow(row);
        return {};
    }

private:
    JAxResult ReadLine(const std::wstring& line)
    {
        const auto after = [&](const std::wstring& word) { return Trim(line.substr(word.size())); };
        // This comes before the settings, so a member below the labels may be called "default M"
        // without being taken for one.
        if (m_table.NumCols() > 0)
            return ReadRow(line);
        // A semicolon makes it a line of labels, whatever its first word is. The line is trimmed
        // already, so something always follows a setting's word and blank.
        if (line.find(L';') == std::wstring::npos) {
            if (line.starts_with(L"names "))
                return ReadScheme(after(L"names"));
            if (line.starts_with(L"default ")) {
                m_default = after(L"default");
                return {};
            }
            if (line.starts_with(L"help ")) {
                m_table.SetHelpItem(after(L"help"));
                return {};
            }
        }
        for (const std::wstring& cell : SplitCells(line))
            if (const JAxResult error = ReadColumn(cell); error.IsError())
                return error;
        return {};
    }

    JAxResult ReadScheme(const std::wstring& name)
    {
        // For "plate-00" this is 6: the name is "plate-" and there are 2 digits. A name of zeros
        // only gives npos + 1, which is 0, and one without a zero at its end gives its whole
        // length; both are refused.
        const size_t zeros = name.find_last_not_of(L'0') + 1;
        if (zeros == 0 || zeros == name.size())
            return JAxResult(MSG_QV_TABLE_LINE, {name});
        m_table.SetNamingScheme({.memberName = name.substr(0, zeros), .digits = uint32_t(name.size() - zeros)});
        return {};
    }

    JAxResult ReadColumn(std::wstring text)
    {
        KYxDeselColumn column;
        // Taken apart from the end: of "10 mm to 40 mm step 5 mm" first the step goes, then the
        // upper limit, and "10 mm" is left as the lower one. With "to" first, the upper limit
        // would hold the step as well.
        if (const auto limits = TakeAfter(text, L"custom")) {
            column.isCustom = true;
            std::wstring range = *limits;
            column.range.increment = TakeAfter(range, L"step").value_or(std::wstring());
            column.range.upper = TakeAfter(range, L"to").value_or(std::wstring());
            column.range.lower = range;
        } else if (TakeAfter(text, L"key"))
            column.key = m_keys++;
        column.label = text;
        if (const JAxResult error = Recognise(column); error.IsError())
            return error;
        m_table.AddColumn(column);
        return {};
    }

    // The order of the tests decides what a label means that fits several of them: the fixed names
    // win over parameters, and those over features. A label that fits none is an error.
    JAxResult Recognise(KYxDeselColumn& column) const
    {
        using enum KYxDeselColumn::EContent;
        const TQuRef<KYxComponent> component(const_cast<KYxComponent*>(&m_component));
        const TQuRef<KYxFragment> fragment = m_component.GetFragment();
        // Contents without an object of their own get the node 0.
        const auto is = [&](KYxDeselColumn::EContent content, const TQuRef<KYxNode>& node = {}) {
            column.content = content;
            column.nodeId = node ? node->GetNodeId() : 0;
            return JAxResult();
        };
        std::wstring set, name;
        QVxPartDeselUtil::EComponentAction action;
        TQuRef<KYxComponentInstance> instance;
        if (column.label == L"Member")
            return is(MemberName);
        if (column.label == L"Part Number")
            return is(PartNumber);
        if (column.label == L"File Name")
            return is(FileName);
        const ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(component);
        if (ZUxSheetMetalPart::IsOne(*document) && KYxPartDeselUtil::IsSheetMetalRule(column.label))
            return is(SheetMetalRule);
        if (ZUxSheetMetalPart::IsOne(*document) && KYxPartDeselUtil::IsSheetMetalUnfold(column.label))
            return is(UnfoldRule);
        if (const TQuRef<KYxScalar> parameter = KYxPartDeselUtil::IsParameter(fragment, column.label))
            return is(Parameter, parameter);
        if (const TQuRef<KYxFeature> feature = KYxPartDeselUtil::IsWorkFeature(fragment, column.label))
            return is(WorkFeature, feature);
        if (const TQuRef<KYxNode> node = KYxPartDeselUtil::GetNodeWithBrowserLabel(fragment, column.label))
            return is(Feature, node);
        // The node is looked up by what stands before the last colon of the label.
        if (KYxPartDeselUtil::IsTooformTableReplace(fragment, column.label))
            return is(TemplateRow, KYxPartDeselUtil::GetNodeWithBrowserLabel(
                                       fragment, column.label.substr(0, column.label.rfind(L':'))));
        if (QVxPartDeselUtil::DeselUIIsComponent(component, column.label, action, &instance))
            return is(Component, instance);
        if (QVxPartDeselUtil::IsPropertyCombine(document, column.label, set, name))
            return is(Property);
        return JAxResult(MSG_QV_NO_TABLE_COLUMN, {column.label});
    }

    JAxResult ReadRow(const std::wstring& line)
    {
        const std::vector<std::wstring> cells = SplitCells(line);
        // A row may have fewer cells than there are columns, but not more, as those would belong
        // to no column.
        if (cells.size() > size_t(m_table.NumCols()))
            return JAxResult(MSG_QV_TABLE_LINE, {line});
        m_table.InsertRow(m_table.NumRows(), {cells.begin(), cells.end()});
        return {};
    }

    const KYxComponent& m_component;
    KYxDeselTable& m_table;
    std::wstring m_default;
    // The number of the next key column, from 0 in the order of the labels: in "d0 key; d1 key"
    // they get 0 and 1.
    int m_keys = 0;
};
} // namespace

JAxResult QVxTableText::Read(const std::wstring& text, const KYxComponent& component, KYxDeselTable& table)
{
    return TableReader(component, table).Read(text);
}
