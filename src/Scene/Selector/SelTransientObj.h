// The selection rectangle, in window coordinates in front of the scene.
#pragma once

#include "JOData/Color.h"
#include "JOData/LineStyle.h"
#include "Jo/DisplayList.h"
#include "Jo/TransientUserObject.h"

// Shapes added here stay in the list and are drawn each time until RemoveAll, so a rectangle that
// follows the mouse has to be cleared before its new shape is added.
class QVxSelTransientObj : public JOxTransientUserObject
{
public:
    int AddLine(const PkGePoint3d& start, const PkGePoint3d& end, JOxLineStyle::ELinePattern pattern,
                const JOxColor& color);
    int AddRect(const PkGePoint3d& corner, const PkGePoint3d& opposite, JOxLineStyle::ELinePattern pattern,
                const JOxColor& color); // filled
    void RemoveAll() { m_displayList.RemoveAll(); }

    void Draw() override;

private:
    JOxDisplayList m_displayList;
};
