/*
 * Shows a percentage as a notice while the object lives. Meters nest: each restores the outer one
 * and the notice it found, so they must end in reverse order of creation.
 */
#include "ZOUI/Frame/ProgressMeter.h"

#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Util.h"

static ZOxProgressMeter* s_activeMeter = nullptr;

ZOxProgressMeter* ZOxProgressMeter::ActiveMeter()
{
    return s_activeMeter;
}

ZOxProgressMeter::ZOxProgressMeter(std::wstring text, size_t ticks)
    : m_text(std::move(text)), m_ticks(ticks), m_outer(s_activeMeter)
{
    s_activeMeter = this;
    if (const ZOxStatusBar* bar = ZOxUtil::GetStatusBar())
        m_before = bar->GetNotice();
    Show();
}

ZOxProgressMeter::~ZOxProgressMeter()
{
    s_activeMeter = m_outer;
    if (ZOxStatusBar* bar = ZOxUtil::GetStatusBar())
        bar->ShowNotice(m_before);
}

void ZOxProgressMeter::Tick()
{
    // Multiplied before dividing, so 3 ticks give 33, 66 and 100; the bar is redrawn only when the
    // whole percent changes.
    const int percent = int(++m_done * 100 / m_ticks);
    if (percent == m_shownPercent)
        return;
    m_shownPercent = percent;
    Show();
}

// At once: the program has no time for messages now.
void ZOxProgressMeter::Show() const
{
    if (ZOxStatusBar* bar = ZOxUtil::GetStatusBar()) {
        bar->ShowNotice(m_text + L" " + std::to_wstring(m_shownPercent) + L" %");
        bar->UpdateWindow();
    }
}
