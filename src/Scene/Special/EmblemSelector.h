// Sorts the hits on emblems by what was hit. The modules that draw emblems derive from it and say what a hit selects.
#pragma once

#include "QvVoObjects/EmblemNode.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/DisplayListText.h"
#include "Ze/DisplayListHotPoint.h"

class ZExEmblemSelector : public VOxDisplayListSelector
{
public:
    ZExEmblemSelector(ZExEmblemNode* node, const TQuRef<ZExEmblem>& emblem) : m_node(node), m_emblem(emblem) {}

    bool OnSelectFilterTest(ZOxSelectionFilter*, VOxScenePath&) override { return false; } // there is nothing to select
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;

    // --- For other modules
    const TQuRef<ZExEmblem>& GetEmblem() const { return m_emblem; }

protected:
    using Selection = SmartPtr<VOxSelection>; // null: the hit selects nothing

    ZExEmblemNode* GetNode() const { return m_node; }

    // Plain points are never offered: only derived selectors ask this.
    virtual Selection OnPointSelection(VOxDisplayListPoint&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnHotPointSelection(ZExDisplayListHotPoint&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnCurveSelection(VOxDisplayListPolyLine&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnCurveSelection(VOxDisplayListCircle&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnCurveSelection(VOxDisplayListArc&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnLineSelection(VOxDisplayListLine&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnTextSelection(VOxDisplayListText&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }
    virtual Selection OnMeshSelection(VOxDisplayListMesh&, VOxScenePath&, ZOxSelectionFilter*, PkGePoint3d&)
    {
        return nullptr;
    }

private:
    ZExEmblemNode* m_node; // which owns the selector
    TQuRef<ZExEmblem> m_emblem;
};
