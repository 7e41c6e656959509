// Nodes that stand between a parameter and what the user knows: they depend on the parameter, and the object depends on
// them, or they name it.
#pragma once

#include "ky/Feature.h"

// Holds one reference to another node, which may be empty, and computes nothing. It is the base of
// the nodes in between, directly or through KYxTransformer, while KYxConsumer is the base of the
// features to which they lead. The list further down names each concrete class with one of these
// bases, and a macro turns the list into declarations. The attribute stands apart from both: it is
// put on an object to tell under which collector the browser shows it.
class KYxConsumerLink : public KYxNode
{
    TQU_META(KYxConsumerLink)

public:
    KYxConsumerLink();

    // Gives a reference and not a copy, so a caller that still needs the old target after
    // SetTarget must copy it first.
    const TQuRef<KYxNode>& GetTarget() const { return m_target; } // that it names, or empty
    void SetTarget(const TQuRef<KYxNode>& target) { m_target = target; }

private:
    // Gets its owner, an empty start and its name right here, so the constructor has nothing to
    // pass on. The classes made from the list inherit it and add no data of their own.
    TQuValue<TQuRef<KYxNode>> m_target{this, {}, "target"};
};

// What such nodes lead to, as long as nothing computes it.
class KYxConsumer : public KYxFeature
{
    TQU_META(KYxConsumer)

public:
    KYxConsumer();

    // Touches nothing and returns a default result, whatever the parameters are. KYxDirectFeature,
    // KYxComponentPattern and KYxDerivedPart inherit this. A class that is to compute something
    // needs an override, and so a declaration by hand, because the macro below declares only a
    // constructor.
    JAxResult Compute() override { return {}; }
};

// The object stands in the browser below that collector, and is nothing of its own there.
class KYxBrowserCollectorChildAttribute : public KYxAttribute
{
    TQU_META(KYxBrowserCollectorChildAttribute)

public:
    // The default lets the attribute be made without a collector; explicit keeps a node reference
    // from turning into an attribute unnoticed.
    explicit KYxBrowserCollectorChildAttribute(const TQuRef<KYxNode>& collector = {});

    const TQuRef<KYxNode>& GetCollector() const { return m_collector; }

private:
    // Has no initializer here, unlike m_target, because its first value is the constructor's
    // argument. There is no setter, so the collector is chosen when the attribute is made.
    TQuValue<TQuRef<KYxNode>> m_collector;
};

// Each class of such nodes, with its base.
#define KYX_PARAMETER_CONSUMERS(CLASS)                                                                                 \
    /* Features */                                                                                                     \
    CLASS(KYxClientFeatureCopier, KYxConsumerLink)                                                                     \
    CLASS(KYxHolePlacement, KYxConsumerLink)                                                                           \
    CLASS(KYxAreaLoftPointInputsCollector, KYxConsumerLink)                                                            \
    CLASS(KYxLoftSet, KYxConsumerLink)                                                                                 \
    CLASS(KYxLoftWire, KYxConsumerLink)                                                                                \
    CLASS(KYxStateCollector, KYxConsumerLink)                                                                          \
    CLASS(KYxStateSet, KYxConsumerLink)                                                                                \
    CLASS(KYxTransform, KYxConsumerLink)                                                                               \
    CLASS(KYxTransformer, KYxConsumerLink)                                                                             \
    CLASS(KYxTranslator, KYxTransformer)                                                                               \
    CLASS(KYxRayTranslator, KYxTransformer)                                                                            \
    CLASS(KYxRotator, KYxTransformer)                                                                                  \
    CLASS(KYxDirectComposer, KYxConsumerLink)                                                                          \
    CLASS(KYxDirectFeature, KYxConsumer)                                                                               \
    /* Patterns */                                                                                                     \
    CLASS(KYxRealToInt, KYxConsumerLink)                                                                               \
    CLASS(KYxInt, KYxConsumerLink)                                                                                     \
    CLASS(KYxPattern2, KYxConsumerLink)                                                                                \
    CLASS(KYxPatternIrregularSpacing, KYxConsumerLink)                                                                 \
    CLASS(KYxComponentPatternConstraint, KYxConsumerLink)                                                              \
    CLASS(KYxComponentPatternState, KYxConsumerLink)                                                                   \
    CLASS(KYxComponentPattern, KYxConsumer)                                                                            \
    /* Places, and parts of other documents */                                                                         \
    CLASS(KYxPlaneConstraint, KYxConsumerLink)                                                                         \
    CLASS(KYxUCSPlacement, KYxConsumerLink)                                                                            \
    CLASS(KYxJointOriginComposer, KYxConsumerLink)                                                                     \
    CLASS(KYxJointOrigin, KYxConsumerLink)                                                                             \
    CLASS(KYxCompInterfaceConstraint, KYxConsumerLink)                                                                 \
    CLASS(KYxCompInterfaceDefinition, KYxConsumerLink)                                                                 \
    CLASS(KYxDerivedTransformConstraint, KYxConsumerLink)                                                              \
    CLASS(KYxDerivedPartCopier, KYxConsumerLink)                                                                       \
    CLASS(KYxDerivedPart, KYxConsumer)

// For KYxLoftSet and KYxConsumerLink this gives a class KYxLoftSet, publicly derived from
// KYxConsumerLink, with its meta data and a default constructor. The constructor is only declared,
// so each class in the list also needs a definition in a source file.
#define KYX_DECLARE_CONSUMER(name, base)                                                                               \
    class name : public base                                                                                           \
    {                                                                                                                  \
        TQU_META(name)                                                                                                 \
                                                                                                                       \
    public:                                                                                                            \
        name();                                                                                                        \
    };
// Declares the classes in the order of the list, so a base must come before what derives from it:
// KYxTransformer stands ahead of KYxTranslator, KYxRayTranslator and KYxRotator. No semicolon
// follows, as each expansion brings its own. The list itself stays defined, so that a source file
// can run another macro over it.
KYX_PARAMETER_CONSUMERS(KYX_DECLARE_CONSUMER)
#undef KYX_DECLARE_CONSUMER
