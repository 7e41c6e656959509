#include "ZOUI/Interaction/Modifier.h"

#include "ZOUI/Interaction/Interactor.h"

WAxModifier::~WAxModifier()
{
    SetSurrogateModifier(nullptr);
    if (m_surrogated)
        m_surrogated->m_surrogate = nullptr;
}

void WAxModifier::SetSurrogateModifier(WAxModifier* surrogate)
{
    if (m_surrogate)
        m_surrogate->m_surrogated = nullptr;
    m_surrogate = surrogate;
    if (!surrogate)
        return;
    if (surrogate->m_surrogated)
        surrogate->m_surrogated->m_surrogate = nullptr;
    surrogate->m_surrogated = this;
}

bool WAxModifier::AreValuesValid() const
{
    for (uint32_t dimension = 0; dimension < Dimensions(); ++dimension)
        if (!GetValueState(dimension))
            return false;
    return true;
}

ZOxRvecControllerMgr* WAxModifier::RvecControllerMgr() const
{
    return Interactor() ? Interactor()->RvecControllerMgr() : nullptr;
}
