/*
 * Builds the parameter and the display states that stand for one dimension in a command's preview.
 * Each constructor has a real made from text in the preview fragment, passes it to Create, which
 * joins box and arrow head into the dimension state, and then calls InitReal to take over the
 * settings of a parameter of the same name in the model. That order is needed, because InitReal
 * does nothing until Create has set m_real.
 */
#include "Scene/Edit/DimData.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "tqu/Database.h"

namespace {

// As it can be typed in the document.
std::wstring Format(const KYxUnitContext& units, double value)
{
    constexpr int kDecimals = 6;
    // A number becomes text first, so that it takes the same way as typed input.
    return KYxUnitUtil::FormatNumeric(units, value, kDecimals);
}

TQuRef<KYxReal> MakeReal(const std::wstring& text, const KYxUnitContext& units, const TQuRef<KYxFragment>& fragment,
                         const KYxUnitComplex* unit, const std::wstring& name)
{
    // Stays null when no real is made from the text, and the caller passes that on to Create.
    TQuRef<KYxReal> real;
    KYxUnitUtil::CreateRealAndEqn(text, units, fragment, unit, name, real);
    return real;
}

} // namespace

template <class State> void DimData::Create(const TQuRef<KYxReal>& real, TQuSegment& segment)
{
    m_real = TQuOwned(real);
    m_box = TQuOwned(TQuNew<ZExDimBoxState>(segment, real));
    m_arrowHead = TQuOwned(TQuNew<ZExArrowHeadState>(segment));
    // Box and arrow head must be made before this line, which reads both through the getters.
    m_state = TQuOwned(TQuRef<ZExDimState>(TQuNew<State>(segment, GetArrowHeadState(), GetDimBoxState())));
}

void DimData::SetDimName(const TQuRef<KYxFragment>& fragment, const std::wstring& name)
{
    // Changes only the name that is looked up; the real isn't renamed.
    m_name = name;
    InitReal(fragment);
}

void DimData::InitReal(const TQuRef<KYxFragment>& fragment)
{
    const TQuRef<KYxReal> existing = fragment ? TQuRefCast<KYxReal>(fragment->FindVariable(m_name)) : nullptr;
    // Nothing is copied when the fragment is null, has no real of that name, or when there is no
    // real to copy to. The last test keeps a real from being copied onto itself, if the fragment
    // is the one in which it was made.
    if (!existing || !m_real || existing == GetDimReal())
        return;
    m_real->SetValue(existing->GetNominalValue());
    m_real->SetTolerance(existing->GetTolerance()); // with the precision, and the value that counts
    m_real->SetLengthDisplay(existing->GetLengthDisplay());
}

LinDimData::LinDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
                       const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, const std::wstring& text)
    : DimData(name)
{
    // The preview fragment must not be null, as its segment is dereferenced; the model fragment
    // may be, and the value from the text then stays.
    Create<ZExLinDimState>(MakeReal(text, units, preview, unit, name), *preview->GetSegment());
    InitReal(model);
}

LinDimData::LinDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
                       const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, double value)
    : LinDimData(name, units, preview, model, unit, Format(units, value))
{
}

AngDimData::AngDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
                       const TQuRef<KYxFragment>& model, double value)
    : DimData(name)
{
    TQuRef<KYxReal> real;
    KYxUnitUtil::CreateAngleAndEqn(Format(units, value), units, preview, name, real);
    Create<ZExAngDimState>(real, *preview->GetSegment());
    InitReal(model);
}

DiamDimData::DiamDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
                         const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, double value)
    : DimData(name)
{
    Create<ZExDiamDimState>(MakeReal(Format(units, value), units, preview, unit, name), *preview->GetSegment());
    InitReal(model);
}
