// The filter items for sketches in assemblies: those of the assembly's features, and the curves and points that a
// sketch of the assembly shows.
#pragma once

#include "Scene/Sketch/SketchFilter.h"

class QVxAssemblyFeatureSketchObjectFilter : public ZOxTypeFilterItem
{
public:
    enum ESubType : uint32_t
    {
        ExceptConsumed = 0x2, // sketches of features that a later one has taken in
    };

    explicit QVxAssemblyFeatureSketchObjectFilter(uint32_t subtypes) : ZOxTypeFilterItem(subtypes, true) {}

    bool Qualify(const SmartPtr<ZOxSelection>& selection) override;
    using ZOxTypeFilterItem::GetString;
    bool GetString(CString& text) override;
};

// These can refuse what was derived from another model.
class WOxAssemblySketchCurveFilter : public WUxCurveFilter
{
public:
    WOxAssemblySketchCurveFilter(uint32_t subtypes, bool acceptsDerived)
        : WUxCurveFilter(subtypes), m_acceptsDerived(acceptsDerived)
    {
    }

protected:
    bool Admits(const WUxCurveSelection& selection) override;

private:
    bool m_acceptsDerived;
};

class WOxAssemblySketchPointFilter : public WUxPointFilter
{
public:
    WOxAssemblySketchPointFilter(uint32_t subtypes, bool acceptsDerived)
        : WUxPointFilter(subtypes), m_acceptsDerived(acceptsDerived)
    {
    }

protected:
    bool Admits(const WUxPointSelection& selection) override;

private:
    bool m_acceptsDerived;
};
