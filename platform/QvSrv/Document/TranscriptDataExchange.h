// Writes or reads the arguments of a change request, each named once in its DoTranscriptDataExchange.
#pragma once

#include "JAx/Result.h"

#include <string>

class ZOxSceneDoc;

class QVxTranscriptDataExchange
{
public:
    // The result holds the first error; after one, nothing more is exchanged.
    QVxTranscriptDataExchange(std::wstring& line, JAxResult& result, ZOxSceneDoc* document, bool writes)
        : m_line(line), m_result(result), m_document(document), m_writes(writes)
    {
    }

    std::wstring& GetLine() const { return m_line; }
    const JAxResult& GetResult() const { return m_result; }
    void SetResult(const JAxResult& result) { m_result = result; }
    ZOxSceneDoc* GetDocument() const { return m_document; }
    bool IsWriting() const { return m_writes; }

private:
    std::wstring& m_line;
    JAxResult& m_result;
    ZOxSceneDoc* m_document;
    bool m_writes;
};

// An argument that the line lacks leaves the value alone, unless it isn't optional: then it is an error.
void _TDX_String(QVxTranscriptDataExchange& exchange, std::wstring_view name, std::wstring& value, bool optional);
void _TDX_Bool(QVxTranscriptDataExchange& exchange, std::wstring_view name, bool& value, bool optional);
