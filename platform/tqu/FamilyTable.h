// The table of a family as its file holds it: texts in rows and columns. Row 0 has the labels of the columns, and each
// other row a member.
#pragma once

#include <string>
#include <utility>
#include <vector>

// What the user may type into a cell instead of its value. Empty texts set no limit.
struct YAZxFieldRange
{
    std::wstring lower{};
    std::wstring upper{};
    std::wstring increment{};

    bool IsEmpty() const { return lower.empty() && upper.empty() && increment.empty(); }
    bool operator==(const YAZxFieldRange&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, YAZxFieldRange& range)
    {
        archive(range.lower, range.upper, range.increment);
    }
};

class YAZxTableField
{
public:
    YAZxTableField() = default;
    YAZxTableField(std::wstring data) : m_data(std::move(data)) {}

    const std::wstring& GetData() const { return m_data; }
    void SetData(const std::wstring& data) { m_data = data; }

    // The user chooses the value when he makes the member, also where the rest of the column is fixed.
    bool IsCustom() const { return m_isCustom; }
    void SetCustom(bool isCustom) { m_isCustom = isCustom; }
    const YAZxFieldRange& GetRange() const { return m_range; }
    void SetRange(const YAZxFieldRange& range) { m_range = range; }

    bool operator==(const YAZxTableField&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, YAZxTableField& field)
    {
        archive(field.m_data, field.m_isCustom, field.m_range);
    }

    std::wstring m_data;
    bool m_isCustom = false;
    YAZxFieldRange m_range;
};

using YAZxTableFields = std::vector<YAZxTableField>;
