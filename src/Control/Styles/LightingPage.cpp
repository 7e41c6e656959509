/*
 * Moves values between the controls of a page and the style that the sheet edits. A message from a
 * slider, text field or spin control is offered to the values; when one of them takes it,
 * ApplyToStyle stores the page in the style and has the sheet show the edits. LoadFromStyle goes
 * the other way. The flag m_isReady keeps the two apart: it is off until the controls exist and
 * while a style is being shown, so that filling a control doesn't count as an edit.
 */
#include "Control/Styles/LightingPage.h"

#include "Control/Styles/LightingStyleSheet.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxLightingPage, QVxStylesPropertyPage)

BEGIN_MESSAGE_MAP(QVxLightingPage, QVxStylesPropertyPage)
ON_WM_DESTROY()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_CONTROL_RANGE(EN_CHANGE, 1, 0xFFFF, OnEditChange)
ON_NOTIFY_RANGE(UDN_DELTAPOS, 1, 0xFFFF, OnSpin)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnToolTipText)
END_MESSAGE_MAP()

QVxLightingPage::QVxLightingPage(UINT templateId, QVxLightingStyleSheet& sheet, std::vector<QVxLightingValue*> values)
    : QVxStylesPropertyPage(templateId), m_sheet(sheet), m_values(std::move(values))
{
}

BOOL QVxLightingPage::OnInitDialog()
{
    QVxStylesPropertyPage::OnInitDialog();
    for (QVxLightingValue* value : m_values)
        value->Initialize(GetToolTipCtrl());
    InitializeControls();
    ZOxUIUtil::InitDialog(this);
    // Must come before the load, which does nothing while the flag is off.
    m_isReady = true;
    LoadFromStyle(m_sheet.GetCurrentStyle());
    return TRUE;
}

void QVxLightingPage::OnDestroy()
{
    // From here on loads and edits are ignored, as the controls are about to go.
    m_isReady = false;
    QVxStylesPropertyPage::OnDestroy();
}

void QVxLightingPage::DoDataExchange(CDataExchange* exchange)
{
    QVxStylesPropertyPage::DoDataExchange(exchange);
    for (QVxLightingValue* value : m_values)
        value->Exchange(*exchange);
}

bool QVxLightingPage::UpdateStyleData(bool)
{
    // A page that was never opened has no texts to check, so it passes.
    return !m_isReady || UpdateData(TRUE); // tells what is wrong with a text
}

void QVxLightingPage::LoadFromStyle(const TQuRef<ZOxLightingStyle>& style)
{
    if (!m_isReady || !style)
        return;
    m_isReady = false;
    ShowStyle(style->GetData());
    m_isReady = true;
}

void QVxLightingPage::ApplyToStyle()
{
    const TQuRef<ZOxLightingStyle> style = m_sheet.GetCurrentStyle();
    if (!m_isReady || !style)
        return;
    // Starts from the style's present data, so that whatever StoreStyle leaves alone keeps its
    // value.
    ZOxLightingData data = style->GetData();
    StoreStyle(data);
    style->SetData(data);
    SetIsDirty(true);
    m_sheet.ShowEdits();
}

// --- Values ----------------------------------------------------------------------------------------------------------

void QVxLightingPage::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    for (QVxLightingValue* value : m_values)
        if (value->OnScroll(bar))
            ApplyToStyle();
    Default();
}

BOOL QVxLightingPage::OnEditChange(UINT id)
{
    if (!m_isReady)
        return FALSE;
    for (QVxLightingValue* value : m_values)
        if (value->OnEdit(id)) {
            ApplyToStyle();
            return TRUE;
        }
    return FALSE;
}

BOOL QVxLightingPage::OnSpin(UINT id, NMHDR* header, LRESULT* result)
{
    *result = 0;
    for (QVxLightingValue* value : m_values)
        if (value->OnStep(id, *reinterpret_cast<NMUPDOWN*>(header)))
            ApplyToStyle();
    return TRUE;
}

BOOL QVxLightingPage::OnToolTipText(UINT, NMHDR* header, LRESULT* result)
{
    // The tools are registered by window, so idFrom is a window handle. For a window without a
    // permanent object this gives null, which matches no slider.
    const CWnd* tool = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(header->idFrom));
    const auto value = std::ranges::find_if(m_values, [&](const auto* each) { return each->IsSlider(tool); });
    if (value == m_values.end())
        return FALSE;
    auto& tip = *reinterpret_cast<NMTTDISPINFO*>(header);
    (*value)->GetTip().copy(tip.szText, std::size(tip.szText) - 1);
    *result = 0;
    return TRUE;
}
