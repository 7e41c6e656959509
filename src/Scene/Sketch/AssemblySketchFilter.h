// Filter items that tell apart what a sketch shows of another model and what was drawn in it.
#pragma once

#include "Scene/Sketch/SketchFilter.h"

template <class Base, class Selection> class WOxAssemblySketchFilter : public Base
{
public:
    WOxAssemblySketchFilter(uint32_t subtypes, bool acceptDerived) : Base(subtypes), m_acceptDerived(acceptDerived) {}

protected:
    bool Admits(const Selection& selection) override
    {
        const TQuRef<KYxGeometry2>& geometry = selection.GetGeometry();
        return Base::Admits(selection) &&
               (m_acceptDerived || !geometry || !geometry->GetFragment()->GetProgenitorNode());
    }

private:
    bool m_acceptDerived;
};
using WOxAssemblySketchCurveFilter = WOxAssemblySketchFilter<WUxCurveFilter, WUxCurveSelection>;
using WOxAssemblySketchPointFilter = WOxAssemblySketchFilter<WUxPointFilter, WUxPointSelection>;
