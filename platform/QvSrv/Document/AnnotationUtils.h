// What the module of 3D annotations tells about them. A document has it once it has annotations.
#pragma once

#include "ZOSrv/Representation.h"
#include "tqu/Interface.h"

#include <optional>

class QOx3daUtils : public QOxInterface
{
public:
    // At which the design view shows them, when it has no scale of its own; nothing when it shows none.
    virtual std::optional<double> GetScale(const TQuRef<ZOxDesignView>& view) const = 0;
};
constexpr JAxGUID JAxGuidForQOx3daUtils = JAxGUID::FromName("QOx3daUtils");
