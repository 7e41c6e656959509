// A button that shows a colour and asks for another one. The colour may be that of the layer.
#pragma once

#include "JOData/Color.h"
#include "MFC/Button.h"
#include "Pravik/PresetEdit.h"

class QVxColorByLayerButton : public CButton, public JEVxEditableInterface
{
public:
    enum EOptions
    {
        OnlyColors = 0,
        OffersLayer = 2, // whose colour is the automatic one of the prompt
    };

    explicit QVxColorByLayerButton(int options = OffersLayer) : m_options(options) {}

    void SetOptions(int options) { m_options = options; }
    void SetColor(bool isByLayer, const JOxColor& color);
    const JOxColor& GetColor() const { return m_color; }
    COLORREF GetBGColor() const; // the same
    bool GetIsByLayer() const { return m_isByLayer; }

    // Asks the user, and shows what he has chosen. False, and nothing changes, when he has chosen nothing.
    bool GetChosenColor(bool& isByLayer, JOxColor& color);

    // For presets: "R255_G0_B0_A255_IsLayer0". False when it is no colour.
    bool SetText(const CString& text) override;
    bool GetText(CString& text) const override;

    void DrawItem(DRAWITEMSTRUCT* draw) override;

    // --- For other modules
    void SetIsByLayer(bool isByLayer) { SetColor(isByLayer, m_color); }

protected:
    void PreSubclassWindow() override;

private:
    int m_options;
    bool m_isByLayer = false;
    JOxColor m_color{0, 0, 0, 1};
};

// The colour behind a text.
class QVxColorBgFillButton : public QVxColorByLayerButton
{
public:
    using QVxColorByLayerButton::QVxColorByLayerButton;
};
