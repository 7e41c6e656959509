// The colour of the appearance, which the user chooses as a whole or by its parts.
#include "Command/Material/AdjustAppearanceInteractor.h"
#include "JAx/ScopedFlag.h"
#include "KU/TavrineUtil.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/ColorEditor.h"

#include <cwchar>

namespace {
// Entries of the colour mode choice, in the order in which MakeColorInputs adds them. Code that
// tests for "not kRgb" uses the result as the row of a table, so the RGB rows come first there.
constexpr int kRgb = 0, kHsl = 1;
constexpr wchar_t kWheelItem[] = L"INTERNAL_COLORWHEEL";
// Item i belongs to editor i in both modes, whatever the names say: in HSL mode the first one
// shows the hue.
constexpr const wchar_t* kValueItems[] = {L"INTERNAL_RED", L"INTERNAL_GREEN", L"INTERNAL_BLUE"};

// Red goes in the lowest byte, then green, then blue; the top byte stays 0. Fractions are cut off,
// not rounded: red 1, green 0.5 and blue 0 give 255, 127 and 0, packed as 0x007FFF.
uint32_t Pack(const JOxColor& color)
{
    const auto channel = [](float value) { return uint32_t(value * 255.0f) & 0xFF; };
    return channel(color.red) | channel(color.green) << 8 | channel(color.blue) << 16;
}

JOxColor Unpack(uint32_t color)
{
    constexpr float kUnit = 1.0f / 255;
    return {float(color & 0xFF) * kUnit, float(color >> 8 & 0xFF) * kUnit, float(color >> 16 & 0xFF) * kUnit};
}
} // namespace

// Static, so the mode chosen last is the one with which the next interactor starts.
int WAxAdjustAppearanceInteractor::s_nOverrideMode = kRgb;

// Has to run before the other colour methods, which use these inputs without a test for null.
void WAxAdjustAppearanceInteractor::MakeColorInputs()
{
    m_colorMode = new WAxChoice(this, L"CMOverride_ColorMode", WAxToken(L"Color Input Mode"), L"CMOverride_ColorMode");
    m_colorMode->Add(L"RGB Values");
    m_colorMode->Add(L"HSL Values");
    m_colorMode->Set_Old(s_nOverrideMode, WAxInputView::NoView);
    SynchronizeInputToMTBItem(L"CMOverride_Color_RGB", m_colorMode, kRgb, WAxSynchChoiceEntry);
    SynchronizeInputToMTBItem(L"CMOverride_Color_HSB", m_colorMode, kHsl, WAxSynchChoiceEntry);

    m_colorWheel = new WAxColorEditor(this, L"CMOverride_ColorWheel", WAxToken(L"Color Wheel"));
    SynchronizeInputToMTBItem(kWheelItem, m_colorWheel);
    // They are called so in the other mode too.
    m_redEditor = new WAxEditor(this, L"RGB_Red");
    m_greenEditor = new WAxEditor(this, L"RGB_Green");
    m_blueEditor = new WAxEditor(this, L"RGB_Blue");
    SynchronizeInputToMTBItem(kValueItems[0], m_redEditor);
    SynchronizeInputToMTBItem(kValueItems[1], m_greenEditor);
    SynchronizeInputToMTBItem(kValueItems[2], m_blueEditor);

    m_colorMode->Optional(true);
    for (WAxInput* input : {static_cast<WAxInput*>(m_colorWheel), static_cast<WAxInput*>(m_redEditor),
                            static_cast<WAxInput*>(m_greenEditor), static_cast<WAxInput*>(m_blueEditor)}) {
        input->DisplayOptions(0);
        input->Optional(true);
    }
}

// Switches just the three value fields; the wheel and the mode choice stay as they are.
void WAxAdjustAppearanceInteractor::EnableColors(bool enable)
{
    for (WAxEditor* editor : {m_redEditor, m_greenEditor, m_blueEditor})
        editor->Enable_Old(enable);
}

uint32_t WAxAdjustAppearanceInteractor::GetAppearanceColor(const KUxTavrineAssetPtr& asset)
{
    return Pack(KUxTavrineUtil::GetAppearanceColor(asset));
}

// Shows one colour in the wheel, the three editors and the toolbar. The numbers are read back from
// the wheel, which does the conversion to HSL, so with updateWheel false the wheel must already
// hold the colour. Callers raise m_isUpdatingColor around it where changes of the editors must not
// be taken for typing.
void WAxAdjustAppearanceInteractor::SetColor(uint32_t color, bool updateWheel)
{
    if (updateWheel)
        m_colorWheel->SetValue(color, WAxInputView::NoView);
    const bool isHsl = m_colorMode->Get() != kRgb;
    const int values[] = {isHsl ? m_colorWheel->Hue() : m_colorWheel->Red(),
                          isHsl ? m_colorWheel->Saturation() : m_colorWheel->Green(),
                          isHsl ? m_colorWheel->Luminance() : m_colorWheel->Blue()};
    WAxEditor* const editors[] = {m_redEditor, m_greenEditor, m_blueEditor};
    for (size_t i = 0; i < std::size(values); ++i) {
        editors[i]->Set_Old(std::to_wstring(values[i]), WAxInputView::NoView);
        // The editors are filled even if there is no toolbar to show them.
        if (GetToolbar())
            GetToolbar()->SetItemInfo(kValueItems[i], ZOxMiniToolbar::ValueText, std::wstring_view(editors[i]->Get()));
    }
    if (GetToolbar())
        GetToolbar()->SetItemInfo(kWheelItem, ZOxMiniToolbar::ValueText, std::wstring_view(m_colorWheel->Get()));
}

