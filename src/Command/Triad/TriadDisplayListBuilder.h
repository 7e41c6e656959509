// Builds the parts of a triad. Sizes are in units of the triad, in its own axes.
#pragma once

#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadSphereRotateGeometry.h"
#include "VOData/DisplayList.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"

struct QVxTriadSegments;

class QVxTriadDisplayListBuilder
{
public:
    QVxTriadDisplayListBuilder(VOxDisplayList& list, QVxTriadModifierImpl& triad, float opacity);

    void ShowOnly(const QVxTriadSegments& segments);
    void Build();
    void BuildUnderMouse(); // what else is shown then

private:
    using T = WAxTriadTypes;
    using EHotZone = T::EHotZone;
    using List = TQuRef<VOxDisplayList>;

    enum class Scaling
    {
        OnScreen, // keeps its size there
        InModel,
    };
    struct Look
    {
        JOxColor color;
        float width = 1;
        Scaling scaling = Scaling::OnScreen;
        JOxLineStyle::ELinePattern pattern = JOxLineStyle::kSolid;
        PkGePoint3d anchor{}; // the place about which the size is kept
    };

    // How far the grips lie from the origin. The user can choose a style in which those for scaling lie outside.
    struct GripPlaces
    {
        double arrow = 0.8, inside = 0.3, plane = 0.6, planeScale = 0.2;
        bool isScaleOutside = false;
    };

    bool IsDrawn(uint32_t zones) const { return (m_drawn & zones) != 0; }
    bool HasFlag(uint32_t flags) const { return (m_flags & flags) != 0; }
    bool IsActive(EHotZone zone) const { return zone && zone == m_active; }
    // Where nothing is scaled with, grips may lie closer to the origin.
    bool IsInside(int axis) const;
    bool IsSinglePart() const; // one or two arrows or rings: they need no colours to be told apart

    // A list among those of the hot zone, in the colour that its state asks for, or always in its own.
    List AddPart(EHotZone zone, const Look& look);
    List AddDecoration(EHotZone zone, const Look& look);
    List AddPlain(VOxDisplayList& parent, uint32_t id, const Look& look); // whatever the state is
    template <class Item, class... Arguments> void Add(const List& list, uint32_t id, Arguments&&... arguments)
    {
        list->Add(TQuRef<VOxDisplayListItem>(new Item(std::forward<Arguments>(arguments)...)), id);
    }
    JOxColor GetColor(EHotZone zone, const JOxColor& usual) const;
    JOxColor GetAxisColor(int axis) const;

    void LeaveOutEdgeOn();
    void AddBall();
    void AddEdgeArrows();
    void AddArrow(int axis);
    void AddArrowSolids(const List& list, EHotZone zone, const PkGeVector3d& direction, double start, double shaft);
    void AddRing(int axis);
    void AddRotationGrip(int axis);
    void AddLabel(int axis);
    void AddPlane(int axis);
    void AddAxisScale(int axis);
    void AddPlaneScale(int axis);
    void AddRotationSector(int axis, double radius);
    List AddGuides(EHotZone zone = T::None); // in the colour of what is dragged
    void AddGuide(const PkGeVector3d& direction, double length, EHotZone zone = T::None);

    // --- What is shown while it is dragged
    void AddDisplacement(int axis);
    void AddRuler(int axis, double way);
    void AddSphereRotation();
    void AddAngularRuler(const PkGePoint3d& pivot, const PkGeVector3d& reference);
    void AddEdgeArc();
    void AddRadiusRing();

    QVxTriadModifierImpl& m_triad;
    const ZOxColorScheme& m_colors;
    const uint32_t m_flags;
    uint32_t m_selectable, m_drawn;
    EHotZone m_active;
    float m_opacity;
    bool m_dimsOthers;
    double m_tip, m_head, m_shaftEnd; // of an arrow
    int m_segments;                   // of round solids
    GripPlaces m_grips;
    PkGeVector3d m_displacement; // since the start, in the axes of the start
    List m_parts;
};
