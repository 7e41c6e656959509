/*
 * Handles clicks and double clicks on the browser's analysis folder and on single analyses. Both
 * helpers first make sure that the entry belongs to the part being edited; for other entries they
 * select nothing and start nothing. A double click on the folder returns to the static command,
 * one on an analysis starts commands in the view according to its state.
 */
#include "Browser/AnalysisEntryHelpers.h"

#include "Command/Analysis/Resources.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "Scene/Special/Browser/AnalysisSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"

namespace {
bool IsOfEditedPart(const TQuRef<QExEntry>& entry)
{
    ZOxSceneDoc* document = nullptr;
    // IsATContext has to come first, as it fills in the document with which the entry's own is
    // compared.
    return QVxATCommon::IsATContext(document) && KAxDocUtil::DocumentOf(entry) == document;
}
} // namespace

bool QVxATFolderEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const ZOxSceneDoc* shownIn = DocumentOf(context);
    if (!IsOfEditedPart(entry) || !shownIn)
        return false;
    // If the running commands may not be ended they go on, yet the double click still counts as
    // handled.
    if (ZOxUnsavedWork::MayEndCommands(*shownIn->UI()))
        shownIn->UI()->ActivateStaticCommand();
    return true;
}

SmartPtr<JAxSelection> QVxATFolderEntryHelper::Select(const TQuRef<QVxATFolderEntry>& entry,
                                                      const QExAbsPath& path) const
{
    return IsOfEditedPart(entry) ? MakeCounted<QVxATFolderSelection>(path) : nullptr;
}

bool QVxATEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const auto analysis = TQuRefCast<QVxATEntry>(entry);
    const TQuRef<VOxAnalysisSetup> setup = analysis ? analysis->GetSetup() : nullptr;
    if (!setup || !IsOfEditedPart(entry))
        return false;
    // Both states are read before a command starts that may change them. Inactive and hidden:
    // activate, then show. Active and hidden: show. Inactive and shown: activate. If activating
    // fails to start, showing isn't tried.
    const bool isActive = setup->IsActive(), isShown = setup->IsVisible();
    if (isActive && isShown)
        StartInView(context, ID_EDIT_ANALYSIS);
    else if ((isActive || StartInView(context, ID_ACTIVATE_ANALYSIS)) && !isShown)
        StartInView(context, ID_SHOW_ANALYSES);
    return true;
}

SmartPtr<JAxSelection> QVxATEntryHelper::Select(const TQuRef<QVxATEntry>& entry, const QExAbsPath& path) const
{
    return entry->GetSetup() && IsOfEditedPart(entry)
               ? MakeCounted<QVxATSelection>(entry->GetSetup(), path, entry->GetLabel())
               : nullptr;
}
