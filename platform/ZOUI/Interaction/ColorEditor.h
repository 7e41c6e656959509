// The input for a colour, of which the user changes one part after the other: red, green and blue, or hue, saturation
// and luminance.
#pragma once

#include "ZOUI/Interaction/Editor.h"

class WAxColorEditor : public WAxEditor // its text is the colour's code, such as "#FF8000"
{
public:
    static constexpr int kMaxChannel = 255;
    static constexpr int kMaxHue = 359;
    static constexpr int kMaxPercent = 100; // of saturation and luminance

    WAxColorEditor(WAxInteractor* interactor, std::wstring name, WAxToken token = {},
                   std::wstring factory = WAxEditorFactories::c_strDefault);

    // 0x00BBGGRR. `kinds` are those of the views that hear of it.
    uint32_t ValueAsInt() const { return m_color; }
    void SetValue(uint32_t color, uint32_t kinds, WAxInputView* view = nullptr);

    int Red() const { return GetChannel(0); }
    int Green() const { return GetChannel(1); }
    int Blue() const { return GetChannel(2); }
    int Hue() const { return m_hue; } // a grey keeps that which it had
    int Saturation() const { return m_saturation; }
    int Luminance() const { return m_luminance; }

    void SetRed(int red, uint32_t kinds) { SetChannel(0, red, kinds); }
    void SetGreen(int green, uint32_t kinds) { SetChannel(1, green, kinds); }
    void SetBlue(int blue, uint32_t kinds) { SetChannel(2, blue, kinds); }
    void SetHue(int hue, uint32_t kinds) { SetHSL(hue, m_saturation, m_luminance, kinds); }
    void SetSaturation(int saturation, uint32_t kinds) { SetHSL(m_hue, saturation, m_luminance, kinds); }
    void SetLuminance(int luminance, uint32_t kinds) { SetHSL(m_hue, m_saturation, luminance, kinds); }

protected:
    void Change(const std::wstring& text, WAxInputView* view, uint32_t kinds) override; // nothing unless it is a code

private:
    int GetChannel(int index) const { return int(m_color >> 8 * index & 0xFF); }
    void SetChannel(int index, int value, uint32_t kinds);
    void SetHSL(int hue, int saturation, int luminance, uint32_t kinds);
    void Store(uint32_t color, uint32_t kinds, WAxInputView* view);

    uint32_t m_color = 0xFFFFFF;
    int m_hue = 0, m_saturation = 0, m_luminance = kMaxPercent;
};
