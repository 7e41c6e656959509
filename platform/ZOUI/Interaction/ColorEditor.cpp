/*
 * Holds a colour in three forms that must agree: the packed value, hue with saturation and
 * luminance, and the code text in the base class. Text and channels pass through SetValue(), which
 * derives the HSL parts; SetHSL() works the other way. Both end in Store().
 */
#include "ZOUI/Interaction/ColorEditor.h"

#include "ZOUI/Dialogs/ColorDialog.h"

#include <algorithm>
#include <cmath>

WAxColorEditor::WAxColorEditor(WAxInteractor* interactor, std::wstring name, WAxToken token, std::wstring factory)
    : WAxEditor(interactor, std::move(name), std::move(token), std::move(factory))
{
    // The base is called directly, because the override would find white already set and store no
    // text.
    WAxEditor::Change(ZOxColorDialog::GetCode(m_color), nullptr, WAxInputView::NoView);
}

void WAxColorEditor::Change(const std::wstring& text, WAxInputView* view, uint32_t kinds)
{
    if (const std::optional<COLORREF> color = ZOxColorDialog::ReadCode(text))
        SetValue(*color, kinds, view);
}

void WAxColorEditor::SetValue(uint32_t color, uint32_t kinds, WAxInputView* view)
{
    color &= 0xFFFFFF;
    if (color == m_color)
        return;
    const int red = int(color & 0xFF), green = int(color >> 8 & 0xFF), blue = int(color >> 16);
    const auto [least, most] = std::minmax({red, green, blue});
    const double range = most - least, sum = most + least;
    if (range != 0) {
        // Orange #FF8000 gives (128 - 0) / 255 = 0.502 sixths, so hue 30; #FF0080 gives -30, which
        // the next step wraps to 330.
        const double sixths = most == red     ? (green - blue) / range
                              : most == green ? (blue - red) / range + 2
                                              : (red - green) / range + 4;
        m_hue = int(std::lround(sixths * 60) + kMaxHue + 1) % (kMaxHue + 1);
    }
    // The divisor is 0 only for black and white, whose range is 0 too.
    m_saturation = range == 0 ? 0 : int(std::lround(kMaxPercent * range / std::min(sum, 2 * kMaxChannel - sum)));
    m_luminance = int(std::lround(kMaxPercent * sum / (2 * kMaxChannel)));
    Store(color, kinds, view);
}

void WAxColorEditor::SetChannel(int index, int value, uint32_t kinds)
{
    const uint32_t channel = uint32_t(std::clamp(value, 0, kMaxChannel));
    SetValue((m_color & ~(0xFFu << 8 * index)) | channel << 8 * index, kinds);
}

// They stay as they were given: the colour, whose channels are whole numbers, tells them only roughly.
void WAxColorEditor::SetHSL(int hue, int saturation, int luminance, uint32_t kinds)
{
    m_hue = std::clamp(hue, 0, kMaxHue);
    m_saturation = std::clamp(saturation, 0, kMaxPercent);
    m_luminance = std::clamp(luminance, 0, kMaxPercent);

    const double middle = double(m_luminance) / kMaxPercent;
    const double reach = std::min(middle, 1 - middle) * m_saturation / kMaxPercent;
    // Hue 30, saturation 100, luminance 50: red has place 1, height -1 and becomes 255; green
    // place 9, height 0, 128; blue place 5, height 1, 0.
    const auto getChannel = [&](int twelfths) {
        const double place = std::fmod(twelfths + m_hue / 30.0, 12);
        const double height = std::clamp(std::min(place - 3, 9 - place), -1.0, 1.0);
        return uint32_t(std::lround((middle - reach * height) * kMaxChannel));
    };
    // SetValue() would derive the three parts again and lose those given.
    Store(getChannel(0) | getChannel(8) << 8 | getChannel(4) << 16, kinds, nullptr);
}

void WAxColorEditor::Store(uint32_t color, uint32_t kinds, WAxInputView* view)
{
    // Set before the text, so that listeners read the new colour.
    m_color = color;
    WAxEditor::Change(ZOxColorDialog::GetCode(color), view, kinds);
}
