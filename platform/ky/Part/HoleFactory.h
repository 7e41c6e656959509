// Tells which faces belong to a hole, and what that hole is like.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Real.h"
#include "ky/Part/FeatureDimInfo.h"
#include "tqu/Interface.h"

#include <optional>

class KYxComponent;

struct QOxHoleInfo
{
    enum EType : int
    {
        Drilled = 0,
        Counterbored = 1,
    };

    EType type = Drilled;
    KYxFeatureHoleDimInfo values{};
};

class QOxHoleFactory : public QOxStaticInterface
{
public:
    virtual std::optional<QOxHoleInfo> GetHoleInfo(const VYxFACE& face, const KYxComponent& component) const = 0;
};

constexpr JAxGUID JAxGuidForQOxHoleFactory = JAxGUID::FromName("QOxHoleFactory");
