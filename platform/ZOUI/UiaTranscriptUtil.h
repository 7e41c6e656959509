// Through this, tools that record the user's actions write down the objects that he picks, and find them again.
#pragma once

#include <string>

class JAxSelection;
class KUxPathedObject;

class QOxUiaTranscriptUtil
{
public:
    // There is one, which puts itself in.
    QOxUiaTranscriptUtil();
    QOxUiaTranscriptUtil(const QOxUiaTranscriptUtil&) = delete;
    QOxUiaTranscriptUtil& operator=(const QOxUiaTranscriptUtil&) = delete;
    virtual ~QOxUiaTranscriptUtil();

    static QOxUiaTranscriptUtil* Get(); // null: there is none

    virtual void Init() = 0; // before the first object

    // The object is an argument of a transcript's line. False: it can't be written, or isn't there.
    virtual bool ScriptPathedObject(std::wstring& line, const std::wstring& name, const KUxPathedObject& object) = 0;
    virtual bool InitPathedObjectFromTranscript(const std::wstring& line, const std::wstring& name,
                                                KUxPathedObject& object) = 0;
    virtual bool IsBodyNodeSelectionWithoutId(const JAxSelection* selection) = 0;
};
