/*
 * Connects labels and texts with a model: a label is looked up as a parameter, a work feature,
 * another feature or an argument of a template table, and a text is read from, checked against or
 * written to a parameter. Words for states such as suppression come from the localized table,
 * while booleans use fixed texts. ChangeParameters first asks whether the changes are permitted
 * and then leaves the writing to SetParameters, which makes them together and tries failed ones
 * again.
 */
#include "ky/Component/PartDeselUtil.h"

#include "WyKernel/UnitUtil.h"
#include "ky/LocalizedStrings.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Sketch3d/Geometry3.h"
#include "ky/Template/TemplateTable.h"
#include "ky/WorkFeature/UCS.h"

#include <cmath>

namespace {
std::wstring TextOf(KYxPartDeselUtil::EWord word)
{
    return LIxManager::LookupLocalizedString(LIxManager::kTableWords, word);
}

bool IsWorkStep(const KYxFeature& feature)
{
    return dynamic_cast<const KYxGeometry3*>(&feature) || dynamic_cast<const KYxUCS*>(&feature);
}

TQuRef<KYxFeature> FindStep(const TQuRef<KYxFragment>& fragment, const std::wstring& label, bool isWork)
{
    const auto component = fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
    // An empty label finds nothing, even if a feature has no name. Of several features with the
    // same name in the wanted group the first one counts.
    if (component && !label.empty())
        for (const TQuRef<KYxFeature>& each : component->GetAllFeatures())
            if (each->GetName() == label && IsWorkStep(*each) == isWork)
                return each;
    return {};
}

constexpr wchar_t kTrueText[] = L"True", kFalseText[] = L"False";
} // namespace

bool KYxPartDeselUtil::IsWord(const std::wstring& text, EWord word)
{
    // A text may belong to several ids, so it is enough that the word is among them.
    return std::ranges::count(LIxManager::LookupStringId(LIxManager::kTableWords, text), word) > 0;
}

std::wstring KYxPartDeselUtil::GetSuppressStr()
{
    return TextOf(Suppressed);
}

std::wstring KYxPartDeselUtil::GetUnSuppressStr()
{
    return TextOf(Unsuppressed);
}

std::wstring KYxPartDeselUtil::GetIncludeStr()
{
    return TextOf(Included);
}

std::wstring KYxPartDeselUtil::GetExcludeStr()
{
    return TextOf(Excluded);
}

std::wstring KYxPartDeselUtil::GetUngroundedStr()
{
    return TextOf(Ungrounded);
}

std::wstring KYxPartDeselUtil::GetNonAdaptiveStr()
{
    return TextOf(NonAdaptive);
}

std::wstring KYxPartDeselUtil::GetBomOverrideDefaultStr()
{
    return TextOf(StructureDefault);
}

// --- Columns ---------------------------------------------------------------------------------------------------------

TQuRef<KYxScalar> KYxPartDeselUtil::IsParameter(const TQuRef<KYxFragment>& fragment, const std::wstring& label)
{
    return fragment ? fragment->FindVariable(label) : nullptr;
}

TQuRef<KYxFeature> KYxPartDeselUtil::IsWorkFeature(const TQuRef<KYxFragment>& fragment, const std::wstring& label)
{
    return FindStep(fragment, label, true);
}

TQuRef<KYxNode> KYxPartDeselUtil::GetNodeWithBrowserLabel(const TQuRef<KYxFragment>& fragment,
                                                          const std::wstring& label)
{
    return FindStep(fragment, label, false);
}

bool KYxPartDeselUtil::IsTooformTableReplace(const TQuRef<KYxFragment>& fragment, const std::wstring& label)
{
    const auto component = fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
    return component && KYxTemplateTableUtil::FindTableArg(*component, label);
}

// --- Values ----------------------------------------------------------------------------------------------------------

