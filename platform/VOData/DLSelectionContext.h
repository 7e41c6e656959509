// A pick inside a display list, in the coordinates of the items that it has come to.
#pragma once

#include "VOData/SelectionContext.h"

#include <optional>

class VOxDisplayListItem;
class VOxDisplayListSelector;

class VOxDLSelectionContext
{
public:
    VOxDLSelectionContext(VOxSelectionContextBase* scene, VOxDisplayListSelector* selector);

    VOxSelectionContextBase* GetSceneContext() const { return m_scene; }

    PkGeMatrix3d NetXform() const { return m_scene->NetXform() * m_toNode; } // to the coordinates of the scene

    bool IsWindow() const { return m_volume.IsWindow(); }
    const VOxPickVolume& GetVolume() const { return m_volume; }
    const VOxPickLine& GetPickLine() const { return m_volume.line; }
    const VOxFrustumContext& GetFrustum() const { return m_volume.frustum; }
    double GetTolerance(const PkGePoint3d& point) const { return GetPickLine().GetTolerance(point); }

    // Where the pick line meets the item at hand, the nearest point first. Empty for a window.
    const std::vector<PkGePoint3d>& GetHitPoints() const { return m_hitPoints; }
    std::vector<PkGePoint3d>& StartHitPoints() // for an item to fill
    {
        m_hitPoints.clear();
        return m_hitPoints;
    }

    bool AlwaysTestsVertices() const { return m_scene->AllowsVerticesOfShortEdges(); }

    bool SelectsBodyEdges() const { return m_selectsEdges; }

    // Looks closely at an item that the pick may hit, and hands it to the selector.
    void SelectItem(VOxDisplayListItem& item, bool isWholeInside);
    void Offer(VOxDisplayListItem& item, PkGePoint3d hit);

    // Takes the pick into the coordinates of something that the matrix places, for as long as it exists.
    class Scope
    {
    public:
        Scope(VOxDLSelectionContext& context, const PkGeMatrix3d& matrix);
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;
        ~Scope();

    private:
        VOxDLSelectionContext& m_context;
        bool m_isEntered;
        std::optional<std::pair<VOxPickVolume, PkGeMatrix3d>> m_outer;
    };

private:
    VOxSelectionContextBase* m_scene;
    VOxDisplayListSelector* m_selector;
    bool m_selectsEdges;
    VOxPickVolume m_volume;
    PkGeMatrix3d m_toNode;   // from the items' coordinates, as they appear, to those of the node
    bool m_isScaled = false; // something around the items keeps its size on the screen
    std::vector<PkGePoint3d> m_hitPoints;
};
