// Shows the constraints of a space sketch in its node, as plane sketches show theirs.
#pragma once

#include <optional>

class J4xSketch3dNode;
class KYxConstraint3;
class KYxGeometry3;
class VOxDisplayList;
struct PkGePoint3d;

void AddSketch3dGlyphs(J4xSketch3dNode& node, VOxDisplayList& list);

// Where the two curves of a perpendicular or tangent constraint meet, in the part; none when they don't.
std::optional<PkGePoint3d> FindMeetingPoint(const KYxConstraint3& constraint);

// Whether a dot may mark the point, as in plane sketches, or the middle of the curve.
bool MayHaveDot(const KYxGeometry3& geometry);
