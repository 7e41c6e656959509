// What this library adds to the user interface of every document: the 3D mouse in its views, and the services of
// measuring. These say what can be picked, and infer what else a pick may stand for.
//
// Its operations stand in several sources: SceneDocUI.cpp has the views, the loops of sketches and the order of
// candidates, MeasureFilter.cpp the filters, MeasureInference.cpp what is inferred, LoopSelections.cpp loops and areas.
#pragma once

#include "JAx/Result.h"
#include "KU/SelectionSet.h"
#include "VOData/Selection.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "pkge232/Geometry3d.h"

#include <memory>
#include <vector>

class KYxLoop;
class KYxLoopCache;
class KYxPlanarSketch;
class QVxMeasureDlgState;
class YUxEventTarget;

class QVxSceneDocUI : public ZOxSceneDocUI
{
    DECLARE_DYNAMIC(QVxSceneDocUI)

public:
    using Loops = std::vector<std::shared_ptr<const KYxLoop>>;

    explicit QVxSceneDocUI(ZOxSceneDoc* document);
    ~QVxSceneDocUI() override;

    static QVxSceneDocUI* GetUIfromDoc(ZOxSceneDoc* document); // null without a document
    static const QVxSceneDocUI* GetUIfromDoc(const ZOxSceneDoc* document);

    int Activate(ZOxCommandEventContext* context, YUxContextState state, ZOxCommand* command) override;
    int Terminate(ZOxCommandEventContext* context, int64_t reason) override;
    void OnNewView(ZOxView* view) override;
    void OnRemoveView(ZOxView* view) override;

    // --- Measuring
    // Adds what the mode of measuring can use. The mode is a QVxMeasurement::EDistAngleType.
    virtual void UpdateMeasureFilter(ZOxSelectionFilter& filter, uint32_t mode, bool noPreviousSelections,
                                     bool isThreePointAngle, const SmartPtr<VOxSelection>& first);
    // Makes of the candidates of a pick what the mode can use: others beside it, or in its place.
    virtual void InferSelections(const SmartPtr<VOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& candidates,
                                 const QVxMeasureDlgState& state);
    virtual PkGePoint3d ProcessMeasurePoint(const SmartPtr<VOxSelection>& pick, const PkGePoint3d& point);

    // --- The loops of sketches, which are kept until the model changes
    void ClearLoopCaches();
    JAxResult GetLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops); // adds the closed ones
    JAxResult GetOpenLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, Loops& loops);

    // --- The order of candidates: the first one wins. The others keep their places.
    static void InsertSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick,
                                const SmartPtr<VOxSelection>& derived, bool before);
    static void RemoveSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& selection);
    static void ReplaceSelection(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& old,
                                 const SmartPtr<VOxSelection>& replacement);

    // --- Loops and areas. Those of loop lengths can leave the pick, and leave a closed curve alone.
    void MakeEdgeLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick,
                                      bool removePick, bool evenIfClosed);
    void MakeSketchLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick,
                                        bool removePick, bool evenIfClosed);
    void Make3dSketchLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick,
                                          bool removePick, bool evenIfClosed);
    void MakeFaceLoopLengthSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick);
    void MakeEdgeAreaSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick);
    void MakeSketchAreaSelections(const SmartPtr<ZOxSelectionSet>& set, const SmartPtr<VOxSelection>& pick);

    // --- What else a single pick may stand for. Null when it has nothing of the kind.
    static SmartPtr<VOxSelection> MakeEdgeCenterPointSelection(const SmartPtr<VOxSelection>& edge);
    static SmartPtr<VOxSelection> MakeEdgeArcRadiusSelection(const SmartPtr<VOxSelection>& edge);
    static SmartPtr<VOxSelection> MakeAxisSelection(const SmartPtr<VOxSelection>& face);
    static SmartPtr<VOxSelection> MakeCenterPointSelection(const SmartPtr<VOxSelection>& face);
    static bool IsClosedEdge(const SmartPtr<VOxSelection>& edge);
    bool IsAssemblyDocument() const; // also while a part is edited in it

    YUxEventTarget* _AddSpaceballListener(); // for all commands that start from now on; null without a 3D mouse

private:
    std::unique_ptr<KYxLoopCache> m_loops;
};
