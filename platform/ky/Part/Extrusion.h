// What the closed curves of a sketch bound, moved up from its plane: a body of its own, or joined to or cut from one.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/OutlineTool.h"

class KYxExtrusion : public KYxBodyFeature
{
    TQU_META(KYxExtrusion)

public:
    enum class EOperation : uint8_t // files and transcripts hold the numbers
    {
        NewBody,
        Join, // above the sketch
        Cut,  // below it, into the body
    };
    friend constexpr EOperation TQuLast(EOperation) { return EOperation::Cut; }

    struct Definition
    {
        TQuRef<KYxPlanarSketch> sketch{};
        std::wstring length{}; // an expression; a negative one goes the other way
        EOperation operation = EOperation::NewBody;
        TQuRef<KYxBody> target{}; // of all but a new body
        // Without a target it is the body that the solid meets; it changes all others that this meets.
        bool findsTarget = false;
        const KYxExtrusion* original = nullptr; // that has lost its sketch: the copy has the same outline
    };

    KYxExtrusion();

    static JAxResult Create(const TQuRef<KYxPart>& part, const Definition& definition,
                            TQuRef<KYxExtrusion>* created = nullptr);
    // With a parameter that is there already, which others may use too. The part isn't updated yet.
    static JAxResult Create(const TQuRef<KYxPart>& part, const Definition& definition, const TQuRef<KYxReal>& length,
                            TQuRef<KYxExtrusion>* created = nullptr);

    TQuRef<KYxPlanarSketch> GetSketch() const { return m_sketch; }
    TQuRef<KYxReal> GetLength() const { return m_length; }
    VYxBODY GetTool() const; // its own shape, whatever is done with that; empty when the sketch bounds nothing

    bool MakesBody() const override { return m_operation == EOperation::NewBody; }
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override; // also the sketch
    bool HasLostSource() const override; // also the outline, once nobody draws there any more
    std::vector<KYxFeatureDimInfo> GetDimensions() const override;
    JAxResult Compute() override;
    JAxResult CopyTo(KYxTemplateCopy& copies, TQuRef<KYxFeature>& copy) const override;
    std::wstring Describe() const override;

    // --- For other modules
    EOperation GetOperation() const { return m_operation; }

protected:
    bool IsWhole() const override { return KYxBodyFeature::IsWhole() && m_length; }
    void OnDependencyChanged() override;
    void Restore(const KYxBody& body, const VYxBODY& result) override;

private:
    double GetHeight() const; // above the sketch

    TQuValue<TQuRef<KYxPlanarSketch>> m_sketch{this, {}, "sketch"};
    TQuValue<TQuRef<KYxReal>> m_length{this, {}, "length"};
    TQuValue<EOperation> m_operation{this, EOperation::NewBody, "operation"};
    KYxOutlineTool m_tool{this};
};