std::wstring KYxPartDeselUtil::GetParameterText(const KYxScalar& parameter)
{
    if (const auto* text = dynamic_cast<const KYxSimpleString*>(&parameter))
        return text->GetValue();
    if (const auto* boolean = dynamic_cast<const KYxBool*>(&parameter))
        return boolean->GetValue() ? kTrueText : kFalseText;
    // A real gives its equation rather than its value, so that writing the text back keeps the
    // equation. Other kinds of parameters give an empty text.
    const auto* real = dynamic_cast<const KYxReal*>(&parameter);
    return real ? real->GetEquationWithUnits() : std::wstring();
}

// Only a real can return an error. For a boolean every text but the exact kTrueText means false,
// so callers who want to refuse other words ask IsValue first. An unchanged equation isn't set
// again.
JAxResult KYxPartDeselUtil::SetParameterText(KYxScalar& parameter, const std::wstring& text)
{
    if (auto* string = dynamic_cast<KYxSimpleString*>(&parameter))
        string->SetValue(text);
    else if (auto* boolean = dynamic_cast<KYxBool*>(&parameter))
        boolean->SetValue(text == kTrueText);
    else if (auto* real = dynamic_cast<KYxReal*>(&parameter); real && text != GetParameterText(parameter))
        return real->SetEquation(text);
    return {};
}

JAxResult KYxPartDeselUtil::SetParameters(ParameterTexts texts)
{
    if (texts.empty())
        return {};
    return texts.front().first->GetFragment()->ChangeTogether([&] {
        JAxResult error;
        // An equation may need another parameter of the list to be set first, so those that fail
        // are tried again until a pass removes none. If a needs the new b and comes before it, the
        // first pass sets only b and the second sets a: the list shrinks from 2 to 1 to 0.
        for (size_t before = 0; texts.size() != before;) {
            before = texts.size();
            std::erase_if(texts, [&](const auto& each) {
                const JAxResult result = SetParameterText(*each.first, each.second);
                if (result.IsError())
                    error = result;
                return result.IsOk();
            });
        }
        // The error may be from an earlier pass and a text that has been accepted since, so it
        // counts only if texts are left over.
        return texts.empty() ? JAxResult() : error;
    });
}

JAxResult KYxPartDeselUtil::ChangeParameters(ParameterTexts texts)
{
    // All are checked before the first is written, so a refusal leaves the model as it was. A
    // parameter that mustn't change is no obstacle when its text is the one that it has already.
    for (const auto& [parameter, text] : texts)
        if (const JAxResult refusal = KYxParamUtil::CheckChange(*parameter);
            refusal.IsError() && text != GetParameterText(*parameter))
            return refusal;
    return SetParameters(std::move(texts));
}

bool KYxPartDeselUtil::IsValue(const KYxScalar& parameter, const std::wstring& text)
{
    double value = 0;
    const auto* real = dynamic_cast<const KYxReal*>(&parameter);
    // A real takes whatever evaluates to a number, a boolean just the two fixed texts, and other
    // parameters any text.
    if (real)
        return GetNumber(*real, text, value);
    return !dynamic_cast<const KYxBool*>(&parameter) || text == kTrueText || text == kFalseText;
}

bool KYxPartDeselUtil::GetNumber(const KYxReal& parameter, const std::wstring& text, double& value)
{
    const TQuRef<KYxFragment> fragment = parameter.GetFragment();
    // The parameter's own fragment and unit are used for the evaluation. The value is meant to be
    // read only when this returns true.
    return !text.empty() &&
           KYxUnitUtil::EqnIsDouble(text, value, fragment->GetUnitManager(), fragment, &parameter.GetUnit());
}

bool KYxPartDeselUtil::IsSameValue(const KYxScalar& parameter, const std::wstring& text, const std::wstring& other)
{
    const auto* real = dynamic_cast<const KYxReal*>(&parameter);
    double value = 0, otherValue = 0;
    // Unless both texts come to numbers, they are compared as they are written.
    if (text == other || !real || !GetNumber(*real, text, value) || !GetNumber(*real, other, otherValue))
        return text == other;
    // The tolerance grows with the numbers but is never below 1e-9. Near 1000 it is 1e-6, so 1000
    // and 1000.0000005 are the same.
    return std::abs(value - otherValue) <= 1e-9 * std::max({1.0, std::abs(value), std::abs(otherValue)});
}
