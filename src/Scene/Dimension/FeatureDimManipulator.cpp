#include "Scene/Dimension/FeatureDimManipulator.h"

#include "Jo/Camera.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "Scene/Feature/Resources.h"
#include "VO/GraphicsContext.h"
#include "ZOSrv/ChangeRequest.h"

QVxFeatureDimManipulator::QVxFeatureDimManipulator(bool isOn, const TQuRef<KYxConstraint3>& constraint,
                                                   VOxSelection* selection)
    : DimensionManipulator(selection), m_constraint(constraint)
{
    if (const auto* dimension = dynamic_cast<const QVxFeatureDimensionSelection*>(selection))
        m_attribute = dimension->GetFeatureDimensionAttr();
    m_isOn = isOn && m_attribute;
}

const QVxDimensionStateBase* QVxFeatureDimManipulator::FindDimensionState() const
{
    return m_attribute ? m_attribute->GetDimensionState().get() : nullptr;
}

void QVxFeatureDimManipulator::LookAlong(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    if (m_viewDirection)
        m_viewDirection = GetSelection()->NetXform().inverse() *
                          (context ? context->GetCamera()->GetViewDirection() : ray.direction());
}

bool QVxFeatureDimManipulator::StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray)
{
    if (!m_isOn || !m_attribute)
        return false;
    m_viewDirection.reset();
    LookAlong(context, ray);

    PkGePlane plane = GetDragPlane(m_attribute->GetFrame());
    plane.transformBy(GetSelection()->NetXform());
    PkGePoint3d place;
    m_isOn = ray.intersectWith(plane, place); // seen edge-on, it can't be moved at all
    return m_isOn && DimensionManipulator::StartDrag(context, ray);
}

bool QVxFeatureDimManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    LookAlong(context, to);
    return DimensionManipulator::Drag(context, from, to);
}

PkGePlane QVxFeatureDimManipulator::GetDragPlane(const PkGeMatrix3d& frame) const
{
    return m_viewDirection ? PkGePlane(frame * PkGePoint3d::kOrigin, *m_viewDirection)
                           : DimensionManipulator::GetDragPlane(frame);
}

SmartPtr<ZOxChangeRequest> QVxFeatureDimManipulator::MakeRequest() const
{
    return nullptr;
}

uint32_t QVxFeatureDimManipulator::GetPromptCursor()
{
    return m_isOn ? UINT(IDC_MOVE_ANNOTATION) : 0;
}

JAxStringResource QVxFeatureDimManipulator::GetPromptText()
{
    return m_isOn ? JAxStringResource(MSG_MOVE_ANNOTATION) : JAxStringResource();
}
