/*
 * Keeps the corrections in rows that grow only when a cell is set, so there may be fewer rows than
 * angles, and rows shorter than the list of radii. Reading and deleting therefore check the stored
 * sizes, while SetCell checks the lists of angles and radii.
 */
#include "ZuKy/BendTable.h"

double ZUxBendTableSheet::GetCell(size_t angle, size_t radius) const
{
    return angle < m_corrections.size() && radius < m_corrections[angle].size() ? m_corrections[angle][radius] : 0;
}

bool ZUxBendTableSheet::SetCell(size_t angle, size_t radius, double correction)
{
    if (angle >= m_angles.size() || radius >= m_radii.size())
        return false;
    // With 3 angles and 4 radii, the first cell set makes 3 rows, of which only its own gets 4
    // numbers.
    m_corrections.resize(m_angles.size());
    m_corrections[angle].resize(m_radii.size());
    m_corrections[angle][radius] = correction;
    return true;
}

bool ZUxBendTableSheet::SetCorrection(double angle, double radius, double correction)
{
    // Numbers must match exactly. One that isn't found gives the size of its list as place, which
    // SetCell refuses.
    return SetCell(size_t(std::ranges::find(m_angles, angle) - m_angles.begin()),
                   size_t(std::ranges::find(m_radii, radius) - m_radii.begin()), correction);
}

bool ZUxBendTableSheet::DeleteColumn(size_t radius)
{
    if (radius >= m_radii.size())
        return false;
    m_radii.erase(m_radii.begin() + ptrdiff_t(radius));
    for (std::vector<double>& row : m_corrections)
        if (radius < row.size())
            row.erase(row.begin() + ptrdiff_t(radius));
    return true;
}

bool ZUxBendTableSheet::DeleteRow(size_t angle)
{
    if (angle >= m_angles.size())
        return false;
    m_angles.erase(m_angles.begin() + ptrdiff_t(angle));
    if (angle < m_corrections.size())
        m_corrections.erase(m_corrections.begin() + ptrdiff_t(angle));
    return true;
}

bool ZUxBendTableSheet::IsAscending() const
{
    const auto rise = [](const std::vector<double>& numbers) {
        // Equal neighbours count as a break too: 1, 2, 2 doesn't rise.
        return std::ranges::adjacent_find(numbers, std::greater_equal()) == numbers.end();
    };
    return rise(m_radii) && rise(m_angles);
}

bool ZUxBendTableSheet::IsUnique() const
{
    // Takes a copy, since sorting must not move the table's own numbers.
    const auto differ = [](std::vector<double> numbers) {
        std::ranges::sort(numbers);
        return std::ranges::adjacent_find(numbers) == numbers.end();
    };
    return differ(m_radii) && differ(m_angles);
}
