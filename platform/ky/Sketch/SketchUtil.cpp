/*
 * Collects what a plane sketch holds through its constraints and geometries, and reduces a block
 * to a number by which its content can be compared. Texts and pictures come from constraints,
 * block instances from geometries. Definitions are found by following instances into nested
 * blocks, or among the features of the component that owns a fragment. Nothing is kept between
 * calls.
 */
#include "ky/Sketch/SketchUtil.h"

#include "ky/Part/Part.h"
#include "tqu/RefsOf.h"

#include <algorithm>

namespace {
// Texts and pictures depend on the constraint that holds them.
template <class Object, class Constraint>
std::vector<TQuRef<Object>> GetHeld(const KYxPlanarSketch& sketch, TQuRef<Object> (Constraint::*get)() const)
{
    std::vector<TQuRef<Object>> objects;
    for (const TQuRef<KYxConstraint2>& each : sketch.GetConstraints())
        if (const auto constraint = TQuRefCast<Constraint>(each))
            if (const TQuRef<Object> object = ((*constraint).*get)())
                objects.push_back(object);
    return objects;
}

// A block enters the list before its own instances are followed, so one met again, even inside
// itself, ends the descent there. If A holds B, a sketch with A and then B gives A, B.
void AddBlocks(const KYxPlanarSketch& sketch, std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks)
{
    for (const TQuRef<KYxRigidSetInstance2>& instance : KYxSketchUtil::GetSketchBlockInstances(sketch))
        if (const TQuRef<KYxSketchRigidSetDef> block = instance->GetBlock();
            block && !std::ranges::count(blocks, block)) {
            blocks.push_back(block);
            AddBlocks(*block, blocks);
        }
}

// Names stand in quotes.
std::wstring WithoutNames(const std::wstring& text)
{
    std::wstring rest;
    bool isName = false;
    for (const wchar_t c : text) {
        // The quotes go too: "Hole" 5 leaves the blank and the 5. One without its partner drops
        // all that follows it.
        if (c == L'"')
            isName = !isName;
        else if (!isName)
            rest += c;
    }
    return rest;
}
} // namespace

std::vector<TQuRef<KYxString>> KYxSketchUtil::GetText(const KYxPlanarSketch& sketch)
{
    return GetHeld(sketch, &KYxTextPointConstraint::GetString);
}

std::vector<TQuRef<KYxPicture>> KYxSketchUtil::GetPictures(const KYxPlanarSketch& sketch)
{
    return GetHeld(sketch, &KYxPictureFrameConstraint::GetPicture);
}

std::vector<TQuRef<KYxRigidSetInstance2>> KYxSketchUtil::GetSketchBlockInstances(const KYxPlanarSketch& sketch)
{
    return TQuRefsOf<KYxRigidSetInstance2>(sketch.GetGeometries());
}

std::vector<TQuRef<KYxSketchRigidSetDef>> KYxSketchUtil::GetSketchBlockDefs(const KYxPlanarSketch& sketch)
{
    std::vector<TQuRef<KYxSketchRigidSetDef>> blocks;
    AddBlocks(sketch, blocks);
    return blocks;
}

std::vector<TQuRef<KYxSketchRigidSetDef>> KYxSketchUtil::GetAllSketchRigidSetDefs(const KYxFragment& fragment)
{
    // An owner that is no component gives an empty list.
    const auto component = TQuRefCast<KYxComponent>(fragment.GetOwner());
    return component ? TQuRefsOf<KYxSketchRigidSetDef>(component->GetAllFeatures())
                     : std::vector<TQuRef<KYxSketchRigidSetDef>>();
}

size_t KYxSketchUtil::GetCheckSum(const KYxSketchRigidSetDef& block)
{
    std::vector<std::wstring> content;
    for (const TQuRef<KYxGeometry2>& geometry : block.GetGeometries())
        content.push_back(WithoutNames(geometry->Describe()));
    for (const TQuRef<KYxConstraint2>& constraint : block.GetConstraints()) {
        std::wstring text = std::to_wstring(constraint->GetType());
        // These keep their order, unlike the entries as a whole, so the same ends bound the other
        // way round make another text.
        for (const TQuRef<KYxGeometry2>& bound : constraint->GetGeometries())
            text += bound ? WithoutNames(bound->Describe()) : std::wstring();
        if (const auto held = TQuRefCast<KYxTextPointConstraint>(constraint); held && held->GetString())
            text += held->GetString()->GetValue();
        content.push_back(text);
    }
    std::ranges::sort(content); // a copy may have been drawn in another order
    std::wstring all;
    // The line break keeps entries apart: "ab", "c" would otherwise read like "a", "bc".
    for (const std::wstring& each : content)
        all += each + L'\n';
    return std::hash<std::wstring>()(all);
}
