// Leaves out of a document's scene what its active design view hides. Where another document shows the same bodies,
// that one decides.
#pragma once

#include "VOData/OccurrenceAttr.h"
#include "ZOSrv/Representation.h"

class QVxComponentNode;

class QVxHiddenBodies
{
public:
    void Update(QVxComponentNode& component); // of the document

private:
    struct Hidden
    {
        ZOxBodyPlace place;
        TQuRef<VOxSceneNode> node;
        SmartPtr<VOxSceneStandInAttr> attribute;
    };

    std::vector<Hidden> m_hidden;
};
