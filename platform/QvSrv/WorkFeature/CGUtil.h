// Services for the commands of work planes, axes and points.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Object.h"
#include "VOData/SceneNode.h"
#include "Vy-Qoj/Entity.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"
#include "pkge232/BBox.h"

class ZOxSceneDoc;

class QVxCGUtil
{
public:
    static QVxCGUtil& Get();

    // --- Which builders serve a tool by default, in the order in which they came; a pair is kept once
    void AddCGRequestBuilderClass(const CRuntimeClass* toolClass, const CRuntimeClass* builderClass);
    void GetCGRequestBuilderClasses(const CRuntimeClass* toolClass, std::vector<const CRuntimeClass*>& classes) const;

    // --- The tools that make an axis, a plane or a point, by the command that starts them; null when there is none
    void AddToolClass(uint32_t command, const CRuntimeClass* toolClass);
    const CRuntimeClass* GetToolClass(uint32_t command) const;
    void RemoveClasses(const CRuntimeClass* toolClass); // the library that holds them is unloaded

    // --- The size in which things are shown
    // Opposite corners of the rectangle that the box covers on the plane, in the plane's coordinates. The margin is a
    // part of the rectangle's size, added on each side. An empty box gives a square of 2 cm.
    static void BBoxToWorkPlane(const BBox& box, const PkGePlane& plane, PkGePoint3d& lowerLeft,
                                PkGePoint3d& upperRight, double margin);
    static void RescaleBoundingBox(BBox& box, double factor); // grows it about its centre by that part of its size
    static void IncludeBBoxesOfPartWorkplanes(ZOxSceneDoc* document, BBox& box);

    // --- The first work feature of a set; empty when there is none
    static TQuRef<KYxPoint3> GetSelectedWorkpoint(const SmartPtr<ZOxSelectionSet>& selections);
    static TQuRef<KYxPlane> GetSelectedWorkplane(const SmartPtr<ZOxSelectionSet>& selections);
    static TQuRef<KYxLine3> GetSelectedWorkaxis(const SmartPtr<ZOxSelectionSet>& selections);

    static TQuRef<VOxSceneNode> GetSceneNode(const TQuRef<KYxNode>& node); // that shows it; empty when nothing does

    // Whether the edge runs against the face that it was first made for. Angles are then counted the other way.
    static bool IsFlipNeededByCoedge(const VYxEDGE& edge);

private:
    std::vector<std::pair<const CRuntimeClass*, const CRuntimeClass*>> m_builders;
    std::vector<std::pair<uint32_t, const CRuntimeClass*>> m_tools;
};
