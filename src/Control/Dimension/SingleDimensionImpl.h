// The kinds of dimensions with one value, whose field follows the width of the dialog.
#pragma once

#include "Control/Dimension/DimensionEditImpl.h"
#include "Control/Dimension/EditedDimension.h"
#include "Control/Dimension/SheetMetalParamResolver.h"

class KYxAssyConstraint;

class SingleDimensionImpl : public IDimensionEditImpl
{
public:
    void DoDataExchange(CDataExchange* exchange) override;
    void InitDialog(QVxDialog& dialog) override;
    bool HasOkIcon() const override { return true; }

    CRect GetEditRect() const override;
    bool MoveEdit(QVxDialog& dialog, const CRect& place) override;
    bool MovesOkButton() const override { return true; }
    void RefreshValueText() override { m_value.Refresh(); }

    SmartPtr<ZOxChangeRequest> BuildRequest() override;
    std::vector<TQuRef<KYxReal>> GetEditedParameters() const override { return {m_value.parameter}; }
    std::wstring GetDimensionValue() const override { return m_value.text; }

protected:
    SingleDimensionImpl(const TQuRef<KYxReal>& parameter, const wchar_t* recentValues);

    virtual SmartPtr<ZOxChangeRequest> MakeRequest() { return nullptr; } // null: the owner reads the value
    bool IsConfirmed() const { return m_isConfirmed; }

    EditedDimension m_value;

private:
    const wchar_t* m_recentValues; // under which name they are kept
    bool m_isConfirmed = false;    // and no request has been made of it yet
};

class FeatureDimensionImpl : public SingleDimensionImpl
{
public:
    FeatureDimensionImpl(const TQuRef<KYxReal>& parameter, bool isAngle, bool isDrawingEdit);
    ~FeatureDimensionImpl() override;

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest() override;

private:
    SmartPtr<DimFormatOverrideReq> m_format;
    SheetMetalParamResolver m_ruleNames;
};

// The value of an assembly constraint, within its limits.
class ConstraintDimensionImpl : public SingleDimensionImpl
{
public:
    static std::unique_ptr<ConstraintDimensionImpl> Create(const KYxAssyConstraint& constraint); // null: no value

    void InitDialog(QVxDialog& dialog) override;
    void SetReadOnly(bool isReadOnly) override;
    std::wstring GetDimensionValue() const override; // empty unless the user has confirmed it

private:
    ConstraintDimensionImpl(const KYxAssyConstraint& constraint, const TQuRef<KYxReal>& value);

    bool m_isReadOnly = false;
};

// A dimension of a hole that is being placed.
class HolePlacementDimensionImpl : public SingleDimensionImpl
{
public:
    HolePlacementDimensionImpl(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxReal>& parameter,
                               const KYxUnitContext* units, RVECModifyToleranceReq* tolerance);
};
