// A line type of drawings: the lengths of its dashes and gaps.
#pragma once

#include <cstdint>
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
    explicit KUxLineType(uint32_t id, std::vector<double> pattern = {}) : m_id(id), m_pattern(std::move(pattern)) {}

    uint32_t Id() const { return m_id; }
    // Centimetres: positive a dash, negative a gap, zero a dot. Empty: a continuous line.
    const std::vector<double>& LineTypePattern() const { return m_pattern; }

private:
    uint32_t m_id;
    std::vector<double> m_pattern;
};
