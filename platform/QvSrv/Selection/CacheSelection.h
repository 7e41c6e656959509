// Selections in parts that are shown from cached graphics. They have the path that the same pick in the model's own
// scene would give.
#pragma once

#include "QvSrv/Selection/CachedSelInterface.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"

class QIxCacheFaceSelection : public QIxFaceSelection, public QVxCachedSelInterface
{
public:
    using QIxFaceSelection::QIxFaceSelection;
    QIxCacheFaceSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                          const VOxScenePath& cachePath);
};

class QIxCacheEdgeSelection : public QIxEdgeSelection, public QVxCachedSelInterface
{
public:
    using QIxEdgeSelection::QIxEdgeSelection;
    QIxCacheEdgeSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                          const VOxScenePath& cachePath);
};

class QIxCacheEdgeMidpointSelection : public QIxEdgeMidpointSelection, public QVxCachedSelInterface
{
public:
    using QIxEdgeMidpointSelection::QIxEdgeMidpointSelection;
    QIxCacheEdgeMidpointSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                                  const VOxScenePath& cachePath);
};

class QIxCacheVertexSelection : public QIxVertexSelection, public QVxCachedSelInterface
{
public:
    using QIxVertexSelection::QIxVertexSelection;
    // One end of the edge that the item shows.
    QIxCacheVertexSelection(bool isStart, const VOxCachedRenderItem& item,
                            const SmartPtr<QIxCacheSelectionContext>& context, const VOxScenePath& cachePath);
};

// Makes them from what a pick has hit; null when the item shows nothing of the kind.
class QVxSelCGFactory
{
public:
    using Selection = SmartPtr<QIxBodyNodeSelection>;

    static Selection CreateFace(const VOxCachedRenderItem& item, const VOxSelectionContextBase& context);
    static Selection CreateEdge(const VOxCachedRenderItem& item, const VOxSelectionContextBase& context);
    static Selection CreateEdgeMidpoint(const VOxCachedRenderItem& edge, const VOxSelectionContextBase& context);
    static Selection CreateVertex(bool isStart, const VOxCachedRenderItem& edge,
                                  const VOxSelectionContextBase& context);
};

// Infers what else a selection on a body can mean.
class QVxSelFactory
{
public:
    explicit QVxSelFactory(const SmartPtr<QIxBodyNodeSelection>& edge) : m_edge(edge) {}

    // The vertex exactly at which the edge was picked; null when it was picked elsewhere.
    SmartPtr<QIxBodyNodeSelection> InferVertex() const;

private:
    SmartPtr<QIxBodyNodeSelection> m_edge;
};
