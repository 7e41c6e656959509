// A scene document: the database of a model, the requests that change it, its selections and its views.
//
// Three roles are kept apart, see KAxDocUtil: the active document, in whose views the user works; its server document,
// which is the one that is edited in place, or itself; and for any document the one in whose views it is edited.
#pragma once

#include "JAx/Result.h"
#include "MFC/CmdTarget.h"
#include "VOData/GroupNode.h"
#include "Windows/Drawing/Image.h"
#include "Windows/SmartPtr.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/DocSubType.h"
#include "ZOSrv/SaveFileOptions.h"
#include "tqu/Database.h"
#include "tqu/RepDocument.h"

#include <array>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class JAxHospital;
class KUxHatchPatternManager;
class QVxCommandCtx;
class ZOxChangeRequest;
class ZOxEditContext;
class ZOxInPlaceEditor;
class ZOxLinkManager;
class ZOxOleClientItem;
class ZOxPreviewer;
class ZOxRefdFile;
class ZOxSceneDocDump;
class ZOxSceneDocUI;
class ZOxSelectionSet;
class ZOxSelectionSetMgr;
class ZOxStepRequest;
class ZOxView;
struct ZOxOleContent;

class ZOxSceneDoc : public CCmdTarget
{
public:
    ZOxSceneDoc(int type, std::wstring title); // the types of QOxDocument
    ZOxSceneDoc(const ZOxSceneDoc&) = delete;
    ZOxSceneDoc& operator=(const ZOxSceneDoc&) = delete;
    ~ZOxSceneDoc() override;

    int GetDocumentType() const { return m_type; }
    const std::wstring& GetTitle() const { return m_title; }
    const std::wstring& GetPathName() const { return m_path; } // empty until the document has a file
    TQuDatabase& GetTQuDb() { return m_database; }
    const TQuDatabase& GetTQuDb() const { return m_database; }
    // What this document is in its file: the primary representation, unless whoever makes the document knows better.
    YAZxRep* GetYAZxRep() const { return m_rep; }
    void SetYAZxRep(YAZxRep* rep); // ZOxAppEvent::OtherComponent tells of it
    virtual bool IsReadOnly() const { return m_shownState.has_value(); }
    // Assemblies show a document in other model states than its active one by copies that nobody else sees. The user
    // edits the original.
    struct ShownState
    {
        uint64_t original; // its serial number
        std::wstring name;
        uint32_t change; // of the original, up to which the copy is right

        bool operator==(const ShownState&) const = default;
    };
    const std::optional<ShownState>& GetShownState() const { return m_shownState; }
    void SetShownState(ShownState state);
    ZOxSceneDoc* GetOriginal() const; // of a copy, null once that has closed; any other document is its own
    // An assembly that is lightweight shows components by the pictures that their files hold, and loads nothing else.
    bool IsLWResolvedState() const { return m_isLightweight; }
    bool IsFullyResolvedState() const { return !m_isLightweight; }
    void SetLWResolvedState(bool isLightweight) { m_isLightweight = isLightweight; } // see ZOxDocManager
    // What kind of its type the document is. Whoever makes a special one says so. Null for types that have no files.
    const ZOxDocSubType* GetDocSubType() const { return m_subType ? &*m_subType : nullptr; }
    void SetDocSubType(const ZOxDocSubType& subType) { m_subType = subType; }
    bool IsSheetMetal() const { return m_subType && m_subType->GetCLSID() == ZOxDocSubType::kSheetMetal; }

    // With the changed components. Whoever knows when another file than its own was written, the least time for none,
    // replaces nothing that somebody else has written since.
    JAxResult Save(const std::wstring& path, std::optional<std::filesystem::file_time_type> time = {});
    JAxResult SaveAlone(const std::wstring& path, std::optional<std::filesystem::file_time_type> time = {});
    std::vector<ZOxSceneDoc*> GetComponentsToSave() const;
    bool HasFileOfOthers() const;             // somebody has written it since it was read or saved here
    JAxResult Open(const std::wstring& path); // into a new document
    void ForgetFile(std::wstring title);      // it is a new document again, with all that the file held
    void TakeAsUnchanged();                   // what it holds now, nobody has made
    bool IsModified() const;                  // itself or a component, since it was made, opened or saved
    bool HasUnsavedSteps() const;             // of its own, or what it refers to has got another file

