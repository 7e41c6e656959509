// Compares two checksums, that of the first page and one from another time. What differs is shown in a report.
//
// The files that this takes are remembered beside the user's temporary files.
#pragma once

#include "DebugCommands/Model/Checksum/TestServer.h"
#include "DebugCommands/Model/DebugToolSheet.h"
#include "MFC/Edit.h"

#include <filesystem>

class QVxChecksumCalculatePage;

class QVxChecksumComparePage : public QVxDebugToolPg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxChecksumComparePage(const QVxChecksumCalculatePage* calculated, QVxDebugToolSheet* sheet);

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnDestroy();

private:
    void LoadOptions();
    void SaveOptions() const;
    void ReadPathEdits();
    void OnBrowseSchema();
    void OnBrowseStyleSheet();
    void OnTakeCalculated();
    void OnCompare();

    bool PrepareComparison();
    static bool EnsureFolderOfPath(const std::filesystem::path& path, std::filesystem::path& folder);

    const QVxChecksumCalculatePage* m_calculated;
    QVxTestServer m_server;
    CEdit m_secondEdit, m_firstEdit, m_schemaEdit, m_styleSheetEdit, m_reportEdit;
    CString m_schema, m_styleSheet, m_report;
    CString m_first, m_second;
    std::wstring m_styleSheetName; // without its folder
};
