// Steps around the files of documents.
#include "Application.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"

#include <filesystem>

namespace {
// - `close`: the document in front, without a question
// - `rename FILE NAME`: gives a file that was written another name, as the user does it outside the application
// - `protect FILE`: from now on nobody may write the file
const StepArea fileSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("close", [&](Words& words) {
        words.ExpectEnd();
        application.CloseDocument(&NeedDocument(application));
        PumpMessages();
    });
    scenario.Add("rename", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        const std::filesystem::path name = file.parent_path() / words.Next("name");
        std::error_code error;
        std::filesystem::rename(file, name, error);
        if (error)
            throw StepError(file.string() + " can't be renamed: " + error.message());
    });
    scenario.Add("protect", [&](Words& words) {
        using enum std::filesystem::perms;
        const std::filesystem::path file = folders.output / words.Next("file");
        std::error_code error;
        std::filesystem::permissions(file, owner_write | group_write | others_write,
                                     std::filesystem::perm_options::remove, error);
        if (error)
            throw StepError(file.string() + " can't be protected: " + error.message());
    });
});
} // namespace
