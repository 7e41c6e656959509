// A part of the triad of a coordinate system that is under the cursor, and the filter that admits such parts.
#pragma once

#include "Command/UCS/UCSTriadNode.h"
#include "Scene/Selector/FilterItem.h"
#include "Scene/Selector/ItemSelection.h"

class CGUCSTriadSelection : public QVxItemSelection
{
    DECLARE_SELECTION(QVxItemSelection)

public:
    CGUCSTriadSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& item)
        : QVxItemSelection(path, point, item)
    {
    }

    using EHotZone = CGUCSTriadNode::EHotZone;
    EHotZone HotZone() const { return EHotZone(GetItemId()); } // None once the triad is gone
};
using CGUCSTriadSelector = QVxItemSelector<CGUCSTriadSelection>;

class CGUCSTriadFilter : public QVxFilterItemFor<CGUCSTriadSelection>
{
public:
    enum ESubType : uint32_t
    {
        Origin = 1,
        Axes = 2,
        Rotations = 4,
        Planes = 8,
        DirectionPoints = 16,
        AnyPart = 31,
    };

    explicit CGUCSTriadFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const CGUCSTriadSelection& part) override;
};
