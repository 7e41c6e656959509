/*
 * Lets the user compare two checksums by means of the test server, with a schema, a style sheet
 * and a path for the report. The paths are loaded from an options file when the page opens, with
 * defaults for empty ones, and are stored when its window is destroyed. OnCompare first has
 * PrepareComparison read the edits, check the files and make the report's folder. Then it settles
 * identical texts itself and leaves others to the server, whose report is opened if they differ.
 */
#include "DebugCommands/Model/Checksum/ComparePage.h"

#include "DebugCommands/Model/Checksum/CalculatePage.h"
#include "DebugCommands/Model/Checksum/Resources.h"
#include "JAx/Util.h"
#include "JAxShared/TempFolder.h"
#include "JAxShared/XmlElement.h"
#include "MFC/App.h"
#include "Main/GlobalConstants.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOUI/Files/FileDialog.h"

BEGIN_MESSAGE_MAP(QVxChecksumComparePage, QVxDebugToolPg)
ON_WM_DESTROY()
ON_BN_CLICKED(IDC_CHECKSUM_TAKE_CALCULATED, OnTakeCalculated)
ON_BN_CLICKED(IDC_CHECKSUM_COMPARE, OnCompare)
ON_BN_CLICKED(IDC_CHECKSUM_BROWSE_SCHEMA, OnBrowseSchema)
ON_BN_CLICKED(IDC_CHECKSUM_BROWSE_STYLE_SHEET, OnBrowseStyleSheet)
END_MESSAGE_MAP()

QVxChecksumComparePage::QVxChecksumComparePage(const QVxChecksumCalculatePage* calculated, QVxDebugToolSheet* sheet)
    : QVxDebugToolPg(IDD_CHECKSUM_COMPARE, sheet), m_calculated(calculated)
{
}

void QVxChecksumComparePage::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugToolPg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_CHECKSUM_SECOND, m_secondEdit);
    DDX_Control(exchange, IDC_CHECKSUM_FIRST, m_firstEdit);
    DDX_Control(exchange, IDC_CHECKSUM_SCHEMA, m_schemaEdit);
    DDX_Control(exchange, IDC_CHECKSUM_STYLE_SHEET, m_styleSheetEdit);
    DDX_Control(exchange, IDC_CHECKSUM_REPORT, m_reportEdit);
}

BOOL QVxChecksumComparePage::OnInitDialog()
{
    QVxDebugToolPg::OnInitDialog();
    // Must come before the defaults, which fill only what is still empty. A path that was cleared
    // and saved therefore gets its default again the next time.
    LoadOptions();
    const std::wstring support = JAxUtil::GetCompatibilitySupportPathName();
    if (m_styleSheet.IsEmpty())
        m_styleSheet = support + L"ErrorReport.xslt";
    if (m_schema.IsEmpty())
        m_schema = support + L"ChecksumValidation.isc";
    if (m_report.IsEmpty())
        m_report = FromPath(JAxGetTempFolder() / "ChcksumValidationReport.xml");
    m_styleSheetEdit.SetWindowText(m_styleSheet);
    m_schemaEdit.SetWindowText(m_schema);
    m_reportEdit.SetWindowText(m_report);
    return TRUE;
}

void QVxChecksumComparePage::OnDestroy()
{
    // The edit controls still exist at this point, because Windows destroys the children after
    // their parent has got WM_DESTROY.
    ReadPathEdits();
    SaveOptions();
    QVxDebugToolPg::OnDestroy();
}

// --- The files -------------------------------------------------------------------------------------------------------

static std::wstring GetOptionsFile()
{
    return FromPath(JAxGetLocalPath(kChecksumConfigurationFile));
}

void QVxChecksumComparePage::LoadOptions()
{
    KUxXmlElement options;
    // On failure the paths stay as they are, and OnInitDialog supplies defaults for empty ones.
    if (!options.load(GetOptionsFile()))
        return;
    for (const KUxXmlElement& each : options.GetChildren())
        if (each.GetName() == L"templatefile")
            m_styleSheet = each.GetText();
        else if (each.GetName() == L"schemafile")
            m_schema = each.GetText();
        else if (each.GetName() == L"reportfile")
            m_report = each.GetText();
}

void QVxChecksumComparePage::SaveOptions() const
{
    KUxXmlElement options(L"options");
    // The element names must match those that LoadOptions looks for.
    options.push_back(KUxXmlElement(L"templatefile")).SetText(m_styleSheet);
    options.push_back(KUxXmlElement(L"schemafile")).SetText(m_schema);
    options.push_back(KUxXmlElement(L"reportfile")).SetText(m_report);
    options.save(GetOptionsFile());
}

void QVxChecksumComparePage::ReadPathEdits()
{
    m_schemaEdit.GetWindowText(m_schema);
    m_styleSheetEdit.GetWindowText(m_styleSheet);
    m_reportEdit.GetWindowText(m_report);
}

static void BrowseForChecksumFile(const wchar_t* filter, CEdit& edit)
{
    ZOxFileDialog prompt(true, {}, {}, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, filter);
    if (prompt.DoModal() == IDOK)
        edit.SetWindowText(prompt.GetPathName());
}

void QVxChecksumComparePage::OnBrowseSchema()
{
    BrowseForChecksumFile(L"Schema File(*.isc)|*.isc|", m_schemaEdit);
}

void QVxChecksumComparePage::OnBrowseStyleSheet()
{
    BrowseForChecksumFile(L"StyleSheet File(*.xsl, *.xslt)|*.xsl;*.xslt|", m_styleSheetEdit);
}

