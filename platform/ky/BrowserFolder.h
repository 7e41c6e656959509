// A folder of the model browser that the user has made for steps of the history.
#pragma once

#include "WyKernel/Node.h"

class KYxBrowserFolder : public KYxNode
{
    TQU_META(KYxBrowserFolder)

public:
    KYxBrowserFolder();
};
