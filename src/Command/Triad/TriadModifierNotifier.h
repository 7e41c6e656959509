// What a triad asks and tells the command that shows it. A command overrides what it cares about; the rest lets the
// user drag.
#pragma once

#include "ZOUI/TriadTypes.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <string>

class CCmdTarget;
class QVxTriadModifier;

// Up to three values of a drag: lengths, angles or factors, with the texts that give them. An axis or a ring has one, a
// plane two (YZ, ZX or XY), a sphere X, Y and Z. The others are 0 and "0.0".
struct QVxTriadValues
{
    std::array<double, 3> values{};
    std::array<std::wstring, 3> texts{L"0.0", L"0.0", L"0.0"};
};

class QVxTriadModifierNotifier
{
public:
    virtual ~QVxTriadModifierNotifier() = default;

    // --- Drags, by the user or by program (ApplyDrag)
    virtual bool OnPreDragStart(const WAxTriadZone& /*zone*/) { return true; } // false refuses the drag
    virtual void OnDragStart(const WAxTriadZone& /*zone*/, bool /*byProgram*/) {}
    virtual void OnDrag(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/) {}
    // The step leaves the limits of the hot zone, or a text can't be evaluated; the triad stays where it is. The first
    // one is only asked for axes: whether the step is reported all the same.
    virtual bool OnPreRestrictedDrag(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/) { return false; }
    virtual void OnRestrictedDrag(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/) {}
    // The button was released: false takes the drag back, and nothing more is told of it.
    virtual bool OnPreDragEnd(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/) { return true; }
    // The matrix is the applied transform: that to which the values are added.
    virtual void OnDragEnd(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/, bool /*isCancelled*/,
                           const PkGeMatrix3d& /*applied*/)
    {
    }
    virtual void OnRestrictedDragEnd(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/,
                                     bool /*isCancelled*/, const PkGeMatrix3d& /*applied*/)
    {
    }

    // --- Other input
    virtual void OnClick(const WAxTriadZone& /*zone*/) {}
    virtual void OnMouseHover() {}
    virtual void OnValueChanged(const WAxTriadZone& /*zone*/, const QVxTriadValues& /*values*/, bool /*isChanged*/) {}

    // --- Value fields
    virtual void OnActiveDimensionChanged(uint32_t /*field*/) {} // 0xFFFFFFFF: none is active
    // So many pixels, to the right and down, are added to the place of the active field.
    virtual PkGePoint2d GetValueBoxOffset(uint32_t /*field*/) { return {}; }
    // The field of a hot zone got the names of its list of recent values.
    virtual void OnSynchronizeValueEntry(const WAxTriadZone& /*zone*/, CCmdTarget* /*fields*/,
                                         const std::wstring& /*key1*/, const std::wstring& /*key2*/)
    {
    }
    // The fields belong elsewhere on the screen now. Not told where an interactor runs, which places them itself.
    virtual void OnCameraChanged() {}

    // --- For other modules
    QVxTriadModifier* Modifier() const { return m_modifier; } // the triad, from its construction on

private:
    friend class QVxTriadModifier;

    QVxTriadModifier* m_modifier = nullptr;
};
