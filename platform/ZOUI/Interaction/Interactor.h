// What a command with inputs consists of. The inputs are all open at once: the user picks, drags, types and chooses in
// any order, sees what would come of it, and confirms in the end.
//
// One input is active: its step runs in the views. That is the first one without a value that the command can't do
// without; when there is none, nothing can be picked. A command derives its interactor, makes the inputs in the
// constructor, and answers in DoCreateRequest with the change that they describe.
#pragma once

#include "JAx/Async.h"
#include "ZOUI/Interaction/Modifier.h"
#include "ZOUI/Interaction/PreviewRequest.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "tqu/Owned.h"

#include <functional>

class CCmdTarget;
class CWnd;
class VOxSceneView;
class WAxCommand;
class WAxDialog;
class WAxInteractor;
class WAxJournal;
class WAxUIPanel;
class ZOxRvecControllerMgr;
class ZOxRvecDataSource;
class ZOxState;

// What an item of a toolbar does with its input.
enum EWAxInputControlSynchType : uint32_t
{
    WAxSynchSelect = 2,       // pressed while the input is active
    WAxSynchSwitch = 3,       // a check box
    WAxSynchValue = 4,        // of a modifier
    WAxSynchChoice = 5,       // a list of the values
    WAxSynchChoiceEntry = 6,  // one value: pressed while it is chosen
    WAxSynchText = 8,         // the field of an editor
    WAxSynchAuto = 0xFFFFFFFF // as the kind of input suggests
};

class WAxInteractor : public WAxIPreviewRequestSupport, public JAxQOxAsyncSupport
{
public:
    explicit WAxInteractor(WAxCommand* command); // null: it runs outside of commands
    WAxInteractor(const WAxInteractor&) = delete;
    WAxInteractor& operator=(const WAxInteractor&) = delete;
    ~WAxInteractor() override;

    WAxCommand* Command() const { return m_command; }
    ZOxSceneDoc* SceneDoc() const override; // that the command changes; null without a command
    ZOxSceneDoc* EditingSceneDoc() const;   // in whose views it is edited
    PkGeMatrix3d ServerToEditingMatrix() const;
    void ActiveSceneView(VOxSceneView* view) { m_activeView = view; } // in which the user works