// --- The comparison --------------------------------------------------------------------------------------------------

namespace {
constexpr wchar_t kNoDifference[] = L"No difference was found.";
constexpr wchar_t kInvalidChecksum[] = L"At least one of the checksum string is an invalid XML string!";

// The constant result lets a check both warn and fail in one expression, as in "isValid ||
// WarnOfChecksum(text)".
bool WarnOfChecksum(const std::wstring& text) // always false
{
    AfxMessageBox(text, MB_OK | MB_ICONEXCLAMATION);
    return false;
}

std::wstring QuotePath(const std::wstring& path)
{
    return L"\"" + path + L"\"";
}

// Looks for the mark of a verbose checksum in any case. The text is taken by value because
// MakeLower changes it.
bool IsPlainChecksum(CString text)
{
    return text.MakeLower().Find(L"checksum version") < 0;
}

bool IsValidChecksum(const std::wstring& text)
{
    return KUxXmlElement().xml(text) || WarnOfChecksum(kInvalidChecksum);
}

bool IsValidXmlFile(const std::wstring& path)
{
    return KUxXmlElement().load(FromPath(JAxGetLocalPath(path))) ||
           WarnOfChecksum(L"The file " + QuotePath(path) + L" is an invalid XML file");
}
} // namespace

void QVxChecksumComparePage::OnTakeCalculated()
{
    constexpr UINT kMore = 1024;
    // This may also be the error text of a failed calculation, or empty if nothing was calculated
    // yet.
    const std::wstring& calculated = m_calculated->GetResult();
    m_secondEdit.SetWindowText(calculated);
    // The other one, which is going to be pasted, must not be cut off.
    m_firstEdit.SetLimitText(std::max(m_firstEdit.GetLimitText(), UINT(calculated.size()) + kMore));
}

// Makes the folders that are missing on the way to the file. A path that is a folder is its own.
bool QVxChecksumComparePage::EnsureFolderOfPath(const std::filesystem::path& path, std::filesystem::path& folder)
{
    std::error_code error;
    folder = std::filesystem::is_directory(path, error) ? path : path.parent_path();
    std::filesystem::path made;
    for (const std::filesystem::path& part : folder) {
        made /= part;
        if (std::filesystem::is_directory(made, error))
            continue;
        std::filesystem::create_directory(made, error);
        // Whether the folder is there now decides, not the error code, which is passed mainly so
        // that nothing throws.
        if (!std::filesystem::is_directory(made, error))
            return WarnOfChecksum(L"Failed to create the path " + QuotePath(FromPath(made)) +
                                  L" most likely because it is invalid!");
    }
    return true;
}

// Brings the members up to date with the edits, then checks from cheap to costly and stops at the
// first failure, which has already been told to the user. The report's folder and the copied style
// sheet may be left behind even if a later check fails.
bool QVxChecksumComparePage::PrepareComparison()
{
    ReadPathEdits();
    m_firstEdit.GetWindowText(m_first);
    m_secondEdit.GetWindowText(m_second);
    if (!IsPlainChecksum(m_first) || !IsPlainChecksum(m_second)) {
        AfxMessageBox(L"Verbose checksum comparison is not supported!");
        return false;
    }
    std::error_code error;
    const std::filesystem::path styleSheet = JAxGetLocalPath(m_styleSheet);
    if (!std::filesystem::exists(JAxGetLocalPath(m_schema), error))
        return WarnOfChecksum(L"The schema file " + QuotePath(m_schema) + L" doesn't exit!");
    if (!std::filesystem::exists(styleSheet, error))
        return WarnOfChecksum(L"The template file " + QuotePath(m_styleSheet) + L" doesn't exit!");
    std::filesystem::path folder;
    if (!EnsureFolderOfPath(JAxGetLocalPath(m_report), folder))
        return false;
    if (!styleSheet.has_parent_path())
        return WarnOfChecksum(L"Failed to get the short path of the file " + QuotePath(m_styleSheet));

    // The server gets the style sheet's bare name, so a copy is put into the folder of the report.
    // A file of that name that is already there is kept and not overwritten.
    const std::filesystem::path copy = folder / styleSheet.filename();
    if (!std::filesystem::exists(copy, error) && !std::filesystem::copy_file(styleSheet, copy, error))
        return WarnOfChecksum(L"Failed to copy " + QuotePath(m_styleSheet) + L" to " + QuotePath(FromPath(copy)));
    m_styleSheetName = FromPath(styleSheet.filename());
    return IsValidChecksum(m_first) && IsValidChecksum(m_second) && IsValidXmlFile(m_schema) &&
           IsValidXmlFile(m_styleSheet);
}

void QVxChecksumComparePage::OnCompare()
{
    const CWaitCursor wait;
    if (!PrepareComparison())
        return;
    // Equal texts need no server, but they have passed all checks of PrepareComparison by now.
    // Texts that differ may still be found the same by the server.
    if (m_first == m_second) {
        AfxMessageBox(kNoDifference);
        return;
    }
    const std::wstring report = FromPath(JAxGetLocalPath(m_report));
    bool isSame = true;
    // The answer comes back through the pointer to isSame and counts only if the error text is
    // empty.
    const std::wstring error = m_server.Call(L"ValidateXml",
                                             {std::wstring(m_first), std::wstring(m_second),
                                              FromPath(JAxGetLocalPath(m_schema)), m_styleSheetName, report, &isSame},
                                             L"ValidateXml");
    if (!error.empty())
        WarnOfChecksum(error);
    else if (isSame)
        AfxMessageBox(kNoDifference);
    else
        ShellOpen(report);
}
