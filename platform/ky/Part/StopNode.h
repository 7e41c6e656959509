// Where the history of a component ends: the marker that stands behind its last step in the browser.
#pragma once

#include "tqu/Value.h"

class KYxComponent;

class KYxStopNode : public TQuIDed
{
    TQU_META(KYxStopNode)

public:
    explicit KYxStopNode(const TQuRef<KYxComponent>& component);

    const TQuRef<KYxComponent>& GetComponent() const { return m_component; }

private:
    TQuRef<KYxComponent> m_component;
};
