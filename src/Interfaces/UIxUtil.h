// What the framework's interactors ask this library for: their steps and previews, toolbars and glyphs, controls of
// dialogs that stand for inputs; and what other modules want to know of documents and views.
#pragma once

#include "ZOUI/Interaction/UIxUtil.h"

// An adapter between the framework's abstract interface and this library's own classes. It
// declares no fields and its methods are const, so what a call does depends on its arguments and
// on global things such as the active view or the selection controller, not on anything kept here.
// Objects that come back in a unique_ptr belong to the caller.
class QVxQOxUIxUtil : public QOxUIxUtil, public TQuStaticInterface
{
public:
    // The id handed to the base is that of the interface, so it stands for QOxUIxUtil rather than
    // for this class.
    QVxQOxUIxUtil() : TQuStaticInterface(JAxGuidForQOxUIxUtil) {}

    // --- States and selectors
    bool IsSelectOtherShowing() const override;
    // Also used within this class, to find the position of a triad's dimension.
    VOxSceneView* GetActiveView() const override;
    // Any state may be passed, null included: one that is no QVxSelectorState gives null.
    SmartPtr<ZOxSelectionSet> GetSelectionSet(ZOxState* state) const override;
    // Same rule as for the selection set, but the result is a plain pointer and holds no counted
    // reference.
    ZOxSelectionFilter* GetSelectionFilter(ZOxState* state) const override;
    // One ShowDimsState among the states is enough. An empty list gives false.
    bool IsShowingDimensions(const std::vector<ZOxState*>& running) const override;
    // The order of the list matters, because only selectors ahead of the value controller are
    // considered.
    ZOxState* FindSelectorForValue(const std::vector<ZOxState*>& running) const override;
    // False if the list has no selector.
    bool IgnoreBrowser(const std::vector<ZOxState*>& running) const override;
    // Returns the very state it was given if that is a selector with PublishedSelector on, and
    // null otherwise. No new object is made.
    ZOxSelectorState* GetFlaggedSelectorState(ZOxState* state) const override;
    // Stricter than GetFlaggedSelectorState: ReplaceOnPick must be on as well, so a state that is
    // returned there can still give false here.
    bool IsSelectorStateFlagged(ZOxSelectorState* state) const override;
    // Needs no interactor, unlike the selector below.
    std::unique_ptr<ZOxState> CreateInertTargetState() const override;
    // Null for a null interactor.
    std::unique_ptr<ZOxState> CreateInertSelector(WAxInteractor* interactor) const override;
    UINT GetExtendContextMenuEventId() const override;
    // Does nothing for a state that is no QVxSelectorState.
    void AcceptSelection(ZOxSelectorState* state, const SmartPtr<ZOxSelectionSet>& selections) const override;

    // --- Previews
    std::unique_ptr<WAxIPreview> CreatePreview(WAxInteractor* interactor) const override;
    // Null for a null owner, since the request is built on a reference to it.
    std::unique_ptr<WAxIPreviewRequest> CreatePreviewRequest(WAxIPreviewRequestSupport* owner) const override;

    // --- Documents: in UIxDocuments.cpp
    TQuRef<VOxSceneNode> GetComponentNode(ZOxSceneDoc* document) const override;
    size_t CountSolidBodiesWithFaces(ZOxSceneDoc* document) const override;
    bool HasListedBodies(ZOxSceneDoc* document) const override;
    bool DoBodiesExist(ZOxSceneDoc* document) const override;
    bool IsBaseFeature(ZOxSceneDoc* document) const override;
    bool IsBaseFeatureChecked(ZOxSceneDoc* document) const override;
    bool IsOnlyOneSolid(ZOxSceneDoc* document) const override;
    void MakeNodeOccurenceVisible(const TQuRef<VOxSceneNode>& node, const VOxScenePath& path, bool) const override;
    void RemoveOccurenceVisibilityAttribute(const TQuRef<VOxSceneNode>& node, bool) const override;
    void WriteGeometryChecksum(ZOxSceneDoc* document, KUxXmlElement& parent) const override;
    bool CompareGeometryChecksum(ZOxSceneDoc* document, const KUxXmlElement& baseline,
                                 std::wstring* message) const override;

    // --- Points of the active view: in UIxView.cpp
    PkGePoint3d GetEventWorldPoint(YUxEvent* event) const override;
    double DeviceToWorldAtPoint(double pixels, const PkGePoint3d& point) const override;
    PkGePoint3d DeviceToWorldPoint(CPoint pixel) const override;
    void GetViewTopCenterPoint(PkGePoint3d& point, const PkGeMatrix3d& matrix) const override;