// Carries a change of the wheel over to the editors, then to the edited appearance.
bool WAxAdjustAppearanceInteractor::OnColorWheel(WAxEventArgs& args)
{
    if (args.Event() != WAxEventArgs::Changed)
        return false;
    {
        // While this lives, OnColorControls ignores the changes which filling the editors sets
        // off. Without it they would write rounded values back to the wheel.
        const JAxScopedFlag updating(m_isUpdatingColor);
        SetColor(m_colorWheel->ValueAsInt(), false);
    }
    UpdateEditColor(Unpack(m_colorWheel->ValueAsInt()));
    return false;
}

// Clamps the value in place and tells whether that changed it: within 0 to 255, 300 becomes 255
// and gives true, while 255 stays and gives false. The lowest must not be above the highest, as
// std::clamp requires.
bool WAxAdjustAppearanceInteractor::EnforceRange(int lowest, int highest, int& value)
{
    const int before = value;
    value = std::clamp(value, lowest, highest);
    return value != before;
}

bool WAxAdjustAppearanceInteractor::OnColorControls(WAxEventArgs& args)
{
    using Wheel = WAxColorEditor;
    // SetColor fills the editors as well, and those changes must not come back here as if typed.
    if (m_isUpdatingColor || args.Event() != WAxEventArgs::Changed)
        return false;
    const JAxScopedFlag updating(m_isUpdatingColor);
    // The third editor is assumed for a subject that is neither of the first two, so this must be
    // connected to these three inputs alone.
    const size_t part = args.Subject() == m_redEditor ? 0 : args.Subject() == m_greenEditor ? 1 : 2;
    const bool isHsl = m_colorMode->Get() != kRgb;
    // Rows go by mode, columns by editor: the second editor calls SetGreen in RGB mode and
    // SetSaturation in HSL mode.
    constexpr void (Wheel::* kSetters[2][3])(int, uint32_t) = {
        {&Wheel::SetRed, &Wheel::SetGreen, &Wheel::SetBlue},
        {&Wheel::SetHue, &Wheel::SetSaturation, &Wheel::SetLuminance}};
    // Saturation and luminance share the percent limit; the hue has one of its own.
    const int highest = !isHsl ? Wheel::kMaxChannel : part == 0 ? Wheel::kMaxHue : Wheel::kMaxPercent;

    // A text that is no number counts as 0.
    int value =
        int(std::clamp(std::wcstol(static_cast<WAxEditor*>(args.Subject())->Get().c_str(), nullptr, 10), -1L, 1000L));
    // The text was first cut to -1 to 1000 so that it fits an int whatever was typed; here it gets
    // the range of its part. A typed -5 becomes -1 and then 0.
    EnforceRange(0, highest, value);
    (m_colorWheel->*kSetters[isHsl][part])(value, WAxInputView::InteractorView);
    SetColor(m_colorWheel->ValueAsInt(), false); // the field may show something else than what counts
    UpdateEditColor(Unpack(m_colorWheel->ValueAsInt()));
    return false;
}

// Remembers the mode, relabels the value items and shows the same colour in the new terms. The
// colour doesn't change, so the edited appearance is left alone.
bool WAxAdjustAppearanceInteractor::OnRgbHslMode(WAxEventArgs*)
{
    s_nOverrideMode = m_colorMode->Get();
    if (!GetToolbar())
        return false;
    struct Label
    {
        const wchar_t *item, *text;
    };
    constexpr Label kLabels[2][3] = {
        {{L"CMOverride_R_Label", L"R"}, {L"CMOverride_G_Label", L"G"}, {L"CMOverride_B_Label", L"B"}},
        {{L"CMOverride_H_Label", L"H"}, {L"CMOverride_S_Label", L"S"}, {L"CMOverride_L_Label", L"L"}}};
    for (size_t i = 0; i < std::size(kValueItems); ++i) {
        const Label& label = kLabels[s_nOverrideMode != kRgb][i];
        std::wstring text = label.text; // unless the toolbar calls it something else
        GetToolbar()->GetItemInfo(label.item, ZOxMiniToolbar::Text, text);
        GetToolbar()->SetItemInfo(kValueItems[i], ZOxMiniToolbar::Text, std::wstring_view(text));
    }
    // The editors get new numbers for an old colour, and OnColorControls must not apply them.
    const JAxScopedFlag updating(m_isUpdatingColor);
    SetColor(m_colorWheel->ValueAsInt(), false);
    return false;
}

// Puts the colour on the editable copy, not on the asset it came from, and updates that copy
// before the preview is made from it. Without a copy nothing happens.
void WAxAdjustAppearanceInteractor::UpdateEditColor(const JOxColor& color)
{
    const KUxTavrineAssetPtr copy = GetEditAsset();
    if (!copy)
        return;
    KUxTavrineUtil::SetAppearanceColor(copy, color);
    copy->Update();
    UpdatePreview();
}
