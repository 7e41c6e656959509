// Makes bodies and combines them. A failed operation answers an empty body, and so does one that leaves nothing. Sizes
// that can't be are refused: none, negative ones (but a box or prism may go either way), and what no part reaches.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

class PkGeCurve3d;

// For whom a body is made. The feature's number goes into the names of the faces. Bodies with the same owner, a number
// that no other body of the process has, are versions of one another: what has the same name in them is the same.
struct VYxMaker
{
    uint32_t feature = 0;
    uint64_t owner = 0;
    const char* piece = ""; // goes before the names of the faces, where a feature is made of several solids
};

namespace vyx {
double get_largest_size(); // of a body and its distance from the origin

// Corner to corner. Faces: left, right, front, back, bottom, top (towards −x, +x, −y, +y, −z, +z).
VYxBODY create_box(const PkGePoint3d& corner, const PkGePoint3d& opposite, const VYxMaker& maker = {});
// From the base along the axis. Faces: bottom, top, side.
VYxBODY create_cylinder(const PkGePoint3d& base, const PkGeVector3d& axis, double radius, double height,
                        const VYxMaker& maker = {});
VYxBODY create_cone(const PkGePoint3d& base, const PkGeVector3d& axis, double bottomRadius, double topRadius,
                    double height, const VYxMaker& maker = {});
VYxBODY create_sphere(const PkGePoint3d& center, double radius, const VYxMaker& maker = {});
VYxBODY create_torus(const PkGePoint3d& center, const PkGeVector3d& axis, double major, double minor,
                     const VYxMaker& maker = {});
// A planar polygon moved along the direction. Faces: bottom, top, and side1, side2, … from the first point on.
VYxBODY create_prism(std::span<const PkGePoint3d> profile, const PkGeVector3d& direction, const VYxMaker& maker = {});
// A curve of an outline, and the name of the face that it makes.
struct OutlineCurve
{
    std::shared_ptr<const PkGeCurve3d> curve;
    std::string side;
};
// Closed chains of curves in one plane, moved along the direction. One that lies in another makes a hole there, one in
// the hole a solid again. Faces: bottom, top, and the sides.
VYxBODY create_extrusion(std::span<const std::vector<OutlineCurve>> outlines, const PkGeVector3d& direction,
                         const VYxMaker& maker = {});
// What such a solid is with another length or direction, when its outlines are no longer known.
VYxBODY extrude_again(const VYxBODY& extrusion, const PkGeVector3d& direction, const VYxMaker& maker = {});
// A closed chain of curves in a plane with the axis, which it doesn't cross, turned about that. Faces: the sides, and
// bottom and top unless it goes all around.
VYxBODY create_revolution(const std::vector<OutlineCurve>& outline, const PkGePoint3d& onAxis, const PkGeVector3d& axis,
                          double angle, const VYxMaker& maker = {});
// The polygon itself, as a surface body. Its face: sheet.
VYxBODY create_sheet(std::span<const PkGePoint3d> profile, const VYxMaker& maker = {});
// Straight edges from point to point, without a face.
VYxBODY create_wire(std::span<const PkGePoint3d> points, const VYxMaker& maker = {});

// The body in another place, for a maker of its own. Its faces have the names that they had, after the maker's number
// and that of the copy; 0 is a body that was taken over, not repeated.
VYxBODY copy_body(const VYxBODY& body, const PkGeMatrix3d& place, const VYxMaker& maker, uint32_t copy = 0);
// The same with other names for what the feature has made: it has made such faces in other bodies too, and no two in a
// document have one name.
VYxBODY name_apart(const VYxBODY& body, uint32_t feature, uint32_t number);
// Itself in another place.
VYxBODY move_body(const VYxBODY& body, const PkGeMatrix3d& place);

enum class BooleanOp : uint8_t
{
    Unite,
    Subtract,
    Intersect
};

enum class BooleanFault : uint8_t // why there is no result
{
    NothingLeft,
    NotSolid,    // the kernel can't make a valid, closed solid of it
    Interrupted, // by the user
};

bool AreApart(const BBox& one, const BBox& other); // without touching

// The result is a new version of the target. Faces keep their names; where two become one, the target's stays.
VYxBODY combine(const VYxBODY& target, const VYxBODY& tool, BooleanOp operation, BooleanFault* fault = nullptr);
// The same with one tool after the other; but hundreds that lie apart take little longer than one.
VYxBODY combine(const VYxBODY& target, std::span<const VYxBODY> tools, BooleanOp operation,
                BooleanFault* fault = nullptr);
} // namespace vyx