    // --- For derived interactors
    virtual bool OnActivate() { return true; } // false: the command doesn't start
    virtual void OnTerminate() {}              // whatever the reason
    // An input has changed. Its views know already.
    virtual void InputEventSink(WAxInput& /*input*/, WAxEventArgs& /*args*/) {}
    virtual bool IsOKEnabled() const; // every input has what the command needs
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType /*type*/) override { return nullptr; }
    virtual uint32_t GetHelpContextId() const { return 0; }
    bool IsPropertyPanel() const { return m_panel != nullptr; } // the inputs are shown in one
    virtual std::unique_ptr<WAxUIPanel> CreateUIPanel();
    WAxUIPanel* GetUIPanel() const { return m_panel.get(); }
    virtual std::unique_ptr<WAxDialog> CreateLegacyDialog();
    WAxDialog* GetDialog() const { return m_dialog.get(); } // null: it has no window of its own

    // --- Inputs, in the order in which they were made
    const std::vector<WAxInput*>& Inputs() const { return m_inputs; }
    WAxInput* Input(const std::wstring& name) const; // null: there is none
    WAxInputView* GetInteractorView() const;
    void CallInputEventSink(WAxInput* input, WAxEventArgs& args);
    void CallInputEventSink(WAxInput* input, WAxEventArgs&& args) { CallInputEventSink(input, args); }
    // While inputs come and go between these, no other one becomes active.
    void StartChangingInputs() { ++m_inputChanges; }
    void EndChangingInputs();
    void RemoveDuringChange(WAxInput* input); // deletes it

    // --- The active input
    bool FullyInitialized() const { return m_isInitialized; } // the first input is running
    WAxInput* ActiveInput() const { return m_active; }        // null: none is
    WAxInput* PreviousActiveInput() const { return m_previous; }
    WAxInput* PrimaryState() const { return m_primary; } // the select that goes on while values are typed
    // Null: nothing can be picked. The flag keeps the focus where it is.
    void Activate(WAxInput* input, bool keepFocus = false);
    void ActivateProperly(WAxInput* input) { Activate(input); }
    void Reactivate(WAxInput* input, bool keepFocus = false); // its step begins anew, at the same value
    void ReEnterState();                                      // the last select, to pick more

    // A modifier can take values without being active, so that the user may still pick something else.
    bool KeepTriadQuasiActive() const { return m_keepsQuasiActive; }
    void KeepTriadQuasiActive(bool keep) { m_keepsQuasiActive = keep; }
    virtual bool KeepGivenTriadQuasiActive(const WAxModifier&) const { return m_keepsQuasiActive; }
    WAxModifier* QuasiActiveModifier() const { return m_quasiActive; }
    void QuasiActivate(WAxModifier* modifier, bool isSilent = false); // null: none is
    virtual void OnPreTriadQuasiActivate(WAxModifier* modifier);
    virtual void OnTriadQuasiActivate(WAxModifier* /*modifier*/) {}
    virtual void OnTriadQuasiDeactivate(WAxModifier* modifier);

    // From the steps of the inputs.
    void BroadcastActivation(WAxInput* input);
    void BroadcastDeactivation(WAxInput* input);
    void BroadcastInertActivation() { m_isInert = true; }
    void BroadcastInertDeactivation() { m_isInert = false; }
    void BroadcastZedadaroStateActivation(); // of a value that is picked in the view
    bool IsInert() const { return m_isInert; }
    // While it is true, the step that begins belongs to a field, which has the focus.
    void ActivatingIntoZedadaroState(bool activating) { m_isActivatingValue = activating; }
    bool IsActivatingIntoZedadaroState() const { return m_isActivatingValue; }

    // --- Ends. What is being typed is taken first. Nothing happens while an input is missing or invalid; after an
    // error the command stays open.
    void OnReturn();          // OK
    void OnPlus();            // Apply: the command goes on with new inputs
    void OnEscape();          // nothing stays behind
    bool OnTab(bool forward); // to the next value or input, or through the toolbar; false: there is none
    void CommitEditing();
    void AllowApply(bool allow) { m_allowsApply = allow; }
    // The command works inside a transaction of its own.
    virtual bool CommandControlsTransactionWrapper() const { return false; }

    // --- Preview: made once after the current message, however much has changed.
    void SchedulePreview();
    void OnUpdatePreview() { SchedulePreview(); }
    void OnUpdatePreviewNoTimeout() { UpdatePreview(); }
    virtual void GeneratePreviewResult();     // in the model
    virtual void GeneratePreviewGraphics() {} // over the scene
    virtual void RemovePreviewResult();
    virtual void RemovePreviewGraphics();
    WAxIPreviewRequest* PreviewRequest(); // made on first use; null without the modeling commands
    virtual bool NeedRemovePreviewWhenMeasureStart() const { return true; }
    void MeasureStarted(bool started) { m_isMeasuring = started; }
    bool IsMeasuring() const { return m_isMeasuring; }
    virtual void HighlightPreviewErrors() {}
    virtual void UnhighlightPreviewErrors() {}
    virtual void ShowPreviewErrorDialog() {}

    // What the inputs show in the scene hangs below this node. Transactions don't touch it.
    TQuRef<VOxGroupNode> UIArtifactsNode();
    void DetachGraphicsUIArtifacts() override;
    void ReattachGraphicsUIArtifacts() override;
    void InvalidateGraphicsUIArtifacts() override;
    virtual void MakeGraphicsUIArtifacts() {}
    virtual void DeleteGraphicsUIArtifacts() {}
    void UpdateViews() override;
    void UpdatePreview() override;
    TQuRef<VOxSceneNode> PreviewAttributeNode(const TQuRef<VOxSceneNode>& bodyNode, bool useBodyNode) override;

    // --- The toolbar. There is none without a layout, or without the modeling commands.
    const std::wstring& MiniToolbarName() const { return m_toolbarName; }
    void MiniToolbarName(std::wstring layout) { m_toolbarName = std::move(layout); }
    ZOxMiniToolbar* GetToolbar() const { return m_toolbar.get(); }
    bool IsDisplayingMiniToolbar() const { return m_toolbar && m_toolbar->GetVisible(); }
    void UpdateMiniToolBar();  // shows the layout, and what the inputs are
    void RefreshMiniToolbar(); // only the latter
    virtual void OnChangeMiniToolbar() {}
    void UpdateMTBPosition();                // beside the active modifier, unless the user has moved the toolbar
    void OnMTBPositionChanged(int x, int y); // on the screen; the user has moved it
    bool IsHudPositionCached() const { return m_hudPosition.has_value(); }
    PkGePoint3d CachedHudPosition() const { return m_hudPosition.value_or(PkGePoint3d()); } // in the view's pixels
    void SetFocusToHUD(bool focus);
    ZOxRvecControllerMgr* RvecControllerMgr() const { return m_values.get(); } // null: no value has a field
    virtual void SynchronizeRVECProperties(WAxModifier* /*modifier*/, uint32_t /*action*/, uint32_t /*axis*/,
                                           CCmdTarget* /*fields*/, const std::wstring& /*key1*/,
                                           const std::wstring& /*key2*/)
    {
    }

    // The item shows the input and changes it. The number is the value that it stands for: a dimension, an entry.
    void SynchronizeInputToMTBItem(const std::wstring& item, WAxInput* input, uint32_t number = 0xFFFFFFFF,
                                   EWAxInputControlSynchType type = WAxSynchAuto);
    // By the item's name, in whatever case. The index is the item's number, or -1.
    WAxInput* LookupInputByMTBName(const std::wstring& item, int* index = nullptr) const;
    std::wstring LookupMTBxItemByInput(const WAxInput* input, uint32_t number = 0xFFFFFFFF) const; // empty: none
    void NotifyChangeFromMTB(ZOxMiniToolbarNotifier::EEventType type, const std::wstring& toolbar,
                             const std::wstring& item, const ZOxMiniToolbarNotifier::EventArgs* args);

    // --- For other modules
    VOxSceneView* ActiveSceneView() const { return m_activeView; }
    bool AllowApply() const { return m_allowsApply; }
    WAxIPreview* PreviewGraphics(); // made on first use; null without the modeling commands

