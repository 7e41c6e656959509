// Makes steps of one part again in another one: with their own sketches, parameters and references.
#pragma once

#include "ky/Part/Extrusion.h"
#include "ky/Template/TemplateFeature.h"

#include <map>

// The base knows how steps are copied. Whoever derives from it says what stands for geometry that isn't copied.
class KYxTemplateCopy
{
public:
    KYxTemplateCopy(const TQuRef<KYxPart>& part, kyx::CopyTranslator* translator)
        : m_part(part), m_translator(translator)
    {
    }
    virtual ~KYxTemplateCopy() = default;

protected:
    using Step = TQuRef<KYxFeature>;

    virtual JAxResult Refer(const KYxWorkReference& from, const KYxFeature& user, KYxWorkReference& to) = 0;
    // Puts the copy of a sketch where it belongs.
    virtual void Place(const KYxPlanarSketch& from, KYxPlanarSketch& to) = 0;

    JAxResult Copy(const Step& from, Step& to);
    JAxResult LinkParameters(); // whose expressions name others that were copied too

    // The copy when the geometry is of copied steps alone; empty otherwise.
    KYxWorkReference FindCopied(const KYxWorkReference& reference) const;
    TQuRef<KYxNode> CopyOf(const TQuRef<KYxNode>& node) const;

    TQuRef<KYxTemplateFeature> Group(const std::wstring& kind, const std::vector<Step>& steps,
                                     const std::vector<TQuRef<KYxTemplateArg>>& args);

    TQuRef<KYxPart> m_part;
    TQuRef<KYxBody> m_body; // into which solids go; empty: the first one makes it
    std::map<TQuRef<KYxReal>, TQuRef<KYxReal>> m_parameters;
    std::map<TQuRef<KYxReal>, std::wstring> m_given; // by the originals, instead of their expressions

private:
    JAxResult CopySketch(const TQuRef<KYxPlanarSketch>& from, Step& to);
    JAxResult CopyExtrusion(const KYxExtrusion& from, Step& to);
    JAxResult CopyWorkFeature(const KYxGeometry3& from, Step& to);
    JAxResult CopyParameter(const TQuRef<KYxReal>& from, const TQuRef<KYxReal>& to);
    _GeomId Rename(const _GeomId& entity) const;

    kyx::CopyTranslator* m_translator;
    std::map<TQuRef<KYxNode>, TQuRef<KYxNode>> m_copies;
};
