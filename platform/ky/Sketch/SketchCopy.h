// Draws what one plane sketch holds again, elsewhere in it or in another one: with its line properties, and with the
// constraints and dimensions that hold between nothing else.
#pragma once

#include "ky/CopyTranslator.h"
#include "ky/Sketch/SketchUtil.h"

#include <map>
#include <set>

namespace kyx {

class SketchCopy
{
public:
    // With what the objects can't be without. What is drawn later into the same sketch isn't copied.
    SketchCopy(const TQuRef<KYxPlanarSketch>& source, const std::vector<TQuRef<KYxNode>>& objects);
    explicit SketchCopy(const TQuRef<KYxPlanarSketch>& source); // of all that it holds

    PkGePoint2d GetMiddle() const; // of the box around it all

    void SetTranslator(CopyTranslator* translator) { m_translator = translator; } // into another document

    // The part isn't updated yet.
    JAxResult Draw(KYxPlanarSketch& target, const PkGeVector2d& way);

    const std::map<TQuRef<KYxGeometry2>, TQuRef<KYxGeometry2>>& GetCopies() const { return m_copies; } // by originals

    // A block with the same content. In another model it stays the same block, so that it is copied there only once.
    static JAxResult CopyBlock(const KYxSketchRigidSetDef& block, const TQuRef<KYxPlanarSketch>& owner,
                               CopyTranslator* translator, TQuRef<KYxSketchRigidSetDef>& copy);

private:
    void Visit(const TQuRef<KYxNode>& object);
    void DrawText(KYxPlanarSketch& target, const KYxString& text, const PkGeVector2d& way);
    void DrawTextAlong(const KYxString& text, const TQuRef<KYxLine2>& line);
    void TakeText(const KYxString& text, KYxString& copy) const;
    void DrawPicture(KYxPlanarSketch& target, const KYxPicture& picture, const PkGeVector2d& way);
    JAxResult DrawInstance(KYxPlanarSketch& target, const TQuRef<KYxRigidSetInstance2>& instance,
                           const PkGeVector2d& way);
    TQuRef<KYxGeometry2> DrawGeometry(KYxPlanarSketch& target, const TQuRef<KYxGeometry2>& geometry,
                                      const PkGeVector2d& way);
    JAxResult Bind(KYxPlanarSketch& target, const KYxConstraint2& constraint, const PkGeVector2d& way);
    void Take(const TQuRef<KYxGeometry2>& original, const TQuRef<KYxGeometry2>& copy);
    template <class Geometry> TQuRef<Geometry> CopyOf(const TQuRef<Geometry>& original) const
    {
        const auto found = m_copies.find(original);
        return found == m_copies.end() ? nullptr : TQuRefCast<Geometry>(found->second);
    }
    std::vector<TQuRef<KYxPoint2>> CopiesOf(const std::vector<TQuRef<KYxPoint2>>& points) const;

    TQuRef<KYxPlanarSketch> m_source;
    std::set<TQuRef<KYxNode>> m_known;
    // These draw points and lines of their own.
    std::vector<TQuRef<KYxString>> m_texts;
    std::vector<TQuRef<KYxPicture>> m_pictures;
    std::vector<TQuRef<KYxRigidSetInstance2>> m_instances;
    std::vector<TQuRef<KYxGeometry2>> m_geometries; // each after what it is drawn through
    std::vector<TQuRef<KYxConstraint2>> m_constraints;
    std::map<TQuRef<KYxGeometry2>, TQuRef<KYxGeometry2>> m_copies;
    CopyTranslator* m_translator = nullptr; // not owned; null within a document
};

} // namespace kyx
