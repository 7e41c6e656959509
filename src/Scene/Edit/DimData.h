// What a command keeps of each dimension in its preview: the parameter with the value, and how the dimension looks.
#pragma once

#include "Ze/DimState.h"
#include "tqu/Owned.h"

class KYxFragment;

// The fragment in which the parameter is made is one that isn't saved: nothing of a preview gets into the model. When
// the other fragment has a parameter of that name, its value and settings are taken over.
class DimData
{
public:
    DimData(const DimData&) = delete;
    DimData& operator=(const DimData&) = delete;
    virtual ~DimData() = default;

    // Empty when the value's text was refused.
    TQuRef<KYxReal> GetDimReal() const { return m_real; }
    TQuRef<ZExDimBoxState> GetDimBoxState() const { return m_box; }
    TQuRef<ZExArrowHeadState> GetArrowHeadState() const { return m_arrowHead; }
    TQuRef<ZExDimState> GetDimState() const { return m_state; }

    // --- For other modules
    void SetDimName(const TQuRef<KYxFragment>& fragment, const std::wstring& name); // of a parameter in the fragment

protected:
    explicit DimData(std::wstring name) : m_name(std::move(name)) {}

    template <class State> void Create(const TQuRef<KYxReal>& real, TQuSegment& segment);
    void InitReal(const TQuRef<KYxFragment>& fragment);

private:
    std::wstring m_name;
    TQuOwned<KYxReal> m_real;
    TQuOwned<ZExDimBoxState> m_box;
    TQuOwned<ZExArrowHeadState> m_arrowHead;
    TQuOwned<ZExDimState> m_state;
};

class LinDimData : public DimData
{
public:
    LinDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
               const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, const std::wstring& text);
    // The value is a number in the unit.
    LinDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
               const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, double value);

    TQuRef<ZExLinDimState> GetLinDimState() const { return TQuRefCast<ZExLinDimState>(GetDimState()); }

    // --- For other modules
    void SetLinDimType(ZExLinDimState::ELinDimType type) { GetLinDimState()->SetLinDimType(type); }
};

class AngDimData : public DimData
{
public:
    // The value is a number in the document's unit of angles.
    AngDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
               const TQuRef<KYxFragment>& model, double value);
};

class DiamDimData : public DimData
{
public:
    DiamDimData(const std::wstring& name, const KYxUnitContext& units, const TQuRef<KYxFragment>& preview,
                const TQuRef<KYxFragment>& model, const KYxUnitComplex* unit, double value);
};
