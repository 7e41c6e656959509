// Changes the appearance of what the user picks, without a browser: he chooses one from a list in the toolbar, changes
// its colour, and lays its picture onto the surfaces.
//
// The operations stand in four sources, grouped as here.
#pragma once

#include "Command/Material/TavrineInteractor.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "VOData/TextureTypePrimAttr.h"
#include "Vy-Qoj/Entity.h"
#include "tqu/Notifier.h"

class QVxTextureManipulatorSceneViewObserver;
class QVxWAxSelect;
class WAxChoice;
class WAxColorEditor;
class WAxEditor;
class WAxSelect;
class WAxSwitch;
class WAxTextureManipulator;
class WAxTextureManipulatorNotifier;

class WAxAdjustAppearanceInteractor : public WAxTavrineInteractor
{
public:
    using Info = Morvanta::MaterialUI::MaterialInfo;

    enum TextureMappingType : int // as in the list
    {
        Automatic = 0,
        BoxMapping = 1,
        CylindricalMapping = 2,
        PlanarMapping = 3,
        SphericalMapping = 4,
        AlignDirection = 5,
    };
    static constexpr int kCustomAxis = 3; // behind x, y and z
    static constexpr int kChosenAlignment = -1;

    // --- AdjustAppearanceInteractor.cpp: the inputs, the list of appearances, and the copy that is edited
    explicit WAxAdjustAppearanceInteractor(WAxCommand* command);
    ~WAxAdjustAppearanceInteractor() override;

    bool OnActivate() override;
    void OnTerminate() override;
    void OnChangeMiniToolbar() override;
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override;
    bool DialogEventSink(CWnd*, ZOxTavrineDialogEventPacket::EEvent, ZOxTavrineDialogEventPacket&) override
    {
        return true; // it has no windows
    }
    ZOxSelectionSet::List Selections() const override;
    SmartPtr<ZOxSelectionSet> SelectionSet() const override;
    void ClearSelections() override;
    TQuRef<ZOxRenderingStyle> GetRenderStyleForEditPreview() const override;

    // --- AppearancePicks.cpp: what is picked, and the request
    bool IsOKEnabled() const override;
    SmartPtr<ZOxChangeRequest> DoCreateRequest(PreviewType type) override;
    void OnSelect(WAxEventArgs* args);
    void OnPreHighlight(WAxEventArgs& args);

    // --- AppearanceTexture.cpp
    void UpdatePreview(TextureMappingType mapping, int alignment);
    void UpdatePreview() override;
    void UpdateTextureManipulator();
    void ViewChanged() { UpdateTextureManipulator(); }
    void ViewCommandTerminated() { UpdateTextureManipulator(); }

    // --- For other modules
    bool AppearanceChangesPending();

protected:
    // What a pick showed when it was picked.
    struct PickRecord
    {
        std::wstring appearanceName{};
        bool isInherited = false; // a component shows what something else than itself was given
        TextureMappingType mapping = Automatic;
        int alignment = 0;
        PkGeVector3d axis{0, 0, 1}; // when that is a custom one
    };

    // --- AdjustAppearanceInteractor.cpp. Answers that are true ask for a fresh toolbar.
    bool AddAppearance(Info& info); // makes a copy of it, with a name of its own
    // The copy that the changes go into, made when there is none yet; null: no appearance is chosen.
    KUxTavrineAssetPtr GetEditAsset(const Info* info = nullptr);
    void DropEditCopy();
    std::wstring GetChosenName() const; // empty: the list stands on its header
    void ShowName(const std::wstring& name);
    TQuRef<ZOxRenderingStyle> FindStyle(const std::wstring& name) const; // the document's, or else the library's
    bool MaterialInfoFromString(const std::wstring& name, Info& info) const;
    void FillColorsList();
    void SetStyle(const Info& info);
    bool OnStyleChoice(WAxEventArgs& args);
    void PreviewEntry(int index);

    // --- AppearancePicks.cpp
    bool OnSelection(WAxEventArgs& args);
    bool GetStyleFromSelection();
    bool CanTake(const SmartPtr<ZOxSelection>& selection) const; // it can have an appearance
    static bool IsWholePart(const SmartPtr<ZOxSelection>& selection);
    PickRecord MakePickRecord(const SmartPtr<ZOxSelection>& selection) const;
    bool WouldChange(const SmartPtr<ZOxSelection>& selection) const;
    QVxTavrineStyleData GetStyleData() const; // what the picks are to show; without an asset: nothing
    SmartPtr<ZOxChangeRequest> MakePartRequest(const std::wstring& library);
    SmartPtr<ZOxChangeRequest> MakeAssemblyRequest(const std::wstring& library);
    void CancelPreview();
    void ShowStep(); // the cursor and the prompt tell whether an appearance is chosen

    // --- AppearanceColor.cpp. Colours are 0x00BBGGRR.
    void MakeColorInputs();
    void EnableColors(bool enable);
    static uint32_t GetAppearanceColor(const KUxTavrineAssetPtr& asset);
    void SetColor(uint32_t color, bool updateWheel);
    bool OnColorWheel(WAxEventArgs& args);
    bool OnColorControls(WAxEventArgs& args);
    bool OnRgbHslMode(WAxEventArgs* args);
    void UpdateEditColor(const JOxColor& color);
    static bool EnforceRange(int lowest, int highest, int& value);

    // --- AppearanceTexture.cpp
    void MakeTextureInputs();
    void MakeTextureManipulator();
    static TextureMappingType GetMappingOf(uint32_t mapType); // MeshTextureData::TextureMapType
    static bool FaceHasRotateStyle(const VYxFACE& face);
    bool SetMappingOptions();
    void DisplayTextureManipulator(const KUxTavrineAssetPtr& appearance); // if that has a picture
    bool OnMappingChoice(WAxEventArgs& args);
    bool OnAlignmentChoice(WAxEventArgs& args);
    bool OnSelectAxis(WAxEventArgs& args);
    void EndUnwantedAxis();
    bool OnTextureManipulator(WAxEventArgs& args);
    VOxTextureTypePrimAttr::TextureParameters MakeTextureParameters(TextureMappingType mapping, int alignment) const;

    static int s_nOverrideMode; // of the colour, 0: RGB, 1: HSL; stays for the next time

    // The inputs, which belong to the interactor.
    WAxChoice* m_colorMode = nullptr;
    WAxEditor *m_redEditor = nullptr, *m_greenEditor = nullptr, *m_blueEditor = nullptr;
    WAxColorEditor* m_colorWheel = nullptr;
    WAxChoice* m_appearanceList = nullptr;
    WAxSwitch* m_saveSwitch = nullptr;
    QVxWAxSelect* m_select = nullptr;
    WAxChoice* m_mappingChoice = nullptr;
    WAxChoice* m_alignmentChoice = nullptr;
    WAxSelect* m_axisSelect = nullptr;
    WAxTextureManipulator* m_textureManipulator = nullptr; // null: there was no view

    bool m_isAppearanceChosen = false;
    std::wstring m_previewName;                // of the appearance that is shown; empty: none is
    TQuFunctionalObjectObserver m_quickAccess; // the list over the views shows it too
    bool m_isUpdatingColor = false;
    KUxTavrineAssetPtr m_editCopy, m_editSource;
    PkGeVector3d m_customAxis{0, 0, 1};
    std::shared_ptr<WAxTextureManipulatorNotifier> m_manipulatorNotifier;
    std::shared_ptr<QVxTextureManipulatorSceneViewObserver> m_viewObserver;
    std::map<SmartPtr<ZOxSelection>, PickRecord> m_pickRecords;
};
