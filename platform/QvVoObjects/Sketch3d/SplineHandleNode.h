// Shows one handle of a spline in space as a line that can be grabbed, below the node of its sketch.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/Sketch3d/Spline3.h"

class SplineHandleNode : public VOxDisplayListNode
{
    TQU_META(SplineHandleNode)

public:
    SplineHandleNode() = default;

    void SetHandle(const TQuRef<KYxHandle3>& handle, bool isStartTip); // and which tip the user has picked
    const TQuRef<KYxHandle3>& GetHandle() const { return m_handle; }
    bool IsStartTip() const { return m_isStartTip; }

    void Update(); // shows the handle as it is now

private:
    TQuRef<KYxHandle3> m_handle;
    bool m_isStartTip = false;
};
