// The text about mass properties that goes to the clipboard.
#pragma once

#include "QvSrv/MassProperties/MassPropUnits.h"

class QVxMassPropUnitsFormatter : public QVxMassPropUnits
{
public:
    using QVxMassPropUnits::Initialize;

    // Of the values that Initialize has told. The flags say what is included in them.
    std::wstring CreateClipboardString(std::wstring material, const VYxMassPropState* state, bool hasCosmeticWelds,
                                       bool usesQuantityOverrides) const;

    std::wstring VolumeCalcPrecisionString() const override;
    std::wstring AreaCalcPrecisionString() const override;
};
