// Nodes that stand between a parameter and what the user knows: they depend on the parameter, and the object depends on
// them, or they name it.
#pragma once

#include "WyKernel/Scalar.h"
#include "ky/Part/Feature.h"
#include "ky/WorkFeature/Transform.h"

// Refers to one target node, or to none, and leaves all computing to others. Nodes in between
// derive from it, and features from KYxConsumer; those that bring parameters with them derive from
// KYxParameterOwner, which adds where they come from and which parameters they are. The list near
// the end pairs each concrete class with its base, and is expanded once here into declarations and
// once in the source file into definitions. A new plain class therefore needs only a new entry in
// the list.
class KYxConsumerLink : public KYxNode
{
    TQU_META(KYxConsumerLink)

public:
    KYxConsumerLink();

    const TQuRef<KYxNode>& GetTarget() const { return m_target; } // that it names, or empty
    // Replaces the earlier target; an empty reference clears it. The node keeps a single target,
    // so several need several nodes.
    void SetTarget(const TQuRef<KYxNode>& target) { m_target = target; }

private:
    // The owner, the empty start and the name are set here, which is why the constructor can be
    // defaulted.
    TQuValue<TQuRef<KYxNode>> m_target{this, {}, "target"};
};

// What such nodes lead to, as long as nothing computes it.
class KYxConsumer : public KYxFeature
{
    TQU_META(KYxConsumer)

public:
    KYxConsumer();

    // Succeeds or fails by nothing in the model: the result is a default one and no state changes.
    // KYxParameterOwner doesn't override it, so derived parts, derived components and finishes get
    // it too.
    JAxResult Compute() override { return {}; }
};

// Brings parameters of its own, which have a folder of theirs in the list of parameters.
class KYxParameterOwner : public KYxConsumer
{
    TQU_META(KYxParameterOwner)

public:
    enum EModelState : uint32_t
    {
        // One bit of a set, so test it with & and not with ==: a state of 0xA contains it, as 0xA
        // & 0x8 is 0x8. This class doesn't store the state itself.
        Suppressed = 0x8, // the model does without it
    };

    KYxParameterOwner();

    // Empty until SetSource is called. It returns a reference, so copy the text if it has to
    // outlast a later change.
    const std::wstring& GetSource() const { return m_source; } // the file from which it comes; a finish has a name
    void SetSource(const std::wstring& source) { m_source = source; }
    const std::wstring& GetOccurrence() const { return m_occurrence; } // of an assembly: the component there
    void SetOccurrence(const std::wstring& name) { m_occurrence = name; }
    // Check each entry before using it. Because a deleted parameter leaves an empty place, the
    // positions of the others don't shift.
    const std::vector<TQuRef<KYxScalar>>& GetParameters() const { return m_parameters; } // deleted ones are empty
    // Appends at the end without looking for the parameter first, so adding one twice lists it
    // twice. Nothing in this class takes an entry out again.
    void AddParameter(const TQuRef<KYxScalar>& parameter) { m_parameters.push_back(parameter); }

private:
    // Two separate values in one declaration, each with its own name; both start as empty texts.
    TQuValue<std::wstring> m_source{this, {}, "source"}, m_occurrence{this, {}, "occurrence"};
    // Holds references in the order in which AddParameter was called.
    TQuVector<TQuRef<KYxScalar>> m_parameters{this, "parameters"};
};

// The object stands in the browser below that collector, and is nothing of its own there.
class KYxBrowserCollectorChildAttribute : public KYxAttribute
{
    TQU_META(KYxBrowserCollectorChildAttribute)

public:
    // Without an argument the collector is empty, so whoever reads it has to expect that.
    explicit KYxBrowserCollectorChildAttribute(const TQuRef<KYxNode>& collector = {});

    const TQuRef<KYxNode>& GetCollector() const { return m_collector; }

private:
    // The constructor in the source file gives it owner, value and name together, since the value
    // is only known there. Nothing in the class changes it later.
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
    CLASS(KYxDerivedTransformConstraint, KYxConsumerLink)                                                              \
    CLASS(KYxDerivedPartCopier, KYxConsumerLink)                                                                       \
    CLASS(KYxDerivedPart, KYxParameterOwner)                                                                           \
    CLASS(KYxDerivedComponent, KYxParameterOwner)                                                                      \
    CLASS(JUxFinish, KYxParameterOwner)

// With KYxDerivedPart and KYxParameterOwner this writes a class KYxDerivedPart that derives from
// KYxParameterOwner and adds just meta data and a constructor. The matching macro in the source
// file defines that constructor; a class that needs members of its own can't come from here.
#define KYX_DECLARE_CONSUMER(name, base)                                                                               \
    class name : public base                                                                                           \
    {                                                                                                                  \
        TQU_META(name)                                                                                                 \
                                                                                                                       \
    public:                                                                                                            \
        name();                                                                                                        \
    };
// The order of the list counts, because a base must be complete before a class derives from it:
// KYxTransformer precedes its three derived classes. KYxParameterOwner, the base of the last three
// entries, is declared by hand above. Only the helper macro is undefined afterwards, as the source
// file still needs the list.
KYX_PARAMETER_CONSUMERS(KYX_DECLARE_CONSUMER)
#undef KYX_DECLARE_CONSUMER
