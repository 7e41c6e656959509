// A document in which the user edits geometry outside of features: the bodies that its collectors hold. Whoever opens
// such an environment registers it with the document's database.
#pragma once

#include "QvVoObjects/Part/MultiBodyNode.h"
#include "tqu/Interface.h"

constexpr JAxGUID JAxGuidForQOxExplicitEnvr = JAxGUID::FromName("QOxExplicitEnvr");

class QOxExplicitEnvr : public QOxInterface
{
public:
    virtual bool IsActive() const = 0;
    virtual TQuRef<YOxInstanceNode> GetInstanceNode() const = 0; // below which the collectors are shown
};
