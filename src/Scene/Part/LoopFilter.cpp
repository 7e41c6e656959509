/*
 * Admits a loop in two steps: its body must suit the subtypes, then the surface of its face must
 * be of a kind that is switched on.
 */
#include "Scene/Part/LoopFilter.h"

#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Geometry.h"

namespace {
constexpr QVxNamedFilterItem::Texts kLoopTexts{MSG_FACES,
                                               {MSG_PLANAR_FACES, MSG_CYLINDRICAL_FACES, MSG_OTHER_FACES,
                                                MSG_FACES_OF_SOLIDS, MSG_FACES_OF_SURFACES, MSG_FACES_OF_COMPOSITES}};
} // namespace

QIxLoopFilter::QIxLoopFilter(uint32_t subtypes) : QVxFilterItemFor(kLoopTexts, subtypes) {}

bool QIxLoopFilter::Admits(const QIxLoopSelection& loop)
{
    if (!AdmitsBodyOnFaces(loop, ExceptSolidBodies))
        return false;
    const VYxFACE face = loop.GetFace();
    // Without a face there is no surface to judge, so the body alone decides.
    if (!face)
        return true;
    return IsSelectable(vyx::is_PlanarFace(face) ? OfPlane : vyx::is_CylindricalFace(face) ? OfCylinder : OfOtherFace);
}