private:
    friend class WAxCommand;
    friend class WAxInput;
    class View;

    struct ToolbarItem
    {
        std::wstring name;
        WAxInput* input;
        uint32_t number;
        EWAxInputControlSynchType type;
    };

    // --- From the command
    bool Start();
    void OnStarted();
    void End();
    ZOxState* GetNextState(ZOxState* finished);

    // --- From the inputs
    void Add(WAxInput* input);
    void Forget(WAxInput* input);
    void OnInputStateChanged(WAxInput& input);
    void OnInputEvent(WAxInput& input, WAxEventArgs& args);

    WAxInput* FindOpenInput() const;
    bool IsActiveDone() const;
    void SetActive(WAxInput* input);
    void MoveOn(); // to the first input that is open
    void RunActiveInput();
    bool Execute(); // false: the command has to stay
    const ToolbarItem* FindToolbarItem(const std::wstring& name) const;
    void ShowInItem(const ToolbarItem& item);
    static std::unique_ptr<ZOxRvecDataSource> MakeDataSource(const ToolbarItem& item);
    void SynchronizeValue(const ToolbarItem& item); // its field with the input, once the toolbar is there

    WAxCommand* m_command;
    VOxSceneView* m_activeView = nullptr;
    std::unique_ptr<View> m_view;
    std::unique_ptr<WAxDialog> m_dialog;
    std::unique_ptr<WAxUIPanel> m_panel;

    std::vector<WAxInput*> m_inputs; // owned
    WAxInput* m_active = nullptr;
    WAxInput* m_previous = nullptr;
    WAxInput* m_primary = nullptr;
    WAxInput* m_announced = nullptr; // that knows that it is active
    WAxModifier* m_quasiActive = nullptr;
    int m_inputChanges = 0;
    bool m_isRunning = false;
    bool m_isInitialized = false;
    bool m_isChoosingState = false; // the next step is being looked for
    bool m_keepsQuasiActive = false;
    bool m_isInert = false;
    bool m_isActivatingValue = false;
    bool m_isMeasuring = false;
    bool m_allowsApply = false;

    std::unique_ptr<WAxIPreviewRequest> m_previewRequest;
    std::unique_ptr<WAxIPreview> m_previewGraphics;
    bool m_isPreviewDue = false;
    TQuRef<VOxGroupNode> m_graphicsParent;
    TQuOwned<VOxGroupNode> m_graphics; // always in the scene, and empty while the artifacts are detached
    TQuOwned<VOxGroupNode> m_artifacts;

    std::wstring m_toolbarName;
    std::unique_ptr<ZOxMiniToolbar> m_toolbar;
    std::vector<ToolbarItem> m_toolbarItems;
    std::unique_ptr<ZOxRvecControllerMgr> m_values;
    std::optional<PkGePoint3d> m_hudPosition;
    std::unique_ptr<ZOxState> m_inertState; // runs while no input does
};

// A window of an interactor that isn't built from its inputs.
class WAxDialog
{
public:
    explicit WAxDialog(WAxInteractor* interactor) : m_interactor(interactor) {}
    WAxDialog(const WAxDialog&) = delete;
    WAxDialog& operator=(const WAxDialog&) = delete;
    virtual ~WAxDialog() = default;

    WAxInteractor* Interactor() const { return m_interactor; }

    virtual void CreateUI() = 0;
    virtual void DeleteUI() = 0;
    virtual void ShowUI(bool /*show*/) {}
    virtual CWnd* GetWindow() const { return nullptr; }
    virtual void EventSink(WAxInput& /*input*/, WAxEventArgs& /*args*/) {} // after the interactor

private:
    WAxInteractor* m_interactor;
};
