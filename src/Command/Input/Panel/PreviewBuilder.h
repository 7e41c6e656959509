// What commands put into the preview of their interactor: lines, points, meshes and bodies.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListNode.h"
#include "VOData/MarkerStyle.h"
#include "Vy-Qoj/Entity.h"

#include <span>

class WAxPreviewBodyNode;

// How a body of the preview is drawn. It shows through what lies in front of it: the back values are for there. They
// tell how much of the colour is seen, from 0 to 1.
class WAxPreviewBodyNodeDesc
{
public:
    void Set(const JOxColor& face, const JOxColor& wire, float front, float back, float wireFront, float wireBack,
             bool displaySilhouette, bool onlyWire);

    const JOxColor& GetFaceColor() const { return m_faceColor; }
    const JOxColor& GetWireColor() const { return m_wireColor; } // of the edges
    float GetFrontTransparency() const { return m_front; }
    void SetFrontTransparency(float value) { m_front = value; }
    float GetBackTransparency() const { return m_back; }
    void SetBackTransparency(float value) { m_back = value; }
    float GetWireFrontTransparency() const { return m_wireFront; }
    float GetWireBackTransparency() const { return m_wireBack; }
    void SetWireBackTransparency(float value) { m_wireBack = value; }
    bool GetIfOnlyDispWire() const { return m_onlyWire; }
    void SetIfOnlyDispWire(bool only) { m_onlyWire = only; }
    bool GetDisplaySilhouette() const { return m_displaySilhouette; }
    bool SurfaceBody() const { return m_isSurface; }
    void SetSurfaceBody(bool isSurface) { m_isSurface = isSurface; }
    bool ThickEdges() const { return m_hasThickEdges; }
    bool SupportSelection() const { return m_isSelectable; } // its faces can be picked
    void SetSupportSelection(bool support) { m_isSelectable = support; }

    // --- For other modules
    void SetFaceColor(const JOxColor& color) { m_faceColor = color; }
    void SetWireColor(const JOxColor& color) { m_wireColor = color; }
    void SetWireFrontTransparency(float value) { m_wireFront = value; }
    void SetDisplaySilhouette(bool display) { m_displaySilhouette = display; }
    void SetThickEdges(bool thick) { m_hasThickEdges = thick; }

private:
    JOxColor m_faceColor{0, 1, 0, 1};
    JOxColor m_wireColor{0, 0, 0, 1};
    float m_front = 0.3f, m_back = 0.2f;
    float m_wireFront = 1, m_wireBack = 0.2f;
    bool m_onlyWire = false;
    bool m_displaySilhouette = true;
    bool m_isSurface = false;
    bool m_hasThickEdges = false;
    bool m_isSelectable = false;
};

namespace WAxPreviewBuilder {
// Empty when the body or the parent is missing.
TQuRef<WAxPreviewBodyNode> AddChild(const TQuRef<VOxGroupNode>& parent, const VYxBODY& body,
                                    WAxPreviewBodyNodeDesc description);
void AddChild(const TQuRef<VOxGroupNode>& parent, std::span<const VYxBODY> bodies,
              const WAxPreviewBodyNodeDesc& description);

// Triangles: three numbers of points each. A triangle has the colour of its first point, the last one holds for the
// points that have none.
void Add(VOxDisplayList& list, const std::vector<PkGePoint3d>& points, const std::vector<uint32_t>& corners,
         const std::vector<JOxColor>& colors);
void Add(VOxDisplayList& list, const VYxEDGE& edge);       // the straight line between its ends
void AddCirArc(VOxDisplayList& list, const VYxEDGE& edge); // nothing when it isn't round
void AddEdgeMidPoint(VOxDisplayList& list, const VYxEDGE& edge,
                     VOxMarkerStyle::EMarkerStyle style = VOxMarkerStyle::Vertex);
void AddPoint(VOxDisplayList& list, const PkGePoint3d& point,
              VOxMarkerStyle::EMarkerStyle style = VOxMarkerStyle::Vertex);
} // namespace WAxPreviewBuilder
