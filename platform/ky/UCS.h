// Coordinate systems that users make. Nobody makes any yet.
#pragma once

#include "JAx/Result.h"
#include "WyKernel/Fragment.h"
#include "tqu/Interface.h"

// The name is its only value here; neither an origin nor axes are kept.
class KYxUCS : public TQuIDed
{
    TQU_META(KYxUCS)

public:
    explicit KYxUCS(const std::wstring& name = {});

    const std::wstring& GetName() const { return m_name; }

private:
    TQuValue<std::wstring> m_name;
};

class QOxUCSUtil : public QOxStaticInterface
{
public:
    virtual JAxResult GetUCSs(const TQuRef<KYxFragment>& fragment, std::vector<TQuRef<KYxUCS>>& all) const = 0;
    // Hands back the reference itself, while GetUCSs fills the caller's vector and answers with a
    // result.
    virtual TQuRef<KYxUCS> FindUCS(const TQuRef<KYxFragment>& fragment, const std::wstring& name) const = 0;
};
// Computed from this text, so another text gives another id.
constexpr JAxGUID JAxGuidForQOxUCSUtil = JAxGUID::FromName("QOxUCSUtil");
