// The values that are shown and typed beside the cursor. Whoever needs the place there switches the display off
// meanwhile.
#pragma once

class ZOxHeadsUpDisplay
{
public:
    static ZOxHeadsUpDisplay* GetHeadsUpDisplay()
    {
        static ZOxHeadsUpDisplay display;
        return &display;
    }

    void DisableHUD() { ++m_disabled; } // until each of those who did it has called ReEnableHUD
    void ReEnableHUD() { --m_disabled; }
    bool HUDDisplayable() const { return m_disabled == 0; }

private:
    int m_disabled = 0;
};
