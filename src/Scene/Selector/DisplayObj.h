// Graphics that belong to no model: previews, highlighted points. A QVxDisplayObserver draws them over the scene.
#pragma once

#include "Jo/DisplayList.h"
#include "Jo/TransientUserObject.h"

class QVxDisplayObj : public JOxTransientUserObject
{
public:
    int Add(const SmartPtr<JOxDisplayListItem>& item) { return m_displayList.Add(item); }
    void RemoveAll() { m_displayList.RemoveAll(); }

    void Draw() override;

    // --- For other modules
    void SetTransform(const PkGeMatrix3d& transform) { m_displayList.SetTransform(transform); }
    JOxDisplayList& GetDisplayList() { return m_displayList; }

private:
    JOxDisplayList m_displayList;
};
