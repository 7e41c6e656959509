/*
 * Sets and clears the active flag and the edited object together; the sketch is that object, cast.
 */
#include "QvSrv/Document/CommandCtx.h"

#include "ky/PlanarSketch.h"

void QVxCommandCtx::Activate(const TQuRef<TQuIDed>& edited)
{
    m_isActive = true;
    m_edited = edited;
}

void QVxCommandCtx::Deactivate()
{
    m_isActive = false;
    m_edited = nullptr;
}

TQuRef<KYxPlanarSketch> QVxCommandCtx::GetSketch() const
{
    return TQuRefCast<KYxPlanarSketch>(m_edited);
}
