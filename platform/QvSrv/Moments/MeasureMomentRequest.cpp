/*
 * Takes the last pick of each loop set and has QVxMomentData compute the section from them. The
 * first usable pick decides the sketch, the units and the placement for all the loops; sets
 * without a loop are skipped. The results stay in the QVxMomentData.
 */
#include "QvSrv/Moments/MeasureMomentRequest.h"

#include "QvSrv/Moments/Resources.h"
#include "QvSrv/Selection/Sketch/SketchLoopSelection.h"
#include "WyKernel/Fragment.h"
#include "ky/Component/Component.h"

QVxMeasureMomentRequest::QVxMeasureMomentRequest(QVxMomentData& data)
    : ZOxNoTxnRequest({MSG_QV_MEASURE_SECTION}, TQU_CHANGES_NONE), m_data(data)
{
}

JAxResult QVxMeasureMomentRequest::_Execute(ZOxSceneDoc*)
{
    // Comes first, so that an early return can't leave earlier results marked as known.
    m_data.Forget();
    std::vector<KYxLoopPtr> loops;
    SmartPtr<WUxCurveLoopSelection> first;
    for (int i = 0; i < m_data.GetLoopSetCount(); ++i) {
        const SmartPtr<ZOxSelectionSet>& set = m_data.GetLoopSet(i)->GetSelectionSet();
        const auto picked = DynamicCast<WUxCurveLoopSelection>(set ? set->GetLast() : nullptr);
        if (!picked)
            continue;
        if (!first)
            first = picked;
        loops.push_back(picked->GetLoop());
    }
    const TQuRef<KYxPlanarSketch> sketch = first ? first->GetSketchGeomOccGeom().GetPlanarSketch(true) : nullptr;
    if (!sketch)
        return JAxResult(MSG_QV_NO_SECTION);
    m_data.SetUnitManager(KYxComponent::Of(*sketch)->GetFragment()->GetUnitManager());
    m_data.sketchPlacement = first->GetOccNetXForm() * sketch->GetTransform();
    // The inverse brings the loops into the sketch, where all results are expressed.
    return m_data.Compute(loops, sketch->GetTransform().inverse()) ? JAxResult::Ok() : JAxResult(MSG_QV_NO_SECTION);
}
