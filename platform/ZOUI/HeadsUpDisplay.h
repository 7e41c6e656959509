// The heads-up display: a text that stands beside the cursor while somebody wants it there.
#pragma once

#include "MFC/ToolTipCtrl.h"

class ZOxView;

// Who has the display; the display is one for all.
class ZOxHeadsUpDisplayCallback
{
public:
    virtual ~ZOxHeadsUpDisplayCallback() = default;
};

class ZOxHeadsUpDisplay
{
public:
    static ZOxHeadsUpDisplay* GetHeadsUpDisplay();

    // Shows the text in place of what another showed, until it is cancelled with the same callback.
    void InitHeadsUpDisplay(const CString& text, ZOxHeadsUpDisplayCallback* callback);
    bool CancelHUD(ZOxHeadsUpDisplayCallback* callback); // false: another one has the display
    const CString& GetHUDString() const { return m_text; }
    bool HUDDisplayable() const; // whether the text can be seen now

    void SetShowCommandPrompting(bool show); // whether texts are shown at all

    // Hides the display until everybody who disabled it has enabled it again.
    void DisableHUD();
    void ReEnableHUD();

    void UpdateCursorPositionViaMouseMove(ZOxView* view, CPoint point); // a view does this itself

private:
    ZOxHeadsUpDisplay();
    void Update();

    CToolTipCtrl m_tip;
    CString m_text;
    ZOxHeadsUpDisplayCallback* m_callback = nullptr;
    int m_disabled = 0;
    bool m_showsPrompts;
    CPoint m_place; // on the screen
};
