/*
 * Defines constructors and meta data of the consumer classes, by hand for the shared bases and the
 * browser attribute, by macro for the rest.
 */
#include "ky/Parameters/ParameterConsumers.h"

TQU_META_IMPL(KYxConsumerLink, KYxNode)
TQU_META_IMPL(KYxConsumer, KYxFeature)
TQU_META_IMPL(KYxParameterOwner, KYxConsumer)
TQU_META_IMPL(KYxBrowserCollectorChildAttribute, KYxAttribute)

KYxConsumerLink::KYxConsumerLink() = default;
KYxConsumer::KYxConsumer() = default;
KYxParameterOwner::KYxParameterOwner() = default;

KYxBrowserCollectorChildAttribute::KYxBrowserCollectorChildAttribute(const TQuRef<KYxNode>& collector)
    : m_collector(this, collector, "collector")
{
}

#define KYX_IMPLEMENT_CONSUMER(name, base)                                                                             \
    TQU_META_IMPL(name, base)                                                                                          \
    name::name() = default;
// Runs over the same list as the header, so a class added there is both declared and defined.
KYX_PARAMETER_CONSUMERS(KYX_IMPLEMENT_CONSUMER)
#undef KYX_IMPLEMENT_CONSUMER
