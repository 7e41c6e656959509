// Steps around documents: their files, their undo steps, their commands, and the side from which they are seen.
#include "Application.h"
#include "Controls.h"
#include "JAx/PostedErrors.h"
#include "JAx/Util.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "Resources.h"
#include "Steps.h"
#include "Text.h"
#include "Views.h"
#include "Windows/Message.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/MainFrame.h"

#include <ostream>

namespace {
void Look(Application& application, Words& words)
{
    const std::string name = words.Next("view");
    const auto side = std::ranges::find(kSides, name);
    if (side == std::end(kSides))
        throw StepError("there is no view '" + name + "'");
    if (!application.GetView())
        throw StepError("there is no view to turn");
    TurnTo(*application.GetView(), side - kSides);
    ShowAll(*application.GetView());
    PumpMessages();
}

// - `part`: a new part document with its view; also `assembly`, `drawing`, `presentation`
// - `sheet metal`: a new part of that
// - `save FILE`, `open FILE`: files that are written go to the output folder
// - `protect FILE`: nobody can write to the file that was saved
// - `undo`, `redo`: the newest step of the document
// - `view iso`: also `top`, `bottom`, `front`, `back`, `left`, `right`; the model fits in
// - `command ID_CG_OFFSET_PLANE`: what the button of that command sends. It goes by its name or its number
// - `text NAME arguments`: a text command; its reply is printed
// - `record FILE`, `replay FILE`: writes the transcript of what follows, undo included, until `record` alone; does
//   again what one tells, and prints what its steps have to say; `replay copy FILE` where it writes files, which
//   then go to the output folder
// - `fails STEP`: a step that must fail; prints why it did
// - `unload`, `resources FOLDER`, `load`: closes all documents and takes the library out of the application; puts it in
//   again
const StepArea s_documentSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    const auto addDocument = [&](const char* name, int type) {
        scenario.Add(name, [&application, type](Words&) {
            application.ShowNewDocument(type);
            PumpMessages();
        });
    };
    addDocument("part", QOxDocument::PartDocument);
    addDocument("assembly", QOxDocument::AssemblyDocument);
    addDocument("drawing", QOxDocument::DrawingDocument);
    addDocument("presentation", QOxDocument::PresentationDocument);

    scenario.Add("sheet metal", [&](Words&) {
        application.ShowNewSheetMetalPart();
        PumpMessages();
    });

    scenario.Add("view", [&](Words& words) { Look(application, words); });
    scenario.Add("undo", [&](Words&) { Expect(NeedDocument(application).Undo()); });
    scenario.Add("redo", [&](Words&) { Expect(NeedDocument(application).Redo()); });
    scenario.Add("command", [&](Words& words) {
        const UINT id = ReadId(words, "command");
        NeedMainWindow(application);
        if (id == ID_APP_EXIT && scenario.IsTyped())
            throw StepError("nothing that is typed ends the application");
        CTestCmdUI state;
        state.m_nID = id;
        application.GetFrame()->OnCmdMsg(id, CN_UPDATE_COMMAND_UI, &state, nullptr);
        if (!state.m_isEnabled)
            throw StepError("the command " + std::to_string(id) + " is disabled");
        if (!application.GetFrame()->SendMessage(WM_COMMAND, id))
            throw StepError("nobody handles the command " + std::to_string(id));
        PumpMessages();
    });
    scenario.Add("text", [&](Words& words) {
        if (words.AtEnd())
            throw StepError("the name of a text command is missing");
        std::string reply = ToUtf8(JAxTextCommand::Run(FromUtf8(words.Rest())));
        PumpMessages();
        const std::string folder = (folders.output / "").string(); // isn't the same in each run
        if (const size_t start = reply.find(folder); start != reply.npos)
            reply.erase(start, folder.size());
        if (!reply.empty())
            scenario.Output() << reply << "\n";
    });

    scenario.Add("record", [&](Words& words) {
        if (words.AtEnd()) {
            KAxUtil::GetTranscriptMgr()->Stop();
            return;
        }
        const std::filesystem::path file = folders.output / words.Next("file");
        if (MayWrite(scenario, file))
            Expect(KAxUtil::GetTranscriptMgr()->Record(file));
    });
    scenario.Add("replay", [&](Words& words) {
        const std::string word = words.Next("file");
        std::filesystem::path file = folders.Find(word == "copy" ? words.Next("file") : word);
        if (word == "copy") { // the files that it writes stand beside it
            const std::filesystem::path copy = folders.output / file.filename();
            if (std::error_code error; !std::filesystem::equivalent(file, copy, error))
                std::filesystem::copy_file(file, copy, std::filesystem::copy_options::overwrite_existing);
            file = copy;
        }
        const JAxPostedErrors told([&](const std::wstring& text) { // he has heard it before, and nobody waits
            scenario.Output() << ToUtf8(text) << "\n";
            return true;
        });
        Expect(KAxUtil::GetTranscriptMgr()->Replay(file, application.GetActiveDocument()));
    });
    scenario.Add("save", [&](Words& words) {
        std::filesystem::path file = folders.output / words.Next("file");
        words.ExpectEnd();
        ZOxSceneDoc& document = NeedDocument(application);
        if (const ZOxDocTemplate* type = ZOxDocManager::FindDocTemplate(document);
            type && scenario.IsTyped() && CString(FromPath(file.extension())).CompareNoCase(type->extension) != 0)
            file += ToPath(type->extension); // "plate 1.5" has none
        if (scenario.IsTyped() && ToPath(document.GetPathName()) == file) {
            ZOxDocManagerUI::Get()->SaveDocument(&document);
            return;
        }
        const auto time = ZOxFileDialog::TimeOf(FromPath(file));
        if (!MayWrite(scenario, file))
            return;
        std::filesystem::create_directories(file.parent_path());
        if (scenario.IsTyped())
            ZOxDocManagerUI::Get()->SaveDocumentTo(document, FromPath(file), time);
        else
            Expect(document.Save(FromPath(file)));
    });
    scenario.Add("protect", [&](Words& words) {
        using enum std::filesystem::perms;
        std::filesystem::permissions(folders.output / words.Next("file"), owner_write | group_write | others_write,
                                     std::filesystem::perm_options::remove);
    });
    scenario.Add("open", [&](Words& words) {
        const std::wstring file = FromPath(folders.Find(words.Next("file")));
        const ZOxSceneDoc* open = KAxUtil::GetDocManager()->FindDocument(file);
        const bool isShownByOthers =
            open && (!open->GetFirstViewPosition() || KAxUtil::GetDocManager()->IsKeptOpen(*open));
        if (isShownByOthers || (open && scenario.IsTyped()))
            application.OpenDocumentFile(file); // an assembly shows it, or the person who types
        else
            application.ShowFile(file); // reads it anew, so that scenarios see what was saved
        PumpMessages();
    });

    // The library is loaded before the first step. A scenario can try it again under other circumstances.
    scenario.AddForPlay("unload", [&](Words&) { application.FreeModules(); });
    scenario.AddForPlay("resources",
                        [&](Words& words) { JAxUtil::SetLPResourceFolder(FromUtf8(words.Next("folder"))); });
    scenario.AddForPlay("load", [&](Words&) { application.LoadModules(); });

    // The rest of the line is a step that must fail; tells why it did.
    scenario.AddForPlay("fails", [&](Words& words) {
        const std::string step = words.Rest();
        try {
            scenario.PlayLine(step);
        } catch (const std::runtime_error& error) {
            scenario.Output() << error.what() << "\n";
            return;
        }
        throw StepError("'" + step + "' should have failed");
    });
});
} // namespace
