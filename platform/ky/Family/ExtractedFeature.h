// Leads from the file of a feature template to the feature that it holds.
#pragma once

#include "ky/Instance.h"
#include "tqu/Interface.h"

class QOxExtractedFeature : public QOxInterface
{
public:
    virtual TQuRef<KYxInstance> GetInstance() const = 0; // empty when the document is no template
};
constexpr JAxGUID JAxGuidForQOxExtractedFeature = JAxGUID::FromName("QOxExtractedFeature");
