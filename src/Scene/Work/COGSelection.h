// The marker of a centre of gravity as something that can be selected.
#pragma once

#include "QvVoObjects/WorkFeature/COGNode.h"
#include "VOData/Selection.h"

class QVxCOGSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // Without an item it only serves to ask filters.
    QVxCOGSelection(const TQuRef<QVxCOGNode>& node, const TQuRef<VOxDisplayListItem>& item, const VOxScenePath& path,
                    const PkGePoint3d& point);

    void Draw(VOxGraphicsContext* context, bool isPreview) override; // with a label that tells where the centre is
    BBox BoundingBox() const override;

    // --- For other modules
    const PkGePoint3d& GetCenter() const { return m_center; } // in the scene

private:
    TQuRef<VOxDisplayListItem> m_item;
    TQuRef<QVxCOGNode> m_node;
    PkGePoint3d m_center;
    std::wstring m_text; // its coordinates
};
