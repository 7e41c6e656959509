// The arrow that shows the pull direction of a draft analysis, always of the same size on the screen.
#pragma once

#include "VOData/DisplayListNode.h"

class QVxATDraftData;

class QVxATDraftAxisPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxATDraftAxisPreviewNode)

public:
    QVxATDraftAxisPreviewNode();

    // In the coordinates of the part. The data says at which end the head is; without it the arrow stays as it was.
    void SetAxis(const QVxATDraftData* data, const PkGePoint3d& point, const PkGeVector3d& direction);

private:
    bool m_isValid = false; // it shows the data
};
