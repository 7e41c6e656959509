/*
 * Plays the collected graphics into the draw target, if one is set.
 */
#include "Scene/Selector/DisplayObj.h"

void QVxDisplayObj::Draw()
{
    if (JOxDrawTarget* target = GetDrawTarget())
        m_displayList.Draw(*target);
}
