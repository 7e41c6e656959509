/*
 * Keeps what is being edited and the path to its place, and derives the sketch and its transform
 * from both.
 */
#include "ZOSrv/CommandCtx.h"

#include "ky/Sketch/PlanarSketch.h"

void QVxCommandCtx::Activate(const TQuRef<TQuIDed>& edited, const KYxSketchOccPath& place)
{
    m_isActive = true;
    m_edited = edited;
    m_place = place;
}

void QVxCommandCtx::Deactivate()
{
    m_isActive = false;
    m_edited = nullptr;
    m_place = {};
}

TQuRef<KYxPlanarSketch> QVxCommandCtx::GetSketch() const
{
    return TQuRefCast<KYxPlanarSketch>(m_edited);
}

PkGeMatrix3d QVxCommandCtx::GetSketchTransform() const
{
    // Without a path the edited sketch is itself the outermost; the path's net transform applies
    // first.
    const TQuRef<KYxPlanarSketch> outermost =
        m_place.IsEmpty() || !m_place[0] ? GetSketch() : m_place[0]->GetPlanarSketch();
    return outermost ? outermost->GetTransform() * m_place.NetTransform3d() : PkGeMatrix3d();
}
