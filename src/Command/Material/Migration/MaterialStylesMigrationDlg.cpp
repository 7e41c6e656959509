/*
 * Lets the user pick a folder of old styles, a target library and the colour style option, and
 * stores that option itself. Browsing for a folder sets the check boxes by the files found there,
 * browsing for a library fills the other field, and both end in UpdateOK, which decides whether OK
 * can be pressed. OnOK then checks the target and keeps the ticks for the caller, who reads them
 * once the dialog has closed with OK.
 */
#include "Command/Material/Migration/MaterialStylesMigrationDlg.h"

#include "Command/Material/Migration/Resources.h"
#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "KU/StylesManager.h"
#include "KU/TavrineUtil.h"
#include "Windows/System/Path.h"
#include "ZOUI/Files/FileDialog.h"

#include <filesystem>
#include <fstream>

IMPLEMENT_DYNAMIC(QVxMaterialStylesMigrationDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxMaterialStylesMigrationDlg, QVxDialog)
ON_BN_CLICKED(IDC_MIGRATE_BROWSE_FOLDER, OnBrowseFolder)
ON_BN_CLICKED(IDC_MIGRATE_BROWSE_LIBRARY, OnBrowseLibrary)
ON_BN_CLICKED(IDC_MIGRATE_MATERIALS, OnClickMaterials)
ON_BN_CLICKED(IDC_MIGRATE_APPEARANCES, UpdateOK)
ON_BN_CLICKED(IDC_MIGRATE_TO_GENERIC, UpdateOK)
END_MESSAGE_MAP()

namespace {
// A folder fails here, and so does a file that another program has locked, since the file is
// really opened and closed again at once.
bool CanBeRead(const std::filesystem::path& file)
{
    std::error_code error;
    return std::filesystem::is_regular_file(file, error) && std::ifstream(file).is_open();
}
} // namespace

QVxMaterialStylesMigrationDlg::QVxMaterialStylesMigrationDlg(CWnd* parent)
    : QVxDialog(IDD_MIGRATE_STYLES, nullptr, parent), m_wasToGeneric(KUxTavrineUtil::MigrateColorStylesToGeneric())
{
}

void QVxMaterialStylesMigrationDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MIGRATE_BROWSE_FOLDER, m_browseFolder);
    DDX_Control(exchange, IDC_MIGRATE_BROWSE_LIBRARY, m_browseLibrary);
    DDX_Text(exchange, IDC_MIGRATE_FOLDER, m_folder);
    DDX_Text(exchange, IDC_MIGRATE_LIBRARY, m_library);
}

BOOL QVxMaterialStylesMigrationDlg::OnInitDialog()
{
    // In MFC this runs DoDataExchange, which ties the browse buttons to their windows, so the
    // icons come after it.
    const BOOL result = QVxDialog::OnInitDialog();
    m_browseFolder.SetIcon(IDI_BROWSE);
    m_browseLibrary.SetIcon(IDI_BROWSE);
    CheckDlgButton(IDC_MIGRATE_NEW_LIBRARY, true);
    CheckDlgButton(IDC_MIGRATE_TO_GENERIC, m_wasToGeneric);
    // Only the buttons beside them fill the fields.
    for (const int id : {IDC_MIGRATE_FOLDER, IDC_MIGRATE_LIBRARY, IDC_MIGRATE_APPEARANCES, IDC_MIGRATE_MATERIALS})
        GetDlgItem(id)->EnableWindow(false);
    for (const int id : {IDC_MIGRATE_NO_APPEARANCES, IDC_MIGRATE_NO_MATERIALS})
        GetDlgItem(id)->ShowWindow(SW_HIDE);
    GetToolTip().AddTool(GetDlgItem(IDC_MIGRATE_TO_GENERIC),
                         CString(JAxUtil::LoadJAxMessage(MSG_MIGRATE_TO_GENERIC_TIP)));
    // The library is still empty and the option is as before, so OK starts disabled.
    UpdateOK();
    return result;
}

// --- What is taken over ----------------------------------------------------------------------------------------------

void QVxMaterialStylesMigrationDlg::OnBrowseFolder()
{
    ZOxFolderDialog dialog(m_folder, {});
    if (dialog.DoModal() != IDOK)
        return;
    m_folder = dialog.GetFolder();
    UpdateData(false);
    ShowWhatFolderHas();
}

