// Makes steps of one part again in another one: with their own sketches, parameters and references.
#pragma once

#include "ky/Template/TemplateFeature.h"

#include <map>

// Each kind of step says itself how it is copied (KYxFeature::CopyTo). Whoever derives from this class says what stands
// for geometry that isn't copied.
class KYxTemplateCopy
{
public:
    KYxTemplateCopy(const TQuRef<KYxPart>& part, kyx::CopyTranslator* translator)
        : m_part(part), m_parameters(part->GetFragment()), m_translator(translator)
    {
    }
    virtual ~KYxTemplateCopy() = default;

    // --- For a step that copies itself
    const TQuRef<KYxPart>& GetPart() const { return m_part; } // in which the copies are
    kyx::CopyTranslator* GetTranslator() const { return m_translator; }
    const TQuRef<KYxBody>& GetBody() const { return m_body; } // into which solids go; empty: the first one makes it
    void SetBody(const TQuRef<KYxBody>& body) { m_body = body; }

    virtual JAxResult Refer(const KYxWorkReference& from, const KYxFeature& user, KYxWorkReference& to) = 0;
    // Puts the copy of a sketch where it belongs.
    virtual void Place(const KYxPlanarSketch& from, KYxPlanarSketch& to) = 0;
    // The copies stand where the originals do, so that they can do without a sketch that is gone.
    virtual bool StayInPlace() const { return false; }

    TQuRef<KYxNode> CopyOf(const TQuRef<KYxNode>& node) const;
    _GeomId FindCopied(const _GeomId& entity) const; // empty when somebody else has made it, too
    void AddCopy(const TQuRef<KYxNode>& original, const TQuRef<KYxNode>& copy) { m_copies[original] = copy; }
    kyx::ParameterCopies& GetParameters() { return m_parameters; }

protected:
    using Step = TQuRef<KYxFeature>;

    JAxResult Copy(const Step& from, Step& to);
    JAxResult Finish(); // when all steps are there

    // The copy when the geometry is of copied steps alone; empty otherwise.
    KYxWorkReference FindCopied(const KYxWorkReference& reference) const;

    void CopyTable(const TQuRef<KYxTemplateArg>& from, KYxTemplateFeature& to) const; // empty: there is none

    TQuRef<KYxTemplateFeature> Group(const std::wstring& kind, const std::vector<Step>& steps,
                                     const std::vector<TQuRef<KYxTemplateArg>>& args);

    TQuRef<KYxPart> m_part;
    TQuRef<KYxBody> m_body;
    kyx::ParameterCopies m_parameters;

private:
    void CopyPaints() const;
    _GeomId Rename(const _GeomId& entity) const;

    kyx::CopyTranslator* m_translator;
    std::map<TQuRef<KYxNode>, TQuRef<KYxNode>> m_copies;
};
