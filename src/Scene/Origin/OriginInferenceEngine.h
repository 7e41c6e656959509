// Turns picks of geometry into origins: selections of the same geometry that also say where on it something is placed.
// A step that asks for an origin has an adjustor with such an engine; derive from the engine to infer other origins.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Mesh/OriginMeshSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "Scene/Origin/OriginSnapHelper.h"
#include "Scene/Selector/SelectAdjustor.h"

class QVxOriginSelectorBase;

class QVxOriginInferenceEngine
{
public:
    // The kinds of picks that become origins. Others stay what they are.
    enum EFlag : uint32_t
    {
        PartFaces = 0x1,
        PartEdges = 0x2,
        SketchGeometry = 0xC, // either bit: points and curves
        WorkPlanes = 0x10,
        WorkAxes = 0x20,
        WorkPoints = 0x40,
        UnderlaidEntities = 0x80,
        MeshFaces = 0x100,
        MeshEdges = 0x200,
    };

    QVxOriginInferenceEngine();
    QVxOriginInferenceEngine(const QVxOriginInferenceEngine&) = delete;
    QVxOriginInferenceEngine& operator=(const QVxOriginInferenceEngine&) = delete;
    virtual ~QVxOriginInferenceEngine();

    bool IsFlagOn(uint32_t flags) const { return m_flags & flags; } // any of them
    void SetFlag(uint32_t flags) { m_flags |= flags; }

    virtual const QVxOriginSnapHelper* SnapHelper() const { return m_snapHelper.get(); }
    virtual void SetSnapHelper(std::unique_ptr<QVxOriginSnapHelper> helper) { m_snapHelper = std::move(helper); }

    // The step whose remembered origin Ctrl brings back. One that is replaced is deleted; the last belongs to its
    // command.
    void SetOriginSelector(QVxOriginSelectorBase* selector);

    // An adjustor calls both, in this order, with the candidates of a pick.
    virtual void Infer(const SmartPtr<ZOxSelectionSet>& candidates);
    virtual void PostInfer(const SmartPtr<ZOxSelectionSet>& candidates);

    // --- For other modules
    QVxOriginSelectorBase* GetOriginSelector() const { return m_originSelector; }

protected:
    using Set = SmartPtr<ZOxSelectionSet>;

    // True when the pick is dealt with: the set has its origin, or nothing when it has none.
    virtual bool InferSelections(const SmartPtr<VOxSelection>& pick, const Set& candidates) const;
    // What happens to other picks; false when they are left out.
    virtual bool AcceptSelection(const SmartPtr<VOxSelection>& pick, const Set& candidates) const;
    virtual SmartPtr<ZOxSelection> GetCTRLPreSelection() const;

    virtual bool IsValidFaceSelection(const QIxFaceSelection& pick) const;
    virtual bool IsValidEdgeSelection(const QIxEdgeSelection& pick) const;
    virtual bool IsValidMeshFaceSelection(const QVxMeshFaceSelection& pick) const;
    virtual bool IsValidMeshEdgeSelection(const QVxMeshEdgeSelection& pick) const;
    virtual bool IsValidSketchGeomSelection(const WUxSketchGeomSelection& pick) const;
    virtual bool IsValidPelmSelection(const VOxSelection&) const { return false; }
    virtual bool IsValidWorkPlaneSelection(const QVxWorkplaneSelection&) const { return true; }
    virtual bool IsValidWorkAxisSelection(const QVxWorkaxisSelection&) const { return true; }
    virtual bool IsValidWorkPointSelection(const QVxWorkpointSelection&) const { return true; }

    // Null when there is no origin.
    virtual SmartPtr<VOxSelection> MakeInferredFaceSelection(const QIxFaceSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredEdgeSelection(const QIxEdgeSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredMeshFaceSelection(const QVxMeshFaceSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredMeshEdgeSelection(const QVxMeshEdgeSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredSketchGeomSelection(const WUxSketchGeomSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredPelmSelection(const VOxSelection&) const { return nullptr; }
    virtual SmartPtr<VOxSelection> MakeInferredWorkPlaneSelection(const QVxWorkplaneSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredWorkAxisSelection(const QVxWorkaxisSelection& pick) const;
    virtual SmartPtr<VOxSelection> MakeInferredWorkPointSelection(const QVxWorkpointSelection&) const
    {
        return nullptr;
    }

    // The steps of making origins of faces, edges and sketch geometry.
    virtual SmartPtr<QVxOriginFaceSelectionBase> MakeFaceSelection(const QIxFaceSelection& pick) const;
    virtual SmartPtr<QVxOriginEdgeSelectionBase> MakeEdgeSelection(const QIxEdgeSelection& pick) const;
    virtual SmartPtr<WUxOriginSketchGeomSelectionBase> MakeSketchGeomSelection(const WUxSketchGeomSelection&) const
    {
        return nullptr;
    }
    virtual void UpdateFacePointInfo(QVxOriginFaceSelectionBase& origin) const { Snap(origin, origin); }
    virtual void UpdateEdgePointInfo(QVxOriginEdgeSelectionBase& origin) const { Snap(origin, origin); }
    virtual void UpdateMeshFacePointInfo(QVxOriginMeshFaceSelection& origin) const { Snap(origin, origin); }
    virtual void UpdateMeshEdgePointInfo(QVxOriginMeshEdgeSelection& origin) const { Snap(origin, origin); }
    virtual void UpdateSketchPointInfo(WUxOriginSketchGeomSelectionBase& origin) const { Snap(origin, origin); }
    virtual void SetDrawFlags(QVxOriginSelectionInterface& origin) const;

    // Puts the origin on the snap point that is near, if there is one.
    void Snap(const VOxSelection& selection, QVxOriginSelectionInterface& origin) const;

private:
    template <class Pick>
    bool InferKind(uint32_t flag, const SmartPtr<VOxSelection>& selection, const Set& candidates,
                   bool (QVxOriginInferenceEngine::*isValid)(const Pick&) const,
                   SmartPtr<VOxSelection> (QVxOriginInferenceEngine::*make)(const Pick&) const) const;

    uint32_t m_flags = 0;
    std::unique_ptr<QVxOriginSnapHelper> m_snapHelper;
    QVxOriginSelectorBase* m_originSelector = nullptr;
};

// First runs the selection inference engines of every picking step, then infers origins.
class QVxOriginAdjustor : public QVxSelectAdjustor
{
public:
    explicit QVxOriginAdjustor(QVxOriginInferenceEngine* engine) : m_engine(engine) {}

    void Adjust(SmartPtr<ZOxSelectionSet> candidates) override;

    // --- For other modules
    QVxOriginInferenceEngine* GetOriginInferenceEngine() const { return m_engine; }

private:
    QVxOriginInferenceEngine* m_engine; // not owned
};
