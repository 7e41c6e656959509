/*
 * Decides which sketches, curves and points can be picked while an assembly is worked on. The
 * sketch filter judges by the feature that owns the sketch; the curve and point filters add a test
 * for derived geometry to what their base classes admit.
 */
#include "Scene/Sketch/AssemblySketchFilter.h"

#include "JAx/Message.h"
#include "MFC/String.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "Scene/Sketch/Resources.h"
#include "WyKernel/Fragment.h"

namespace {
bool IsDerived(const TQuRef<KYxNode>& geometry)
{
    // Geometry counts as derived if its fragment has a progenitor node; null geometry does not.
    const TQuRef<KYxFragment> fragment = geometry ? geometry->GetFragment() : nullptr;
    return fragment && fragment->GetProgenitorNode();
}
} // namespace

bool QVxAssemblyFeatureSketchObjectFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const auto sketch = IsActive() ? DynamicCast<QVxAssemblyFeatureSketchSelection>(selection) : nullptr;
    // An inactive filter or another kind of selection gives false here, and without ExceptConsumed
    // every sketch of this kind passes.
    if (!sketch || !IsSelectable(ExceptConsumed))
        return bool(sketch);
    const TQuRef<KYxAssemblyFeature> feature = sketch->GetFeature();
    return !feature || !feature->IsConsumed();
}

bool QVxAssemblyFeatureSketchObjectFilter::GetString(CString& text)
{
    text = JAxUtil::LoadJAxMessage(MSG_SKETCHES);
    return !text.empty();
}

bool WOxAssemblySketchCurveFilter::Admits(const WUxCurveSelection& selection)
{
    return WUxCurveFilter::Admits(selection) && (m_acceptsDerived || !IsDerived(selection.GetCurve()));
}

bool WOxAssemblySketchPointFilter::Admits(const WUxPointSelection& selection)
{
    return WUxPointFilter::Admits(selection) && (m_acceptsDerived || !IsDerived(selection.GetPoint()));
}
