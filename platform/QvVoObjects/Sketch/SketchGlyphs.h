// Shows the constraints of a plane sketch in its node: bars of glyphs beside the geometry, glyphs where the curves of a
// constraint meet, and dots where curves coincide. The markers in the sketch say which.
#pragma once

#include <optional>

class KYxConstraint2;
class KYxGeometry2;
class VOxDisplayList;
class WUxSketchNode;
struct PkGePoint2d;

void AddSketchGlyphs(WUxSketchNode& node, VOxDisplayList& list);

// Where the two curves of a perpendicular or tangent constraint meet, in the sketch; none when they don't.
std::optional<PkGePoint2d> FindMeetingPoint(const KYxConstraint2& constraint);

// Whether a dot may mark the point: curves meet there, or a constraint holds it on something.
bool MayHaveDot(const KYxGeometry2& geometry);
