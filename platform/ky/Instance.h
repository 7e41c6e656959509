// The base of what is placed in a model, such as a feature or a text in a sketch. Dialogs preview their changes on one.
#pragma once

#include "WyKernel/Node.h"

class KYxInstance : public KYxNode
{
    TQU_META(KYxInstance)

public:
    // What it was made with, by the place that the kind of instance gives it. Empty where nothing was set.
    TQuRef<KYxNode> GetState(size_t index) const;
    void SetState(size_t index, const TQuRef<KYxNode>& state);

protected:
    KYxInstance();

private:
    TQuVector<TQuRef<KYxNode>> m_states{this, "states"};
};
