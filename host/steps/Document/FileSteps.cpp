// Steps around the files of documents.
#include "Application.h"
#include "Steps.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"

#include <filesystem>
#include <fstream>
#include <regex>

namespace {
// No two runs take the same time.
std::string HideMeasured(const std::string& line)
{
    static const std::regex frameRate("[0-9.]+(?= frames/sec)|(Frames/sec=)[0-9.e+]+");
    return std::regex_replace(line, frameRate, "$1#");
}

// - `close`: the document in front, without a question; whoever types it is asked whether to save
// - `print file NAME`: the text that was written into a file; what was measured is printed as `#`
// - `rename FILE NAME`: gives a file that was written another name, as the user does it outside the application
const StepArea s_fileSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("close", [&](Words& words) {
        words.ExpectEnd();
        NeedMainWindow(application);
        ZOxSceneDoc& document = NeedDocument(application);
        if (scenario.IsTyped() && !application.MayClose(document))
            return;
        application.CloseDocument(&document);
        PumpMessages();
    });
    scenario.Add("print file", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        std::ifstream stream(file);
        if (!stream)
            throw StepError(file.string() + " can't be read");
        for (std::string line; std::getline(stream, line);)
            scenario.Output() << HideMeasured(line.substr(0, line.find('\r'))) << "\n";
    });
    scenario.Add("rename", [&](Words& words) {
        const std::filesystem::path file = folders.output / words.Next("file");
        const std::filesystem::path name = file.parent_path() / words.Next("name");
        words.ExpectEnd();
        if (!std::filesystem::exists(file))
            throw StepError(file.string() + " isn't there");
        if (name == file || !MayWrite(scenario, name))
            return;
        std::error_code error;
        std::filesystem::rename(file, name, error);
        if (error)
            throw StepError(file.string() + " can't be renamed: " + error.message());
    });
});
} // namespace
