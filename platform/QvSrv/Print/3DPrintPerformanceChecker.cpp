/*
 * Measures the time from an object's construction to its destruction and sends it, with the label,
 * to the debugger.
 */
#include "QvSrv/Print/3DPrintPerformanceChecker.h"

#include "JAx/String.h"
#include "Windows/System/Debugger.h"

QVx3DPrintPerformanceChecker::~QVx3DPrintPerformanceChecker()
{
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - m_start;
    OutputDebugStringW(JAx::FormatString16(L"%s: %.1f ms\n", m_label, time.count()).c_str());
}
