#include "ky/Parameters/ParameterCopier.h"

#include "WyKernel/Births.h"
#include "ky/Family/FamilyMember.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxDerivedParameterCopier, TQuIDed)

namespace {
// The user may have deleted a copy, or made it a parameter of the document.
bool Follows(const TQuRef<KYxScalar>& copy)
{
    return copy && copy->IsLinkedParameter();
}
} // namespace

KYxDerivedParameterCopier::KYxDerivedParameterCopier() = default;

TQuRef<KYxScalar> KYxDerivedParameterCopier::Copy::FindSource(const KYxFragment& fragment) const
{
    return TQuRefCast<KYxScalar>(KYxBirths::Has(fragment, sourceId, sourceBirth) ? fragment.GetNode(sourceId)
                                                                                 : nullptr);
}

void KYxDerivedParameterCopier::Resolve(const TQuRef<KYxDesignUnit>& source, std::shared_ptr<const void> keepsOpen)
{
    m_source = source;
    m_keepsOpen = keepsOpen;
}

std::vector<TQuRef<KYxScalar>> KYxDerivedParameterCopier::GetParameters() const
{
    std::vector<TQuRef<KYxScalar>> parameters;
    for (const Copy& copy : m_copies)
        if (Follows(copy.parameter))
            parameters.push_back(copy.parameter);
    return parameters;
}

std::vector<uint32_t> KYxDerivedParameterCopier::GetSourceParametersNodeIds() const
{
    std::vector<uint32_t> ids;
    for (const Copy& copy : m_copies)
        if (Follows(copy.parameter))
            ids.push_back(copy.sourceId);
    return ids;
}

std::vector<std::wstring> KYxDerivedParameterCopier::GetSourceParameterNames() const
{
    std::vector<std::wstring> names;
    for (const Copy& copy : m_copies)
        if (Follows(copy.parameter))
            names.push_back(copy.sourceName);
    return names;
}

namespace {

// A new parameter of the same type, with any value.
JAxResult MakeLike(KYxFragment& fragment, const TQuRef<KYxScalar>& source, TQuRef<KYxScalar>& made)
{
    const std::wstring name = fragment.GetFreeName(source->GetName());
    JAxResult error;
    if (TQuRefCast<KYxSimpleString>(source)) {
        TQuRef<KYxSimpleString> text;
        error = fragment.NewUserParameter(name, text);
        made = text;
    } else if (TQuRefCast<KYxBool>(source)) {
        TQuRef<KYxBool> boolean;
        error = fragment.NewUserParameter(name, boolean);
        made = boolean;
    } else {
        TQuRef<KYxReal> real;
        error = fragment.NewUserParameter(name, L"1", TQuRefCast<KYxReal>(source)->GetUnit(), real);
        made = real;
    }
    if (made)
        made->SetLinked(true);
    return error;
}

bool CopyValue(const TQuRef<KYxScalar>& source, const TQuRef<KYxScalar>& copy)
{
    if (const auto text = TQuRefCast<KYxSimpleString>(copy)) {
        const auto from = TQuRefCast<KYxSimpleString>(source);
        if (from && from->GetValue() != text->GetValue())
            text->SetValue(from->GetValue());
        return bool(from);
    }
    if (const auto boolean = TQuRefCast<KYxBool>(copy)) {
        const auto from = TQuRefCast<KYxBool>(source);
        if (from && from->GetValue() != boolean->GetValue())
            boolean->SetValue(from->GetValue());
        return bool(from);
    }
    const auto from = TQuRefCast<KYxReal>(source), real = TQuRefCast<KYxReal>(copy);
    if (!from || !real)
        return false;
    return real->SetUnit(from->GetUnit()).IsOk() &&
           (real->GetValue() == from->GetValue() || real->SetValue(from->GetValue()).IsOk());
}

} // namespace

JAxResult KYxDerivedParameterCopier::Choose(KYxFragment& fragment, const std::vector<TQuRef<KYxScalar>>& parameters)
{
    std::vector<Copy> before = m_copies, copies;
    for (const TQuRef<KYxScalar>& each : parameters) {
        Copy copy;
        const auto known = std::ranges::find_if(before, [&](const Copy& old) {
            return Follows(old.parameter) && old.parameter->GetScalarType() == each->GetScalarType() &&
                   (old.sourceName == each->GetName() || old.FindSource(*each->GetFragment()) == each);
        });
        if (known != before.end()) {
            copy = *known;
            before.erase(known);
        } else if (JAxResult error = MakeLike(fragment, each, copy.parameter); error.IsError())
            return error;
        copy.sourceId = each->GetNodeId();
        copy.sourceName = each->GetName();
        copy.sourceBirth = KYxBirths::Get(*each->GetFragment(), copy.sourceId);
        copies.push_back(copy);
    }
    for (const Copy& copy : before) {
        if (!Follows(copy.parameter))
            continue;
        copy.parameter->SetLinked(false);
        copy.parameter->SetBroken(false);
        if (copy.parameter->CanDelete({}))
            TQuRefDeleteTarget(copy.parameter);
    }
    m_copies = copies;
    return {};
}

void KYxDerivedParameterCopier::Follow(const InState& inState)
{
    for (const Copy& copy : m_copies) {
        if (!Follows(copy.parameter) || KYxFamilyMember::Sets(*copy.parameter))
            continue;
        const auto source = m_source ? copy.FindSource(*m_source->GetFragment()) : TQuRef<KYxScalar>();
        copy.parameter->SetBroken(!source || !CopyValue(inState(source), copy.parameter));
    }
}
