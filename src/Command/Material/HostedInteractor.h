// What the Material and the Appearance command have in common: a browser that follows what is picked, an editor, and a
// window for pictures. The windows tell the interactor what the user does there; see DialogEvents.h.
#pragma once

#include "Command/Material/MaterialDispatcher.h"
#include "Command/Material/TavrineInteractor.h"

class QVxQATMaterialsObserver;
class QVxWAxSelect;
class WAxHostedBrowserDlg;
class WAxHostedEditorDlg;
class WAxSwitch;
class WAxTextureEditorDlg;

class WAxHostedInteractor : public WAxTavrineInteractor
{
public:
    using Info = Morvanta::MaterialUI::MaterialInfo;
    using EAsset = ZOxMaterialUIMgr::EAsset;

    ~WAxHostedInteractor() override;

    EAsset GetKind() const { return m_kind; }

    bool OnActivate() override; // false, and the user is told, without the library of appearances
    void OnTerminate() override;
    bool DialogEventSink(CWnd* dialog, ZOxTavrineDialogEventPacket::EEvent event,
                         ZOxTavrineDialogEventPacket& packet) override;
    ZOxSelectionSet::List Selections() const override;
    SmartPtr<ZOxSelectionSet> SelectionSet() const override;
    void ClearSelections() override;
    TQuRef<ZOxRenderingStyle> GetRenderStyleForEditPreview() const override;
    bool IsAssetBeingEdited(const Info& info) const override;

    // --- What the windows ask for. On success the record has the document's asset.
    void AddMaterial(Info& info);
    bool CreateMaterial(Info& info, const std::wstring& name);
    bool DuplicateMaterial(Info& info);
    void ApplyMaterial(Info& info);
    bool DeleteMaterial(Info& info);
    bool RenameMaterial(Info& info, const std::wstring& name, bool isFromBrowser, bool reloadEditor);
    void AddLibrary(const std::wstring& path);
    bool BeginAppearancePreview(const Info& info);
    bool NextAppearancePreview(const Info& info);
    bool ApplyAppearancePreview(Info& info);
    bool CancelPreview();
    bool ChangesPending();

    WAxHostedBrowserDlg* GetBrowserDlg() const;
    KUxTavrineAssetPtr GetLocalInstance(const KUxTavrineDefinitionPtr& definition) const; // null: there is none

protected:
    WAxHostedInteractor(WAxCommand* command, EAsset kind);

    virtual std::unique_ptr<WAxHostedEditorDlg> MakeEditor(const Info& info, bool flag) = 0;
    virtual bool IsOtherWindowOpen() const { return false; } // in which something is edited
    virtual void InvalidateLists();                          // of the document's assets: they are read again
    virtual void OnEditorOpened() {}
    virtual void OnEditorClosed() {}
    void UpdateQuickAccess(); // with all that is picked
    void CloseEditor();       // with the windows that belong to it

    WAxSwitch* m_showBrowser = nullptr;
    QVxWAxSelect* m_select = nullptr;
    std::unique_ptr<WAxHostedEditorDlg> m_editor; // null: none is open
    std::unique_ptr<WAxTextureEditorDlg> m_textureEditor;
    std::unique_ptr<QVxQATMaterialsObserver> m_quickAccess;

private:
    const EAsset m_kind;
};
