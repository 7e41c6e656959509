#include "Command/MoveRotate/XfmObjectCmdState.h"

#include "Command/MoveRotate/XfmTransientPreview.h"

BEGIN_MESSAGE_MAP(QVx3dXfmObjectCmdState, QVx3dXfmCmdState)
END_MESSAGE_MAP()

QVx3dXfmObjectCmdState::QVx3dXfmObjectCmdState() = default;

QVx3dXfmObjectCmdState::QVx3dXfmObjectCmdState(const PkGeMatrix3d& triad, const TQuRef<TQuIDed>& object,
                                               const PkGeMatrix3d& objectXform, const TQuRef<VOxDisplayList>& objectDL)
    : QVx3dXfmCmdState(triad), m_initialXformOfObject(objectXform), m_object(object), m_objectDL(objectDL)
{
}

QVx3dXfmObjectCmdState::~QVx3dXfmObjectCmdState() = default;

void QVx3dXfmObjectCmdState::CreateObjectPreviewGraphics()
{
    if (m_object && m_objectDL && !m_objectPreview)
        m_objectPreview = Make3dXfmObjectPreview(m_objectDL, GetPendingEffectiveTransform());
}

void QVx3dXfmObjectCmdState::UpdateObjectPreviewGraphics()
{
    if (m_objectPreview && !IfMoveTriadOnly())
        m_objectPreview->SetTransform(GetPendingEffectiveTransform());
}

void QVx3dXfmObjectCmdState::RemoveObjectPreviewGraphics()
{
    m_objectPreview.reset();
}
