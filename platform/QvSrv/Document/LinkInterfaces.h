// What other modules tell about documents that others are linked to. Without them such links are never refused.
#pragma once

#include "tqu/Interface.h"

#include <string>

// Of an assembly whose components may be frozen as they were at some time.
class QOxAssemblySnapshot : public QOxInterface
{
public:
    virtual bool CanBeLinked() const = 0; // false while it shows them as they were
};
constexpr JAxGUID JAxGuidForQOxAssemblySnapshot = JAxGUID::FromName("QOxAssemblySnapshot");