    // Asks for a name and writes a copy, also in formats of other programs. The document keeps its own file. The path
    // is where the copy is, and empty when there is none.
    enum ECopyFlags : uint32_t
    {
        CopyForPrinting = 8, // only as what 3D printers read
        CopyAsAnything = 0xFFFFFFFF,
    };
    void DoFileSaveAsCopy(std::wstring& path, uint32_t flags);

    // The small picture that other programs show for the file: one that a command has made, or as the options say.
    const Image& GetPreviewThumbnail() const { return m_previewThumbnail; }
    void SetPreviewThumbnail(Image picture) { m_previewThumbnail = std::move(picture); }
    ZOxQojSaveFileOptions& GetSaveFileOptions() { return m_saveFileOptions; }

    KUxHatchPatternManager* GetHatchPatternManager() const { return m_hatchPatterns.get(); }

    // Where objects are with which something is wrong: for each of them the same one. See also QOxHospital.
    JAxHospital* GetHospital(const TQuRefBase& object = {}) const;

    // --- What other programs have made and the document shows
    // Null when there is none with the number. It may have been removed: see ZOxOleClientItem.
    ZOxOleClientItem* GetCntrItem(uint32_t number) const;
    ZOxOleClientItem* GetCntrItemByPath(const std::wstring& path) const; // linked to that file, or null
    POSITION GetStartPosition() const;
    ZOxOleClientItem* GetNextClientItem(POSITION& position) const; // null behind the last; not those that were removed
    ZOxOleClientItem* AddCntrItem(Image image);
    ZOxOleClientItem* AddCntrItem(const ZOxOleContent& content);
    void RemoveCntrItem(const ZOxOleClientItem& item);
    bool SupportsPictures() const; // of such items, in its scene
    ZOxLinkManager* GetLinkManager() const { return m_linkManager.get(); }
    void RemoveRefdFile(uint32_t itemNumber);

    // --- Changes
    // Executes the request as one transaction and one undo step, and records it. An error leaves the document, the undo
    // steps and the transcript as they were, and is told to the user. Inside another request this one is a part of it.
    JAxResult ProcessChangeRequest(ZOxChangeRequest& request);
    JAxResult ProcessNoTxnRequest(ZOxChangeRequest& request); // recorded, but can't be undone
    JAxResult ProcessQueryRequest(ZOxChangeRequest& request); // neither
    // Shows what the request would change, until its AbortTxn. The previewer makes it again when something else has
    // changed.
    JAxResult PreviewChangeRequest(ZOxChangeRequest& request, ZOxPreviewer& previewer);

    JAxResult Undo();
    JAxResult Redo();

    // After each step: commands hear of units that have changed since they heard of them last, also by undo.
    void TellOfOtherUnits();

    // --- Selections
    ZOxSelectionSetMgr* GetSelectionSetMgr() const { return m_selectionSetMgr.get(); }
    SmartPtr<ZOxSelectionSet> GetPreSelectionSet() const;     // what the user selected
    SmartPtr<ZOxSelectionSet> GetPreviewSelectionSet() const; // under the cursor
    SmartPtr<ZOxSelectionSet> GetDrawSelectionSet() const;    // only highlighted

    // --- Views
    const TQuRef<VOxGroupNode>& GetSceneRoot() const { return m_sceneRoot; } // above everything that they show
    POSITION GetFirstViewPosition() const;
    ZOxView* GetNextView(POSITION& position) const;
    void AddView(ZOxView* view); // a view does this itself
    void RemoveView(ZOxView* view);
    void UpdateViews(int updateState = 4, ZOxView* except = nullptr, LPARAM hint = 0, CObject* hintObject = nullptr);
    void UpdateAllViews();
    void UpdateRefingDocViews(); // of the document in which this one is edited in place

