/*
 * Makes the text of a dimension from its parameter and adds it to a display list as a label.
 * GetText and AddLabel both go through MakeText, so that they agree on the parentheses of a
 * reference dimension.
 */
#include "Ze/Annotation/DimBoxState.h"

#include "VOData/DisplayList.h"
#include "VOData/DisplayListLabelledLine.h"
#include "Ze/Annotation/DimTextItem.h"
#include "Ze/DimensionText.h"

TQU_META_IMPL(ZExTemplateNominationState, ZExDraftingState)
TQU_TRANSIENT_META_IMPL(ZExDimBoxState, ZExTemplateNominationState)

ZExTemplateNominationState::ZExTemplateNominationState() = default;

ZExDimBoxState::ZExDimBoxState(const TQuRef<KYxReal>& parameter, bool isReference)
    : m_parameter(parameter), m_isReference(isReference)
{
}

std::wstring ZExDimBoxState::MakeText(bool hasStacks) const
{
    // Without a parameter there are no empty parentheses either; AddLabel then shows just the
    // prefix, without a frame.
    if (!m_parameter)
        return {};
    const std::wstring text = ZExMakeDimensionText(*m_parameter, hasStacks);
    return m_isReference ? L"(" + text + L")" : text;
}

std::wstring ZExDimBoxState::GetText() const
{
    return MakeText(false);
}

VOxLineLabel ZExDimBoxState::AddLabel(VOxDisplayList& list, const std::wstring& prefix,
                                      const PkGePoint3d& position) const
{
    const bool hasFrame = m_parameter && ZExHasDimensionFrame(*m_parameter);
    // The prefix stays outside the parentheses: "2x " before a reference of 12.5 reads "2x
    // (12.5)".
    const TQuRef<VOxDisplayListText> text(new ZExDimTextItem(prefix + MakeText(true), position, hasFrame));
    list.Add(text);
    return *text;
}
