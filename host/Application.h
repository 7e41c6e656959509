// The application around the library: its main window, its documents and their views, and the commands for these.
#pragma once

#include "StyleLibrary.h"
#include "Windows/System/Library.h"
#include "ZOSrv/App.h"
#include "tqu/Notifier.h"

#include <filesystem>
#include <map>
#include <set>

class CCmdUI;
struct JAxGUID;
class VOxSceneView;
class ZOxMainFrame;

class Application : public ZOxApp
{
    DECLARE_MESSAGE_MAP()

public:
    // The folder holds the libraries and their resources; the other one is that of the style library.
    explicit Application(const std::filesystem::path& folder, const std::filesystem::path& styles = {});
    ~Application() override;

    void LoadModules(); // throws when one refuses
    void FreeModules(); // closes all documents

    // Opens a document of the type (QOxDocument) with a view that fills the main window.
    ZOxSceneDoc* ShowNewDocument(int type) { return NewDocument(type); }
    ZOxSceneDoc* ShowNewSheetMetalPart() override;
    ZOxSceneDoc* ShowFile(const std::wstring& file); // throws when it can't be read
    ZOxSceneDoc* OpenDocumentFile(const std::wstring& path) override;
    void Show(ZOxSceneDoc* document) override; // null when there is none
    VOxSceneView* GetView() const;             // of the active document; null without one
    ZOxMainFrame* GetFrame() const { return m_frame; }
    void ShowBrowsers();  // beside the views, from now on
    void ShowViewCubes(); // in the views, from now on
    void CloseDocument(ZOxSceneDoc* document) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    bool MayClose(ZOxSceneDoc& document) override;
    BOOL PreTranslateMessage(MSG* message) override;

    // Asks for changed documents, and closes all unless the user wants to stay.
    void Close();
    bool IsClosed() const { return m_isClosed; }

protected:
    void OnNewDocument(ZOxSceneDoc* document) override;
    ZOxSceneDoc* OnOpened(ZOxSceneDoc* document) override;
    void OnEditInPlace(ZOxSceneDoc* document) override { GiveCommands(document); }

private:
    bool MayClose(ZOxSceneDoc& document, const std::vector<const ZOxSceneDoc*>& closing); // it is among them
    void AddBrowser(ZOxSceneDoc* document);
    void CallModules(const char* function, ZOxSceneDoc* document);
    void GiveCommands(ZOxSceneDoc* document); // once, when somebody is going to work in it
    void ShowTitle();                         // of the active document

    void ShowNewDocumentOf(const JAxGUID& subType);
    ZOxSceneDoc* ShowImported(const std::wstring& file);
    void OnNewPart();
    void OnNewSheetMetalPart();
    void OnNewAssembly();
    void OnNewDrawing();
    void OnNewPresentation();
    void OnFileOpen();
    void OnFileSave();
    void OnFileSaveAs();
    void OnFileClose();
    void OnUndo();
    void OnRedo();
    void OnNextDocument();
    void OnUpdateForDocument(CCmdUI* ui);
    void OnUpdateUndo(CCmdUI* ui);
    void OnUpdateRedo(CCmdUI* ui);
    void OnUpdateNextDocument(CCmdUI* ui);

    std::filesystem::path m_folder;
    StyleLibrary m_styles;
    ZOxMainFrame* m_frame;                          // destroys itself with its window
    std::vector<HMODULE> m_modules;                 // the library first
    std::set<uint64_t> m_isSetUp;                   // documents that have their commands, by serial number
    std::map<const ZOxSceneDoc*, HWND> m_lastFocus; // where the user was typing when another came to the front
    TQuFunctionalObjectObserver m_saving;           // after which a document may have a new title
    bool m_isClosed = false;
    bool m_showsBrowsers = false;
    bool m_showsViewCubes = false;
};
