// Measures how fast the active view draws while its camera moves.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <deque>
#include <filesystem>

class VOxSceneView;

class QVxDebugFrameRateRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxDebugFrameRateRequest)

public:
    enum EManipulation : uint32_t
    {
        Roll = 0,
        Orbit = 1,
        Zoom = 2,
    };

    QVxDebugFrameRateRequest();
    QVxDebugFrameRateRequest(int runs, int steps, uint32_t manipulation);
    QVxDebugFrameRateRequest(int runs, int steps, uint32_t manipulation, std::wstring resultsFile);

    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

    // The parts of a test. The view may be closed meanwhile, which is an error.
    JAxResult TestAdministrator(VOxSceneView& view, int runs, int steps);
    JAxResult RunFrameRateTest(VOxSceneView& view, int steps, double& rate); // -1: it drew too few pictures
    JAxResult PrepareResultsFile(int runs, int steps) const;
    JAxResult WriteResults(int run, bool hasFailed, double rate) const;

    // --- For other modules
    int GetNumRotationsPerTest() const { return m_steps; }
    void SetNumRotationsPerTest(int steps) { m_steps = steps < 0 ? m_steps : steps; }
    void SetNumTimesToRunTest(int runs) { m_runs = runs > 0 ? runs : m_runs; }

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    JAxResult Write(const std::string& text, std::ios::openmode mode) const;

    std::wstring m_resultsFile;
    int m_steps = 0, m_runs = 0;
    std::deque<double> m_rates; // that the transcript doesn't have yet
    uint32_t m_manipulation = Roll;
    bool m_writesResults = false;
};
