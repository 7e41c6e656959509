/*
 * Defines the folder that lists a component's VOxAnalysisSetup objects, and the entry of a single
 * one, which counts as inactive when its object isn't a setup.
 */
#include "QvQeObjects/AnalysisEntry.h"

#include "QvQeObjects/Resources.h"
#include "QvVoObjects/ObjectKind.h"

TQU_TRANSIENT_META_IMPL(QVxATFolderEntry, QVxNodeFolderEntry)
TQU_TRANSIENT_META_IMPL(QVxATEntry, QVxNodeEntry)

QVxATFolderEntry::QVxATFolderEntry(const TQuRef<KYxComponent>& component)
    : QVxNodeFolderEntry(MSG_QV_ANALYSES_FOLDER, component, &QVxListFollowers<VOxAnalysisSetup>)
{
}

bool QVxATEntry::IsActive() const
{
    const TQuRef<VOxAnalysisSetup> setup = GetSetup();
    return setup && setup->IsActive();
}
