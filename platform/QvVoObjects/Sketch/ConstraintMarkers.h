// What a sketch shows of its constraints beside its geometry. The markers hang on the constraints and the geometry for
// as long as that is shown. They are made in a segment whose objects pass: they are neither saved nor steps of undo.
#pragma once

#include "VOData/DisplayListItem.h"
#include "WyKernel/Object.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"

#include <map>

// Keeps the proxies of the glyphs that are shown because of it. Selections are compared by them, and outlive what is
// drawn.
class QVxGlyphMarker : public KYxAttribute
{
    TQU_META(QVxGlyphMarker)

public:
    template <class Proxy> SmartPtr<Proxy> GetProxy(const typename Proxy::Glyph& glyph)
    {
        SmartPtr<VOxModelProxy>& kept = m_proxies[{glyph.constraint.GetSerial(), glyph.type}];
        if (!kept)
            kept = MakeCounted<Proxy>(glyph);
        return DynamicCast<Proxy>(kept);
    }

protected:
    QVxGlyphMarker() = default;

private:
    std::map<std::pair<uint64_t, uint32_t>, SmartPtr<VOxModelProxy>> m_proxies; // by constraint and type
};

// On geometry: the bar with the glyphs of its constraints. On a constraint: the glyph where its curves meet.
class QVxGeoConstraintStateAttr : public QVxGlyphMarker
{
    TQU_META(QVxGeoConstraintStateAttr)

public:
    void SetPt(const PkGePoint2d& point) { m_point = point; }
    void SetVector(const PkGeVector2d& vector);
    const PkGeVector2d& GetOffset() const { return m_offset; } // from its own place, by all moves

    // --- For other modules
    const PkGePoint2d& GetPt() const { return m_point; }       // where the user dropped it last
    const PkGeVector2d& GetVector() const { return m_vector; } // by which it was moved there

private:
    PkGePoint2d m_point;
    PkGeVector2d m_vector, m_offset;
};

class QVxGeoConstraint3StateAttr : public QVxGlyphMarker
{
    TQU_META(QVxGeoConstraint3StateAttr)

public:
    void SetPt(const PkGePoint3d& point);
    // Where it is shown now that its own place is this one: it goes along with its geometry.
    PkGePoint3d FindPlace(const PkGePoint3d& own);

    // --- For other modules
    const PkGePoint3d& GetPt() const { return m_point; } // where the user dropped it last

private:
    PkGePoint3d m_point, m_own;
    PkGeVector3d m_offset;
};

// On projected geometry: its bar has a glyph for that too.
class QVxShowConstraintBoxAttr : public QVxGlyphMarker
{
    TQU_META(QVxShowConstraintBoxAttr)
};

// On a point that curves share or that a constraint makes coincident: its dot.
class QVxShowCoincidentDotAttr : public QVxGlyphMarker
{
    TQU_META(QVxShowCoincidentDotAttr)

public:
    bool IsTooltipShown() const { return m_isTooltipShown; } // what coincides there, beside the dot
    void ShowTooltip(bool isShown) { m_isTooltipShown = isShown; }

private:
    bool m_isTooltipShown = false;
};
