// The base of what is placed in a model, such as a text in a sketch. Dialogs preview their changes on one.
#pragma once

#include "WyKernel/Node.h"

class KYxInstance : public KYxNode
{
    TQU_META(KYxInstance)

protected:
    KYxInstance();
};
