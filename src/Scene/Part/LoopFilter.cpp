#include "Scene/Part/LoopFilter.h"

#include "QvSrv/Selection/LoopSelection.h"
#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Geometry.h"

namespace {
constexpr QIxBodyEntityFilter::Texts kTexts{MSG_FACES,
                                            {MSG_PLANAR_FACES, MSG_CYLINDRICAL_FACES, MSG_OTHER_FACES,
                                             MSG_FACES_OF_SOLIDS, MSG_FACES_OF_SURFACES, MSG_FACES_OF_COMPOSITES}};
} // namespace

QIxLoopFilter::QIxLoopFilter(uint32_t subtypes) : QIxBodyEntityFilter(kTexts, typeid(QIxLoopSelection), subtypes) {}

bool QIxLoopFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto loop = DynamicCast<QIxLoopSelection>(selection);
    if (!IsActive() || !loop || !AdmitsBodyOnFaces(*loop, ExceptSolidBodies))
        return false;
    const VYxFACE face = loop->GetFace();
    if (!face)
        return true;
    return IsSelectable(vyx::is_PlanarFace(face) ? OfPlane : vyx::is_CylindricalFace(face) ? OfCylinder : OfOtherFace);
}
