// What a surface texture symbol has in its dialog, and which symbols it offers there: that depends on the standard of
// the document, and on what the symbol says of removing material.
#pragma once

#include "Ze/Annotation/SurfaceTextureState.h"
#include "Ze/DimensionStyle.h"
#include "Ze/SymbolStyles.h"
#include "Ze/Value.h"
#include "Ze/Weld/SymbolDesc.h"

class ZExSurfaceTextureStyleWrapper : public ZExStyleWrapper
{
public:
    using DraftingStandard = ZExSurfaceTextureStyle::DraftingStandard;

    static constexpr int kGost = 7, kNewestIso = 13; // standards that dialogs arrange in another way

    // The style that the document's standard offers for these symbols.
    explicit ZExSurfaceTextureStyleWrapper(const TQuRef<ZExSurfTXTState>& state);

    DraftingStandard GetDraftingStandard() const { return m_data.standard; }
    bool GetAllAroundEnabled() const { return m_data.isAllAround; }
    bool IsRemovalBySymbol() const { return m_data.symbol == ZExSurfaceTextureStyleData::BySymbol; }
    uint32_t GetLays() const { return m_data.lays; }
    bool Tells(ZExSurfaceTextureStyleData::ECategory category) const { return (m_data.categories & category) != 0; }
    bool ShowsOtherSymbols() const { return m_data.majority == ZExSurfaceTextureStyleData::OtherSymbols; }
    TQuRef<ZExTextStyle> GetTextStyle() const;     // never empty
    TQuRef<ZExLeaderStyle> GetLeaderStyle() const; // may be empty

protected:
    TQuRef<ZOxStyle> GetNamedStyle() const override { return m_style; }

private:
    const ZOxSceneDoc* m_document;
    TQuRef<ZExSurfaceTextureStyle> m_style; // may be empty
    ZExSurfaceTextureStyleData m_data;
};

class ZExSurfTXTValue : public ZExValue
{
public:
    enum EPlace : int // in the dialog
    {
        Lay = 4,
        Requirement2 = 7,
        Requirement3 = 8,
        ProfileFilter = 11,
        ProfileDirection = 12,
        Places = 13,
    };

    ZExSurfTXTValue(const TQuRef<ZExSurfTXTState>& state, int index);

    int dlgIndex() const override { return m_index; }
    EVisibility visible() const override;
    std::wstring labelText() const override;
    std::wstring tooltip() const override;
    std::wstring getString() const override { return m_state->GetValue(m_index); }
    void setString(const std::wstring& text) override { m_state->SetValue(m_index, text); }

private:
    TQuRef<ZExSurfTXTState> m_state;
    int m_index;
    bool m_isFilled; // when it was asked for: then it is shown although another standard has no such value
};

namespace ZExSurfTXTSymbols {
// The types count from 1.
std::vector<ZExCSymbolDesc> GetLays(const ZExSurfaceTextureStyleWrapper& style);
std::vector<ZExCSymbolDesc> GetProfileDirections();
} // namespace ZExSurfTXTSymbols
