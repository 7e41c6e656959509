// A line type of drawings: the lengths of its dashes and gaps.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

enum KUxLineStyleEnum : uint32_t // the line types that every document has
{
    ENativeStylePattern = 28100, // a continuous line
    EDashedPattern,
    EDottedPattern,
    EChainPattern,
    EDoubleDashChainPattern,
};

class KUxLineType
{
public:
    explicit KUxLineType(uint32_t id = ENativeStylePattern, std::vector<double> pattern = {}, std::wstring name = {},
                         std::wstring description = {})
        : m_id(id), m_pattern(std::move(pattern)), m_name(std::move(name)), m_description(std::move(description))
    {
    }

    uint32_t Id() const { return m_id; }
    // Centimetres: positive a dash, negative a gap, zero a dot. Empty: a continuous line.
    const std::vector<double>& LineTypePattern() const { return m_pattern; }
    const std::wstring& Name() const { return m_name; }
    const std::wstring& Description() const { return m_description; }
    bool CanModify() const { return m_id < ENativeStylePattern || m_id > EDoubleDashChainPattern; }

    bool operator==(const KUxLineType&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KUxLineType& type)
    {
        archive(type.m_id, type.m_pattern, type.m_name, type.m_description);
    }

    uint32_t m_id;
    std::vector<double> m_pattern;
    std::wstring m_name;
    std::wstring m_description;
};
