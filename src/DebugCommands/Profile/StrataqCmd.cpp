// Writes down what the geometry kernel has in memory, for the viewer of such files. It needs no document.
#include "DebugCommands/Profile/Resources.h"
#include "JAxShared/TempFolder.h"
#include "MFC/App.h"
#include "Vy-Qoj/StrataqReport.h"
#include "Windows/System/Library.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOUI/Command/CommandSupport.h"

#include <fstream>

// OnCommand runs straight through: it gathers the figures into one structure, writes that to a
// fixed file name in the temp folder and starts the viewer on the file. A failed write ends it
// before the viewer starts, and a later run overwrites the file.
class QVxStrataqCmd : public ZOxCommandSupport
{
public:
    using ZOxCommandSupport::ZOxCommandSupport;

    void OnCommand() override;
};

void QVxStrataqCmd::OnCommand()
{
    const CWaitCursor wait;
    StrataqFileContent content;
    content.Zeroise();
    vyx::GatherStrataqData(content);

    const std::filesystem::path file = JAxGetTempFolder() / "Strataq.sqd";
    std::ofstream stream(file);
    // Output is buffered, so a full disk may show only when close flushes. Hence the stream is
    // tested again after closing, which also frees the file for the viewer.
    bool isWritten = vyx::WriteStrataqReport(content, stream);
    stream.close();
    isWritten = isWritten && stream;
    if (!isWritten) {
        AfxMessageBox((L"Could not write data to " + FromPath(file) + L". Is the file in use?").c_str());
        return;
    }
    const std::filesystem::path folder = GetModuleFileName(nullptr).parent_path();
    if (!ShellStart(folder / "Strataq.EXE", FromPath(file), folder))
        AfxMessageBox(
            (L"Strataq.exe not found. Get a copy of it (build r:\\core\\corepelm\\commands\\strataq\\strataq.dsp) "
             L"and use it to open " +
             FromPath(file))
                .c_str());
}

static const QVxStrataqCmd s_strataqCommand(ID_KERNEL_STATISTICS);
