// Objects with their paths as arguments of transcript lines.
#pragma once

#include "JAx/Result.h"

#include <string>

class KUxPathedObject;

struct QVxTranscriptUtil
{
    // An error, and the line as it was, when the object has no id.
    static JAxResult ScriptPathedObject(std::wstring& line, const std::wstring& name, const KUxPathedObject& object);
    // The object stays as it was when the result is an error.
    static JAxResult InitPathedObjectFromTranscript(const std::wstring& line, const std::wstring& name,
                                                    KUxPathedObject& object);
};
