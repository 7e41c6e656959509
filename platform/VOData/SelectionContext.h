// One pick on its way through the scene: what it reaches, what it may take, and what it has taken.
#pragma once

#include "KU/SelectionSet.h"
#include "VOData/PickVolume.h"
#include "VOData/SceneContext.h"

class ZOxSelectionFilter;

// Lines, tolerances and frustums are always in the coordinates of the node at the end of the path.
class VOxSelectionContextBase : public VOxSceneContext
{
public:
    VOxSelectionContextBase(VOxGraphicsContext* graphics, const VOxPickVolume& volume, ZOxSelectionFilter* filter,
                            const SmartPtr<ZOxSelectionSet>& selections);

    ZOxSelectionFilter* GetSelectionFilter() const { return m_filter; }
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }
    void AddSelection(const SmartPtr<ZOxSelection>& selection) { m_selections->Add(selection); }

    bool IsWindow() const { return GetVolume().IsWindow(); } // a rectangle picks, not a point
    const VOxPickVolume& GetVolume() const { return m_levels.back().volume; }
    const VOxPickLine& GetPickLine() const { return GetVolume().line; }
    PkGePoint3d GetPickStart() const { return GetPickLine().GetStart(); }
    PkGeVector3d GetPickDirection() const { return GetPickLine().GetDirection(); }
    double GetTolerance(const PkGePoint3d& point) const { return GetPickLine().GetTolerance(point); }
    const VOxFrustumContext& GetFrustum() const { return GetVolume().frustum; } // of a rectangle

    // Whether a body may be taken in place of its faces, and how far that has come for the body at hand.
    enum EBodyPick
    {
        BodyPickOff = 0,
        BodyPickWanted = 1,
        BodyPickDone = 2,
    };
    bool IsBodyPickAllowed() const { return !IsWindow(); }
    EBodyPick GetBodyPickState() const { return m_bodyPick; }
    void SetBodyPickState(EBodyPick state) { m_bodyPick = state; }

    // Whether the ends of edges that look shorter than the tolerance can be picked.
    bool AllowsVerticesOfShortEdges() const { return m_shortEdgeVertices; }

    // Goes into a node that the pick may hit, when it can be selected.
    void SelectNode(VOxSceneNode& node, bool isWholeInside);
    // The node at the end of the path lies inside the rectangle, with all that it shows.
    bool IsWholeInside() const { return m_levels.back().isWholeInside; }

    void Enter(VOxSceneNode& node) override;
    void Leave() override;

    // --- For other modules
    void AllowVerticesOfShortEdges(bool allow) { m_shortEdgeVertices = allow; }

private:
    struct Level
    {
        VOxPickVolume volume;
        bool isWholeInside = false;
    };

    std::vector<Level> m_levels;
    ZOxSelectionFilter* m_filter;
    SmartPtr<ZOxSelectionSet> m_selections;
    bool m_shortEdgeVertices = false;
    EBodyPick m_bodyPick = BodyPickOff;
};
