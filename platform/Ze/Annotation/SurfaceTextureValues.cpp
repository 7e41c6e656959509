/*
 * Fills the dialog for a surface texture symbol. A style wrapper finds the document's current
 * standard through the state and keeps a copy of its first surface texture style's data. Values
 * and symbol lists are then decided from that data: a bit mask says which places the standard
 * knows, and the labels change with the newest standard. The wrapper is built anew whenever a
 * value is asked for its visibility or label, so the answers follow the document's present
 * standard.
 */
#include "Ze/Annotation/SurfaceTextureValues.h"

#include "JAx/Message.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/Resources.h"
#include "Ze/StandardStyle.h"
#include "Ze/TextStyleUtil.h"
#include "Ze/Weld/Resources.h"

ZExSurfaceTextureStyleWrapper::ZExSurfaceTextureStyleWrapper(const TQuRef<ZExSurfTXTState>& state)
    : ZExStyleWrapper(state), m_document(state ? KAxDocUtil::DocumentOf(state) : nullptr)
{
    const TQuRef<ZExStandardStyle> standard =
        m_document ? ZExStandardManager::GetCurrentStandardStyle(*m_document) : TQuRef<ZExStandardStyle>();
    // Without a document, a standard or a style, m_style stays empty and m_data keeps its initial
    // values, so the getters can still be called.
    if (!standard)
        return;
    const auto styles = standard->GetStyleList(ZExSurfaceTextureStyle::GetInternalStylesCollectionNameStatic());
    if (styles.empty())
        return;
    m_style = TQuRefCast<ZExSurfaceTextureStyle>(styles.front());
    m_data = m_style->GetData();
}

TQuRef<ZExTextStyle> ZExSurfaceTextureStyleWrapper::GetTextStyle() const
{
    // A name that isn't found in the document falls back to the default text style, so callers
    // needn't handle an unknown name.
    const TQuRef<ZExTextStyle> style = ZExTextStyleUtil::GetTextStyle(m_data.textStyle.name, m_document);
    return style ? style : ZExTextStyleUtil::GetDefaultTextStyle(m_document);
}

TQuRef<ZExLeaderStyle> ZExSurfaceTextureStyleWrapper::GetLeaderStyle() const
{
    return m_document
               ? TQuRefCast<ZExLeaderStyle>(KUxStylesManager::FindStyle(m_document->GetTQuDb(), m_data.leaderStyle))
               : nullptr;
}

namespace {
// Indexed by place in the dialog, so the order is fixed: EPlace names some of these positions,
// such as Lay = 4 and ProfileDirection = 12. There must be as many entries as EPlace::Places.
constexpr uint32_t kLabels[] = {
    MSG_TEXTURE_ALLOWANCE,
    MSG_TEXTURE_MAXIMUM,
    MSG_TEXTURE_MINIMUM,
    MSG_TEXTURE_METHOD,
    MSG_TEXTURE_LAY,
    MSG_TEXTURE_OTHER_ROUGHNESS,
    MSG_TEXTURE_REQUIREMENT,
    MSG_TEXTURE_REQUIREMENT_2,
    MSG_TEXTURE_REQUIREMENT_3,
    MSG_TEXTURE_NOTE,
    MSG_TEXTURE_REQUIREMENT_4,
    MSG_TEXTURE_PROFILE_FILTER,
    MSG_TEXTURE_PROFILE_DIRECTION,
};

// A bit for each value that the standard knows. Of the newest one the style says what it tells.
uint32_t GetKnownValues(const ZExSurfaceTextureStyleWrapper& style)
{
    using Data = ZExSurfaceTextureStyleData;
    // Bit n stands for place n. 0x7F has places 0 to 6; 0x3D9 has 0, 3, 4 and 6 to 9; 0x7D9 adds
    // 10; 0x1BD9 has those of 0x3D9 and also 11 and 12.
    constexpr uint32_t kOlder = 0x7F, kSince2002 = 0x3D9, kOfGost = 0x7D9, kNewest = 0x1BD9;
    // ProfileOrientation belongs to the place Lay because labelText() exchanges the labels of Lay
    // and ProfileDirection for the newest standard.
    constexpr std::pair<Data::ECategory, int> kCategories[] = {
        {Data::ProfileFilter, ZExSurfTXTValue::ProfileFilter},
        {Data::SectionLength, ZExSurfTXTValue::Requirement2},
        {Data::ToleranceAcceptance, ZExSurfTXTValue::Requirement3},
        {Data::ProfileOrientation, ZExSurfTXTValue::Lay}};
    const int standard = style.GetDraftingStandard();
    if (standard == ZExSurfaceTextureStyleWrapper::kGost)
        return kOfGost;
    // Numbers below kGost get the older set. Those above it, except kNewestIso, get kSince2002.
    if (standard != ZExSurfaceTextureStyleWrapper::kNewestIso)
        return standard < ZExSurfaceTextureStyleWrapper::kGost ? kOlder : kSince2002;
    uint32_t known = kNewest;
    // A category that the style doesn't tell loses its place. Without SectionLength, bit 7 is
    // cleared and 0x1BD9 becomes 0x1B59.
    for (const auto& [category, place] : kCategories)
        if (!style.Tells(category))
            known &= ~(1u << place);
    return known;
}
} // namespace

