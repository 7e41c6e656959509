// Draws what one space sketch holds again, in it or in another one, with the constraints that hold between nothing
// else.
#pragma once

#include "ky/CopyTranslator.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <map>
#include <set>

namespace kyx {

class Sketch3dCopy
{
public:
    // With what the geometry can't be without. What is drawn later into the same sketch isn't copied.
    Sketch3dCopy(const TQuRef<KYxSketch3d>& source, const std::vector<TQuRef<KYxGeometry3>>& geometries);

    void SetTranslator(CopyTranslator* translator) { m_translator = translator; } // into another document
    JAxResult Draw(KYxSketch3d& target, const PkGeVector3d& way);                 // the part isn't updated yet

private:
    void Visit(const TQuRef<KYxGeometry3>& geometry);
    TQuRef<KYxGeometry3> DrawGeometry(KYxSketch3d& target, const TQuRef<KYxGeometry3>& geometry,
                                      const PkGeVector3d& way);
    JAxResult Bind(KYxSketch3d& target, const KYxConstraint3& constraint, const PkGeVector3d& way);
    TQuRef<KYxGeometry3> CopyOf(const TQuRef<KYxGeometry3>& original) const;

    TQuRef<KYxSketch3d> m_source;
    std::set<TQuRef<KYxGeometry3>> m_known;
    std::vector<TQuRef<KYxGeometry3>> m_geometries; // each after what it is drawn through
    std::vector<TQuRef<KYxConstraint3>> m_constraints;
    std::map<TQuRef<KYxGeometry3>, TQuRef<KYxGeometry3>> m_copies;
    CopyTranslator* m_translator = nullptr; // not owned; null within a document
};

} // namespace kyx
