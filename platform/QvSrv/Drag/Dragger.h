// Turn the way of the mouse into lengths, angles and factors: each dragger takes the pick lines of one drag, step by
// step. A step answers false when it changes nothing, for instance because the increment hasn't been reached.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"
#include "pkge232/Geometry2d.h"

#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

// Where the pick line meets a plane that the user has grabbed; the plane's own point when he looks along it.
PkGePoint3d FindGrabbedPoint(const PkGePlane& plane, const PkGeLine3d& pick);

// Along an axis.
class QVxAxialMoveDragger
{
public:
    // The axis goes through the origin: in perspective the mouse moves what is there. The offset counts from where the
    // transform leaves things in place, and starts with the one that it has. An increment of 0 snaps to nothing.
    QVxAxialMoveDragger(double increment, const PkGeVector3d& axis, const PkGePoint3d& origin,
                        const PkGeMatrix3d& transform);

    // The offset also stops at these, where they are nearer than the next step.
    void SetSnapValues(std::vector<double> values) { m_snapValues = std::move(values); }
    bool SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    double GetSignedOffset() const { return m_offset; }
    const PkGeVector3d& GetAxis() const { return m_axis; } // of unit length
    PkGeMatrix3d GetTransform() const;                     // with the present offset

private:
    double m_increment;
    PkGeVector3d m_axis;
    PkGePoint3d m_origin;
    PkGeMatrix3d m_start;
    std::vector<double> m_snapValues;
    double m_way; // as the mouse went
    double m_offset;
};

// About an axis.
class QVxAxialRotateDragger
{
public:
    QVxAxialRotateDragger(double increment, const PkGeVector3d& axis, const PkGePoint3d& center, double startAngle);

    void SetSnapValues(std::vector<double> values) { m_snapValues = std::move(values); } // whatever the number of turns
    bool SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    // Of the turn since the angle was 0: from 0 up to a full turn, and whether it went backwards. Then the angle is a
    // full turn too large.
    double GetAngle() const;
    bool SignFlipped() const { return m_angle < 0; }

private:
    double m_increment;
    PkGePlane m_plane;
    std::vector<double> m_snapValues;
    double m_way;
    double m_angle; // less than a full turn to either side
};

// In a plane, along two axes.
class QVxPlanarMoveDragger
{
public:
    // What is moved, and from where its offsets count.
    QVxPlanarMoveDragger(double increment, const PkGePoint3d& moved, const PkGePoint3d& fixed,
                         const PkGeVector3d& first, const PkGeVector3d& second);

    bool SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    const PkGeVector2d& GetOffsets() const { return m_offsets; }

private:
    double m_increment;
    PkGePlane m_plane;
    PkGeVector3d m_first, m_second;
    PkGeVector3d m_way;
    PkGeVector2d m_offsets;
};

// In the plane of the screen.
class QVxFreeMoveDragger
{
public:
    QVxFreeMoveDragger(const PkGePoint3d& moved, const PkGePoint3d& fixed) : m_moved(moved), m_offset(moved - fixed) {}

    bool FreeDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    const PkGeVector3d& GetOffset() const { return m_offset; }

private:
    PkGePoint3d m_moved;
    PkGeVector3d m_offset;
};

// Away from a centre.
class QVxRadiusDragger
{
public:
    QVxRadiusDragger(double increment, double startRadius, const PkGePoint3d& center, const PkGeVector3d& first,
                     const PkGeVector3d& second);

    void SetSnapValues(std::vector<double> values) { m_snapValues = std::move(values); }
    bool SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    double GetRadialDistance() const { return m_radius; }

private:
    double m_increment;
    PkGePlane m_plane;
    std::vector<double> m_snapValues;
    double m_way;
    double m_radius;
};

// Along the edges of a body: to the place on any of them that is nearest to the mouse.
class QVxEdgeDragger
{
public:
    enum EMeasure
    {
        Parameter, // the place on its edge, from 0 to 1; steps attract it when they are near
        Length     // the way from the beginning of the first edge, in steps
    };

    // An edge whose direction is false runs against the user's. The measure counts backwards, as a negative number,
    // when it is reversed.
    QVxEdgeDragger(double increment, std::vector<VYxEDGE> edges, std::unordered_map<VYxEDGE, bool> directions,
                   const PkGePoint3d& start, EMeasure measure = Parameter, bool isReversed = false);

    bool Drag(const PkGeLine3d& from, const PkGeLine3d& to);

    const VYxEDGE& GetEdge() const { return m_edge; } // on which the place is
    double GetEdgeParameter() const { return m_parameter; }
    double GetDragDistValue() const;

private:
    struct Place
    {
        VYxEDGE edge;
        double parameter = 0; // as the user counts
        double distance = 0;  // to what it was looked for
    };
    Place FindNearest(const std::function<double(const PkGePoint3d&)>& distance) const;
    PkGePoint3d GetPoint(const VYxEDGE& edge, double parameter) const;
    double GetLengthUpTo(const VYxEDGE& edge, double parameter) const;
    double GetWayTo(const VYxEDGE& edge) const; // over the edges before it

    double m_increment;
    std::vector<VYxEDGE> m_edges;
    std::unordered_map<VYxEDGE, bool> m_directions;
    EMeasure m_measure;
    bool m_isReversed;
    VYxEDGE m_edge;
    double m_parameter = 0;
    double m_way = 0;
};

// A factor: how many times as far away from the origin as at the start.
class QVxScaleDragger
{
public:
    virtual ~QVxScaleDragger() = default;

    bool SnapDrag(const PkGeLine3d& from, const PkGeLine3d& to);

    double GetScaleRatio() const { return m_ratio; }

protected:
    virtual std::optional<double> GetRatio(const PkGeLine3d& line) const = 0; // to the start

private:
    double m_ratio = 1;
};

class QVxAxialScaleDragger : public QVxScaleDragger
{
public:
    QVxAxialScaleDragger(const PkGeVector3d& axis, const PkGeLine3d& start, const PkGePoint3d& origin);

protected:
    std::optional<double> GetRatio(const PkGeLine3d& line) const override;

private:
    PkGeLine3d m_axis;
    double m_start;
};

class QVxPlanarScaleDragger : public QVxScaleDragger
{
public:
    QVxPlanarScaleDragger(const PkGeLine3d& start, const PkGePoint3d& origin, const PkGeVector3d& first,
                          const PkGeVector3d& second);

protected:
    std::optional<double> GetRatio(const PkGeLine3d& line) const override;

private:
    PkGePlane m_plane;
    double m_start;
};

// From a place that has no distance to the origin: each length along the axis doubles the size.
class QVxGlobalScaleDragger : public QVxScaleDragger
{
public:
    QVxGlobalScaleDragger(const PkGeVector3d& axis, const PkGeLine3d& start, const PkGePoint3d& origin, double length);

protected:
    std::optional<double> GetRatio(const PkGeLine3d& line) const override;

private:
    PkGeLine3d m_axis;
    double m_start;
    double m_length;
};
