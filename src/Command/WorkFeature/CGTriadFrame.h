// Where the triad of a work-feature tool stands on what was picked.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/Selection.h"

#include <optional>

class QVxCGPlaneData;

// The last plane and the last line up to the pick with which both are there.
struct QVxCGTriadPicks
{
    explicit QVxCGTriadPicks(const SmartPtr<ZOxSelectionSet>& picks);

    SmartPtr<VOxSelection> plane;
    SmartPtr<VOxSelection> line;
};

// From the coordinates of the selection's component to those of the part that is edited.
PkGeMatrix3d GetTransformToEditedPart(const SmartPtr<VOxSelection>& selection);

// Towards the outside of a face. In the coordinates of the selection's component; nothing for what isn't plane.
std::optional<PkGeVector3d> GetPlaneNormal(const SmartPtr<VOxSelection>& selection);

// In the coordinates of the part that is edited. The arrow of a distance is the Z axis: it leaves the middle of the
// plane towards its outside.
std::optional<PkGeMatrix3d> GetOffsetTriadFrame(const SmartPtr<VOxSelection>& plane);

// The angle is counted about the Z axis of `start`, which lies on the line. The triad is shown at `pending`.
struct QVxCGAngleTriadFrame
{
    PkGeMatrix3d start;
    PkGeMatrix3d pending;
};
// The data is that of a plane whose angle is edited where it is; null for a new one.
std::optional<QVxCGAngleTriadFrame> GetAngleTriadFrame(const QVxCGTriadPicks& picks, const QVxCGPlaneData* edited);