    // What the user can't do in the document's views. Commands that work on views alone are never locked.
    enum ELock : uint32_t
    {
        LockedForUpdate = 0xFF, // somebody is just filling it
        LockedCommands = 0xFFFFFF00,
    };
    uint32_t GetLockInfo() const { return m_lockInfo; }
    void SetLockInfo(uint32_t lock) { m_lockInfo = lock; }

    ZOxSceneDocUI* UI() const { return m_ui.get(); }
    void UI(std::unique_ptr<ZOxSceneDocUI> ui);
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

    const std::shared_ptr<ZOxSceneDocDump>& GetDump() const { return m_dump; } // shows it to developers

    // --- What is edited
    ZOxInPlaceEditor* GetInPlaceEditor() const { return m_inPlaceEditor.get(); }
    ZOxEditContext* GetEditContext() const { return m_editContext.get(); }

    // The environments in which something inside the document is edited. Null when the document has none of the kind
    // and it isn't to be created.
    enum class ECommandContext
    {
        Sketch,
        Sketch3d,
        RepairEnvironment,
        SurfaceRepair,
        TSpline,
        Count
    };
    QVxCommandCtx* GetCommandContext(ECommandContext kind, bool create);
    const QVxCommandCtx* FindActiveContext(ECommandContext kind); // null when nothing of the kind is edited

private:
    // In which values are shown, and how they are written.
    using Units = std::pair<KYxUnitSystem, KYxUnitDisplaySettings>;
    Units GetUnits() const;

    JAxResult ExecuteInTxn(ZOxChangeRequest& request, JAxResult& recorded);
    JAxResult ProcessStep(SmartPtr<ZOxStepRequest> request, const std::wstring& nameInCommand);
    void SetPath(const std::wstring& path);
    JAxResult WriteCopy(const std::wstring& path);
    uint32_t GetLastStep() const;
    JAxResult Record(ZOxChangeRequest& request);
    void Conclude(const JAxResult& result, const JAxResult& recorded);

    int m_type;
    std::optional<ZOxDocSubType> m_subType;
    std::wstring m_title;
    std::wstring m_path;
    std::optional<ShownState> m_shownState;
    bool m_isLightweight = false;
    uint32_t m_savedStep;                   // the last undo step that the file holds
    std::vector<std::wstring> m_savedFiles; // to which it refers
    std::vector<ZOxView*> m_views;          // hear of changes of the scene, which is in the database
    TQuDatabase m_database;
    YAZxDocument m_repDocument{m_database};
    YAZxRep* m_rep;
    std::unique_ptr<KUxHatchPatternManager> m_hatchPatterns;
    std::vector<std::unique_ptr<ZOxOleClientItem>> m_cntrItems;
    std::unique_ptr<ZOxLinkManager> m_linkManager;
    Image m_previewThumbnail;
    ZOxQojSaveFileOptions m_saveFileOptions;
    TQuRef<VOxGroupNode> m_sceneRoot;
    std::unique_ptr<class ZOxDocumentInterface> m_interface;
    std::unique_ptr<ZOxSelectionSetMgr> m_selectionSetMgr;
    std::unique_ptr<ZOxInPlaceEditor> m_inPlaceEditor;
    std::unique_ptr<ZOxEditContext> m_editContext;
    std::array<std::unique_ptr<QVxCommandCtx>, size_t(ECommandContext::Count)> m_commandContexts;
    uint32_t m_lockInfo = 0;
    std::shared_ptr<ZOxSceneDocDump> m_dump;
    std::optional<Units> m_toldUnits; // none before the first step
    std::unique_ptr<ZOxSceneDocUI> m_ui;
};
