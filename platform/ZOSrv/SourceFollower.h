// What a document takes from others: it is computed when the document is opened, and when one of the others has
// changed. Whoever keeps such a thing registers it with a static object beside it, as ZOxStepFollower does for the
// document's own steps.
#pragma once

#include "JAx/Result.h"

class ZOxSceneDoc;

class ZOxSourceFollower
{
public:
    enum ERank
    {
        TakesValues, // before the model is computed
        ShowsValues, // after it
    };
    using Follow = JAxResult (*)(ZOxSceneDoc& document);

    ZOxSourceFollower(ERank rank, Follow follow);
    ZOxSourceFollower(const ZOxSourceFollower&) = delete;
    ZOxSourceFollower& operator=(const ZOxSourceFollower&) = delete;
    ~ZOxSourceFollower();

    // An error is the first of those that can't follow; the others do.
    static JAxResult FollowAll(ERank rank, ZOxSceneDoc& document);

private:
    ERank m_rank;
    Follow m_follow;
};
