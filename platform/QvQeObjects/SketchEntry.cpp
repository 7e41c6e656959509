/*
 * Puts the blocks of a planar sketch below its entry in two levels: the sketch holds at most one
 * node, the folder, and the folder holds the definitions. QVxHolderEntry makes entries of both
 * lists.
 */
#include "QvQeObjects/SketchEntry.h"

TQU_TRANSIENT_META_IMPL(WUxSketchEntry, QVxHolderEntry)
TQU_TRANSIENT_META_IMPL(QVxSketchRigidSetDefsFolderEntry, QVxHolderEntry)
TQU_TRANSIENT_META_IMPL(QVxSketchRigidSetDefEntry, QVxNodeEntry)
TQU_TRANSIENT_META_IMPL(J4xSketch3dEntry, QVxNodeEntry)

std::vector<TQuRef<KYxNode>> WUxSketchEntry::GetHeld() const
{
    const auto sketch = TQuRefCast<KYxPlanarSketch>(GetObject());
    const auto folder = sketch ? KYxSketchRigidSetDefsFolder::Of(*sketch) : nullptr;
    if (!folder || folder->GetDefinitions().empty())
        return {};
    return {folder};
}

std::vector<TQuRef<KYxNode>> QVxSketchRigidSetDefsFolderEntry::GetHeld() const
{
    const auto blocks = GetFolder() ? GetFolder()->GetDefinitions() : std::vector<TQuRef<KYxSketchRigidSetDef>>();
    // A vector of the derived references doesn't convert to one of nodes, so the elements are
    // copied.
    return {blocks.begin(), blocks.end()};
}
