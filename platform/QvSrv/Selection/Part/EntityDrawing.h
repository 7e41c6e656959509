// Draws what is selected of a body, in the coordinates of the node that shows it.
#pragma once

#include "VOData/MarkerStyle.h"
#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"

class QIxGeometryNode;
class VOxGraphicsContext;

class QVxEntityDrawing
{
public:
    // Without a node the body isn't shown any more, and nothing is drawn.
    QVxEntityDrawing(QIxGeometryNode* node, const PkGeMatrix3d& toScene, VOxGraphicsContext* context);
    QVxEntityDrawing(const QVxEntityDrawing&) = delete;
    QVxEntityDrawing& operator=(const QVxEntityDrawing&) = delete;
    ~QVxEntityDrawing();

    void Face(const VYxFACE& face); // coloured; where highlights aren't filled, its edges
    void Edge(const VYxEDGE& edge);
    void Silhouette(const VYxFACE& face); // where a rounded face ends to the eye
    void Curve(const PkGeCurve3d& curve);
    void Marker(const PkGePoint3d& point, VOxMarkerStyle::EMarkerStyle style);

private:
    QIxGeometryNode* m_node;
    VOxGraphicsContext* m_context;
};
