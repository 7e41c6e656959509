#include "Ze/Annotation/DimBoxState.h"

#include "Ze/Annotation/DimTextItem.h"
#include "Ze/DimensionText.h"
#include "ky/Text/String.h"

TQU_META_IMPL(ZExTemplateNominationState, ZExDraftingState)
TQU_TRANSIENT_META_IMPL(ZExDimBoxState, ZExTemplateNominationState)

ZExTemplateNominationState::ZExTemplateNominationState() = default;

ZExDimBoxState::ZExDimBoxState(const TQuRef<KYxReal>& parameter, bool isReference)
    : m_parameter(parameter), m_isReference(isReference)
{
}

std::wstring ZExDimBoxState::MakeText(bool hasStacks) const
{
    if (!m_parameter)
        return {};
    const std::wstring text = ZExMakeDimensionText(*m_parameter, hasStacks);
    return m_isReference ? L"(" + text + L")" : text;
}

std::wstring ZExDimBoxState::GetText() const
{
    return MakeText(false);
}

bool ZExDimBoxState::HasFrame() const
{
    return m_parameter && ZExHasDimensionFrame(*m_parameter);
}

TQuRef<VOxDisplayListText> ZExDimBoxState::MakeTextItem(const std::wstring& prefix, const PkGePoint3d& position) const
{
    const std::wstring text = MakeText(true);
    if (text == GetText() && !HasFrame())
        return TQuRef<VOxDisplayListText>(new VOxDisplayListText(prefix + text, position));
    return TQuRef<VOxDisplayListText>(new ZExDimTextItem({prefix + text}, position, KYxTextLook::Center));
}
