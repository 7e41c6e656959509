#include "Command/Input/CursorDLNode.h"

TQU_TRANSIENT_META_IMPL(WAxCursorDLNode, QVxTriadNode)

void WAxCursorDLNode::UpdateDisplayList(const PkGeMatrix3d& cursor)
{
    m_cursor = cursor;
    Invalidate(false, 6);
}
