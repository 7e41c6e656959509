// Computes the checksum of a document, and saves it.
#pragma once

#include "DebugCommands/Model/Checksum/TestServer.h"
#include "DebugCommands/Model/DebugToolSheet.h"

class QVxChecksumCalculatePage : public QVxDebugToolPg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxChecksumCalculatePage(const ZOxSceneDoc* document, QVxDebugToolSheet* sheet);

    const std::wstring& GetResult() const { return m_result; } // the checksum, or why there is none

    BOOL OnInitDialog() override;

private:
    void OnCalculate();
    void OnSave();

    const ZOxSceneDoc* m_document;
    QVxTestServer m_server;
    bool m_hasSucceeded = false;
    std::wstring m_result;
};
