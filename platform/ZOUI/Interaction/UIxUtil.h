// What the framework asks the library of the modeling commands for, without linking to it.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "MFC/Wnd.h"
#include "VOData/ScenePath.h"
#include "ZOUI/Interaction/GlyphTypes.h"
#include "ZOUI/Interaction/PreviewRequest.h"
#include "ZOUI/Interaction/Select.h"
#include "pkge232/Geometry2d.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Interface.h"

#include <memory>

// Lets the interaction framework use operations that another library implements: callers see pure
// virtual functions and fetch the object behind them at run time by its GUID. The lookup can come
// back with null, so a caller has to test the result before the first call. What the creating
// functions make comes back in a unique_ptr and belongs to the caller. The functions for dialog
// controls work in two directions: updates bring an input's state to its control, while clicks and
// commits carry the user's action back to the input.
class JEVxSelectButton;
class JEVxWnd;
class QVxGlyph;
class QVxSelectButton;
class QVxTriadModifier;
class VOxSceneView;
class VOxSceneViewObserver;
class VOxSelectionController;
class WAxInteractor;
class WAxModifier;
class ZOxEnvironment;
class ZOxMiniToolbar;
class ZOxRvecControllerMgr;
class ZOxRvecDataSource;
class ZOxState;
class ZOxSynchronizedRvecs;
// An incomplete type here, like ZOxMiniToolbar. Code that destroys a unique_ptr to one of them
// needs its full definition, since the default deleter can't delete an incomplete type.
struct QVxGlyphContainer;
struct YUxEvent;

// The key for the lookup in Get. An implementation has to be registered under this same value or
// it isn't found, so the text can't be changed on one side alone.
constexpr JAxGUID JAxGuidForQOxUIxUtil = JAxGUID::FromName("QOxUIxUtil");

// Calls go through the virtual table, so adding, removing or reordering a function changes the
// layout for both sides. The framework and the implementing library have to be built from the same
// declaration.
class QOxUIxUtil : public QOxStaticInterface
{
public:
    // Nothing is cached here: each call asks the set again, so the answer is the one that holds at
    // that moment.
    static QOxUIxUtil* Get() { return TQu::StaticInterfaceSet().Find<QOxUIxUtil>(JAxGuidForQOxUIxUtil); } // or null

    // --- States and selectors. Of a state that isn't a selector there is nothing.
    virtual bool IsSelectOtherShowing() const = 0;
    virtual VOxSceneView* GetActiveView() const = 0;
    // The result is a counted reference, so the caller shares the set and keeps it alive for as
    // long as it holds the pointer.
    virtual SmartPtr<ZOxSelectionSet> GetSelectionSet(ZOxState* state) const = 0;
    // A plain pointer, unlike the set above: holding it doesn't keep the filter alive.
    virtual ZOxSelectionFilter* GetSelectionFilter(ZOxState* state) const = 0;
    virtual ZOxSelectorState* GetFlaggedSelectorState(ZOxState* state) const = 0;
    virtual bool IsSelectorStateFlagged(ZOxSelectorState* state) const = 0;
    virtual std::unique_ptr<ZOxState> CreateInertTargetState() const = 0;
    virtual std::unique_ptr<ZOxState> CreateInertSelector(WAxInteractor* interactor) const = 0;
    virtual UINT GetExtendContextMenuEventId() const = 0;
    virtual void AcceptSelection(ZOxSelectorState* state, const SmartPtr<ZOxSelectionSet>& selections) const = 0;

    // --- Previews
    virtual std::unique_ptr<WAxIPreview> CreatePreview(WAxInteractor* interactor) const = 0;
    // The request is tied to a support interface rather than to an interactor, so other classes
    // that implement WAxIPreviewRequestSupport can ask for one too.
    virtual std::unique_ptr<WAxIPreviewRequest> CreatePreviewRequest(WAxIPreviewRequestSupport* owner) const = 0;

