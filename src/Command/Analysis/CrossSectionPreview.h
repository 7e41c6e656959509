// Shows in the view where the sections of a cross-section analysis are going to lie, before it is stored.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "VOData/DisplayListNode.h"

// The rectangles of the sections, with an arrow for each way in which they follow one another.
class QVxATCSPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxATCSPreviewNode)

public:
    QVxATCSPreviewNode();

    // Draws it anew. False when there is nothing to show, or not all of it can be.
    bool Update(const QVxATCrossSectionData& data, const SmartPtr<ZOxSelectionSet>& selections);

private:
    bool DrawPickedPlanes(const SmartPtr<ZOxSelectionSet>& selections);
    bool DrawOffsetSections(const QVxATCrossSectionData& data, const SmartPtr<ZOxSelectionSet>& selections);
};

// The preview of the dialog that has the data. It goes with this.
class QVxATCSPreview
{
public:
    explicit QVxATCSPreview(const QVxATCrossSectionData& data) : m_data(data) {}
    QVxATCSPreview(const QVxATCSPreview&) = delete;
    QVxATCSPreview& operator=(const QVxATCSPreview&) = delete;
    ~QVxATCSPreview() { RemovePreviewNode(); }

    bool CreatePreviewNode(); // false: there is no part in which it could be seen
    void RemovePreviewNode();
    void RefreshPreview(const SmartPtr<ZOxSelectionSet>& selections); // what is picked; does nothing without a node

private:
    const QVxATCrossSectionData& m_data;
    TQuOwned<QVxATCSPreviewNode> m_node;
    TQuRef<QIxPartNode> m_parent;
};
