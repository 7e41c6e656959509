/*
 * Turns a double click on a browser entry into a command for the main frame, and a click into a
 * selection object built from the entry and its path. Select is reached through BuildSelection of
 * the base template, which has already cast the entry to its class and pushed it onto the path, so
 * every path here ends in the entry itself. The Activate methods that send a command return false
 * whether or not they sent it.
 */
#include "Browser/DocumentEntryHelpers.h"

#include "Browser/ReferenceFeatureSelection.h"
#include "Browser/Resources.h"
#include "KU/Document.h"
#include "QvSrv/Document/LODUtil.h"
#include "Scene/Special/EntrySelections.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

// --- Model states ----------------------------------------------------------------------------------------------------

bool QVxModelStatesFolderEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    ZOxSceneDoc* document = DocumentOf(context);
    // The entry must belong to the document that shows the browser; the folder of a component seen
    // in an assembly's browser fails here. The null test of the document comes before the calls
    // that use it.
    const bool hasTable = entry && document && KAxDocUtil::DocumentOf(entry) == document &&
                          QVxLODUtil::IsModelStateOperationSupport(document) &&
                          QVxPartDeselUtil::FindDeselTable(document);
    // Only an assembly is asked for its in-place editor, so for a part with a table isBusy stays
    // false. hasTable stands first because it guarantees a document.
    const bool isBusy = hasTable && document->GetDocumentType() == QOxDocument::AssemblyDocument &&
                        document->GetInPlaceEditor()->IsConnected();
    if (hasTable && !isBusy)
        StartInFrame(ID_EDIT_MODEL_STATE_TABLE);
    return false;
}

void QVxModelStatesFolderEntryHelper::DoEntryAction(const TQuRef<QExEntry>&, const QExContext&, int action) const
{
    // 0 is the one action handled, the same number that IsEntryActionEnabled lets through.
    if (action == 0)
        StartInFrame(ID_MODEL_STATES_ACTION);
}

bool QVxModelStatesFolderEntryHelper::IsEntryActionEnabled(const TQuRef<QExEntry>&, const QExContext&, int action) const
{
    return action == 0 && ZOxUIUtil::IsCommandEnabled(ID_MODEL_STATES_ACTION);
}

SmartPtr<JAxSelection> QVxModelStatesFolderEntryHelper::Select(const TQuRef<QVxModelStatesFolderEntry>&,
                                                               const QExAbsPath& path) const
{
    // Looks in the document of the path's first entry, the top of the browser, not in that of the
    // clicked one.
    const auto table = QVxPartDeselUtil::FindDeselTable(KAxDocUtil::DocumentOf(path.GetEntries().front()));
    // A document without a table still gets its folder selected; only a table that lacks the
    // editable bit refuses it. Null makes BuildSelection return false and leave the caller's
    // selection as it was.
    if (table && !(table->GetStatus() & KYxDeselTable::kIsEditable))
        return nullptr;
    return MakeCounted<QVxModelStatesFolderSelection>(path);
}

bool QVxModelStateEntryHelper::Activate(const TQuRef<QExEntry>&, const QExContext& context) const
{
    if (QVxLODUtil::IsModelStateOperationSupport(DocumentOf(context)) && IsInScope(context))
        StartInFrame(ID_ACTIVATE_MODEL_STATE);
    return false;
}

SmartPtr<JAxSelection> QVxModelStateEntryHelper::Select(const TQuRef<QVxModelStateEntry>& entry,
                                                        const QExAbsPath& path) const
{
    return MakeCounted<QVxModelStateSelection>(path, entry);
}

// --- Others ----------------------------------------------------------------------------------------------------------

bool QVxRepresentationFolderEntryHelper::Activate(const TQuRef<QExEntry>&, const QExContext&) const
{
    // Sends no command and looks at neither entry nor context, and unlike its neighbours answers
    // true.
    ZOxDocUtil::RexecuteStaticCommands();
    return true;
}

SmartPtr<JAxSelection> QVxUserFolderFixedEntryHelper::Select(const TQuRef<QVxUserFolderFixedEntry>& entry,
                                                             const QExAbsPath& path) const
{
    return QVxBrowserHelper::SelectNode(entry->GetNode(), ComponentOf(path));
}

bool JUx3DPrinterDocEntryHelper::Activate(const TQuRef<QExEntry>&, const QExContext& context) const
{
    if (IsInScope(context))
        StartInFrame(ID_EDIT_3D_PRINT);
    return false;
}

SmartPtr<JAxSelection> JUx3DPrinterDocEntryHelper::Select(const TQuRef<JUx3DPrinterDocEntry>& entry,
                                                          const QExAbsPath& path) const
{
    return MakeCounted<QVx3DPrinterDocSelection>(entry->Get3DPrinterMgr(), path);
}

SmartPtr<JAxSelection> QVxReferenceFeatureEntryHelper::Select(const TQuRef<QVxReferenceFeatureEntry>& entry,
                                                              const QExAbsPath& path) const
{
    // The selection copies the label now, so it keeps this text if the entry is renamed later.
    return MakeCounted<QVxRFSelection>(path, entry->GetLabel(), entry->Feature(), entry);
}
