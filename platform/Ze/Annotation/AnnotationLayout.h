// Where an annotation is: what it is attached to, where its text stands, and how its leader runs. A value, so that a
// drag can try things out on a copy.
#pragma once

#include "Ze/Annotation/LeaderNodeTree.h"
#include "ky/Part/FeatureDimInfo.h"

#include <optional>

// What its state draws itself in: all points lie in the annotation's plane.
struct ZEx3daPlace : KYxFeatureDimInfo
{
    ZExLeaderNodeTree leader{};
    double landing = 0;       // the length of the piece of the leader that lies flat beside the symbol
    double secondLanding = 0; // of a surface texture symbol: how far its line goes on at the other side
    PkGeVector3d edge{};      // on which it stands; null: on none
    double scale = 1;         // so many times as large as the annotation itself says
};

// All points in the coordinates of the component.
struct ZEx3daLayout
{
    using EKind = KYxFeatureDimInfo::EKind;

    std::optional<EKind> kind{};         // of a dimension
    std::vector<PkGePoint3d> points{};   // to which it is attached
    PkGePoint3d center{};                // of the circle that is measured
    PkGeVector3d normal{};               // of its plane, where the points leave that open
    PkGeVector3d right{};                // along which it reads; null: as the points lie
    PkGeVector3d edge{};                 // the way of the edge to which a datum or texture belongs; null: to none
    PkGePoint3d textPoint{};             // where a leader has its root
    std::vector<PkGePoint3d> vertices{}; // of the leader, from the text to the first attached point
    double landing = 0, secondLanding = 0;

    PkGePoint3d GetMiddle() const; // of the attached points
    PkGePlane GetPlane() const;
    ZEx3daPlace GetPlace() const;

    // Points are brought onto the plane, which stays what it is.
    void MoveText(const PkGePoint3d& point);
    bool MoveNode(int id, const PkGePoint3d& point); // of the leader; false: it has none that can be moved freely
    void MoveLanding(const PkGePoint3d& end, bool isSecond = false);
    // Symbols with a leader stay where they are; one without it, and the text of a dimension, go along.
    void MoveAnchor(size_t index, const PkGePoint3d& point);
    void Shift(const PkGeVector3d& way); // text and leader; the attached points stay

    bool operator==(const ZEx3daLayout&) const = default;
};
