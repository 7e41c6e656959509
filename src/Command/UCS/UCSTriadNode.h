// The triad that shows a coordinate system while it is being placed, and with which the user moves and turns it.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ZOUI/TriadTypes.h"

class CGUCSTriadNode : public VOxDisplayListNode
{
    TQU_META(CGUCSTriadNode)

public:
    // The parts of the triad, one bit for each, which is also the number of its item in the display list. Those up to
    // the planes are the hot zones of every triad.
    enum EHotZone : uint32_t
    {
        None = 0,
        OriginSphere = WAxTriadTypes::OriginSphere,
        DragX = WAxTriadTypes::DragX,
        DragY = WAxTriadTypes::DragY,
        DragZ = WAxTriadTypes::DragZ,
        RotateX = WAxTriadTypes::RotateX, // the shafts
        RotateY = WAxTriadTypes::RotateY,
        RotateZ = WAxTriadTypes::RotateZ,
        PlaneYZ = WAxTriadTypes::PlaneYZ,
        PlaneXZ = WAxTriadTypes::PlaneXZ,
        PlaneXY = WAxTriadTypes::PlaneXY,
        PointX = 0x400, // not drawn: a point towards which an axis is to go
        PointY = 0x800,
        PointZ = 0x1000,
        LabelX = 0x2000,
        LabelY = 0x4000,
        LabelZ = 0x8000,
    };
    enum EKind : uint32_t // of a hot zone
    {
        NoKind = 0,
        OriginKind = 1,
        AxisKind = 2,
        RotationKind = 3,
        PlaneKind = 4,
        PointKind = 5,
    };
    using EAxisType = WAxTriadTypes::EAxisType;

    static constexpr uint32_t kAllSegments = 0xFFFF;

    // Parts that can't be selected are drawn in a dull colour, and those that belong to picked geometry in one of their
    // own. In a preview only the hot zone is drawn at full strength.
    struct Look
    {
        bool isPreview = false;
        EHotZone zone = None;
        uint32_t selectable = kAllSegments;
        uint32_t associated = 0;
    };

    static EKind GetKind(EHotZone zone);
    static EAxisType GetAxis(EHotZone zone); // of a plane the one that it doesn't contain; none for points and labels

    explicit CGUCSTriadNode(const Look& look);

    // Places it, and gives it another look when other parts belong to picked geometry now. Its items stay, so that a
    // selection of one keeps its hot zone.
    void UpdateDisplayList(const PkGeMatrix3d& matrix, uint32_t associated = 0);

    void SetIsPreview(bool isPreview);
    bool Dirty() const { return m_isDirty; } // it should look different and has to be made anew

    // --- For other modules
    PkGePoint3d GetOrigin() { return PkGePoint3d::kOrigin + Matrix().translation(); }
    bool GetIsPreview() const { return m_look.isPreview; }
    void Dirty(bool isDirty) { m_isDirty = isDirty; }

private:
    Look m_look;
    bool m_isDirty = false;
};