    // --- Toolbars and glyphs: in UIxToolbars.cpp
    std::unique_ptr<ZOxMiniToolbar> CreateMiniToolbar(WAxInteractor* interactor,
                                                      const PkGePoint3d& position) const override;
    // The toolbar must be one that CreateMiniToolbar made. The position given here replaces the
    // one from its creation.
    void ShowMiniToolbar(ZOxMiniToolbar& toolbar, const PkGePoint3d& position) const override;
    // Unlike showing, this accepts null.
    void RefreshMiniToolbar(ZOxMiniToolbar* toolbar, WAxInteractor* interactor) const override;
    bool HideMiniToolbar(ZOxMiniToolbar* toolbar) const override;
    // Throws std::bad_cast for a toolbar of another class, as does IsFocusOnValueEdit.
    void SetFocusOnValueEdit(ZOxMiniToolbar& toolbar) const override;
    bool IsFocusOnValueEdit(const ZOxMiniToolbar& toolbar) const override;
    // Null without a document. The offset is kept as a device offset, apart from the point, and is
    // not added to it here.
    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainer(ZOxSceneDoc* document, WAxGlyphTypes::ECompassDirection,
                                                            const PkGePoint3d& point,
                                                            const PkGeVector2d& offset) const override;
    // The window may be null and serves only for its size: where it lies on the screen has no
    // effect, as the point alone gives the place.
    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainerAtWindow(ZOxSceneDoc* document,
                                                                    WAxGlyphTypes::ECompassDirection direction,
                                                                    const PkGePoint3d& point, HWND window,
                                                                    bool besideIt) const override;
    // Null if the document or the triad is null.
    std::unique_ptr<QVxGlyphContainer> CreateGlyphContainerAtTriadDimension(ZOxMiniToolbar* toolbar,
                                                                            ZOxSceneDoc* document,
                                                                            WAxGlyphTypes::ECompassDirection direction,
                                                                            QVxTriadModifier* triad) const override;
    // Null for a null glyph.
    HBITMAP GetGlyphMenuBitmap(QVxGlyph* glyph) const override;
    HBITMAP GetMenuBitmap(uint32_t resourceId) const override;
    // The unnamed width has no effect on the left side; the height alone moves the glyph.
    PkGeVector2d GetLeftMiddleOffset(double, double height) const override;
    PkGeVector2d GetRightMiddleOffset(double width, double height) const override;
    PkGeVector2d GetRightOffset(double width, double height) const override;
    // The first row is 0. The height is that of the window the rows belong to, not of a row.
    PkGeVector2d GetLeftRowOffset(double, double height, int row) const override;
    void RefreshHoverMiniToolbar(ZOxSceneDoc* document) const override;

    // --- Controls of dialogs: in UIxControls.cpp
    void UpdateSelectButton(JEVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const override;
    // The overloads differ in the type of the button, so a bare nullptr in its place would be
    // ambiguous and not compile.
    void UpdateSelectButton(QVxSelectButton* button, WAxSelect* input, const WAxEventArgs& args) const override;
    void UpdateDimensionEdit(JEVxWnd* edit, WAxModifier* triad, uint32_t dimension,
                             const WAxEventArgs* args) const override;
    void UpdateDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension,
                             const WAxEventArgs* args) const override;
    void OnSelectButtonClicked(JEVxSelectButton* button, WAxInput* input) const override;
    void OnSelectButtonClicked(QVxSelectButton* button, WAxInput* input) const override;
    void CommitDimensionEdit(JEVxWnd* window, WAxModifier* triad, uint32_t dimension) const override;
    void CommitDimensionEdit(CWnd* window, WAxModifier* triad, uint32_t dimension) const override;

    // --- Values and triads
    std::unique_ptr<VOxSceneViewObserver> CreateTriadSceneViewObserver(WAxInteractor* interactor) const override;
    std::unique_ptr<ZOxSynchronizedRvecs> CreateSynchronizedEdits(const ZOxRvecDataSource& source,
                                                                  ZOxRvecControllerMgr& manager,
                                                                  ZOxMiniToolbar& toolbar,
                                                                  const std::wstring& item) const override;

    // --- Replay of recorded picks: in UIxView.cpp
    SmartPtr<ZOxSelection> ReplaySelection(ZOxSelectionFilter* filter, ZOxSelectorState* selector) const override;
    // The controller takes ownership of the new options. They stay until
    // ClearRecordSelectionOptions or a replay drops them.
    void SetRecordSelectionOptions(VOxSelectionController* controller) const override;
    void ClearRecordSelectionOptions(VOxSelectionController* controller) const override;

    // --- The application
    bool IsDialogOpen() const override;
    // The document may be null. Events of environments other than modeling have no effect.
    void OnEnvironmentEvent(ZOxEnvironment*, uint32_t environmentId, int event, ZOxSceneDoc* document) const override;
    // Has no effect while there is no parameters dialog.
    void OnManagedCommandDisablednessChanged(uint32_t command, bool) const override;

private:
    // Works from the direction and the size alone. CreateGlyphContainerAtWindow adds its shift for
    // besideIt afterwards, so that is not part of the result.
    PkGeVector2d GetOffset(WAxGlyphTypes::ECompassDirection direction, double width, double height) const;
};
