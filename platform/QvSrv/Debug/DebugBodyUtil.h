// What a module that watches the modeler has collected for developers. The body browser shows it.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "tqu/Interface.h"

#include <string>
#include <unordered_map>
#include <vector>

struct QVxCollectedBody
{
    VYxBODY body{};
    std::wstring name{};
    std::unordered_map<VYxENTITY, VYxENTITY> sources{}; // from which the body and what it consists of were made
};

class QOxDebugBodyUtil : public QOxStaticInterface
{
public:
    virtual std::vector<QVxCollectedBody> GetCollectedBodies() const = 0;
};

constexpr JAxGUID JAxGuidForQOxDebugBodyUtil = JAxGUID::FromName("QOxDebugBodyUtil");
