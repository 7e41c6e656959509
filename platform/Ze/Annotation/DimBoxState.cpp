#include "Ze/Annotation/DimBoxState.h"

#include "VOData/DisplayList.h"
#include "VOData/DisplayListLabelledLine.h"
#include "VOData/DisplayListText.h"
#include "Ze/DimensionText.h"

TQU_META_IMPL(ZExTemplateNominationState, ZExDraftingState)
TQU_TRANSIENT_META_IMPL(ZExDimBoxState, ZExTemplateNominationState)

ZExTemplateNominationState::ZExTemplateNominationState() = default;

ZExDimBoxState::ZExDimBoxState(const TQuRef<KYxReal>& parameter, bool isReference)
    : m_parameter(parameter), m_isReference(isReference)
{
}

std::wstring ZExDimBoxState::GetText() const
{
    if (!m_parameter)
        return {};
    const std::wstring text = ZExMakeDimensionText(*m_parameter);
    return m_isReference ? L"(" + text + L")" : text;
}

VOxLineLabel ZExDimBoxState::AddLabel(VOxDisplayList& list, const std::wstring& prefix,
                                      const PkGePoint3d& position) const
{
    const TQuRef<VOxDisplayListText> text(new VOxDisplayListText(prefix + GetText(), position));
    list.Add(text);
    return *text;
}
