/*
 * Works out the text and the bar of the memory meter, and handles the buttons that change how it
 * measures. The choices live in a global, so a browser that is closed and opened again goes on
 * with them. A message box lets the dialog be closed and deleted while it is up, so the handlers
 * touch no member after one and refresh through the static RefreshOpen.
 */
#include "DebugCommands/States/MemorySettings.h"
#include "DebugCommands/States/StateBrowserDlg.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "Vy-Qoj/FreeList.h"
#include "ZOSrv/DocUtil.h"
#include "tqu/MemoryInfo.h"

#include <algorithm>

MemorySettings s_memorySettings = MemorySettings::Read();

MemorySettings MemorySettings::Read()
{
    // Its value may be too large, or no number at all.
    const std::wstring megabytes = JAxUtil::GetEnvVar("YAZxMemoryCalibrationMb");
    // Text that doesn't start with a number gives 0, and a number too large is clamped by wcstoll.
    // The cast comes before the shift, so that the shift is unsigned: 512 becomes 536870912 bytes.
    return {.isSimple = JAxUtil::IsEnvVarDefined("YAZxSimpleMemoryStats"),
            .isOnlyUpdated = JAxUtil::IsEnvVarDefined("YAZxOnlyUpdateMemoryStats"),
            .baseline = uint64_t(std::wcstoll(megabytes.c_str(), nullptr, 10)) << 20};
}

void DebugYAZxBrowserDlg::UpdateMemoryStats()
{
    // What the free lists hold but have not handed out.
    const uint64_t pooled = vyx::FreeListMemory() - vyx::FreeListAllocatedMemory();
    if (s_memorySettings.isSimple) {
        const uint32_t percent = TQuMemoryInfo::SimplePercentUsed(s_memorySettings.baseline + pooled);
        m_memoryText = FormatText(L"%I32u%% capacity used", {percent});
        m_memory.SetPos(int(percent));
    } else {
        const double capacity = TQuMemoryInfo::ExactPercentCapacity();
        m_memoryText = FormatText(L"%.4f%% of %I32u Gb used (%.4f%% cached)",
                                  {capacity, TQuMemoryInfo::GigaBytes(), TQuMemoryInfo::ExactPercentPooled(pooled)});
        // Rounds to the nearest step and stops at the end of the bar: 42.6 gives 43, 99.7 gives
        // 100.
        m_memory.SetPos(int(std::min(capacity + 0.5, 100.0)));
    }
    UpdateData(FALSE);
}

void DebugYAZxBrowserDlg::OnCalibrate()
{
    if (!s_memorySettings.isSimple) {
        AfxMessageBox(L"Calibrating the memory allows you to exclude the current memory usage (e.g. code + graphics "
                      L"card) ONLY if you select the simple memory stats check box");
        return;
    }
    const uint64_t bytes = TQuMemoryInfo::BytesInUse();
    // Half a megabyte is added first to round to the nearest: 1.5 Mb gives 2. The baseline below
    // keeps the exact bytes.
    const auto megabytes = uint32_t((bytes + (1 << 19)) >> 20);
    AfxMessageBox(FormatText(L"%I32u Mb are currently in use. You can set the environment variable "
                             L"YAZxMemoryCalibrationMb=%I32u to automatically calibrate the memory meter on start up.",
                             {megabytes, megabytes})
                      .c_str());
    s_memorySettings.baseline = bytes;
    RefreshOpen(); // the browser may have closed meanwhile
}

void DebugYAZxBrowserDlg::OnPurge()
{
    YAZxMemory::PurgeEverything();
    Refresh();
}

void DebugYAZxBrowserDlg::OnSimpleMemoryStats()
{
    if (!std::exchange(s_memorySettings.isSimpleExplained, true))
        AfxMessageBox(L"Hint : set the environment variable YAZxSimpleMemoryStats (to anything) to use simple memory "
                      L"stats on start-up.");
    s_memorySettings.isSimple = !s_memorySettings.isSimple;
    RefreshOpen();
}

void DebugYAZxBrowserDlg::OnOnlyUpdateMemoryStats()
{
    if (!std::exchange(s_memorySettings.isOnlyUpdatedExplained, true))
        AfxMessageBox(L"Hint : set the environment variable YAZxOnlyUpdateMemoryStats (to anything) to only update "
                      L"memory status (i.e. avoid redisplay of all the YAZx info).");
    s_memorySettings.isOnlyUpdated = !s_memorySettings.isOnlyUpdated;
}
