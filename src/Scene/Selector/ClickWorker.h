// Carries what a click is about from the press to the click; the second class waits whether it becomes a double click.
#pragma once

#include "KU/SelectionSet.h"
#include "MFC/Rect.h"

#include <memory>

class QVxDoubleClickTimer;

class QVxClickWorker
{
public:
    virtual ~QVxClickWorker() = default;

    bool IsIdle() const { return m_state == State::Idle; }
    bool IsReady() const { return m_state == State::Ready; }   // pressed
    bool IsActive() const { return m_state == State::Active; } // released
    const SmartPtr<ZOxSelectionSet>& GetNewSelectionSet() const { return m_selectionSet; }
    WPARAM GetKeys() const { return m_keys; } // that were held at the press: MK_SHIFT, MK_CONTROL

    virtual UINT GetTimerId() const { return 0; } // 0: no timer runs
    virtual void Prepare(const SmartPtr<ZOxSelectionSet>& selectionSet, WPARAM keys = 0);
    virtual void Activate(CPoint point, HWND window) { m_state = State::Active; }
    virtual void Terminate();

private:
    enum class State
    {
        Idle,
        Ready,
        Active
    };

    State m_state = State::Idle;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    WPARAM m_keys = 0;
};

class QVxDoubleClickWorker : public QVxClickWorker
{
public:
    QVxDoubleClickWorker();
    ~QVxDoubleClickWorker() override;

    UINT GetTimerId() const override;
    void Prepare(const SmartPtr<ZOxSelectionSet>& selectionSet, WPARAM keys = 0) override;
    void Activate(CPoint point, HWND window) override;
    void Terminate() override;

private:
    std::unique_ptr<QVxDoubleClickTimer> m_timer;
};
