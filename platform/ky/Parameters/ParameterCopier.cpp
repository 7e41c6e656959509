/*
 * Keeps parameters of one document in step with chosen parameters of another. Choose builds
 * m_copies, one entry for each wanted source with its number, name and birth, and Follow later
 * walks that list and takes over the values. Choose copies no values itself, so a new parameter
 * holds an arbitrary one until Follow runs. An entry whose parameter was deleted or unlinked stays
 * in the list, passed over by the methods that read it, until the next Choose drops it.
 */
#include "ky/Parameters/ParameterCopier.h"

#include "WyKernel/Births.h"
#include "ky/Family/FamilyMember.h"
#include "ky/Parameters/ParamUtil.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxDerivedParameterCopier, TQuIDed)

namespace {
// The user may have deleted a copy, or made it a parameter of the document.
bool Follows(const TQuRef<KYxScalar>& copy)
{
    return copy && copy->IsLinkedParameter();
}
} // namespace

KYxDerivedParameterCopier::KYxDerivedParameterCopier() : KYxSourceLink(this, "file") {}

// The number is only looked up when the fragment has it with the recorded birth, so another node
// with the same number isn't taken for the source. Empty also when the node is no scalar.
TQuRef<KYxScalar> KYxDerivedParameterCopier::Copy::FindSource(const KYxFragment& fragment) const
{
    return TQuRefCast<KYxScalar>(KYxBirths::Has(fragment, sourceId, sourceBirth) ? fragment.GetNode(sourceId)
                                                                                 : nullptr);
}

// An empty birth proves nothing: without that test, two parameters with no recorded birth and the
// same number would pass for the same one.
bool KYxDerivedParameterCopier::Copy::IsSurelyOf(const KYxScalar& source) const
{
    return sourceId == source.GetNodeId() && sourceBirth != JAxGUID() &&
           sourceBirth == KYxBirths::Get(*source.GetFragment(), sourceId);
}

std::vector<TQuRef<KYxScalar>> KYxDerivedParameterCopier::GetParameters() const
{
    std::vector<TQuRef<KYxScalar>> parameters;
    for (const Copy& copy : m_copies)
        if (Follows(copy.parameter))
            parameters.push_back(copy.parameter);
    return parameters;
}

// Uses the same filter and order as GetParameters and GetSourceParameterNames, so the same index
// means the same copy in all three answers.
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

// Gives one entry for each copy that still follows, in the order of GetParameters, with an empty
// one where nothing fits, so that the indexes keep matching.
std::vector<TQuRef<KYxScalar>> KYxDerivedParameterCopier::FindSources(const TQuRef<KYxFragment>& fragment) const
{
    const std::vector<TQuRef<KYxScalar>> all = KYxParamUtil::GetAllParameters(fragment);
    std::vector<TQuRef<KYxScalar>> sources;
    for (const Copy& copy : m_copies) {
        if (!Follows(copy.parameter))
            continue;
        // Both searches demand the same scalar type, since CopyValue can't take a text into a
        // number.
        const auto find = [&](const auto& isMeant) {
            const auto found = std::ranges::find_if(all, [&](const TQuRef<KYxScalar>& each) {
                return each->GetScalarType() == copy.parameter->GetScalarType() && isMeant(*each);
            });
            return found == all.end() ? nullptr : *found;
        };
        // Identity is tried on all parameters before any name. If the source "Width" is now
        // "Breadth" and another one is called "Width", the copy still finds "Breadth".
        const TQuRef<KYxScalar> same = find([&](const KYxScalar& each) { return copy.IsSurelyOf(each); });
        sources.push_back(same ? same : find([&](const auto& each) { return each.GetName() == copy.sourceName; }));
    }
    return sources;
}

