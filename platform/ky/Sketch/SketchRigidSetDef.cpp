/*
 * Creates, deletes and searches blocks, each a sketch of its own that is listed in a folder. The
 * folder depends on the sketch for which the blocks were created, and that dependency is the link
 * both ways: Of looks for the folder among the sketch's dependents, and GetPlanarSketch reads the
 * folder's first dependency. The block keeps a reference to its folder as well.
 */
#include "ky/Sketch/SketchRigidSetDef.h"

#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxSketchRigidSetDef, KYxPlanarSketch)
TQU_META_IMPL(KYxSketchRigidSetDefsFolder, KYxNode)

KYxSketchRigidSetDef::KYxSketchRigidSetDef() = default;
KYxSketchRigidSetDefsFolder::KYxSketchRigidSetDefsFolder() = default;

TQuRef<KYxSketchRigidSetDef> KYxSketchRigidSetDef::Create(const TQuRef<KYxPlanarSketch>& sketch,
                                                          const std::wstring& name)
{
    const auto block = KYxComponent::Of(*sketch)->NewFeature<KYxSketchRigidSetDef>(L"Block");
    if (!name.empty())
        block->SetName(name);
    JAxGUID guid;
    guid.Randomize();
    block->SetGuid(guid);
    block->m_insertPoint = block->NewPoint({});
    TQuRef<KYxSketchRigidSetDefsFolder> folder = KYxSketchRigidSetDefsFolder::Of(*sketch);
    if (!folder) {
        folder = sketch->GetFragment()->New<KYxSketchRigidSetDefsFolder>();
        // The sketch must stay the first dependency. Without it Of would not find the folder, and
        // the next block would get another one.
        folder->SetDependencies({sketch});
    }
    folder->m_definitions.push_back(block);
    block->m_folder = folder;
    return block;
}

JAxResult KYxSketchRigidSetDef::DeleteBlocks(const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks)
{
    // All blocks are checked before any is changed. If A shows B, deleting B alone is refused, but
    // A and B may go together.
    for (const TQuRef<KYxSketchRigidSetDef>& block : blocks)
        for (const TQuRef<KYxNode>& dependent : block->GetDependents())
            if (const auto instance = TQuRefCast<KYxRigidSetInstance2>(dependent))
                if (const TQuRef<KYxPlanarSketch> around = instance->GetPlanarSketch();
                    std::ranges::find(blocks, around) == blocks.end())
                    return JAxResult(MSG_KY_BLOCK_IN_USE, {block->GetName(), around->GetName()});
    // All are emptied before the first is deleted, so that instances that show one of them within
    // another are gone by then.
    for (const TQuRef<KYxSketchRigidSetDef>& block : blocks) {
        const std::vector<TQuRef<KYxGeometry2>> drawn = block->GetGeometries();
        if (const JAxResult error = block->Delete({drawn.begin(), drawn.end()}); error.IsError())
            return error;
    }
    for (const TQuRef<KYxSketchRigidSetDef>& block : blocks)
        TQuRefDeleteTarget(block);
    return {};
}

TQuRef<KYxSketchRigidSetDefsFolder> KYxSketchRigidSetDef::GetFolder() const
{
    return TQuRefCast<KYxSketchRigidSetDefsFolder>(m_folder.Get());
}

bool KYxSketchRigidSetDef::Contains(const KYxSketchRigidSetDef& other) const
{
    // If A shows B and B shows C, A contains C. The search ends only as long as no block shows
    // itself through others.
    return this == &other || std::ranges::any_of(GetGeometries(), [&](const TQuRef<KYxGeometry2>& each) {
               const auto instance = TQuRefCast<KYxRigidSetInstance2>(each);
               return instance && instance->GetBlock() && instance->GetBlock()->Contains(other);
           });
}

TQuRef<KYxSketchRigidSetDefsFolder> KYxSketchRigidSetDefsFolder::Of(const KYxPlanarSketch& sketch)
{
    for (const TQuRef<KYxNode>& dependent : sketch.GetDependents())
        if (const auto folder = TQuRefCast<KYxSketchRigidSetDefsFolder>(dependent))
            return folder;
    return {};
}

TQuRef<KYxPlanarSketch> KYxSketchRigidSetDefsFolder::GetPlanarSketch() const
{
    return TQuRefCast<KYxPlanarSketch>(GetDependencies().at(0));
}

std::vector<TQuRef<KYxSketchRigidSetDef>> KYxSketchRigidSetDefsFolder::GetDefinitions() const
{
    std::vector<TQuRef<KYxSketchRigidSetDef>> definitions = m_definitions;
    // Removes empty references from the returned copy only; the stored list keeps them.
    std::erase(definitions, nullptr);
    return definitions;
}
