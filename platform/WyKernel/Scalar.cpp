#include "WyKernel/Scalar.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/NamingTexts.h"
#include "WyKernel/Resources.h"
#include "WyKernel/SimpleParameters.h"
#include "WyKernel/UnitEquationParser.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxVariable, KYxNode)
TQU_META_IMPL(KYxScalar, KYxVariable)
TQU_META_IMPL(KYxSimpleString, KYxScalar)
TQU_META_IMPL(KYxBool, KYxScalar)
TQU_HELPER_META_IMPL(KYxEquation, KYxNode) // the user knows the expression, and not this

KYxVariable::KYxVariable() = default;
KYxScalar::KYxScalar() = default;
KYxSimpleString::KYxSimpleString() = default;
KYxBool::KYxBool() = default;
KYxEquation::KYxEquation() = default;

namespace {
std::vector<KYxNamingTexts*> GetOtherTexts(const KYxFragment& fragment)
{
    std::vector<KYxNamingTexts*> texts;
    if (const TQuRef<TQuIDed> owner = fragment.GetOwner())
        for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(*owner))
            if (auto* each = dynamic_cast<KYxNamingTexts*>(attribute.get()))
                texts.push_back(each);
    return texts;
}
} // namespace

bool KYxScalar::IsRenamed() const
{
    const std::wstring& name = GetName();
    const bool isDimensionName =
        name.size() > 1 && name[0] == L'd' && name.find_first_not_of(L"0123456789", 1) == std::wstring::npos;
    return !m_byUser && !isDimensionName;
}

JAxResult KYxScalar::CheckName(const std::wstring& name) const
{
    if (name == GetName())
        return {};
    // Beside the unit of that name nobody could tell which one is meant.
    const auto hasUnit = [&](const TQuRef<KYxNode>& dependent) {
        const auto equation = TQuRefCast<KYxEquation>(dependent);
        const auto follower = equation ? TQuRefCast<KYxReal>(equation->GetParameter()) : nullptr;
        return follower &&
               KYxUnitEquationParser::ReplaceName(follower->GetEquation(), name, GetName()) != follower->GetEquation();
    };
    const JAxResult error = GetFragment()->CheckNewName(name);
    return error.IsOk() && std::ranges::any_of(GetDependents(), hasUnit) ? JAxResult(MSG_KY_BAD_NAME, {name}) : error;
}

JAxResult KYxScalar::Rename(const std::wstring& name)
{
    const std::wstring old = GetName();
    if (const JAxResult error = CheckName(name); error.IsError() || name == old)
        return error;

    const TQuRef<KYxFragment> fragment = GetFragment();
    fragment->m_names.Erase(old);
    fragment->m_names.Set(name, TQuRef<KYxScalar>(this));
    SetName(name);
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto equation = TQuRefCast<KYxEquation>(dependent))
            if (const auto follower = TQuRefCast<KYxReal>(equation->GetParameter()))
                follower->m_equation = KYxUnitEquationParser::ReplaceName(follower->m_equation.Get(), old, name);
    // So do those that are only offered.
    for (const auto& [id, other] : fragment->GetVariables()) {
        if (!TQuRefCast<KYxReal>(other) || !other->HasValueList()) // or deleted
            continue;
        std::vector<std::wstring> values = other->GetValueList();
        for (std::wstring& value : values)
            value = KYxUnitEquationParser::ReplaceName(value, old, name);
        if (values != other->GetValueList())
            other->SetValueList(values);
    }
    for (KYxNamingTexts* texts : GetOtherTexts(*fragment))
        texts->FollowName(old, name);
    return {};
}

bool KYxScalar::CanDelete(const KYxNodeSet& together) const
{
    const auto isFree = [&](const TQuRef<KYxNode>& dependent) {
        const auto equation = TQuRefCast<KYxEquation>(dependent);
        return !dependent || together.contains(dependent) || (equation && together.contains(equation->GetParameter()));
    };
    return std::ranges::all_of(GetDependents(), isFree) &&
           std::ranges::none_of(GetOtherTexts(*GetFragment()),
                                [&](const KYxNamingTexts* texts) { return texts->Names(GetName(), together); });
}

TQuRef<KYxEquation> KYxScalar::GetEquationObject() const
{
    return GetDependencies().empty() ? nullptr : TQuRefCast<KYxEquation>(GetDependencies().front());
}

TQuRef<KYxScalar> KYxEquation::GetParameter() const
{
    return GetDependents().empty() ? nullptr : TQuRefCast<KYxScalar>(GetDependents().front());
}

void KYxSimpleString::SetValue(const std::wstring& value)
{
    m_value = value;
    GetFragment()->NoteEdited(*this);
    TellDependents();
}

void KYxBool::SetValue(bool value)
{
    m_value = value;
    GetFragment()->NoteEdited(*this);
    TellDependents();
}
