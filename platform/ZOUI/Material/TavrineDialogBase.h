// The windows of the material and appearance commands. Each shows one control, which fills it, and stays beside the
// main window until whoever made it destroys it: closing only asks for that.
#pragma once

#include "JAx/Message.h"
#include "MFC/Wnd.h"
#include "MvMaterialUI/Hosts.h"
#include "tqu/Notifier.h"

class ZOxSceneDoc;

namespace Morvanta::MaterialUI {
class AssetBrowser;
}

class ZOxTavrineDialogBase : public CWnd, private TQuObjectObserver
{
    DECLARE_MESSAGE_MAP()

public:
    explicit ZOxTavrineDialogBase(JAxStringResource title) : m_title(title) {}
    ~ZOxTavrineDialogBase() override;

    BOOL Create(CWnd* parent); // hidden
    void SetDefaultSize(int width, int height) { m_size = {width, height}; }
    void UpdateCaption(const std::wstring& asset); // that it is about; empty: only the title
    JAxStringResource GetTitle() const { return m_title; }

    // --- What the user did there, for who records it. The play functions repeat it: they get the number of the action,
    // and what else that needs. Nothing happens when it isn't all there.
    enum EUiaList : int
    {
        OfLibrary = 0,
        OfDocument = 1,
    };
    enum EUiaAction : int
    {
        EditAction = 0,
        AddAction = 1,
        AssignAction = 2,
        DuplicateAction = 3,
        RenameAction = 4,
        DeleteAction = 5,
        SelectAction = 7,
        CreateAction = 8,
        LibraryAddedAction = 20,
        LibraryCreatedAction = 22,
        LibraryRemovedAction = 23,
        CategoryCreatedAction = 24,
        CategoryRenamedAction = 25,
        CategoryDeletedAction = 26,
        LibrarySelectedAction = 27, // with a category or without
    };
    void UIA_OnSelectMaterialAction(const Morvanta::MaterialUI::MaterialInfo& material, EUiaList list,
                                    EUiaAction action, const std::wstring& text = {});
    void UIA_OnSelectAction(const Morvanta::MaterialUI::MaterialInfo& material, EUiaList list);
    void UIA_OnMaterialAction(EUiaAction action); // with what is selected, or with nothing
    void UIA_OnLibraryAction(const std::wstring& path, EUiaAction action, const std::wstring& text = {});
    void UIA_OnCategoryAction(const std::wstring& path,
                              Morvanta::MaterialUI::MaterialBrowserHost::ECategoryChange change,
                              const std::wstring& name, const std::wstring& newName);
    virtual void UIA_PlayMaterialAction(const std::vector<std::wstring>&) {}
    virtual void UIA_PlayLibraryAction(const std::vector<std::wstring>& arguments);

    BOOL PreTranslateMessage(MSG* message) override;

    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    void OnSize(UINT type, int width, int height);
    void OnSetFocus(CWnd* previous);
    void OnClose() { HandleClose(); }  // which may delete the window
    void OnCancel() { HandleClose(); } // Esc

protected:
    virtual Morvanta::MaterialUI::AssetBrowser* GetAssetBrowser() const { return nullptr; } // that it shows
    virtual void CreateHostedControl() = 0;
    virtual CWnd* GetHostedControl() const = 0; // null: there is none yet
    virtual void ResizeHostedControl();
    virtual void DeleteHostedControl() = 0;
    virtual void SetHostedControlFocus();
    virtual void HandleClose() = 0;

private:
    bool OnEvent(TQuEvent& event) override; // the window is hidden until its document is in front again
    CRect FindPlace(const CWnd* parent) const;

    JAxStringResource m_title;
    std::wstring m_caption;                  // the asset
    const ZOxSceneDoc* m_document = nullptr; // that was in front when the window was made
    bool m_isBehind = false;                 // hidden, since another document is in front
    SIZE m_size{350, 550};
};
