/*
 * Asks the test server for the checksum of the open model, shows it and saves it as XML on
 * request. OnCalculate leaves either the checksum or an error text in m_result, and m_hasSucceeded
 * tells which; OnSave and the Save button depend on it.
 */
#include "DebugCommands/Model/Checksum/CalculatePage.h"

#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Checksum/Resources.h"
#include "JAxShared/XmlElement.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"

BEGIN_MESSAGE_MAP(QVxChecksumCalculatePage, QVxDebugToolPg)
ON_BN_CLICKED(IDC_CHECKSUM_CALCULATE, OnCalculate)
ON_BN_CLICKED(IDC_CHECKSUM_SAVE, OnSave)
END_MESSAGE_MAP()

QVxChecksumCalculatePage::QVxChecksumCalculatePage(const ZOxSceneDoc* document, QVxDebugToolSheet* sheet)
    : QVxDebugToolPg(IDD_CHECKSUM_CALCULATE, sheet), m_document(document)
{
}

BOOL QVxChecksumCalculatePage::OnInitDialog()
{
    QVxDebugToolPg::OnInitDialog();
    if (m_document->GetDocumentType() == QOxDocument::PartDocument)
        GetDlgItem(IDC_CHECKSUM_NO_COMPONENTS)->ShowWindow(SW_HIDE);
    return TRUE;
}

void QVxChecksumCalculatePage::OnCalculate()
{
    const CWaitCursor wait;
    const bool hasProperties = IsDlgButtonChecked(IDC_CHECKSUM_PROPERTIES);
    const bool hasAppearances = IsDlgButtonChecked(IDC_CHECKSUM_APPEARANCES);
    // The box says what to leave out, but the server is asked what to include.
    const bool hasComponents = !IsDlgButtonChecked(IDC_CHECKSUM_NO_COMPONENTS);
    std::wstring checksum;
    // The server writes the checksum through the pointer, while Call returns only an error text.
    // The last name serves for that text; the function invoked is the first one.
    m_result = m_server.Call(L"CalculateChecksum", {hasProperties, hasAppearances, hasComponents, &checksum},
                             L"CalculateAssemblyChecksum");
    m_hasSucceeded = m_result.empty();
    if (m_hasSucceeded)
        m_result = std::move(checksum);
    GetDlgItem(IDC_CHECKSUM_SAVE)->EnableWindow(m_hasSucceeded);
    SetDlgItemText(IDC_CHECKSUM_RESULT, m_result);
}

void QVxChecksumCalculatePage::OnSave()
{
    if (!m_hasSucceeded)
        return;
    ZOxFileDialog prompt(false, L"xml", L"ChecksumDump.xml", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"XML Files (*.xml)|*.xml|All Files (*.*)|*.*||");
    if (prompt.DoModal() != IDOK)
        return;
    KUxXmlElement checksum;
    // The checksum is parsed first, so text that isn't XML is reported like a file that can't be
    // written.
    if (!checksum.xml(m_result) || !checksum.save(prompt.GetPathName()))
        TellUnwritten(prompt.GetPathName());
}
