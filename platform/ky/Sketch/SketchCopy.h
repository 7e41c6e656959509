// Draws what one plane sketch holds again, elsewhere in it or in another one: with its line properties, and with the
// constraints and dimensions that hold between nothing else.
#pragma once

#include "ky/Sketch/SketchCopyBase.h"
#include "ky/Sketch/SketchUtil.h"

namespace kyx {

class SketchCopy : public SketchCopyBase<KYxPlanarSketch, KYxDimensionConstraint2>
{
public:
    // With what the objects can't be without.
    SketchCopy(const TQuRef<KYxPlanarSketch>& source, const std::vector<TQuRef<KYxNode>>& objects);
    explicit SketchCopy(const TQuRef<KYxPlanarSketch>& source); // of all that it holds

    PkGePoint2d GetMiddle() const; // of the box around it all

    // The part isn't updated yet.
    JAxResult Draw(KYxPlanarSketch& target, const PkGeVector2d& way);

    // A block with the same content. In another model it stays the same block, so that it is copied there only once.
    // What it holds is added to the copies by originals, if they are given.
    static JAxResult CopyBlock(const KYxSketchRigidSetDef& block, const TQuRef<KYxPlanarSketch>& owner,
                               CopyTranslator* translator, TQuRef<KYxSketchRigidSetDef>& copy,
                               ParameterCopies* parameters = nullptr, // see SetParameters
                               decltype(Copies::copies)* contents = nullptr);

private:
    bool VisitOther(const TQuRef<KYxNode>& object) override;
    TQuRef<KYxString> DrawText(const KYxString& text);
    void DrawPicture(const KYxPicture& picture);
    JAxResult DrawInstance(const TQuRef<KYxRigidSetInstance2>& instance);

    // These draw points and lines of their own.
    std::vector<TQuRef<KYxString>> m_texts;
    std::vector<TQuRef<KYxPicture>> m_pictures;
    std::vector<TQuRef<KYxRigidSetInstance2>> m_instances;
};

} // namespace kyx
