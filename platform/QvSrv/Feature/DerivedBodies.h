// What a part has taken over from another one, and follows there: bodies, work planes, axes and points.
#pragma once

#include "JAx/Result.h"

class KYxDerivedOccDataCollector;

class QVxDerivedBodies
{
public:
    // All that is another one there now. What can't follow stays as it is: the error names it, and the rest follows.
    // So it is told which pieces of a body are bodies of their own now, that nobody has taken.
    static JAxResult Follow(KYxDerivedOccDataCollector& derived, JAxResult* pieces = nullptr);
};
