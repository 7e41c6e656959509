// A bend table: by how much a bend changes the length of a sheet, for each radius and angle. The numbers are those that
// the user has typed, lengths in the unit of the style and angles in degrees.
#pragma once

#include <cstddef>
#include <vector>

class ZUxBendTableSheet
{
public:
    double GetThickness() const { return m_thickness; } // of the sheets for which it holds
    void SetThickness(double thickness) { m_thickness = thickness; }

    const std::vector<double>& GetRadii() const { return m_radii; }
    const std::vector<double>& GetAngles() const { return m_angles; }
    void SetRadii(std::vector<double> radii) { m_radii = std::move(radii); }
    void AddRadius(double radius) { m_radii.push_back(radius); }
    void AddAngle(double angle) { m_angles.push_back(angle); }

    // By their places among angles and radii. What was never set is 0; outside the table nothing can be.
    double GetCell(size_t angle, size_t radius) const;
    bool SetCell(size_t angle, size_t radius, double correction);
    bool SetCorrection(double angle, double radius, double correction); // false: the table lacks one of them

    bool DeleteColumn(size_t radius); // false: there is none
    bool DeleteRow(size_t angle);

    bool IsAscending() const; // radii and angles
    bool IsUnique() const;    // no radius and no angle stands twice

    bool operator==(const ZUxBendTableSheet&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZUxBendTableSheet& sheet)
    {
        archive(sheet.m_thickness, sheet.m_radii, sheet.m_angles, sheet.m_corrections);
    }

private:
    double m_thickness = 1;
    std::vector<double> m_radii, m_angles;
    std::vector<std::vector<double>> m_corrections; // a row for each angle; what is missing is 0
};