// The state must not be null, since its text is read here. Whether it is filled is noted once: a
// value that the user empties later doesn't vanish from the dialog while it is edited.
ZExSurfTXTValue::ZExSurfTXTValue(const TQuRef<ZExSurfTXTState>& state, int index)
    : m_state(state), m_index(index), m_isFilled(!state->GetValue(index).empty())
{
}

ZExValue::EVisibility ZExSurfTXTValue::visible() const
{
    constexpr int kAllowance = 0;
    // The shift binds more tightly than the &, so this tests the bit of this place. An unknown
    // value is hidden only if it was empty at the start; otherwise it stays editable, so that old
    // text can be seen and removed.
    if ((GetKnownValues(ZExSurfaceTextureStyleWrapper(m_state)) >> m_index & 1) == 0)
        return m_isFilled ? Editable : Hidden;
    // Who removes nothing leaves no allowance for it.
    return m_index == kAllowance && m_state->GetSubType() != ZExSurfTXTState::RemovalRequired ? ReadOnly : Editable;
}

std::wstring ZExSurfTXTValue::labelText() const
{
    const bool isNewest =
        ZExSurfaceTextureStyleWrapper(m_state).GetDraftingStandard() == ZExSurfaceTextureStyleWrapper::kNewestIso;
    // With the newest standard the two symbols change places.
    if (isNewest && (m_index == Lay || m_index == ProfileDirection))
        return JAxUtil::LoadJAxMessage(kLabels[Lay + ProfileDirection - m_index]);
    if (isNewest && m_index == Requirement2)
        return JAxUtil::LoadJAxMessage(MSG_ZE_TEXTURE_SECTION_LENGTH);
    if (isNewest && m_index == Requirement3)
        return JAxUtil::LoadJAxMessage(MSG_ZE_TEXTURE_ACCEPTANCE);
    // The index is used unchecked here and must be from 0 to 12.
    return JAxUtil::LoadJAxMessage(kLabels[m_index]);
}

std::wstring ZExSurfTXTValue::tooltip() const
{
    return JAx::LoadJAxMessage(MSG_TEXTURE_VALUE_TIP, labelText());
}

// --- Symbols ---------------------------------------------------------------------------------------------------------

static std::vector<ZExCSymbolDesc> MakeTextureSymbols(std::initializer_list<std::pair<int, uint32_t>> kinds,
                                                      uint32_t offered)
{
    // The position in the list gives both the type and the bit: the bit is read before type is
    // incremented, so type 1 belongs to bit 0. With offered = 5, types 1 and 3 are offered and 2
    // is not. Symbols that aren't offered stay in the list, or the later types would shift.
    std::vector<ZExCSymbolDesc> symbols;
    uint32_t type = 0;
    for (const auto& [picture, name] : kinds) {
        ZExCSymbolDesc& symbol = symbols.emplace_back();
        symbol.isOffered = (offered >> type & 1) != 0;
        symbol.type = ++type;
        symbol.bmpType = ZExWeldServiceBmpTypeEnum(picture);
        symbol.stringId = name;
    }
    return symbols;
}

std::vector<ZExCSymbolDesc> ZExSurfTXTSymbols::GetLays(const ZExSurfaceTextureStyleWrapper& style)
{
    // The order must agree with the bits of the style's lays, from bit 0 for parallel to bit 6 for
    // particulate. A new lay belongs at the end.
    return MakeTextureSymbols({{51, MSG_TEXTURE_LAY_PARALLEL},
                               {41, MSG_TEXTURE_LAY_PERPENDICULAR},
                               {50, MSG_TEXTURE_LAY_CROSSED},
                               {40, MSG_TEXTURE_LAY_MANY_WAYS},
                               {27, MSG_TEXTURE_LAY_CIRCULAR},
                               {26, MSG_TEXTURE_LAY_RADIAL},
                               {28, MSG_TEXTURE_LAY_PARTICULATE}},
                              style.GetLays());
}

std::vector<ZExCSymbolDesc> ZExSurfTXTSymbols::GetProfileDirections()
{
    // With all bits set the three directions are offered whatever the style says.
    return MakeTextureSymbols(
        {{46, MSG_TEXTURE_PROFILE_ALONG}, {44, MSG_TEXTURE_PROFILE_ACROSS}, {45, MSG_TEXTURE_PROFILE_AROUND}}, ~0u);
}
