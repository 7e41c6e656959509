/*
 * Builds the command group of one document: the constructor creates each command for that document
 * and passes it straight to the base class's Add as a unique_ptr, so the group takes it over and
 * nothing here keeps a pointer. Besides camera and browser-tree commands, QVxReorderInterfaceCmd
 * and QVxFindWeldingSymbolCmd are added too.
 */
#include "Command/Navigation/ViewCmdGroup.h"

#include "Command/Browser/ExpandCommands.h"
#include "Command/Browser/FindInBrowserCmd.h"
#include "Command/CompInterface/Order/ReorderInterfaceCmd.h"
#include "Command/Navigation/LookAtCmd.h"
#include "Command/Navigation/PanCmd.h"
#include "Command/Navigation/Rotate/RotateCmd.h"
#include "Command/Navigation/RotateAtAngleCmd.h"
#include "Command/Navigation/SetPivotPointCmd.h"
#include "Command/View/ZoomCmd.h"
#include "Command/View/ZoomSelCmd.h"
#include "Command/View/ZoomWindowCmd.h"

QVxViewCmdGroup::QVxViewCmdGroup(ZOxSceneDoc* document) : ZOxDocCommandGroup(document)
{
    // A new command needs its own Add line here; every one gets the same document as the group
    // itself, so the pointer must be the one the group was made for.
    Add(std::make_unique<QVxPanCmd>(document));
    Add(std::make_unique<QVxZoomCmd>(document));
    Add(std::make_unique<QVxZoomWindowCmd>(document));
    Add(std::make_unique<QVxZoomSelCmd>(document));
    Add(std::make_unique<QVxRotateCmd>(document));
    Add(std::make_unique<QVxRotateAtAngleCmd>(document));
    Add(std::make_unique<QVxLookAtCmd>(document));
    Add(std::make_unique<QVxSetPivotPointCmd>(document));
    Add(std::make_unique<QVxBrowserCollapseAllCmd>(document));
    Add(std::make_unique<QVxBrowserExpandAllCmd>(document));
    Add(std::make_unique<QVxBrowserCollapseSelCmd>(document));
    Add(std::make_unique<QVxBrowserExpandSelCmd>(document));
    Add(std::make_unique<QVxReorderInterfaceCmd>(document));
    Add(std::make_unique<QVxFindWeldingSymbolCmd>(document));
}
