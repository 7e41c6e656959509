// Shows a triad at the cursor, wherever the triad itself stands.
#pragma once

#include "Command/Triad/TriadNode.h"

class WAxCursorDLNode : public QVxTriadNode
{
    TQU_META(WAxCursorDLNode)

public:
    using QVxTriadNode::QVxTriadNode;

    void UpdateDisplayList(const PkGeMatrix3d& cursor);
    const PkGeMatrix3d& Matrix(VOxSceneContext*) const override { return m_cursor; }

private:
    PkGeMatrix3d m_cursor;
};
