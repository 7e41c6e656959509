/*
 * Takes a click from idle to ready to active and back. The second class adds a timer that exists
 * from the release until the next press or the end of the click.
 */
#include "Scene/Selector/ClickWorker.h"

#include "Scene/Selector/DoubleClickTimer.h"
#include "Windows/Input.h"

void QVxClickWorker::Prepare(const SmartPtr<ZOxSelectionSet>& selectionSet, WPARAM keys)
{
    m_state = State::Ready;
    m_selectionSet = selectionSet;
    m_keys = keys;
}

void QVxClickWorker::Terminate()
{
    m_state = State::Idle;
    // Lets go of the set, so that an idle worker doesn't keep it alive; the keys stay until the
    // next press.
    m_selectionSet = nullptr;
}

// Defined here because the header only declares the timer class, and unique_ptr needs it complete
// to delete it.
QVxDoubleClickWorker::QVxDoubleClickWorker() = default;

QVxDoubleClickWorker::~QVxDoubleClickWorker() = default;

UINT QVxDoubleClickWorker::GetTimerId() const
{
    return m_timer ? m_timer->GetTimerId() : 0;
}

void QVxDoubleClickWorker::Prepare(const SmartPtr<ZOxSelectionSet>& selectionSet, WPARAM keys)
{
    QVxClickWorker::Prepare(selectionSet, keys);
    // Destroying the timer stops it, so the wait for the previous click can't run on into this
    // one.
    m_timer.reset();
}

void QVxDoubleClickWorker::Activate(CPoint point, HWND window)
{
    QVxClickWorker::Activate(point, window);
    m_timer.reset(); // before the new one: both have the same id
    m_timer = std::make_unique<QVxDoubleClickTimer>(QVxDoubleClickTimer::kTimerId, GetDoubleClickTime());
    m_timer->Start(point, window);
}

void QVxDoubleClickWorker::Terminate()
{
    QVxClickWorker::Terminate();
    m_timer.reset();
}
