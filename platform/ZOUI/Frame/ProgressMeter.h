// Shows in the status bar how far a long operation is.
#pragma once

#include <cstddef>
#include <string>

class ZOxProgressMeter
{
public:
    explicit ZOxProgressMeter(std::wstring text, size_t ticks = 1);
    ZOxProgressMeter(const ZOxProgressMeter&) = delete;
    ZOxProgressMeter& operator=(const ZOxProgressMeter&) = delete;
    ~ZOxProgressMeter();

    static ZOxProgressMeter* ActiveMeter(); // the newest; null while nothing takes long

    const std::wstring& GetInternalName() const { return m_name; }
    void SetInternalName(std::wstring name) { m_name = std::move(name); }
    void Tick(); // one more of its parts is done

private:
    void Show() const;

    std::wstring m_text, m_name;
    size_t m_ticks, m_done = 0;
    int m_shownPercent = 0;
    std::wstring m_before; // in the status bar
    ZOxProgressMeter* m_outer;
};
