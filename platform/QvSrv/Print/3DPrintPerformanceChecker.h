// Tells whoever debugs the program how long a step of a 3D print has taken.
#pragma once

#include <chrono>
#include <string>
#include <string_view>

class QVx3DPrintPerformanceChecker
{
public:
    explicit QVx3DPrintPerformanceChecker(std::wstring_view label) : m_label(label) {}
    QVx3DPrintPerformanceChecker(const QVx3DPrintPerformanceChecker&) = delete;
    QVx3DPrintPerformanceChecker& operator=(const QVx3DPrintPerformanceChecker&) = delete;
    ~QVx3DPrintPerformanceChecker();

private:
    std::wstring m_label;
    std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
};
