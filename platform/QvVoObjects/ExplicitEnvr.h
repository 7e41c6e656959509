// The environment in which bodies that a part keeps beside its model are looked at and repaired.
#pragma once

#include "QvVoObjects/MultiBodyNode.h"
#include "tqu/Interface.h"

// Offered by the document of the part.
class QOxExplicitEnvr : public QOxInterface
{
public:
    virtual bool IsActive() const = 0;
    virtual TQuRef<YOxInstanceNode> GetInstanceNode() const = 0; // that shows the bodies
};

constexpr JAxGUID JAxGuidForQOxExplicitEnvr = JAxGUID::FromName("QOxExplicitEnvr");
