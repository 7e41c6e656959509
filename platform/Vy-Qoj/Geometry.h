// The shape of faces, edges and vertices: kinds of surfaces and curves with their data, positions, boxes, neighbours.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"
#include "pkge232/Geometry3d.h"

#include <vector>

namespace vyx {
constexpr double get_resabs() // lengths and angles below it count as nothing
{
    return 1e-6;
}

struct CurveEquation
{
    enum class Kind : uint8_t
    {
        None,
        Line,
        Circle,
        Ellipse,
        Other
    };

    Kind kind = Kind::None;
    PkGePoint3d origin;        // of a line its start, of a circle or ellipse the centre
    PkGeVector3d axis;         // of a line its direction, of a circle or ellipse the normal
    PkGeVector3d major;        // from the centre towards parameter 0, unit length
    double radius = 0;         // of an ellipse the larger one
    double minorRadius = 0;    // equal to the radius for a circle
    double start = 0, end = 0; // parameters of the ends: a length, or angles from `major` about `axis`
};

struct SurfaceEquation
{
    enum class Kind : uint8_t
    {
        None,
        Plane,
        Cylinder,
        Cone,
        Sphere,
        Torus,
        Other
    };

    Kind kind = Kind::None;
    PkGePoint3d origin;     // on the plane, on the axis, or the centre
    PkGeVector3d axis;      // normal of a plane; a cone opens towards it
    PkGeVector3d major;     // at a right angle to the axis, unit length
    double radius = 0;      // of a cone at the origin, of a torus from its centre to the middle of the tube
    double minorRadius = 0; // of the tube of a torus
    double halfAngle = 0;   // of a cone, above 0

    // --- About the axis, from `major` on: 0 to a full turn
    double GetAngle(const PkGePoint3d& point) const;
    PkGeVector3d GetDirection(double angle) const;
};

CurveEquation get_curve_equation(const VYxEDGE& edge);
SurfaceEquation get_surface_equation(const VYxFACE& face);

inline bool is_straight(const CurveEquation& curve)
{
    return curve.kind == CurveEquation::Kind::Line;
}
inline bool is_ellipse(const CurveEquation& curve) // circles too
{
    return curve.kind == CurveEquation::Kind::Circle || curve.kind == CurveEquation::Kind::Ellipse;
}
inline bool is_plane(const SurfaceEquation& surface)
{
    return surface.kind == SurfaceEquation::Kind::Plane;
}

bool is_LinearEdge(const VYxEDGE& edge);
bool is_CircularEdge(const VYxEDGE& edge);
bool is_EllipticalEdge(const VYxEDGE& edge); // no circles
bool is_PlanarFace(const VYxFACE& face);
bool is_CylindricalFace(const VYxFACE& face);
bool is_ConicalFace(const VYxFACE& face);
bool is_SphericalFace(const VYxFACE& face);
bool is_ToroidalFace(const VYxFACE& face);

// Definitions as silhouettes and measures want them; false when the face is of another kind. For a cylinder the sine is
// 0. The radius vector goes from the base point to the surface.
bool get_def_cone_signed(const VYxFACE& face, PkGePoint3d& base, PkGeVector3d& axis, double& sine, double& cosine,
                         PkGeVector3d& radius);
bool get_def_torus(const VYxFACE& face, PkGePoint3d& center, PkGeVector3d& axis, double& major, double& minor);
bool get_def_sphere(const VYxFACE& face, PkGePoint3d& center, double& radius);
bool get_face_axis(const VYxFACE& face, PkGePoint3d& point, PkGeVector3d& direction);

PkGePoint3d get_position(const VYxVERTEX& vertex);

// Points on edges; with a transform, where it takes them.
PkGePoint3d edge_start_position(const VYxEDGE& edge, const PkGeMatrix3d* transform = nullptr);
PkGePoint3d edge_end_position(const VYxEDGE& edge, const PkGeMatrix3d* transform = nullptr);
PkGePoint3d edge_mid_position(const VYxEDGE& edge, const PkGeMatrix3d* transform = nullptr);
PkGePoint3d edge_rel_param_position(const VYxEDGE& edge, double parameter, const PkGeMatrix3d* transform = nullptr);
PkGePoint3d edge_mid_len_position(const VYxEDGE& edge, const PkGeMatrix3d* transform = nullptr);
double edge_length(const VYxEDGE& edge);
bool is_point_on_edge(const PkGePoint3d& point, const VYxEDGE& edge, const PkGeTol& tol = PkGeContext::gTol);
bool is_point_on_face(const PkGePoint3d& point, const VYxFACE& face, const PkGeTol& tol = PkGeContext::gTol);

bool is_ReverseFace(const VYxFACE& face);       // the outside is against the normal of the surface
PkGeVector3d plane_normal(const VYxFACE& face); // of a planar face, towards the outside
PkGePoint3d plane_point(const VYxFACE& face);
PkGeVector3d face_normal(const VYxFACE& face, const PkGePoint3d& point); // towards the outside, near the point
PkGePoint3d average_point(const VYxENTITY& entity); // a point in the middle that lies on the face or edge
bool planar_face_property(const VYxFACE& face, PkGePoint3d& centroid); // of its area; false for other faces
PkGePoint3d get_centroid_box(const VYxENTITY& entity);                 // the middle of its box

BBox get_entity_box(const VYxENTITY& entity);

// Where the ray first meets the entity, in lengths of the direction; an edge is met within the radius. False when it is
// missed, or lies behind.
bool ray_test_entity(const PkGePoint3d& start, const PkGeVector3d& direction, double radius, const VYxENTITY& entity,
                     double& parameter, VYxENTITY& hit);

// The faces that can be reached over smooth edges, without the face itself unless asked for; the level limits how many
// edges are crossed (−1: any number).
std::vector<VYxFACE> find_tangent_faces(const VYxFACE& face, bool withItself = false, int levels = -1);

// The edges that continue the edge without a corner, in order, the edge among them.
std::vector<VYxEDGE> find_smooth_edge_seq(const VYxEDGE& edge);
std::vector<VYxEDGE> find_smooth_boundary_edge_seq(const VYxEDGE& edge);

// The smallest distance between two entities and where it is.
double min_distance(const VYxENTITY& first, const VYxENTITY& second, PkGePoint3d* onFirst = nullptr,
                    PkGePoint3d* onSecond = nullptr);
PkGePoint3d closest_point(const VYxENTITY& entity, const PkGePoint3d& point); // within the bounds of the face or edge

struct MassProperties
{
    double volume = 0; // cm³
    double area = 0;   // cm²
    PkGePoint3d center;
    double inertia[3][3] = {};             // of the volume, about the centre
    double volumeError = 0, areaError = 0; // relative, as estimated
};
MassProperties get_mass_properties(const VYxBODY& body);
} // namespace vyx
