// The analyses that a document keeps, in the model browser.
#include "QvQeObjects/AnalysisEntry.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
TQuRef<QVxNodeFolderEntry> NewAnalysisFolder(TQuSegment& segment, const TQuRef<KYxComponent>& component)
{
    return TQuNew<QVxATFolderEntry>(segment, component);
}

const QVxKindOf<VOxAnalysisSetup> s_analyses({
    .list = &QVxListFollowers<VOxAnalysisSetup>,
    .newFolder = &NewAnalysisFolder,
    .newEntry = &QVxNewEntry<QVxATEntry>,
});
} // namespace
