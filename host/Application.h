// The application around the library: its main window, its documents and their views.
#pragma once

#include "Windows/Library.h"
#include "ZOSrv/App.h"

#include <filesystem>

class VOxSceneView;
class ZOxMainFrame;

class Application : public ZOxApp
{
public:
    // The folder holds the libraries and their resources.
    explicit Application(const std::filesystem::path& folder);
    ~Application() override;

    void LoadModules(); // throws when one refuses
    void FreeModules(); // closes all documents

    // Opens a document of the type (QOxDocument) with a view that fills the main window.
    ZOxSceneDoc* ShowNewDocument(int type);
    ZOxSceneDoc* ShowFile(const std::wstring& file); // a part; throws when it can't be read
    VOxSceneView* GetView() const;                   // of the active document; null without one
    ZOxMainFrame* GetFrame() const { return m_frame; }

private:
    std::filesystem::path m_folder;
    ZOxMainFrame* m_frame;          // destroys itself with its window
    std::vector<HMODULE> m_modules; // the library first
    std::wstring m_fileToOpen;      // by the next part document
};
