// Turns hits on a mesh into selections of its facets, and of the mesh as a whole. What else the filter wants is
// inferred from the facets once the pick is complete.
#pragma once

#include "QvVoObjects/Mesh/MeshNode.h"
#include "VOData/DisplayListSelector.h"

class MeshNodeSelector : public VOxDisplayListSelector
{
public:
    explicit MeshNodeSelector(const TQuRef<VOxMeshBodyNode>& node) : m_node(node) {}

    // While the command runs that fits surfaces to meshes, a pick takes all facets near it as one: with a brush those
    // within its size, otherwise those that it touches.
    static void SetBrushSize(double size) { s_brushSize = size; }
    static void SetUseBrushSelectionMode(bool use) { s_useBrush = use; }
    static bool UsesBrush() { return s_useBrush; }

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override; // adds to the set of the pick

private:
    static constexpr float kTouch = 0.00014445906f;
    static inline double s_brushSize = kTouch;
    static inline bool s_useBrush = false;

    TQuRef<VOxMeshBodyNode> m_node;
};
