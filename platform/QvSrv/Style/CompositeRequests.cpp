/*
 * Hands out a new ZOxGenericCompositeRequest on each call, set up with a message and the mark that
 * it changes the model. The factories differ in their message alone, so choosing one decides what
 * the undo step is called and not what it can hold. Nothing is kept between calls, so two calls
 * give two separate composites.
 */
#include "QvSrv/Style/CompositeRequests.h"

#include "QvSrv/Appearance/Resources.h"
#include "QvSrv/Browser/Resources.h"
#include "QvSrv/Interface/Resources.h"
#include "QvSrv/Sketch/Resources.h"

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateHatchPatternCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_LOAD_HATCH_PATTERNS, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateLineTypeCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_LOAD_LINE_TYPES, TQU_CHANGES_MODEL);
}

// Cloned geometry goes under the paste message, so the user sees it as a paste.
SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateCloneSketchGeomsCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_PASTE, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateEditLayersCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_EDIT_LAYERS, TQU_CHANGES_MODEL);
}

// Purging is named as a deletion of styles; which ones go depends on the requests that are added.
SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreatePurgeCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_DELETE_STYLES, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateUpdateCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_UPDATE_STYLES, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateAddToFolderCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_ADD_TO_FOLDER, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateFacePropCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateRemoveCompInterfaceMembersCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_MOVE_INTERFACE, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateInterfacePropCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_EDIT_INTERFACE, TQU_CHANGES_MODEL);
}

// Has the same message as CreateFacePropCompositeRequest, so the name of the step doesn't tell
// which of the two made it.
SmartPtr<ZOxCompositChangeRequest> JYxCompositeRequests::CreateAppearanceChangeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_APPEARANCE, TQU_CHANGES_MODEL);
}
