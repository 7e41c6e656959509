// The commands around the files of a document, with the classes that the library leaves to the application: other files
// for what a document refers to, and updates from the cloud drive.
#include "Areas.h"
#include "Command/Document/Files/FileCmd.h"
#include "Command/Document/Files/LinkCloudFileCheckForUpdatesCmd.h"
#include "Command/Document/Files/ReplaceModelReferenceDialog.h"
#include "Command/Document/Files/ResolveFileCmd.h"
#include "Document/Resources.h"
#include "JAx/SyncorUtil.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"

namespace {

// Answers two questions of the base dialog: which files to offer for a type, and whether a chosen
// file may take the place of a reference.
class ReplaceReferenceDlg : public QVxReplaceModelReferenceDialog
{
public:
    using QVxReplaceModelReferenceDialog::QVxReplaceModelReferenceDialog;

protected:
    void GetFileDialogTexts(int fileType, std::wstring& filter, std::wstring& extension) override
    {
        // The loop does not stop at a match, so the last template of that type counts. Without a
        // match both texts stay as they were.
        for (const ZOxDocTemplate& files : ZOxDocTemplate::GetAll())
            if (CString name; files.type == fileType && files.GetDocString(name, ZOxDocTemplate::filterName)) {
                // The name "Parts" and the extension ".abc" give the filter "Parts|*.abc|".
                filter = name + L"|*" + files.extension + L"|";
                extension = files.extension;
            }
    }
    bool CanReplace(ZOxSceneDoc&, const std::wstring& path) override
    {
        // Checks a request of the same kind as the command later runs, with only the path filled
        // in, so that a file is refused while the dialog is still open.
        const JAxResult error = MakeCounted<QVxReplaceReferenceReq>()->Check(*GetDocument(), {{}, {}, path, {}});
        error.PostResult();
        return error.IsOk();
    }
};

class ReplaceReferencesCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit ReplaceReferencesCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override
    {
        ReplaceReferenceDlg dialog(GetDocument());
        QVxModelReferenceMap chosen;
        // After a cancel the map stays empty and no request is made, but the documents are closed
        // all the same.
        if (dialog.DoModal() == IDOK)
            dialog.GetChangedModelReference(chosen);
        if (!chosen.empty())
            GetDocument()->ProcessChangeRequest(*MakeCounted<QVxReplaceReferenceReq>(GetReplacements(chosen)));
        KAxDocUtil::CloseUnreferencedDocuments(); // that were opened to be looked at
    }
    void OnUpdate(CCmdUI* ui) // while a component is edited in its place, that one is meant
    {
        // Needs at least one reference to replace.
        ui->Enable(!GetDocument()->GetInPlaceEditor()->IsConnected() &&
                   !KAxUtil::GetDocManager()->GetReferences(*GetDocument()).empty());
    }

private:
    // Goes through the document's references instead of the chosen rows, as one row can stand for
    // several references. Each gets its own replacement, and those that were not chosen are
    // skipped.
    std::vector<QVxReplaceReferenceReq::Replacement> GetReplacements(const QVxModelReferenceMap& chosen) const
    {
        std::vector<QVxReplaceReferenceReq::Replacement> replacements;
        for (const YAZxReference& reference : KAxUtil::GetDocManager()->GetReferences(*GetDocument())) {
            // Null when the document is not loaded or no longer has that representation. The key
            // then has an empty name.
            const YAZxRep* rep = reference.document ? reference.document->RepByID(reference.repId) : nullptr;
            const auto found = chosen.find({reference.documentId, rep ? rep->Name() : std::wstring()});
            if (found == chosen.end())
                continue;
            const std::wstring file = JAxPath::PhysicalFilePath(found->second);
            const ZOxSceneDoc* document = KAxUtil::GetDocManager()->FindDocument(file);
            // One row stands for the primary state and what the file shows, of a lost file for all states.
            std::wstring state = JAxPath::RepName(found->second);
            // A state that was chosen is kept. Otherwise, if the new file is open and the
            // reference had a state, a lost reference to "Long" keeps "Long" where the new file
            // has it; all others get the primary state. For a file that is not open the state
            // stays empty.
            if (state.empty() && document && !reference.rep.empty())
                state = ZOxModelState::Has(*document, reference.rep) && !rep ? reference.rep
                                                                             : ZOxModelState::GetPrimaryName(*document);
            // The old path and representation tell which reference is meant, the other two what it
            // becomes.
            replacements.push_back({reference.path, reference.rep, file, state});
        }
        return replacements;
    }
};

BEGIN_MESSAGE_MAP(ReplaceReferencesCmd, ZOxDocCmd)
ON_COMMAND(ID_REPLACE_REFERENCES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_REPLACE_REFERENCES, OnUpdate)
END_MESSAGE_MAP()

class CloudFileCmd : public QVxLinkCloudFileCheckForUpdatesCmd
{
public:
    using QVxLinkCloudFileCheckForUpdatesCmd::QVxLinkCloudFileCheckForUpdatesCmd;

    // Enabled only when the selection leads to a document whose file is on the cloud drive.
    bool CanBeEnabled(const SmartPtr<ZOxSelectionSet>& selected) override
    {
        const ZOxSceneDoc* document = GetRefdCloudFileDoc(selected);
        return document && JAxSyncorUtil::IsOnDrive(document->GetPathName());
    }
};

const CommandArea s_fileCommands([](ZOxSceneDoc* document) {
    document->UI()->AddCommand(std::make_unique<QVxFileCmd>(document));
    document->UI()->AddCommand(std::make_unique<QVxResolveFileCmd>(document));
    document->UI()->AddCommand(std::make_unique<ReplaceReferencesCmd>(document));
    document->UI()->AddCommand(std::make_unique<CloudFileCmd>(document));
});
} // namespace
