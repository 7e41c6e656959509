#include "Scene/Dimension/DimensionDragManipulator.h"

#include "QvSrv/Dimension/MoveDimensionRequests.h"
#include "QvVoObjects/DimensionStateAttr.h"
#include "Scene/Dimension/Resources.h"
#include "Scene/Feature/Resources.h"
#include "Scene/Selector/Resources.h"
#include "Util/UIUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/SceneDocUI.h"
#include "ZOUI/Util.h"

QVxDimensionDragManipulator::QVxDimensionDragManipulator(VOxSelection* selection,
                                                         const TQuRef<KYxDimensionConstraint2>& dimension,
                                                         bool isOnText)
    : QVxPreviewManipulator(selection), m_dimension(dimension), m_isOnText(isOnText)
{
}

QVxDimensionDragManipulator::~QVxDimensionDragManipulator() = default;

bool QVxDimensionDragManipulator::MakePreview(VOxDisplayList&, const VOxGraphicsContext*)
{
    m_textPoint.reset();
    const auto attribute = m_dimension ? TQu::FindAttribute<QVxDimensionStateAttr>(*m_dimension) : nullptr;
    m_moved = m_isOnText && attribute ? attribute->GetDimensionState()->GetEditableState() : nullptr;
    return true;
}

// A step that misses the plane leaves the text where it was.
void QVxDimensionDragManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d&, const PkGeLine3d& to)
{
    PkGePoint3d place;
    if (!m_moved || !to.intersectWith(PkGePlane::kXYPlane, place))
        return;
    m_textPoint = {place.x, place.y};
    m_moved->SetTextPoint({place.x, place.y, 0});
    preview.RemoveAll();
    m_moved->BuildDisplayList(preview);
}

SmartPtr<ZOxChangeRequest> QVxDimensionDragManipulator::MakeRequest() const
{
    return m_textPoint ? MakeCounted<QVxBaseDimensionRequest>(m_dimension, *m_textPoint) : nullptr;
}

bool QVxDimensionDragManipulator::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    return document && document->UI()->PermittedCommand(1) && ZOxUtil::InvokeCommand(ID_EDIT_DIMENSION, nullptr, true);
}

uint32_t QVxDimensionDragManipulator::GetPromptCursor()
{
    return m_isOnText ? UINT(IDC_MOVE_ANNOTATION) : UINT(IDC_SELECT_CURSOR);
}

JAxStringResource QVxDimensionDragManipulator::GetPromptText()
{
    return m_moved ? JAxStringResource(MSG_MOVE_ANNOTATION) : JAxStringResource();
}
