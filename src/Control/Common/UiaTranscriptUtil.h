// What tools that record the user's actions need of the library: whether they are wanted, and the objects in their
// transcripts.
#pragma once

#include "ZOUI/UiaTranscriptUtil.h"

struct DMUIa
{
    // --- For other modules
    static bool DMUIaPermitted(); // the same as long as the program runs
};

class QVxQOxUiaTranscriptUtil : public QOxUiaTranscriptUtil
{
public:
    void Init() override;
    bool ScriptPathedObject(std::wstring& line, const std::wstring& name, const KUxPathedObject& object) override;
    bool InitPathedObjectFromTranscript(const std::wstring& line, const std::wstring& name,
                                        KUxPathedObject& object) override;
    bool IsBodyNodeSelectionWithoutId(const JAxSelection* selection) override;
};
