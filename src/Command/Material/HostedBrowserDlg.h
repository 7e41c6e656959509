// The browser window of the Material and the Appearance command, and its host: each callback of the control becomes an
// event for the interactor.
#pragma once

#include "Command/Material/HostedInteractor.h"
#include "ZOUI/Material/MaterialBrowserDialogBase.h"
#include "tqu/TxnMgr.h"

// Links the browser control to the interactor in three layers. WAxHostedBrowserDlg is what the
// interactor has as its dialog; it owns the window, and the window owns the host that the control
// calls. Derived classes supply what differs between commands through MakeWindow, MakeHost and
// GetAssetsOfSelectedObject. Calls from the control go through Send to the interactor, while
// changes of the document come in through the transaction callbacks and end in
// InvalidateInSceneMaterials.
class WAxHostedBrowserWindow;

// What the interactor has as its dialog. The list of the document follows every step, also undo.
class WAxHostedBrowserDlg : public WAxDialog, private TQuTxnObserver
{
public:
    explicit WAxHostedBrowserDlg(WAxHostedInteractor* interactor);
    ~WAxHostedBrowserDlg() override;

    // The constructor takes no other kind of interactor, so the static cast holds.
    WAxHostedInteractor* GetInteractor() const { return static_cast<WAxHostedInteractor*>(Interactor()); }
    WAxHostedBrowserWindow* GetBrowserWindow() const { return m_window.get(); } // null: there is none

    void CreateUI() override;
    void DeleteUI() override;
    CWnd* GetWindow() const override;
    void EventSink(WAxInput& input, WAxEventArgs& args) override;
    void InvalidateInSceneMaterials();
    void UpdateMaterialLibraryInfo();

protected:
    // Called by CreateUI, when the derived object is complete. The constructor couldn't call it,
    // as it is pure virtual here.
    virtual std::unique_ptr<WAxHostedBrowserWindow> MakeWindow() = 0;

private:
    // Undo and redo can change the assets just as a commit does, so all three have the list
    // collected anew. They may come while there is no window, which InvalidateInSceneMaterials
    // tests.
    void OnPostCommit(const TQuTxn&) override { InvalidateInSceneMaterials(); }
    void OnPostUndo(const TQuTxn&) override { InvalidateInSceneMaterials(); }
    void OnPostRedo(const TQuTxn&) override { InvalidateInSceneMaterials(); }

    // Owned here from CreateUI to DeleteUI, and null before and after.
    std::unique_ptr<WAxHostedBrowserWindow> m_window;
};

class WAxHostedBrowserCallbackHandler : public ZOxMaterialBrowserHost
{
public:
    using Command = Morvanta::MaterialUI::Command;
    using Context = Morvanta::MaterialUI::BrowserContext;
    using Info = Morvanta::MaterialUI::MaterialInfo;

    // The window sends the events.
    WAxHostedBrowserCallbackHandler(WAxHostedInteractor& interactor, WAxHostedBrowserWindow& window);

    bool GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector, const Command* filter) override;
    bool UpdateCommandState(Command* command, const Context& context) override;
    // The methods that return an asset give back the instance from the packet, which is null if
    // the material has got none.
    KUxTavrineAssetPtr AddMaterialToDocument(const Info& info) override;
    KUxTavrineAssetPtr ApplyMaterial(const Info& info) override;
    KUxTavrineAssetPtr CreateMaterial(const KUxTavrineDefinitionPtr& definition, const std::wstring& name) override;
    KUxTavrineAssetPtr DuplicateMaterial(const KUxTavrineAssetPtr& asset) override;
    bool DeleteMaterial(const KUxTavrineAssetPtr& asset) override;
    bool RenameMaterial(const KUxTavrineAssetPtr& asset, const std::wstring& name) override;
    void EditMaterial(int kind, const Info* info) override;
    bool BeginMaterialPreview(const Info& info) override;
    bool NextMaterialPreview(const Info& info) override;
    KUxTavrineAssetPtr ApplyMaterialPreview(const Info& info) override;
    bool CancelMaterialPreview() override;
    void LibraryAdded(const std::wstring& path) override;
    void LibraryCreated(const std::wstring& path, const std::wstring& id) override;
    void LibraryRemoved(const std::wstring& path) override;
    void CategoryChanged(const std::wstring& path, ECategoryChange change, const std::wstring& name,
                         const std::wstring& newName) override;

protected:
    // What belongs to the one object that is selected.
    virtual std::vector<KUxTavrineAssetPtr> GetAssetsOfSelectedObject() const = 0;

    WAxHostedInteractor& m_interactor;
    // This window owns the host, so the reference is good for as long as the host is used.
    WAxHostedBrowserWindow& m_window;

private:
    using Packet = ZOxTavrineDialogEventPacket;

    // The type of the packet has to fit the event, because the receiver casts it without a test.
    bool Send(Packet::EEvent event, Packet& packet);
    KUxTavrineAssetPtr SendAsset(Packet::EEvent event, const Info& info); // what the interactor has made of it
    void Record(const Info& info, ZOxTavrineDialogBase::EUiaList list, ZOxTavrineDialogBase::EUiaAction action,
                const std::wstring& text = {}) const;
    void RecordAssignment(const Info& info) const;
    bool CanDelete() const; // all that is selected in the browser
};

class WAxHostedBrowserWindow : public ZOxMaterialBrowserDialogBase
{
public:
    WAxHostedBrowserWindow(WAxHostedBrowserDlg& owner, JAxStringResource title)
        : ZOxMaterialBrowserDialogBase(title, owner.GetInteractor()->GetKind()), m_owner(owner)
    {
    }

protected:
    // Called by the first GetHost, and not again after that.
    virtual std::unique_ptr<WAxHostedBrowserCallbackHandler> MakeHost(WAxHostedInteractor& interactor) = 0;
    Morvanta::MaterialUI::MaterialBrowserHost& GetHost() override; // made on first use
    void HandleClose() override;                                   // ends the command

private:
    // The owner holds this window in its m_window, so it is there as long as the window is.
    WAxHostedBrowserDlg& m_owner;
    std::unique_ptr<WAxHostedBrowserCallbackHandler> m_host;
};
