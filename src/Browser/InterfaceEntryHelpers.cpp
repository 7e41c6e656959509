/*
 * Finds the scene node of a component interface and selects it there, and starts the edit command
 * for one class of interface entries. The browser path has to be translated first, because the
 * node is looked up with that scene path.
 */
#include "Browser/InterfaceEntryHelpers.h"

#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/PathUtil.h"

SmartPtr<JAxSelection> QVxSelectInterface(const TQuRef<TQuIDed>& object, const QExAbsPath& path)
{
    VOxScenePath scene;
    QVxPathUtil::PathToPath(path, scene);
    const TQuRef<QVxCompInterfaceNode> glyph = QVxPathUtil::PushNodeOf<QVxCompInterfaceNode>(object, scene);
    if (!glyph)
        return nullptr;
    // The composite node also passes as a plain one, so it must be tested first.
    if (TQuRefCast<QVxCompositeCompInterfaceNode>(glyph))
        return MakeCounted<QVxCompositeCompInterfaceSelection>(scene, PkGePoint3d());
    return MakeCounted<QVxCompInterfaceSelection>(scene, PkGePoint3d());
}

bool QIxCompInterfaceEntryHelper::Activate(const TQuRef<QExEntry>&, const QExContext& context) const
{
    if (!IsInScope(context))
        return false;
    StartInFrame(ID_EDIT_COMPONENT_INTERFACE);
    return true;
}