    // --- Documents
    virtual TQuRef<VOxSceneNode> GetComponentNode(ZOxSceneDoc* document) const = 0;
    virtual size_t CountSolidBodiesWithFaces(ZOxSceneDoc* document) const = 0;
    virtual bool HasListedBodies(ZOxSceneDoc* document) const = 0;
    virtual bool DoBodiesExist(ZOxSceneDoc* document) const = 0;
    virtual bool IsBaseFeature(ZOxSceneDoc* document) const = 0;
    virtual bool IsBaseFeatureChecked(ZOxSceneDoc* document) const = 0;
    virtual bool IsOnlyOneSolid(ZOxSceneDoc* document) const = 0;
    // A node can occur in a scene more than once, so the node alone doesn't say which occurrence
    // is meant; the path does.
    virtual void MakeNodeOccurenceVisible(const TQuRef<VOxSceneNode>& node, const VOxScenePath& path,
                                          bool flag) const = 0;
    virtual void RemoveOccurenceVisibilityAttribute(const TQuRef<VOxSceneNode>& node, bool flag) const = 0;
    virtual void WriteGeometryChecksum(ZOxSceneDoc* document, KUxXmlElement& parent) const = 0;
    // The counterpart of WriteGeometryChecksum. The baseline is const, so a comparison can't bring
    // it up to date; the outcome leaves through the return value and `message`.
    virtual bool CompareGeometryChecksum(ZOxSceneDoc* document, const KUxXmlElement& baseline,
                                         std::wstring* message) const = 0;

    // --- Points of the active view
    virtual PkGePoint3d GetEventWorldPoint(YUxEvent* event) const = 0;
    // The point matters because a pixel has no fixed size in the world: in a perspective view 10
    // pixels span a greater length at a far point than at a near one.
    virtual double DeviceToWorldAtPoint(double pixels, const PkGePoint3d& point) const = 0;
    // A pixel alone fixes only a line of sight, not a depth. Where the depth matters,
    // GetEventWorldPoint or a point already known is not interchangeable with this result.
    virtual PkGePoint3d DeviceToWorldPoint(CPoint pixel) const = 0;
    // The result comes back in `point`, which is overwritten or adjusted in place; the matrix is
    // only read.
    virtual void GetViewTopCenterPoint(PkGePoint3d& point, const PkGeMatrix3d& matrix) const = 0;

    // --- Toolbars and glyphs
    virtual std::unique_ptr<ZOxMiniToolbar> CreateMiniToolbar(WAxInteractor* interactor,
                                                              const PkGePoint3d& position) const = 0;
    // Takes a reference, so a caller that holds the toolbar in a pointer has to make sure there is
    // one before dereferencing it.
    virtual void ShowMiniToolbar(ZOxMiniToolbar& toolbar, const PkGePoint3d& position) const = 0;
    virtual void RefreshMiniToolbar(ZOxMiniToolbar* toolbar, WAxInteractor* interactor) const = 0;
    virtual bool HideMiniToolbar(ZOxMiniToolbar* toolbar) const = 0;
    virtual void SetFocusOnValueEdit(ZOxMiniToolbar& toolbar) const = 0;
    virtual bool IsFocusOnValueEdit(const ZOxMiniToolbar& toolbar) const = 0;
    virtual std::unique_ptr<QVxGlyphContainer> CreateGlyphContainer(ZOxSceneDoc* document,
                                                                    WAxGlyphTypes::ECompassDirection direction,
                                                                    const PkGePoint3d& point,
                                                                    const PkGeVector2d& offset) const = 0;
    // Places the glyphs with the help of a window, where CreateGlyphContainer takes an explicit
    // offset from the point.
    virtual std::unique_ptr<QVxGlyphContainer> CreateGlyphContainerAtWindow(ZOxSceneDoc* document,
                                                                            WAxGlyphTypes::ECompassDirection direction,
                                                                            const PkGePoint3d& point, HWND window,
                                                                            bool besideIt) const = 0;
    virtual std::unique_ptr<QVxGlyphContainer>
    CreateGlyphContainerAtTriadDimension(ZOxMiniToolbar* toolbar, ZOxSceneDoc* document,
                                         WAxGlyphTypes::ECompassDirection direction, QVxTriadModifier* triad) const = 0;
    virtual HBITMAP GetGlyphMenuBitmap(QVxGlyph* glyph) const = 0;
    virtual HBITMAP GetMenuBitmap(uint32_t resourceId) const = 0;
    // This and the next three turn a size into a vector of the type that CreateGlyphContainer
    // takes as its offset. They need no view or document, only the measures given.
    virtual PkGeVector2d GetLeftMiddleOffset(double width, double height) const = 0;
    virtual PkGeVector2d GetRightMiddleOffset(double width, double height) const = 0;
    virtual PkGeVector2d GetRightOffset(double width, double height) const = 0;
    virtual PkGeVector2d GetLeftRowOffset(double width, double height, int row) const = 0;
    virtual void RefreshHoverMiniToolbar(ZOxSceneDoc* document) const = 0;

