// The filter item that admits what underlaid drawings show.
#pragma once

#include "QvSrv/Underlay/PelmEntitySelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxPelmEntityNodeFilter : public QVxNamedFilterItem
{
public:
    enum ESubType : uint32_t
    {
        Lines = 0x1,
        Arcs = 0x2, // circles too
        Ellipses = 0x4,
        Splines = 0x8,
        Points = 0x10,
        AnyEntity = 0x40, // and curves and segments, whatever they look like
        Blocks = 0x80,
        Loops = 0x100,
        LinePoints = 0x200,
    };

    // What a crop has done to the drawing.
    enum EFilterType : uint32_t
    {
        AllItems = 0,
        UncutItems = 1,
        UncutInCrop = 2, // entities that are complete, where a crop takes something away
    };

    QVxPelmEntityNodeFilter(const std::type_info& type, uint32_t subtypes, EFilterType filterType);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;

private:
    bool FilterSelItem(const VOxSelection& selection) const; // true: refused
    bool QualifyDlItem(const VOxSelection& selection) const;

    EFilterType m_filterType;
};
