// Empty composites for changes that a command collects and that are one undo step of that name.
#pragma once

#include "QvSrv/Style/Resources.h"
#include "ZOSrv/CompositeRequest.h"

class QVxCompositeRequests
{
public:
    static SmartPtr<ZOxCompositChangeRequest> CreateHatchPatternCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateLineTypeCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateCloneSketchGeomsCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateEditLayersCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreatePurgeCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateUpdateCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateAddToFolderCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateFacePropCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateRemoveCompInterfaceMembersCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateInterfacePropCompositeRequest();
};

class JYxCompositeRequests
{
public:
    static SmartPtr<ZOxCompositChangeRequest> CreateAppearanceChangeRequest(); // of whatever the user has picked
};

// Adds to libraries, which belong to no document.
class QVxSaveStyleCompositeReq : public ZOxCompositNoTxnRequest
{
public:
    QVxSaveStyleCompositeReq() : ZOxCompositNoTxnRequest(MSG_QV_SAVE_STYLES, TQU_CHANGES_FILES) {}
};
