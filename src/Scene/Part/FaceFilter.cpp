/*
 * Judges picked faces by their body, their origin and their surface type, and admits points on
 * faces without such tests. QIxFaceFilter does the work in Admits; the filter for the other kind
 * of view only exchanges the registered selection types that Admits consults.
 */
#include "Scene/Part/FaceFilter.h"

#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BaseSolidFeature.h"

namespace {
constexpr QVxNamedFilterItem::Texts kFaceTexts{MSG_FACES,
                                               {MSG_PLANAR_FACES, MSG_CYLINDRICAL_FACES, MSG_CONICAL_FACES,
                                                MSG_TOROIDAL_FACES, MSG_SPHERICAL_FACES, MSG_OTHER_FACES,
                                                MSG_FACES_OF_SOLIDS, MSG_FACES_OF_SURFACES, MSG_FACES_OF_COMPOSITES}};
constexpr QVxNamedFilterItem::Texts kFacePointTexts{MSG_FACES, {MSG_FACES}};

// A face without a node or body counts as not imported, so ExceptImported doesn't turn it down.
bool IsAssociativeImported(const TQuRef<QIxBodyNode>& node)
{
    const TQuRef<KYxBody> body = node ? node->GetBody() : nullptr;
    return body && TransUtil::IsAssociativeImported(*body);
}
} // namespace

QIxFaceFilter::QIxFaceFilter(uint32_t subtypes) : QVxFilterItemFor(kFaceTexts, subtypes)
{
    AddPreQualifyTypeInfo(typeid(QIxCacheFaceSelection));
}

bool QIxFaceFilter::Admits(const QIxFaceSelection& face)
{
    // The body is looked up for its origin only when ExceptImported is set.
    if (!PreQualify(typeid(face)) || (IsSelectable(ExceptImported) && IsAssociativeImported(face.GetBodyNode())) ||
        !AdmitsBodyOnFaces(face, ExceptSolidBodies))
        return false;

    switch (face.GetGeomType()) {
    // Unlike edges, a face of unknown type is refused outright, whatever bits are set.
    case QIxFaceSelection::Undetermined:
        return false;
    case QIxFaceSelection::Plane:
        // Bends that are laid flat are planes, so they are sorted out here. With 0x201, Plane and
        // ExceptUnfoldedBends, a plain planar face passes and an unfolded bend doesn't.
        return IsSelectable(Plane) &&
               !(IsSelectable(ExceptUnfoldedBends) && vyx::is_unfolded_bend_face_entity(face.Face()));
    case QIxFaceSelection::Cylinder:
    case QIxFaceSelection::EllipticCylinder:
        return IsSelectable(Cylinder);
    case QIxFaceSelection::Cone:
    case QIxFaceSelection::EllipticCone:
        return IsSelectable(Cone);
    case QIxFaceSelection::Torus:
        return IsSelectable(Torus);
    case QIxFaceSelection::Sphere:
        return IsSelectable(Sphere);
    default:
        return IsSelectable(OtherFace);
    }
}

QIxViewTypeFaceFilter::QIxViewTypeFaceFilter(uint32_t subtypes) : QIxFaceFilter(subtypes)
{
    // Clearing drops the types registered by the base constructor, which would otherwise let
    // ordinary faces through.
    ClearPreQualifyTypeInfo();
    AddPreQualifyTypeInfo(typeid(QIxViewTypeFaceSelection));
}

QIxFacePointFilter::QIxFacePointFilter() : QVxFilterItemFor(kFacePointTexts, 0)
{
    // Points on faces come from picks of faces, so those must pass the early test.
    AddPreQualifyTypeInfo(typeid(QIxFaceSelection));
}
