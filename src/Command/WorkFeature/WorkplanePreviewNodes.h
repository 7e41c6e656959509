// What the view shows of a work plane while its distance or angle is entered. The nodes stand below that of the part
// and belong to the tool.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/DisplayListNode.h"
#include "VOData/Selection.h"
#include "pkge232/Curves3d.h"

class QVxCGToolSelector;

// A plane at a distance from a picked one. It can be dragged.
class OffsetWorkplanePreviewNode : public VOxDisplayListNode
{
    TQU_META(OffsetWorkplanePreviewNode)

public:
    // The direction is in the coordinates of the part.
    explicit OffsetWorkplanePreviewNode(const PkGeVector3d& direction) : m_direction(direction.normal()) {}

    void BuildGraphics(const SmartPtr<VOxSelection>& plane, double margin);
    void BuildGraphics(const PkGePlane& plane, const BBox& box, double margin); // as large as what the plane cuts
    void SetPreviewOffset(double offset);
    void SetPreviewTransform(const PkGeMatrix3d& offset);

private:
    PkGeVector3d m_direction;
};

// What is picked for a plane at an angle and, once there is a value, the plane.
class AngleWorkplanePreviewNode : public VOxDisplayListNode
{
    TQU_META(AngleWorkplanePreviewNode)

public:
    AngleWorkplanePreviewNode(const SmartPtr<ZOxSelectionSet>& selections, QVxCGToolSelector* selector)
        : m_selections(MakeCounted<ZOxSelectionSet>(*selections)), m_selector(selector)
    {
    }

    const SmartPtr<ZOxSelectionSet>& GetSelections() const { return m_selections; }
    void BuildGraphics();
    void RebuildGraphics(); // shows the plane that the selector's builder makes now

private:
    SmartPtr<ZOxSelectionSet> m_selections;
    QVxCGToolSelector* m_selector;
};
