/*
 * Adds two records for each picture begun, the mark and then the size, and takes the last two away
 * when it ends.
 */
#include "Jo/CrashUtil.h"

#include <algorithm>

JOxCrashUtil* JOxCrashUtil::GetOpenGL()
{
    static JOxCrashUtil recorder;
    return &recorder;
}

bool JOxCrashUtil::GetCrash(int index, int& first, int& second, bool& isFrame) const
{
    if (index < 0 || index >= GetCount())
        return false;
    first = m_records[size_t(index)].first;
    second = m_records[size_t(index)].second;
    isFrame = m_records[size_t(index)].isFrame;
    return true;
}

void JOxCrashUtil::BeginFrame(int width, int height)
{
    constexpr size_t kMost = 1000; // the oldest ones go
    // Removes a whole pair, so that no size is left without its mark.
    if (m_records.size() >= kMost)
        m_records.erase(m_records.begin(), m_records.begin() + 2);
    m_records.push_back({0, 0, true});
    m_records.push_back({width, height, false});
}

void JOxCrashUtil::EndFrame()
{
    // The minimum covers a Reset between begin and end.
    m_records.erase(m_records.end() - std::min<ptrdiff_t>(GetCount(), 2), m_records.end());
}
