// The words in which families tell of parts: solids with holes, and what of them comes onto other parts.
#pragma once

#include "pkge232/BBox.h"

#include <numbers>
#include <string>
#include <vector>

constexpr PkGeVector3d kLeft{-1, 0, 0}, kRight{1, 0, 0}, kFront{0, -1, 0}, kBack{0, 1, 0}, kDown{0, 0, -1},
    kUp{0, 0, 1};

// What lies no farther apart meets, and what is turned by less has the same direction.
constexpr double kNear = 2e-3;
constexpr double kTurn = 2e-3;

inline double ToRadians(double degrees)
{
    return degrees * std::numbers::pi / 180;
}

// As steps of scenarios have them, with a space before each.
std::string Words(std::initializer_list<double> numbers);
std::string Words(const PkGePoint3d& point);

using Points = std::vector<PkGePoint3d>;

Points Move(Points points, const PkGeVector3d& way);
Points Repeat(const Points& points, int times, const PkGeVector3d& next);
Points Corners(const PkGePoint3d& first, double width, double depth); // of a level rectangle
Points Circle(double radius, int count);                              // about the origin

// Solids join what is there already. Interfaces match those of other parts that have the same name.
class Part
{
public:
    struct Interface
    {
        enum Kind : uint8_t
        {
            Mate,
            Flush,
            Insert
        };
        Kind kind;
        std::string name;
        PkGePoint3d at;
        PkGeVector3d towards; // out of the material

        Interface TransformedBy(const PkGeMatrix3d& place) const;
        bool Meets(const Interface& other) const; // where both lie
    };

    explicit Part(const std::string& name) : m_name(name), m_steps{"part"} {}

    Part& Box(const PkGePoint3d& corner, const PkGePoint3d& opposite);
    Part& Cylinder(const PkGePoint3d& base, double radius, double height);
    Part& Cut(const PkGePoint3d& corner, const PkGePoint3d& opposite);
    Part& Holes(const Points& centers, const PkGeVector3d& towards, double radius, double depth); // into one face

    Part& Mate(const std::string& name, const PkGePoint3d& onFace, const PkGeVector3d& towards);  // comes onto another
    Part& Flush(const std::string& name, const PkGePoint3d& onFace, const PkGeVector3d& towards); // level with another
    Part& Rims(const std::string& name, const Points& centers, const PkGeVector3d& towards, double radius);
    Part& Bore(const std::string& name, const Points& centers, const PkGeVector3d& towards, double radius,
               double depth); // holes with their rims

    const std::string& GetName() const { return m_name; }
    const std::vector<std::string>& GetSteps() const { return m_steps; } // of a scenario
    const std::vector<Interface>& GetInterfaces() const { return m_interfaces; }
    const BBox& GetBounds() const { return m_bounds; }

private:
    Part& Add(const std::string& solid, const BBox& bounds);
    Part& Add(Interface::Kind kind, const std::string& name, const PkGePoint3d& at, const PkGeVector3d& towards,
              const std::string& geometry);

    std::string m_name;
    std::vector<std::string> m_steps;
    std::vector<Interface> m_interfaces;
    BBox m_bounds;
};
