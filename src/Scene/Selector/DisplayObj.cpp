#include "Scene/Selector/DisplayObj.h"

void QVxDisplayObj::Draw(void* context)
{
    if (JOxDrawTarget* target = GetDrawTarget())
        m_displayList.Draw(*target);
}
