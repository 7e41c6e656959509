// A part of the triad with which something is moved and turned, under the cursor or picked, and the filter that admits
// such parts.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "Scene/Selector/FilterItem.h"
#include "Scene/Selector/ItemSelection.h"

#include <array>

class QVx3dXfmTriadSelection : public QVxItemSelection
{
    DECLARE_SELECTION(QVxItemSelection)

public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;

    enum EHotZoneKind : int
    {
        NoKind = 0,
        OriginKind = 1,
        AxisKind = 2,
        RotationKind = 3,
        PlaneKind = 4,
    };

    QVx3dXfmTriadSelection(const VOxScenePath& path, const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& item)
        : QVxItemSelection(path, point, item)
    {
    }

    // Rings keep their colours in a space sketch, and get thicker.
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

    EHotZone HotZone() const { return EHotZone(GetItemId()); } // None once the triad is gone
    EHotZoneKind GetHotZoneKind() const { return GetHotZoneKind(HotZone()); }
    static EHotZoneKind GetHotZoneKind(EHotZone zone);
};
using QVx3dXfmTriadSelector = QVxItemSelector<QVx3dXfmTriadSelection>;

// The axis to which a part of a triad belongs: of a plane that is the one that it doesn't contain.
QVx3dXfmTriadNode::EAxisType Get3dXfmHotZoneAxisIndex(QVx3dXfmTriadNode::EHotZone zone);
// That axis of the triad's own place; no direction when the part has no axis.
PkGeVector3d Get3dXfmHotZoneDirection(QVx3dXfmTriadNode::EHotZone zone, const PkGeMatrix3d& triad);
// The axes of the model in cyclic order, that of the part last.
std::array<PkGeVector3d, 3> Get3dXfmHotZoneAxes(QVx3dXfmTriadNode::EHotZone zone);

class QVx3dXfmTriadFilter : public QVxFilterItemFor<QVx3dXfmTriadSelection>
{
public:
    enum ESubType : uint32_t
    {
        Origin = 1,
        Axes = 2,
        Rotations = 4,
        Planes = 8,
        AnyPart = 15,
    };

    explicit QVx3dXfmTriadFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const QVx3dXfmTriadSelection& part) override;
};
