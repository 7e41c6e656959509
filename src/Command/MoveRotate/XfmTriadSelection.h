// A part of the triad with which something is moved and turned, under the cursor or picked, and the filter that admits
// such parts.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "Scene/Selector/FilterItem.h"
#include "VOData/DisplayListSelector.h"

#include <array>

class QVx3dXfmTriadSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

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
        : VOxSelection(path, point), m_item(item)
    {
    }

    EHotZone HotZone() const; // None once the triad is gone
    EHotZoneKind GetHotZoneKind() const { return GetHotZoneKind(HotZone()); }
    static EHotZoneKind GetHotZoneKind(EHotZone zone);

    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override { return std::to_wstring(HotZone()); }

private:
    TQuRef<VOxDisplayListItem> m_item;
};

// The axis to which a part of a triad belongs: of a plane that is the one that it doesn't contain.
QVx3dXfmTriadNode::EAxisType Get3dXfmHotZoneAxisIndex(QVx3dXfmTriadNode::EHotZone zone);
// That axis of the triad's own place; no direction when the part has no axis.
PkGeVector3d Get3dXfmHotZoneDirection(QVx3dXfmTriadNode::EHotZone zone, const PkGeMatrix3d& triad);
// The axes of the model in cyclic order, that of the part last.
std::array<PkGeVector3d, 3> Get3dXfmHotZoneAxes(QVx3dXfmTriadNode::EHotZone zone);

class QVx3dXfmTriadSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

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
