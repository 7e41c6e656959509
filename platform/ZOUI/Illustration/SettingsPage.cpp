/*
 * Edits a private copy of the illustration settings. OnInitDialog() fills the controls from the
 * copy; after that, a user's change goes from the control into m_settings, and kChanged is sent to
 * the owner, who can fetch the result with GetSettings() while handling it. The page deletes
 * itself when its window is destroyed, so it has to be created with new.
 */
#include "ZOUI/Illustration/SettingsPage.h"

#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Illustration/Resources.h"

// The system gives the same number for the same string, but only at run time, so this can't be a
// compile-time constant.
const UINT ZOxIllustrationSettingsPage::kChanged = RegisterWindowMessage(L"ZOxIllustrationSettingsChanged");

BEGIN_MESSAGE_MAP(ZOxIllustrationSettingsPage, CDialog)
ON_BN_CLICKED(IDC_ILLUSTRATION_HAND_DRAWN, OnControl)
ON_CBN_SELCHANGE(IDC_ILLUSTRATION_FACES, OnControl)
ON_CBN_SELCHANGE(IDC_ILLUSTRATION_EDGES, OnControl)
ON_CBN_SELCHANGE(IDC_ILLUSTRATION_WEIGHT, OnControl)
ON_BN_CLICKED(IDC_ILLUSTRATION_FACE_COLOR, OnFaceColor)
ON_BN_CLICKED(IDC_ILLUSTRATION_EDGE_COLOR, OnEdgeColor)
END_MESSAGE_MAP()

namespace {
using Settings = VisualStyleSettings;

struct IllustrationChoice
{
    uint32_t value;
    const wchar_t* text;
};
// The position in such a table is also the index in the combo box, so the boxes must not sort
// their items.
constexpr IllustrationChoice kFaceColors[] = {
    {Settings::OwnColors, L"Own colors"}, {Settings::OneColor, L"One color"}, {Settings::NoColor, L"No color"}};
// The values are whole combinations of flags. Outlines without Edges, for example, matches no
// entry and leaves the box without a selection.
constexpr IllustrationChoice kEdges[] = {
    {Settings::NoEdges, L"None"},
    {Settings::Edges, L"Edges"},
    {Settings::Edges | Settings::Outlines, L"Edges and outlines"},
    {Settings::Edges | Settings::Outlines | Settings::HiddenEdges, L"All, also hidden ones"}};
constexpr IllustrationChoice kWeights[] = {{1, L"1 pixel"}, {2, L"2 pixels"}, {3, L"3 pixels"}, {4, L"4 pixels"}};

// A value that isn't in the list stays, and nothing is selected.
template <class Choices, class T> void ShowChoice(CComboBox& box, const Choices& choices, const T& value)
{
    for (const IllustrationChoice& choice : choices) {
        const int index = box.AddString(choice.text);
        if (T(choice.value) == value)
            box.SetCurSel(index);
    }
}
template <class Choices, class T> void TakeChoice(const CComboBox& box, const Choices& choices, T& value)
{
    // Without a selection the index is negative, and the value stays as it was.
    if (const int index = box.GetCurSel(); index >= 0)
        value = T(choices[index].value);
}

COLORREF ToButton(const JOxColor& color)
{
    // Clamping comes first because a float outside the range of BYTE can't be converted reliably.
    // Adding 0.5 rounds: 0.5 gives 127.5 + 0.5 = 128, and 1.0 gives 255.5, cut to 255.
    const auto channel = [](float value) { return BYTE(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return RGB(channel(color.red), channel(color.green), channel(color.blue));
}

JOxColor FromButton(COLORREF color)
{
    // COLORREF has red in the lowest byte: 0x000080FF becomes red 1, green 0.502, blue 0. It has
    // no alpha, so that is set to 1.
    return {(color & 0xFF) / 255.0f, (color >> 8 & 0xFF) / 255.0f, (color >> 16 & 0xFF) / 255.0f, 1};
}
} // namespace

ZOxIllustrationSettingsPage::ZOxIllustrationSettingsPage(const VisualStyleSettings& settings, CWnd* owner)
    : CDialog(IDD_ILLUSTRATION, owner), m_settings(settings), m_owner(owner)
{
}

BOOL ZOxIllustrationSettingsPage::OnInitDialog()
{
    CDialog::OnInitDialog();
    // The controls must be attached before ShowChoice() and EnableControls() use them.
    m_faceColors.SubclassDlgItem(IDC_ILLUSTRATION_FACES, this);
    m_edges.SubclassDlgItem(IDC_ILLUSTRATION_EDGES, this);
    m_lineWeights.SubclassDlgItem(IDC_ILLUSTRATION_WEIGHT, this);
    m_faceColor.Attach(IDC_ILLUSTRATION_FACE_COLOR, this, ToButton(m_settings.oneFaceColor));
    m_edgeColor.Attach(IDC_ILLUSTRATION_EDGE_COLOR, this, ToButton(m_settings.oneEdgeColor));
    // Setting controls from code sends no click or selection message, so filling them doesn't
    // reach OnControl() or the owner.
    CheckDlgButton(IDC_ILLUSTRATION_HAND_DRAWN, m_settings.useHandDrawn);
    ShowChoice(m_faceColors, kFaceColors, m_settings.faceColorType);
    ShowChoice(m_edges, kEdges, m_settings.showEdgesType);
    ShowChoice(m_lineWeights, kWeights, m_settings.lineWeight);
    EnableControls();
    return TRUE;
}

void ZOxIllustrationSettingsPage::EnableControls()
{
    const bool hasEdges = m_settings.showEdgesType != Settings::NoEdges;
    m_faceColor.EnableWindow(m_settings.faceColorType == Settings::OneColor);
    m_edgeColor.EnableWindow(hasEdges);
    m_lineWeights.EnableWindow(hasEdges);
}

void ZOxIllustrationSettingsPage::OnControl()
{
    // One handler serves four controls and reads them all, whichever has changed. The dependent
    // controls are then enabled to match before the owner hears of it.
    m_settings.useHandDrawn = IsDlgButtonChecked(IDC_ILLUSTRATION_HAND_DRAWN);
    TakeChoice(m_faceColors, kFaceColors, m_settings.faceColorType);
    TakeChoice(m_edges, kEdges, m_settings.showEdgesType);
    TakeChoice(m_lineWeights, kWeights, m_settings.lineWeight);
    EnableControls();
    m_owner->SendMessage(kChanged);
}

void ZOxIllustrationSettingsPage::OnFaceColor()
{
    ChooseColor(m_faceColor, m_settings.oneFaceColor);
}

void ZOxIllustrationSettingsPage::OnEdgeColor()
{
    ChooseColor(m_edgeColor, m_settings.oneEdgeColor);
}

void ZOxIllustrationSettingsPage::ChooseColor(QVxColorButton& button, JOxColor& color)
{
    ZOxColorDialog dialog(button.GetColor(), this);
    // An unchanged colour also ends here, so the stored floats aren't rounded to 8 bits for
    // nothing and the owner isn't told.
    if (dialog.DoModal() != IDOK || dialog.GetColor() == button.GetColor())
        return;
    button.SetColor(dialog.GetColor());
    color = FromButton(dialog.GetColor());
    m_owner->SendMessage(kChanged);
}
