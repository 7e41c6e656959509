/*
 * Selects work features and coordinate systems within their component, and starts the editing of
 * planes and coordinate systems in the active view.
 */
#include "Browser/WorkFeatureEntryHelpers.h"

#include "Command/UCS/Resources.h"
#include "Command/WorkFeature/Resources.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "ZOUI/DocUtil.h"

bool CGEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const auto known = TQuRefCast<QVxCGEntry>(entry);
    // StartInView stands last because it ends running commands; it is reached only for a plane
    // that may be edited, either in scope or by the exception for other components.
    return known && known->IsWorkPlaneType() && (IsInScope(context) || CanEditOutOfScope(entry, context)) &&
           StartInView(context, ID_CG_EDIT_PLANE_VALUE);
}

SmartPtr<JAxSelection> CGEntryHelper::Select(const TQuRef<QVxCGEntry>& entry, const QExAbsPath& path) const
{
    return QVxWorkFeatureSelection::Make(entry->Geometry(), ComponentOf(path));
}

bool QVxUCSEntryHelper::Activate(const TQuRef<QExEntry>& entry, const QExContext& context) const
{
    const auto known = TQuRefCast<QVxUCSEntry>(entry);
    if (!known || !known->FunctionalInCurrentContext(context))
        return false;
    ZOxDocUtil::RexecuteStaticCommands();
    const auto* util = TQu::StaticInterfaceSet().Find<QOxUCSUtil>(JAxGuidForQOxUCSUtil);
    // Without the registered interface the system counts as editable. The method returns true even
    // if no editing starts.
    if (IsInScope(context) && (!util || util->IsEditable(known->UCS())))
        StartInView(context, ID_UCS_EDIT);
    return true;
}

SmartPtr<JAxSelection> QVxUCSEntryHelper::Select(const TQuRef<QVxUCSEntry>& entry, const QExAbsPath& path) const
{
    // The context is built from the path alone; a system that doesn't function there can't be
    // selected.
    return entry->FunctionalInCurrentContext(QExContext(path)) ? QVxUCSSelection::Make(entry->UCS(), ComponentOf(path))
                                                               : nullptr;
}

bool OriginFolderEntryHelper::BuildSelection(SmartPtr<JAxSelection>& selection, const TQuRef<QExEntry>& entry,
                                             const QExAbsPath& parent) const
{
    // Replaces BuildSelection rather than Select, because the base would return true once a
    // selection was made.
    QExAbsPath path = parent;
    path.Push(entry);
    selection = MakeCounted<QVxOriginFolderSelection>(path);
    return false;
}
