// The step of a command in which the user gives a point, by picking a vertex or a work point.
#pragma once

#include "QvSrv/Input/GetPointReq.h"
#include "ZOUI/Command/State.h"

#include <memory>

class GPTSelectState;
class QVxDisplayObj;

class QVxGetPointState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxGetPointState();
    ~QVxGetPointState() override;

    const SmartPtr<QVxGetPointReq>& GetPointReq() const { return m_request; } // the pick; null before the first

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // What is shown while the point is only under the cursor.
    virtual void AddPointGraphics(QVxDisplayObj& display, const QVxGetPointReq& request) {}
    virtual bool IsPointAcceptable(const PkGePoint3d& point) const { return true; }

    void OnRestart();

private:
    std::unique_ptr<GPTSelectState> m_pick, m_secondPick; // the second one runs after a restart
    ZOxState* m_next = nullptr;
    SmartPtr<QVxGetPointReq> m_request;
};
