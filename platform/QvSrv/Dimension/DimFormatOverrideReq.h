// Changes how a parameter's dimension is written where lengths are in inches and feet.
#pragma once

#include "WyKernel/Real.h"
#include "ZOSrv/ChangeRequest.h"

class DimFormatOverrideReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(DimFormatOverrideReq)

public:
    explicit DimFormatOverrideReq(const TQuRef<KYxReal>& real = {});

    bool HasDimFormatOverride() const { return m_display != KYxUnit::AsInDocument; }
    KYxUnit::EnglishLengthDisplay GetDimFormatOverride() const { return m_display; }
    void SetDimFormatOverride(KYxUnit::EnglishLengthDisplay display);
    void ClearDimFormatOverride() { SetDimFormatOverride(KYxUnit::AsInDocument); }
    bool GetRequestModified() const { return m_isModified; } // whether there is something to send

    JAxResult _Execute(ZOxSceneDoc* document) override;

    // --- For other modules
    const TQuRef<KYxReal>& GetReal() const { return m_real; }
    void SetReal(const TQuRef<KYxReal>& real) { m_real = real; } // of a parameter that was made since

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxReal> m_real;
    KYxUnit::EnglishLengthDisplay m_display = KYxUnit::AsInDocument;
    bool m_isModified = false;
};
