// The editor window of the Material and the Appearance command, and its host. It edits a copy of its own, which the
// interactor shows on the model and saves on OK and Apply.
#pragma once

#include "Command/Material/TavrineInteractor.h"
#include "MvMaterialUI/Editors/AppearanceEditor.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Material/MaterialUIMgr.h"
#include "ZOUI/Material/TavrineDialogBase.h"
#include "tqu/TxnMgr.h"

class WAxHostedEditorCallbackHandler;

class WAxHostedEditorDlg : public ZOxTavrineDialogBase, private TQuTxnObserver, private ZOxUnsavedWork
{
    DECLARE_MESSAGE_MAP()

public:
    using Info = Morvanta::MaterialUI::MaterialInfo;
    using EAsset = ZOxMaterialUIMgr::EAsset;

    ~WAxHostedEditorDlg() override;

    // Asks about changes that aren't saved. False: the user wants to go on with them, or they can't be saved.
    bool CanLoadNew();
    void PromptForSave(bool& isCancelled);
    void LoadNew(Info& info); // gets the copy that is edited

    void OnApply();
    void OnOK();
    void OnCancel(); // closes the window after the current message
    void SetCurrentAssetProperties();
    void SetOriginalAssetProperties(const Info& info);

    const Info& GetMaterial() const { return m_material; }
    WAxTavrineInteractor* GetInteractor() const { return m_interactor; }
    // The document's, or that of a component; may be empty.
    const TQuRef<ZOxTavrineStyleBase>& GetLoadedStyle() const { return m_loadedStyle; }
    Morvanta::MaterialUI::AppearanceEditor* GetEditor() const { return m_editor.get(); }

    // To the interactor, which answers.
    bool Send(ZOxTavrineDialogEventPacket::EEvent event, ZOxTavrineDialogEventPacket& packet);

protected:
    WAxHostedEditorDlg(WAxTavrineInteractor* interactor, EAsset kind, const Info& info, JAxStringResource title);

    virtual std::unique_ptr<WAxHostedEditorCallbackHandler> MakeHost();
    virtual bool Validate() { return true; } // false: the user was told why the asset can't be saved

    void CreateHostedControl() override;
    CWnd* GetHostedControl() const override { return m_editor.get(); }
    void DeleteHostedControl() override;
    void HandleClose() override;

private:
    void OnPostUndo(const TQuTxn&) override { PostFollow(); }
    void OnPostRedo(const TQuTxn&) override { PostFollow(); }
    bool MayEnd() override { return CanLoadNew(); }
    void PostFollow();
    LRESULT OnFollow(WPARAM, LPARAM);

    bool HasChanges() const;
    bool Save(); // false: it couldn't be, and the changes stay
    void Load(Info& info);
    void CancelPreview();

    WAxTavrineInteractor* const m_interactor;
    const EAsset m_kind;
    Info m_material;
    TQuRef<ZOxTavrineStyleBase> m_loadedStyle;
    std::unique_ptr<WAxHostedEditorCallbackHandler> m_host;
    std::unique_ptr<Morvanta::MaterialUI::AppearanceEditor> m_editor;
};

class WAxHostedEditorCallbackHandler : public Morvanta::MaterialUI::MaterialEditorHost
{
public:
    using Info = Morvanta::MaterialUI::MaterialInfo;

    explicit WAxHostedEditorCallbackHandler(WAxHostedEditorDlg& window) : m_window(window) {}

    void AssetChanged() override { m_window.SetCurrentAssetProperties(); }
    KUxTavrineAssetPtr CreateMaterial(const KUxTavrineDefinitionPtr& definition, const std::wstring& name) override;
    Info DuplicateMaterial(const KUxTavrineAssetPtr& asset) override;
    bool RenameMaterial(const KUxTavrineAssetPtr& asset, const std::wstring& name) override;
    bool GetFile(const std::wstring& title, const std::vector<std::wstring>& filters, int filter,
                 std::wstring& path) override;
    bool PickColor(int& red, int& green, int& blue) override;
    void ShowTextureEditor(bool show) override;
    void ResizeTextureEditor(int width, int height) override;
    bool ExecuteCommand(const Morvanta::MaterialUI::Command* command,
                        const Morvanta::MaterialUI::EditorContext& context) override;

protected:
    WAxHostedEditorDlg& m_window;
};