    // --- Controls of dialogs that stand for inputs: the panels' own, and those of other dialogs
    virtual void UpdateSelectButton(JEVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const = 0;
    // The overload is chosen by the static type of the button, so a caller with only a base
    // pointer has to cast to one of the two button classes first.
    virtual void UpdateSelectButton(QVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const = 0;
    // The modifier and the dimension together name one value. Dimensions count from 0, as in the
    // panels: the item "Name:1" stands for the second value, so 1 is passed here.
    virtual void UpdateDimensionEdit(JEVxWnd* edit, WAxModifier* triad, uint32_t dimension,
                                     const WAxEventArgs* args) const = 0;
    virtual void UpdateDimensionEdit(CWnd* edit, WAxModifier* triad, uint32_t dimension,
                                     const WAxEventArgs* args) const = 0;
    // The way back from the control. It takes any WAxInput, so a panel can pass on what
    // FindBindingInput gives it, whereas UpdateSelectButton wants a WAxSelect.
    virtual void OnSelectButtonClicked(JEVxSelectButton* button, WAxInput* input) const = 0;
    virtual void OnSelectButtonClicked(QVxSelectButton* button, WAxInput* input) const = 0;
    // The reverse of UpdateDimensionEdit, with the same modifier and dimension. Nothing is
    // returned, so a caller can't tell from the call whether the text was accepted.
    virtual void CommitDimensionEdit(JEVxWnd* edit, WAxModifier* triad, uint32_t dimension) const = 0;
    virtual void CommitDimensionEdit(CWnd* edit, WAxModifier* triad, uint32_t dimension) const = 0;

    // --- Values and triads
    virtual std::unique_ptr<VOxSceneViewObserver> CreateTriadSceneViewObserver(WAxInteractor* interactor) const = 0;
    // Keep the item of the toolbar in step with the value, or the text of an editor.
    virtual std::unique_ptr<ZOxSynchronizedRvecs> CreateSynchronizedEdits(const ZOxRvecDataSource& source,
                                                                          ZOxRvecControllerMgr& manager,
                                                                          ZOxMiniToolbar& toolbar,
                                                                          const std::wstring& item) const = 0;

    // --- Replay of recorded picks
    virtual SmartPtr<ZOxSelection> ReplaySelection(ZOxSelectionFilter* filter, ZOxSelectorState* state) const = 0;
    // Paired with ClearRecordSelectionOptions, which takes the same controller, so the caller has
    // to remember which one it set.
    virtual void SetRecordSelectionOptions(VOxSelectionController* controller) const = 0;
    virtual void ClearRecordSelectionOptions(VOxSelectionController* controller) const = 0;

    // --- The application
    virtual bool IsDialogOpen() const = 0;
    virtual void OnEnvironmentEvent(ZOxEnvironment* environment, uint32_t environmentId, int event,
                                    ZOxSceneDoc* document) const = 0;
    virtual void OnManagedCommandDisablednessChanged(uint32_t command, bool isDisabled) const = 0;
    // The user picks a feature, or one of its dimensions, which are shown for a value.
    virtual bool IsShowingDimensions(const std::vector<ZOxState*>& running) const = 0;
    // In which something is measured for a value, or its dimension is picked; null: in none.
    virtual ZOxState* FindSelectorForValue(const std::vector<ZOxState*>& running) const = 0;
    // The user picks something that isn't in the browser.
    virtual bool IgnoreBrowser(const std::vector<ZOxState*>& running) const = 0;
};
