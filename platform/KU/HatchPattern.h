// Hatch patterns: families of parallel lines that fill an area.
#pragma once

#include "pkge232/Geometry2d.h"

#include <cstdint>
#include <string>
#include <vector>

constexpr uint32_t kSolidHatchPattern = 0; // fills the area with a colour

// Parallel lines. Lengths are centimetres.
class KUxHatchPatternLine
{
public:
    KUxHatchPatternLine() = default;
    KUxHatchPatternLine(double angle, double spacing, std::vector<double> dashes = {}, const PkGePoint2d& origin = {},
                        double dashOffset = 0)
        : m_angle(angle), m_spacing(spacing), m_dashes(std::move(dashes)), m_origin(origin), m_dashOffset(dashOffset)
    {
    }

    double Angle() const { return m_angle; } // degrees
    double Spacing() const { return m_spacing; }
    // Positive a dash, negative a gap, zero a dot. Empty: continuous lines.
    const std::vector<double>& DashPattern() const { return m_dashes; }
    const PkGePoint2d& Origin() const { return m_origin; } // one of the lines passes through it
    double DashOffset() const { return m_dashOffset; }     // of the dashes from one line to the next

    bool operator==(const KUxHatchPatternLine&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KUxHatchPatternLine& line)
    {
        archive(line.m_angle, line.m_spacing, line.m_dashes, line.m_origin.x, line.m_origin.y, line.m_dashOffset);
    }

    double m_angle = 0;
    double m_spacing = 0;
    std::vector<double> m_dashes;
    PkGePoint2d m_origin;
    double m_dashOffset = 0;
};

class KUxHatchPattern
{
public:
    KUxHatchPattern() = default; // of no document, and without lines
    KUxHatchPattern(uint32_t id, std::wstring name, std::wstring description, std::vector<KUxHatchPatternLine> lines)
        : m_id(id), m_name(std::move(name)), m_description(std::move(description)), m_lines(std::move(lines))
    {
    }

    uint32_t Id() const { return m_id; }
    const std::wstring& Name() const { return m_name; }
    const std::wstring& Description() const { return m_description; }
    const std::vector<KUxHatchPatternLine>& PatternLines() const { return m_lines; }

    bool operator==(const KUxHatchPattern&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, KUxHatchPattern& pattern)
    {
        archive(pattern.m_id, pattern.m_name, pattern.m_description, pattern.m_lines);
    }

    uint32_t m_id = ~0u;
    std::wstring m_name;
    std::wstring m_description;
    std::vector<KUxHatchPatternLine> m_lines;
};
