// Infers the origins of tweaks: moves of parts that show how an assembly comes apart.
#pragma once

#include "Scene/Origin/OriginInferenceEngine.h"

class QVxSelectorState;

class QVxTweakOriginInferenceEngine : public QVxOriginInferenceEngine
{
public:
    enum ETweakFlag : uint32_t
    {
        TweakInference = 0x400,    // asks the document's presentation about other picks
        SelectionFallback = 0x800, // keeps the picks from which nothing was inferred
    };

    explicit QVxTweakOriginInferenceEngine(QVxSelectorState* owner);

    void EnableTweakInference() { SetFlag(TweakInference); }
    void EnableFaceAndEdgeInference() { SetFlag(PartFaces | PartEdges | MeshFaces | MeshEdges); }
    void EnableSelectionFallback() { SetFlag(SelectionFallback); }

    // Whether a triad that is picked stays what it is. Otherwise it isn't picked.
    bool AcceptsTriadSelections() const { return m_acceptsTriads; }
    void SetAcceptTriadSelections(bool accept) { m_acceptsTriads = accept; }

    // How origins show, and where they are on an edge.
    void UseSnapPointMode() { m_mode = Mode::SnapPoint; }
    void UseKeepGeometryMode() { m_mode = Mode::KeepGeometry; }
    void UseGeometryOnlyMode() { m_mode = Mode::GeometryOnly; }
    void UseAxisPointMode(const PkGePoint3d& reference); // the origin stays there, and turns about a point of the edge

    void UpdateSelectionDisplay(const SmartPtr<ZOxSelection>& selection, bool isSelected) const;

protected:
    bool InferSelections(const SmartPtr<VOxSelection>& pick, const Set& candidates) const override;
    bool AcceptSelection(const SmartPtr<VOxSelection>& pick, const Set& candidates) const override; // of triads only
    bool IsValidFaceSelection(const QIxFaceSelection& pick) const override;
    SmartPtr<QVxOriginFaceSelectionBase> MakeFaceSelection(const QIxFaceSelection& pick) const override;
    SmartPtr<QVxOriginEdgeSelectionBase> MakeEdgeSelection(const QIxEdgeSelection& pick) const override;
    void UpdateEdgePointInfo(QVxOriginEdgeSelectionBase& origin) const override;
    void UpdateMeshEdgePointInfo(QVxOriginMeshEdgeSelection& origin) const override;
    void SetDrawFlags(QVxOriginSelectionInterface& origin) const override { ShowSelected(origin); }

private:
    enum class Mode : uint8_t
    {
        SnapPoint,
        AxisPoint,
        KeepGeometry,
        GeometryOnly
    };

    bool InferFromPresentation(const SmartPtr<VOxSelection>& pick, const Set& candidates) const;
    void UpdatePointInfo(const VOxSelection& selection, QVxOriginSelectionInterface& origin,
                         const std::optional<PkGePoint3d>& center) const; // of a round edge
    void ShowSelected(QVxOriginSelectionInterface& origin) const;
    void ShowDeselected(QVxOriginSelectionInterface& origin) const;

    QVxSelectorState* m_owner;
    PkGePoint3d m_reference;
    Mode m_mode = Mode::SnapPoint;
    bool m_acceptsTriads = true;
};
