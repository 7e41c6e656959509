/*
 * Drags the text of a dimension in space, or refuses to. m_isOn governs this: StartDrag, the
 * cursor and the prompt depend on it. A dimension without a plane of its own is moved over one
 * that faces the user, for which StartDrag and Drag keep m_viewDirection current; GetDragPlane
 * picks the plane by whether that is set.
 */
#include "Scene/Dimension/FeatureDimManipulator.h"

#include "Jo/Camera.h"
#include "QvSrv/Dimension/MoveDimensionRequests.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "Scene/Feature/Resources.h"
#include "VOData/GraphicsContext.h"

QVxFeatureDimManipulator::QVxFeatureDimManipulator(bool isOn, const TQuRef<KYxConstraint3>& constraint,
                                                   VOxSelection* selection)
    : DimensionManipulator(selection), m_dimension(TQuRefCast<KYxDimensionConstraint3>(constraint))
{
    if (const auto* dimension = dynamic_cast<const QVxFeatureDimensionSelection*>(selection))
        m_attribute = dimension->GetFeatureDimensionAttr();
    // On only if the constraint is a dimension and the selection carries its attribute. With the
    // default arguments it is off, and only StartDialog is of use.
    m_isOn = isOn && m_dimension && m_attribute;
}

bool QVxFeatureDimManipulator::FacesUser() const
{
    const auto length = TQuRefCast<KYxSplineLengthDimension3>(m_dimension);
    // Only the length of a spline can qualify, and only if the spline is not planar: a planar one
    // leaves the dimension in its usual plane.
    const auto spline = length ? TQuRefCast<KYxSpline3>(length->GetGeometries().front()) : nullptr;
    return spline && !spline->GetSpline3().isPlanar();
}

const QVxDimensionStateBase* QVxFeatureDimManipulator::FindDimensionState() const
{
    return m_attribute ? m_attribute->GetDimensionState().get() : nullptr;
}

PkGeVector3d QVxFeatureDimManipulator::FindViewDirection(VOxGraphicsContext* context, const PkGeLine3d& ray) const
{
    // The camera and the ray are in world coordinates; the inverse takes the direction into the
    // node, where GetDragPlane needs it.
    return GetSelection()->NetXform().inverse() *
           (context ? context->GetCamera()->GetViewDirection() : ray.direction());
}

bool QVxFeatureDimManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    if (!m_isOn || !m_attribute)
        return false;
    // Has to be settled before GetDragPlane is called below, which reads it; a direction left from
    // an earlier drag would give the wrong plane.
    m_viewDirection.reset();
    if (FacesUser())
        m_viewDirection = FindViewDirection(context, ray);

    PkGePlane plane = GetDragPlane(m_attribute->GetFrame());
    // The plane is in the node but the ray is in the world, so it is brought there before they are
    // intersected.
    plane.transformBy(GetSelection()->NetXform());
    PkGePoint3d place;
    m_isOn = ray.intersectWith(plane, place); // seen edge-on, it can't be moved at all
    return m_isOn && DimensionManipulator::StartDrag(context, ray);
}

bool QVxFeatureDimManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    // Follows the camera while the text is dragged, so the plane keeps facing the user. Not set
    // for dimensions with their own plane.
    if (m_viewDirection)
        m_viewDirection = FindViewDirection(context, to);
    return DimensionManipulator::Drag(context, from, to);
}

PkGePlane QVxFeatureDimManipulator::GetDragPlane(const PkGeMatrix3d& frame) const
{
    // Through the origin of the frame, across the view: with that origin at (5, 0, 2) and a view
    // along z, the text moves in the plane z = 2.
    return m_viewDirection ? PkGePlane(frame * PkGePoint3d::kOrigin, *m_viewDirection)
                           : DimensionManipulator::GetDragPlane(frame);
}

SmartPtr<ZOxChangeRequest> QVxFeatureDimManipulator::MakeRequest() const
{
    // All three coordinates are passed on, as the text need not lie in a fixed plane.
    return GetTextPoint() ? MakeCounted<QVxConstraint3DimensionRequest>(m_dimension, *GetTextPoint()) : nullptr;
}

uint32_t QVxFeatureDimManipulator::GetPromptCursor()
{
    return m_isOn ? UINT(IDC_MOVE_ANNOTATION) : 0;
}

JAxStringResource QVxFeatureDimManipulator::GetPromptText()
{
    return m_isOn ? JAxStringResource(MSG_MOVE_ANNOTATION) : JAxStringResource();
}
