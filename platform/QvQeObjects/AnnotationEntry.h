// The annotations of a component in the model browser, in a folder of their own.
#pragma once

#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "Ze/Annotation/3DAnnotation.h"

class QVx3daFolderEntry : public QVxNodeFolderEntry
{
    TQU_META(QVx3daFolderEntry)

public:
    explicit QVx3daFolderEntry(const TQuRef<KYxComponent>& component);

    JAxStringResource GetFilter() const override; // that of what is in it
};

// What gathers annotations, or faces that they mean: see Ze/Annotation/CompositeAnnotation.h.
class QVx3daRecordEntry : public QVxNodeEntry
{
    TQU_META(QVx3daRecordEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    bool CanRename() const override { return true; }
};

class QVx3daEntry : public QVxNodeEntry
{
    TQU_META(QVx3daEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    bool CanRename() const override { return true; }
};
