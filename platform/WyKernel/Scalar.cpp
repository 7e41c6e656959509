/*
 * Names parameters and finds out what still needs them. Rename changes the fragment's table, then
 * the name, then the texts that mention it, without evaluating anything. IsNeeded and CanDelete
 * look at dependents, value lists and the fragment's KYxNamingTexts, since a parameter can be
 * named in a text without being linked to it. The simple types at the end store a value and tell
 * their dependents.
 */
#include "WyKernel/Scalar.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/NamingTexts.h"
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

bool KYxScalar::IsRenamed() const
{
    const std::wstring& name = GetName();
    // "d12" is a dimension name; "d" and "d1a" are not.
    const bool isDimensionName =
        name.size() > 1 && name[0] == L'd' && name.find_first_not_of(L"0123456789", 1) == std::wstring::npos;
    return !m_byUser && !isDimensionName;
}

JAxResult KYxScalar::CheckName(const std::wstring& name) const
{
    return name == GetName() ? JAxResult() : GetFragment()->CheckNewName(name);
}

JAxResult KYxScalar::Rename(const std::wstring& name)
{
    const std::wstring old = GetName();
    // The parameter's own name passes the check and ends here, with nothing to do.
    if (const JAxResult error = CheckName(name); error.IsError() || name == old)
        return error;

    const TQuRef<KYxFragment> fragment = GetFragment();
    fragment->m_names.Erase(old);
    fragment->m_names.Set(name, TQuRef<KYxScalar>(this));
    SetName(name);
    if (old.empty() && !KYxUnitSimple::FromText(name)) // no text has named it, nor a unit that it could hide
        return {};
    for (const auto& [id, other] : fragment->GetVariables()) {
        const auto real = TQuRefCast<KYxReal>(other);
        if (!real) // or deleted
            continue;
        const auto follow = [&](std::wstring& text) { text = KYxUnitEquationParser::ReplaceName(text, old, name); };
        std::wstring equation = real->GetEquation();
        follow(equation);
        // Written directly and not by SetEquation: the value stays the same, and other texts may
        // still hold the old name at this moment.
        if (equation != real->GetEquation())
            real->m_equation = equation;
        if (!real->HasValueList())
            continue;
        std::vector<std::wstring> values = real->GetValueList(); // which are only offered
        std::ranges::for_each(values, follow);
        if (values != real->GetValueList())
            real->SetValueList(values);
    }
    for (KYxNamingTexts* texts : fragment->GetNamingTexts())
        texts->ChangeExpressions([&](const std::wstring& text, const KYxReal*) {
            return KYxUnitEquationParser::ReplaceName(text, old, name);
        });
    return {};
}

// The set holds what is to be deleted along with the parameter; uses from there don't count.
bool KYxScalar::IsNeeded(const KYxNodeSet& withoutThese) const
{
    const auto stays = [&](const TQuRef<KYxNode>& node) { return node && !withoutThese.contains(node); };
    const auto needs = [&](const TQuRef<KYxNode>& dependent) {
        // An equation object counts only through its parameter: if that goes too, the link is no
        // reason to stay.
        const auto equation = TQuRefCast<KYxEquation>(dependent);
        return stays(dependent) && !dependent->OnlyShowsDependencies() &&
               (!equation || stays(equation->GetParameter()));
    };
    // A value list makes no links, so its texts have to be searched for the name.
    const auto offers = [&](const auto& variable) {
        return stays(variable.second) && std::ranges::any_of(variable.second->GetValueList(), [&](const auto& text) {
                   return KYxUnitEquationParser::Names(text, GetName());
               });
    };
    return std::ranges::any_of(GetDependents(), needs) || std::ranges::any_of(GetFragment()->GetVariables(), offers) ||
           std::ranges::any_of(GetFragment()->GetNamingTexts(),
                               [&](const KYxNamingTexts* texts) { return texts->Names(GetName(), withoutThese); });
}

// Stricter than IsNeeded: dependents that only show the parameter also hold it, unless they are
// deleted with it.
bool KYxScalar::CanDelete(const KYxNodeSet& together) const
{
    return !IsNeeded(together) && std::ranges::none_of(GetDependents(), [&](const TQuRef<KYxNode>& each) {
        return each && each->OnlyShowsDependencies() && !together.contains(each);
    }) && std::ranges::none_of(GetFragment()->GetNamingTexts(), [&](const KYxNamingTexts* texts) {
        return texts->HasValuesOf(*this);
    });
}

TQuRef<KYxEquation> KYxScalar::GetEquationObject() const
{
    // SetNamed gives a parameter its equation object as the only dependency, or none at all when
    // its text names nothing.
    return GetDependencies().empty() ? nullptr : TQuRefCast<KYxEquation>(GetDependencies().front());
}

TQuRef<KYxScalar> KYxEquation::GetParameter() const
{
    return GetDependents().empty() ? nullptr : TQuRefCast<KYxScalar>(GetDependents().front());
}

void KYxSimpleString::SetValue(const std::wstring& value)
{
    // Stored first, so that dependents find the new value when they are told. They are told even
    // if it is the same as before.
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
