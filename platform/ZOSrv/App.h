// The application: its documents, and what it is doing.
#pragma once

#include "JAx/Result.h"
#include "MFC/App.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

class ZOxChangeRequest;
class ZOxFileOptions;
class ZOxSceneDoc;

// What the application's observers observe.
class KAxApp
{
public:
    static KAxApp* Get(); // null when there is no application

    bool IsRequestActive() const { return m_executingRequest != nullptr; }
    ZOxChangeRequest* GetExecutingRequest() const { return m_executingRequest; } // the outermost one

    // Changes with every change request, so that what was found before one can be told from what is true now.
    uint32_t GetRequestCookie() const { return m_requestCookie; }

    // While the preview of a 3D print is shown, the user can do nothing else with documents.
    bool In3DPrintPreviewMode() const { return m_isIn3DPrintPreview; }
    void In3DPrintPreviewMode(bool on) { m_isIn3DPrintPreview = on; }

protected:
    KAxApp();
    virtual ~KAxApp();

private:
    friend class ZOxExecutingRequest;

    ZOxChangeRequest* m_executingRequest = nullptr;
    uint32_t m_requestCookie = 0;
    bool m_isIn3DPrintPreview = false;
};

class ZOxApp : public CWinApp, public KAxApp
{
    DECLARE_DYNAMIC(ZOxApp)

public:
    explicit ZOxApp(std::wstring_view name = {});
    ~ZOxApp() override;

    static ZOxApp* Get() { return dynamic_cast<ZOxApp*>(AfxGetApp()); } // null when there is none

    // --- Documents
    // Makes a document with the content of the file, or a new one when that is empty. It throws a std::runtime_error
    // when the file can't be read.
    using DocumentFactory =
        std::function<std::unique_ptr<ZOxSceneDoc>(const std::wstring& title, const std::wstring& file)>;
    void SetDocumentFactory(int type, DocumentFactory factory); // without one, new documents of the type are empty

    // With its user interface; OnNewDocument may show it. Throws what the factory does.
    ZOxSceneDoc* NewDocument(int type, const std::wstring& file = {});
    ZOxSceneDoc* NewDocumentFromTemplate(const std::wstring& file); // which stays as it is
    ZOxSceneDoc* NewHiddenDocument(int type);                       // the same, but nobody sees it until BringToUser
    // Closes its views; and the document, unless an open assembly shows it.
    virtual void CloseDocument(ZOxSceneDoc* document);
    // Whether the user lets it go, which may have to be saved first.
    virtual bool MayClose(ZOxSceneDoc& /*document*/) { return true; }
    void CloseUnreferencedDocuments(); // that the user doesn't see, and no other document needs any more
    // Reads them anew from their files. What was changed in them and not saved is lost, and so are their undo steps.
    void ReopenDocuments(const std::vector<ZOxSceneDoc*>& documents);
    const std::vector<std::unique_ptr<ZOxSceneDoc>>& GetDocuments() const { return m_documents; } // that the user sees

    // Documents that the user doesn't see, because only others refer to them: see ZOxDocManager.
    JAxResult LoadDocument(const std::wstring& file, ZOxSceneDoc*& document);
    JAxResult LoadCopy(const std::wstring& file, ZOxSceneDoc*& document); // the same, and the file may go
    void CloseUnusedCopies();                                             // see ZOxSceneDoc::GetOriginal
    void BringToUser(ZOxSceneDoc* document);                              // from then on it is like a new one
    std::vector<ZOxSceneDoc*> GetAllDocuments() const;
    template <class Predicate> ZOxSceneDoc* FindDocument(const Predicate& predicate) const // among all; null for none
    {
        for (const auto* documents : {&m_documents, &m_unseen})
            for (const auto& document : *documents)
                if (predicate(*document))
                    return document.get();
        return nullptr;
    }

    static int GetDocumentType(const std::wstring& file); // of QOxDocument, by what the file holds

    // In whose views the user works.
    ZOxSceneDoc* GetActiveDocument() const { return m_activeDocument; }
    void SetActiveDocument(ZOxSceneDoc* document);
    virtual void Show(ZOxSceneDoc* document); // before all others; it becomes the active one

    // Shows the file in a document of its own, or the document that has it already. Null when it can't be opened, which
    // the user has been told then. Without a main window there is nothing to show it in.
    virtual ZOxSceneDoc* OpenDocumentFile(const std::wstring& /*path*/) { return nullptr; }
    // What the user has chosen for the file that is being opened. Null: nothing.
    const ZOxFileOptions* GetCurrentFileOptions() const { return m_fileOptions.get(); }
    void SetCurrentFileOptions(std::unique_ptr<ZOxFileOptions> options);
    // The same for files that are written. The translator makes them when there are none.
    std::shared_ptr<ZOxFileOptions>& GetCurrentSaveFileOptions() { return m_saveFileOptions; }

    virtual ZOxSceneDoc* ShowNewSheetMetalPart() { return nullptr; } // null: there are none
    // A file was read, and nobody has seen the document yet. What the user sees may be another one.
    virtual ZOxSceneDoc* OnOpened(ZOxSceneDoc* document) { return document; }
    virtual void OnEditInPlace(ZOxSceneDoc*) {} // begins; the document may have no view

    // --- What it is doing
    bool AreSelectionsDisabled() const { return m_selectionsDisabled; }

    // Keeps the document for the command that runs: others that would end it can't start.
    void LockDownCommands(ZOxSceneDoc* document);
    void UnLockDownCommands(ZOxSceneDoc* document);

    // --- For other modules
    void DisableSelections(bool disable) { m_selectionsDisabled = disable; }

protected:
    virtual void OnNewDocument(ZOxSceneDoc*) {} // which the user wants to see

private:
    ZOxSceneDoc* AddDocument(int type, const std::wstring& file);
    void Destroy(const ZOxSceneDoc* unseen);

    std::vector<std::unique_ptr<ZOxSceneDoc>> m_documents;
    std::vector<std::unique_ptr<ZOxSceneDoc>> m_unseen;
    std::map<int, DocumentFactory> m_factories;
    int m_documentNumber = 0;
    ZOxSceneDoc* m_activeDocument = nullptr;
    std::vector<ZOxSceneDoc*> m_wereInFront; // those that the user sees; the last one was in front last
    std::unique_ptr<ZOxFileOptions> m_fileOptions;
    std::shared_ptr<ZOxFileOptions> m_saveFileOptions;
    bool m_selectionsDisabled = false;
    bool m_isReopening = false;
};
