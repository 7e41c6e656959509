// The base of the pages of the lighting style sheet. What the user changes goes into the style at once, and the views
// show it.
#pragma once

#include "Control/Styles/LightingValue.h"
#include "Control/Styles/StylesPropertyPage.h"
#include "KU/LightingStyle.h"

class QVxLightingStyleSheet;

class QVxLightingPage : public QVxStylesPropertyPage
{
    DECLARE_DYNAMIC(QVxLightingPage)
    DECLARE_MESSAGE_MAP()

public:
    // Both do nothing before the page has a window. Then it shows the sheet's style by itself.
    void LoadFromStyle(const TQuRef<ZOxLightingStyle>& style);
    void ApplyToStyle(); // the style that the sheet edits

    bool UpdateStyleData(bool isFinal) override;
    BOOL OnInitDialog() override;

protected:
    // The values are members of the page that derives from this one.
    QVxLightingPage(UINT templateId, QVxLightingStyleSheet& sheet, std::vector<QVxLightingValue*> values);

    virtual void InitializeControls() {} // besides the values
    virtual void ShowStyle(const ZOxLightingData& data) = 0;
    virtual void StoreStyle(ZOxLightingData& data) const = 0;

    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnDestroy();
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar) { OnHScroll(code, position, bar); }
    BOOL OnEditChange(UINT id);
    BOOL OnSpin(UINT id, NMHDR* header, LRESULT* result);
    BOOL OnToolTipText(UINT id, NMHDR* header, LRESULT* result);

    QVxLightingStyleSheet& m_sheet;
    const std::vector<QVxLightingValue*> m_values;
    bool m_isReady = false; // has a window, and isn't just showing a style
};