namespace {

// A new parameter of the same type, with any value.
JAxResult MakeLike(KYxFragment& fragment, const TQuRef<KYxScalar>& source, TQuRef<KYxScalar>& made)
{
    // The name may be taken in this document already, so the copy can be called something other
    // than its source. That is why sourceName is kept separately.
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
    // Without this mark Follows would answer false, and the new copy would be ignored from the
    // start.
    if (made)
        made->SetLinked(true);
    return error;
}

// Answers false when the two are of different kinds or a setter fails, which Follow shows as
// broken. isOther is only ever raised here, so one variable can gather the changes of many calls.
bool CopyValue(const TQuRef<KYxScalar>& source, const TQuRef<KYxScalar>& copy, bool& isOther)
{
    // Values are written only when they differ. An empty source counts as no difference, which
    // keeps the callers from reading through it.
    const auto take = [&](const auto& from, const auto& to) {
        const bool differs = from && from->GetValue() != to->GetValue();
        isOther = isOther || differs;
        return differs;
    };
    if (const auto text = TQuRefCast<KYxSimpleString>(copy)) {
        const auto from = TQuRefCast<KYxSimpleString>(source);
        if (take(from, text))
            text->SetValue(from->GetValue());
        return bool(from);
    }
    if (const auto boolean = TQuRefCast<KYxBool>(copy)) {
        const auto from = TQuRefCast<KYxBool>(source);
        if (take(from, boolean))
            boolean->SetValue(from->GetValue());
        return bool(from);
    }
    const auto from = TQuRefCast<KYxReal>(source), real = TQuRefCast<KYxReal>(copy);
    return from && real && real->SetUnit(from->GetUnit()).IsOk() &&
           (!take(from, real) || real->SetValue(from->GetValue()).IsOk());
}

} // namespace

// Matches each wanted source with an existing copy where it can, makes the others, and then lets
// go of what is left. m_copies is replaced only at the end, so the old list stays when MakeLike
// fails.
JAxResult KYxDerivedParameterCopier::Choose(KYxFragment& fragment, const std::vector<TQuRef<KYxScalar>>& parameters)
{
    std::vector<Copy> before = m_copies, copies;
    // A copy whose true source is among the wanted ones is reserved for it. Say the source of copy
    // "A" is now called "B", and both it and a new "A" are chosen: the new "A" gets a new copy,
    // although its name fits, and "B" keeps the old one.
    const auto isSure = [&](const Copy& old) {
        return std::ranges::any_of(parameters, [&](const TQuRef<KYxScalar>& each) { return old.IsSurelyOf(*each); });
    };
    for (const TQuRef<KYxScalar>& each : parameters) {
        Copy copy;
        const auto known = std::ranges::find_if(before, [&](const Copy& old) {
            return Follows(old.parameter) && old.parameter->GetScalarType() == each->GetScalarType() &&
                   (isSure(old) ? old.IsSurelyOf(*each)
                                : old.sourceName == each->GetName() || old.FindSource(*each->GetFragment()) == each);
        });
        if (known != before.end()) {
            copy = *known;
            // Taken out so that no copy is handed out twice. What remains in the list after the
            // loop is no longer wanted.
            before.erase(known);
        } else if (JAxResult error = MakeLike(fragment, each, copy.parameter); error.IsError())
            return error;
        // Written for kept copies too, as the source may have been renamed or may now be in
        // another file.
        copy.sourceId = each->GetNodeId();
        copy.sourceName = each->GetName();
        copy.sourceBirth = KYxBirths::Get(*each->GetFragment(), copy.sourceId);
        copies.push_back(copy);
    }
    for (const Copy& copy : before) {
        if (!Follows(copy.parameter))
            continue;
        // Unlinked before the attempt to delete, so that one which has to stay is an ordinary
        // parameter, no longer marked as broken.
        copy.parameter->SetLinked(false);
        copy.parameter->SetBroken(false);
        if (copy.parameter->CanDelete({}))
            TQuRefDeleteTarget(copy.parameter);
    }
    m_copies = copies;
    return {};
}

// To be called when the source may have changed. Without a source unit every copy handled here
// becomes broken, but none is named in the answer.
std::wstring KYxDerivedParameterCopier::Follow(const InState& inState)
{
    const TQuRef<KYxDesignUnit>& unit = GetSourceUnit();
    bool isOther = false;
    std::wstring lost;
    for (const Copy& copy : m_copies) {
        if (!Follows(copy.parameter) || KYxFamilyMember::Sets(*copy.parameter))
            continue;
        const auto source = unit ? copy.FindSource(*unit->GetFragment()) : TQuRef<KYxScalar>();
        const bool isBroken = !source || !CopyValue(inState(source), copy.parameter, isOther);
        // The old mark is read before it is overwritten below, so a loss is reported once: a
        // second call with the source still missing names nothing. A copy that can be read again
        // loses the mark.
        if (isBroken && unit && !copy.parameter->IsBrokenParameter())
            lost += (lost.empty() ? L"" : L", ") + copy.parameter->GetName();
        copy.parameter->SetBroken(isBroken);
    }
    if (isOther)
        NoteTaken();
    return lost;
}
