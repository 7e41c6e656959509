// A formatted text at the end of a leader.
#pragma once

#include "Ze/Annotation/SymbolState.h"

// The text and its look are the state of its own; the height comes from the base class. Whoever
// changes the text in place goes through ChangeTexts, which assigns it once.
class ZExLeaderTextState : public ZExSymbolState
{
    TQU_META(ZExLeaderTextState)

public:
    ZExLeaderTextState();

    const KYxFormattedText& GetFormattedText() const { return m_text; }
    const KYxTextLook& GetLook() const { return m_look; }
    void SetLook(const KYxTextLook& look) { m_look = look; }

    // Between the state and the string that a dialog edits.
    void FillString(KYxString& string) const;
    void TakeString(const KYxString& string);

    ZEx3daType GetAnnotationType() const override { return ZEx3daType::LeaderText; }
    std::wstring GetText() const override;
    void SetText(const std::wstring& text) override;
    void BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const override;
    // The scalars embedded in the text, in the order of its list; one that is embedded twice comes
    // twice.
    std::vector<TQuRef<KYxNode>> GetShown() const override;
    void ChangeTexts(const std::function<void(KYxFormattedText&)>& change) override;
    void ReplaceFonts(const std::function<int(int font)>& replace) override;
    void Describe(KYxDescription& description) const override;

    // --- For other modules
    void SetFormattedText(const KYxFormattedText& text) { m_text = text; }

private:
    TQuValue<KYxFormattedText> m_text{this, {}, "text"};
    // Centred both ways until SetLook or TakeString brings another look.
    TQuValue<KYxTextLook> m_look{this, {.horizontal = KYxTextLook::Center, .vertical = KYxTextLook::Middle}, "look"};
};
