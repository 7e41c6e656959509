// The entries of the analyses of surfaces, and of their folder.
#pragma once

#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "ky/Analysis/AnalysisSetup.h"

class QVxATFolderEntry : public QVxNodeFolderEntry
{
    TQU_META(QVxATFolderEntry)

public:
    explicit QVxATFolderEntry(const TQuRef<KYxComponent>& component);

    const TQuRef<KYxComponent>& GetTarget() const { return GetComponent(); } // whose analyses are in it
};

class QVxATEntry : public QVxNodeEntry
{
    TQU_META(QVxATEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    TQuRef<VOxAnalysisSetup> GetSetup() const { return TQuRefCast<VOxAnalysisSetup>(GetObject()); }
    bool IsActive() const override;
    bool CanRename() const override { return true; }
};