// With both files there, Materials is ticked and free while Appearances is ticked and locked. With
// appearances alone, that box is ticked and free, and Materials is cleared and locked. Without
// appearances both are cleared and locked.
void QVxMaterialStylesMigrationDlg::ShowWhatFolderHas()
{
    const auto has = [&](const std::string& collection) { return CanBeRead(ToPath(m_folder) / (collection + ".xml")); };
    const bool hasAppearances = has(KUxStylesManager::c_RenderingCollection),
               hasMaterials = has(KUxStylesManager::c_MaterialCollection);
    GetDlgItem(IDC_MIGRATE_NO_APPEARANCES)->ShowWindow(hasAppearances ? SW_HIDE : SW_SHOW);
    GetDlgItem(IDC_MIGRATE_NO_MATERIALS)->ShowWindow(hasMaterials ? SW_HIDE : SW_SHOW);
    // Materials alone can't be taken over: they refer to colours.
    CheckDlgButton(IDC_MIGRATE_MATERIALS, hasAppearances && hasMaterials);
    GetDlgItem(IDC_MIGRATE_MATERIALS)->EnableWindow(hasAppearances && hasMaterials);
    CheckDlgButton(IDC_MIGRATE_APPEARANCES, hasAppearances);
    GetDlgItem(IDC_MIGRATE_APPEARANCES)->EnableWindow(hasAppearances && !hasMaterials);
    // CheckDlgButton sends no click message, so the handlers in the message map don't run and OK
    // has to be updated here.
    UpdateOK();
}

// Ticking Materials ticks and locks Appearances. Unticking it clears Appearances too but frees
// that box, so that they can still be taken alone.
void QVxMaterialStylesMigrationDlg::OnClickMaterials()
{
    const bool takesMaterials = IsTicked(IDC_MIGRATE_MATERIALS);
    CheckDlgButton(IDC_MIGRATE_APPEARANCES, takesMaterials);
    GetDlgItem(IDC_MIGRATE_APPEARANCES)->EnableWindow(!takesMaterials);
    UpdateOK();
}

// --- The library -----------------------------------------------------------------------------------------------------

void QVxMaterialStylesMigrationDlg::OnBrowseLibrary()
{
    const bool isNew = IsTicked(IDC_MIGRATE_NEW_LIBRARY);
    // No OFN_OVERWRITEPROMPT is given for a new library, because an existing file leads to the
    // question below instead.
    ZOxFileDialog dialog(!isNew, L"mrvqlib", {}, OFN_HIDEREADONLY | (isNew ? 0U : UINT(OFN_FILEMUSTEXIST)),
                         L"Library Files (*.mrvqlib)|*.mrvqlib|All Files (*.*)|*.*||");
    dialog.SetTitle(JAxUtil::LoadJAxMessage(isNew ? MSG_MIGRATE_NEW_LIBRARY : MSG_MIGRATE_EXISTING_LIBRARY));
    if (dialog.DoModal() != IDOK)
        return;
    // Nothing that is in a library gets lost.
    if (std::error_code error; isNew && std::filesystem::exists(ToPath(dialog.GetPathName()), error)) {
        if (JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_MIGRATE_ADD_TO_LIBRARY, dialog.GetFileName()), {}, MB_YESNO) !=
            IDYES)
            return;
        // From here on the library counts as existing, so IsTargetUsable tests whether the file
        // can be read instead of whether its folder is there.
        CheckRadioButton(IDC_MIGRATE_NEW_LIBRARY, IDC_MIGRATE_EXISTING_LIBRARY, IDC_MIGRATE_EXISTING_LIBRARY);
    }
    m_library = dialog.GetPathName();
    UpdateData(false);
    UpdateOK();
}

bool QVxMaterialStylesMigrationDlg::IsTargetUsable() const
{
    const std::filesystem::path library = ToPath(m_library);
    const bool isNew = IsTicked(IDC_MIGRATE_NEW_LIBRARY);
    std::error_code error;
    // An empty path fails both tests, which matters when a changed option has enabled OK without a
    // library.
    if (isNew ? std::filesystem::is_directory(library.parent_path(), error) : CanBeRead(library))
        return true;
    JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(isNew ? MSG_MIGRATE_NO_FOLDER : MSG_MIGRATE_CANNOT_READ), {},
                        MB_OK | MB_ICONERROR);
    return false;
}

// --- The end ---------------------------------------------------------------------------------------------------------

void QVxMaterialStylesMigrationDlg::UpdateOK()
{
    // Either reason is enough: a changed option, or styles together with a library. Without
    // styles, putting the option back disables OK again.
    const bool takesStyles = IsTicked(IDC_MIGRATE_APPEARANCES) || IsTicked(IDC_MIGRATE_MATERIALS);
    GetDlgItem(IDOK)->EnableWindow(IsTicked(IDC_MIGRATE_TO_GENERIC) != m_wasToGeneric ||
                                   (takesStyles && !m_library.IsEmpty()));
}

void QVxMaterialStylesMigrationDlg::OnOK()
{
    m_migratesAppearances = IsTicked(IDC_MIGRATE_APPEARANCES);
    m_migratesMaterials = IsTicked(IDC_MIGRATE_MATERIALS);
    const bool takesStyles = !m_folder.IsEmpty() && (m_migratesAppearances || m_migratesMaterials);
    // This comes before the option is stored, so a refused target leaves the dialog open and the
    // setting as it was.
    if (takesStyles && !IsTargetUsable())
        return;
    if (const bool toGeneric = IsTicked(IDC_MIGRATE_TO_GENERIC); toGeneric != m_wasToGeneric)
        KUxTavrineUtil::SetMigrateColorStylesToGeneric(toGeneric);
    // With the option alone there is nothing for the caller to do.
    if (takesStyles)
        QVxDialog::OnOK();
    else
        OnCancel();
}
