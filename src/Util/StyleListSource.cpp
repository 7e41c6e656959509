/*
 * Climbs from a window's parent upwards to the nearest window that implements the interface; the
 * start itself doesn't count.
 */
#include "Util/StyleListSource.h"

#include "MFC/Wnd.h"

QVxStyleListSource* QVxStyleListSource::Around(const CWnd* window)
{
    for (CWnd* parent = window ? window->GetParent() : nullptr; parent; parent = parent->GetParent())
        if (auto* source = dynamic_cast<QVxStyleListSource*>(parent))
            return source;
    return nullptr;
}
