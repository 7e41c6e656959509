// What the Material and the Appearance command have in common: a browser that follows what is picked, an editor, and a
// window for pictures. The windows tell the interactor what the user does there; see DialogEvents.h.
#pragma once

#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/TavrineInteractor.h"

class QVxQATMaterialsObserver;
class QVxWAxSelect;
class WAxHostedBrowserDlg;
class WAxHostedEditorDlg;
class WAxSelectChangedEventArgs;
class WAxSwitch;
class WAxTextureEditorDlg;

class WAxHostedInteractor : public WAxTavrineInteractor
{
public:
    using Info = Morvanta::MaterialUI::MaterialInfo;
    using EAsset = ZOxMaterialUIMgr::EAsset;

    ~WAxHostedInteractor() override;

    // Whether a command with such an interactor can run in the document. While something is edited in its place there,
    // that one's command is meant.
    static bool CanStart(const ZOxSceneDoc* document);

    EAsset GetKind() const { return m_kind; }

    bool OnActivate() override; // false, and the user is told, without the library of appearances
    void OnTerminate() override;
    void InputEventSink(WAxInput& input, WAxEventArgs& args) override;
    bool DialogEventSink(CWnd* dialog, ZOxTavrineDialogEventPacket::EEvent event,
                         ZOxTavrineDialogEventPacket& packet) override;
    void GeneratePreviewResult() override {} // the browser shows what it offers
    ZOxSelectionSet::List Selections() const override;
    SmartPtr<ZOxSelectionSet> SelectionSet() const override;
    void ClearSelections() override;
    TQuRef<ZOxRenderingStyle> GetRenderStyleForEditPreview() const override;
    bool IsAssetBeingEdited(const Info& info) override;

    const char* GetCollection() const; // in which the styles of the kind are

    // --- What the windows ask for. On success the record has the document's asset.
    void AddMaterial(Info& info);
    bool CreateMaterial(Info& info, const std::wstring& name);
    bool DuplicateMaterial(Info& info);
    bool DuplicateAsGeneric(Info& info);
    void ApplyMaterial(Info& info);
    bool DeleteMaterial(Info& info);
    bool RenameMaterial(Info& info, const std::wstring& name, bool isFromBrowser);
    void AddLibrary(const std::wstring& path);
    bool BeginAppearancePreview(const Info& info);
    bool NextAppearancePreview(const Info& info);
    bool ApplyAppearancePreview(Info& info);
    bool CancelPreview();
    bool ChangesPending();

    WAxHostedBrowserDlg* GetBrowserDlg() const;
    KUxTavrineAssetPtr GetLocalInstance(const KUxTavrineDefinitionPtr& definition) const; // null: there is none

protected:
    // `layout` is that of its toolbar, in which `browserItem` shows and hides the browser.
    WAxHostedInteractor(WAxCommand* command, EAsset kind, std::wstring layout, const std::wstring& browserItem);

    virtual void OnSelect(WAxSelectChangedEventArgs& args) = 0;
    virtual std::unique_ptr<WAxHostedEditorDlg> MakeEditor(const Info& info) = 0;
    virtual bool OnEditorEvent(ZOxTavrineDialogEventPacket::EEvent event, ZOxTavrineDialogEventPacket& packet);
    virtual void OnEditorOpened() {} // nothing can be picked until it closes
    virtual void CloseEditor();      // with the windows that belong to it
    virtual void InvalidateLists();  // of the document's assets: they are read again
    void UpdateQuickAccess();        // with all that is picked

    WAxSwitch* m_showBrowser = nullptr;
    QVxWAxSelect* m_select = nullptr;
    std::unique_ptr<QVxQATMaterialsObserver> m_quickAccess;
    std::unique_ptr<WAxHostedEditorDlg> m_editor; // null: none is open

private:
    bool OnBrowserEvent(ZOxTavrineDialogEventPacket::EEvent event, ZOxTavrineDialogEventPacket& packet);
    Info Completed(const Info& info) const; // with the document's asset, if it has that one
    Info AsGiven(const Info& info) const;
    bool OnMade(const JAxResult& result, Info& info);
    void OpenEditor(const Info& info);
    bool CanReplaceEdited();             // no editor is open, or the user lets it take another asset
    void ShowInEditor(const Info& info); // when one is open

    std::unique_ptr<WAxTextureEditorDlg> m_textureEditor; // of the editor
    const EAsset m_kind;
    const std::wstring m_layout;
};
