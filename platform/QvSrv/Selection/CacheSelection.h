// Selections in parts that are shown from stored graphics, before their model is loaded.
#pragma once

#include "QvSrv/Selection/FaceSelection.h"
#include "QvSrv/Selection/VertexSelection.h"

class QIxCacheFaceSelection : public QIxFaceSelection
{
public:
    using QIxFaceSelection::QIxFaceSelection;
};

class QIxCacheEdgeSelection : public QIxEdgeSelection
{
public:
    using QIxEdgeSelection::QIxEdgeSelection;
};

class QIxCacheEdgeMidpointSelection : public QIxEdgeMidpointSelection
{
public:
    using QIxEdgeMidpointSelection::QIxEdgeMidpointSelection;
};

class QIxCacheVertexSelection : public QIxVertexSelection
{
public:
    using QIxVertexSelection::QIxVertexSelection;
};
