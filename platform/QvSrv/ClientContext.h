// What the services of this library's family need of the user interface. The library that has one offers it while it is
// loaded; in a program without a user interface there is none.
#pragma once

#include "Windows/Drawing/Image.h"
#include "ky/ProgressMonitor.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Ref.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CCmdTarget;
class CCmdUI;
class CDialog;
class KYxNode;
class VOxDisplayListNode;
class VOxGraphicsContext;
class ZOxSceneDoc;
class ZOxSelection;
struct SIZE;
template <class T> class SmartPtr;

class QVxKAxClientContext
{
public:
    static QVxKAxClientContext* Get(); // null when there is none

    QVxKAxClientContext(const QVxKAxClientContext&) = delete;
    QVxKAxClientContext& operator=(const QVxKAxClientContext&) = delete;
    virtual ~QVxKAxClientContext();

    // --- Documents and the browser
    virtual bool CloseFramesWithoutSave(const std::vector<ZOxSceneDoc*>& documents) = 0; // false: one stayed open
    virtual void PrepareBrowsersForFullRebuild() = 0;
    virtual void ApplyBrowserState(ZOxSceneDoc* document, const std::vector<uint16_t>& state) = 0;
    virtual std::vector<uint16_t> GetBrowserState(ZOxSceneDoc* document) = 0; // empty without a browser
    virtual bool IsAutoExpandRepresentations() = 0;
    virtual bool GetNextWindowPreference() = 0; // whether blue dots are hidden

    // --- Views
    virtual VOxGraphicsContext* GetFirstViewGraphicsContext(ZOxSceneDoc* document) = 0; // null: it shows no scene
    virtual bool IsModelView(const VOxGraphicsContext& context) = 0; // it shows the edges of the model alone
    virtual Image GetPreviewThumbnail(ZOxSceneDoc* document, const SIZE& size, bool asShown) = 0;
    virtual double GetSnapDistance() = 0;                                       // pixels
    virtual void SetInactiveSplineHandleSelector(VOxDisplayListNode& node) = 0; // lets the user pick the handle

    // --- What is edited in its place in an assembly
    virtual PkGeMatrix3d GetEditTargetTransform() = 0; // to the coordinates of the assembly
    virtual void EnableAdaptiveForEditTarget() = 0;    // it follows what it is assembled to

    // --- Commands
    virtual bool IsSpecialCommandActive() = 0;
    virtual bool AllowTestToolbar() = 0;
    virtual void UpdateLinePropertiesToolBar(bool refill) = 0;
    // Whether the target says how the command's button looks.
    virtual bool RouteUpdateCommandUI(CCmdTarget& target, uint32_t command, CCmdUI& ui) = 0;
    virtual bool IsFeatureDimensionSelection(const SmartPtr<ZOxSelection>& selection) = 0;
    // Selects those of the nodes that are drawn in a space sketch, and starts the command that goes on with them.
    virtual void PreselectSketch3dGeometry(ZOxSceneDoc& document, const std::vector<TQuRef<KYxNode>>& nodes) = 0;

    // --- What the user is told
    virtual void SetStatusText(std::wstring_view text) = 0;
    virtual int ShowWarningA() = 0; // two files are linked to the same folder of parameters
    virtual int ShowWarningB() = 0;
    enum EUpdate : int
    {
        UpdateBegins = 0,
        UpdateGoesOn = 1,
        UpdateEnds = 2,
    };
    virtual void NotifyUpdate(int kind, const std::wstring& text) = 0;
    // Shows how far a long operation is, or takes that away again.
    virtual void ShowProgress(std::unique_ptr<CDialog>& dialog, std::unique_ptr<KYxProgressMonitor>& monitor,
                              bool create, bool hide) = 0;

protected:
    QVxKAxClientContext();
};
