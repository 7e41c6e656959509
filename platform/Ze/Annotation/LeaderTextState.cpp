/*
 * Keeps a formatted text with its look, lends both to a string for editing and takes them back,
 * and has the base class draw them with the leader.
 */
#include "Ze/Annotation/LeaderTextState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExLeaderTextState, ZExSymbolState)

ZExLeaderTextState::ZExLeaderTextState() = default;

void ZExLeaderTextState::FillString(KYxString& string) const
{
    string.SetFormattedText(m_text);
    string.SetLook(m_look);
    string.SetHeight(GetHeight());
}

void ZExLeaderTextState::TakeString(const KYxString& string)
{
    // The height stays that of the state; text and look alone come back.
    m_text = string.GetFormattedText();
    m_look = string.GetLook();
}

std::wstring ZExLeaderTextState::GetText() const
{
    return m_text->GetCurrentValue();
}

void ZExLeaderTextState::SetText(const std::wstring& text)
{
    // Escaping lets characters that would begin a code show as themselves. The new text has no
    // embedded parameters.
    m_text = KYxFormattedText{.value = QOBxBaseUtil::EscapeSpecialChars(text)};
}

void ZExLeaderTextState::BuildDisplayList(VOxDisplayList& list, const ZEx3daPlace& place) const
{
    AddTextWithLeader(list, place, m_text, m_look);
}

std::vector<TQuRef<KYxNode>> ZExLeaderTextState::GetShown() const
{
    std::vector<TQuRef<KYxNode>> shown;
    for (const KYxEmbeddedParameter& parameter : m_text->parameters)
        shown.push_back(parameter.scalar);
    return shown;
}

void ZExLeaderTextState::ChangeTexts(const std::function<void(KYxFormattedText&)>& change)
{
    KYxFormattedText text = m_text;
    change(text);
    // The change works on a copy, and an equal result isn't assigned, so a call that alters
    // nothing leaves the stored value untouched.
    if (text != m_text.Get())
        m_text = std::move(text);
}

void ZExLeaderTextState::ReplaceFonts(const std::function<int(int font)>& replace)
{
    ChangeTexts([&](KYxFormattedText& text) { ReplaceFontsIn(text, replace); });
}

void ZExLeaderTextState::Describe(KYxDescription& description) const
{
    description.Add(L"high", GetHeight());
}
