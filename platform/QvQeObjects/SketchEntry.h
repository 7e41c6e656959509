// The entries of sketches. Blocks stand below the sketch in which they were defined, in a folder.
#pragma once

#include "QvQeObjects/NodeEntry.h"
#include "ky/Sketch/SketchRigidSetDef.h"

class WUxSketchEntry : public QVxHolderEntry
{
    TQU_META(WUxSketchEntry)

public:
    using QVxHolderEntry::QVxHolderEntry;

protected:
    std::vector<TQuRef<KYxNode>> GetHeld() const override; // the folder, as long as there is a block in it
};

class QVxSketchRigidSetDefsFolderEntry : public QVxHolderEntry
{
    TQU_META(QVxSketchRigidSetDefsFolderEntry)

public:
    using QVxHolderEntry::QVxHolderEntry;

    TQuRef<KYxSketchRigidSetDefsFolder> GetFolder() const
    {
        return TQuRefCast<KYxSketchRigidSetDefsFolder>(GetObject());
    }

protected:
    std::vector<TQuRef<KYxNode>> GetHeld() const override;
};

class QVxSketchRigidSetDefEntry : public QVxNodeEntry
{
    TQU_META(QVxSketchRigidSetDefEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;
};

class J4xSketch3dEntry : public QVxNodeEntry
{
    TQU_META(J4xSketch3dEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;
};
