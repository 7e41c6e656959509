/*
 * Writes the counts, volume, area and centre of each body as numbered name=number words, and
 * compares two such texts. Both texts are read back into maps sorted by name, so the order of
 * words doesn't matter, but that of the bodies does: their position is part of each name.
 */
#include "Vy-Qoj/Checksum.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

#include <cmath>
#include <cstdlib>
#include <map>
#include <sstream>

// The text is a list of names and numbers: "1.faces=6 1.volume=24 …".
std::string vyx::entity_checksum(std::span<const VYxBODY> bodies)
{
    std::ostringstream text;
    // A global locale might group digits, and reading "1,234" would stop at the comma.
    text.imbue(std::locale::classic());
    text.precision(12);
    int number = 0;
    for (const VYxBODY& body : bodies) {
        // Must come before the increment below, so that both carry the same number; only the very
        // first word has no space ahead.
        const std::string prefix = (number ? " " : "") + std::to_string(number + 1) + ".";
        const std::string next = " " + std::to_string(++number) + ".";
        const MassProperties mass = get_mass_properties(body);
        text << prefix << "faces=" << get_all_faces(body).size() << next << "edges=" << get_all_edges(body).size()
             << next << "vertices=" << get_all_vertices(body).size() << next << "volume=" << mass.volume << next
             << "area=" << mass.area << next << "x=" << mass.center.x << next << "y=" << mass.center.y << next
             << "z=" << mass.center.z;
    }
    return text.str();
}

namespace {
std::map<std::string, double> Read(const std::string& checksum)
{
    std::map<std::string, double> numbers;
    std::istringstream words(checksum);
    for (std::string word; words >> word;)
        if (const size_t equals = word.find('='); equals != std::string::npos)
            numbers[word.substr(0, equals)] = std::strtod(word.c_str() + equals + 1, nullptr);
    return numbers;
}

// Relative above 1, absolute below: 24 and 24.00002 are the same (2.4e-5 allowed), and so are 0
// and 1e-9, as for a centre at the origin.
bool IsSame(double a, double b)
{
    constexpr double kTolerance = 1e-6;
    return std::abs(a - b) <= kTolerance * std::max({1.0, std::abs(a), std::abs(b)});
}
} // namespace

std::string vyx::compare_entity_checksums(const std::string& current, const std::string& baseline)
{
    std::ostringstream report;
    const auto tell = [&](const std::string& name) -> std::ostream& {
        return report << (report.tellp() > 0 ? ", " : "") << name << ": ";
    };
    const std::map<std::string, double> now = Read(current);
    const std::map<std::string, double> before = Read(baseline);
    for (const auto& [name, number] : before)
        if (const auto found = now.find(name); found == now.end())
            tell(name) << "missing";
        else if (!IsSame(found->second, number))
            tell(name) << found->second << " instead of " << number;
    for (const auto& [name, number] : now)
        if (!before.contains(name))
            tell(name) << "new";
    // Reached without differences only if neither text held a number.
    if (report.tellp() <= 0 && before.empty() && current != baseline)
        report << "the baseline can't be read";
    return report.str();
}
