/*
 * Lets the user choose names, folders, templates and contents for the components made from a
 * document. The dialog works on a copy, m_edited, and OnOK hands it to the caller's options only
 * when all checks have passed. Most controls are fields bound to that copy by lambdas, while the
 * template lists stand outside the fields and are filled by OnInitDialog from the folder of
 * templates. Parts and assembly share their code through two Files objects, and the three template
 * lists through Templates objects.
 */
#include "Control/DocumentSettings/MakeComponentsOptionDlg.h"

#include "Control/DocumentSettings/MakeComponents/Resources.h"
#include "Control/Picker/Resources.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "QvSrv/SheetMetal/Part.h"
#include "Util/DialogUtil.h"
#include "Util/Util.h"
#include "Vexlist/BOMStructure.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Files/TemplateSheet.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxMakeComponentsOptionDlg, QVxDialog)
ON_BN_CLICKED(IDC_MAKE_PART_BROWSE_FOLDER, OnBrowsePartLocation)
ON_BN_CLICKED(IDC_MAKE_ASSEMBLY_BROWSE_FOLDER, OnBrowseAssemblyLocation)
ON_EN_KILLFOCUS(IDC_MAKE_PART_FOLDER, OnKillFocusPartLocation)
ON_EN_KILLFOCUS(IDC_MAKE_ASSEMBLY_FOLDER, OnKillFocusAssemblyLocation)
ON_BN_CLICKED(IDC_MAKE_PART_BROWSE_TEMPLATE, OnBrowsePartTemplate)
ON_BN_CLICKED(IDC_MAKE_SHEET_METAL_BROWSE_TEMPLATE, OnBrowseSheetMetalTemplate)
ON_BN_CLICKED(IDC_MAKE_ASSEMBLY_BROWSE_TEMPLATE, OnBrowseAssemblyTemplate)
ON_CBN_SELCHANGE(IDC_MAKE_ASSEMBLY_TEMPLATE, OnAssemblyTemplateChanged)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

namespace {
namespace fs = std::filesystem;

std::wstring GetTemplateFolder()
{
    return KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir();
}

std::wstring WithoutEnd(std::wstring folder)
{
    // Cuts trailing slashes, backslashes and blanks: in "Parts/ " the last index kept is 4, so
    // erasing starts at 5. If there is nothing else, find_last_not_of gives npos, and npos + 1
    // wraps to 0, which empties the text.
    folder.erase(folder.find_last_not_of(L"\\/ ") + 1);
    return folder;
}
} // namespace

// The groups of controls refer into m_edited, so m_edited has to be declared before them. Through
// these references they write to the copy and not to m_options.
QVxMakeComponentsOptionDlg::QVxMakeComponentsOptionDlg(const ZOxSceneDoc* document, MakeComponentsOptions& options,
                                                       CWnd* parent)
    : QVxDialogWithFields(IDD_MAKECOMPONENTS_OPTION, nullptr, parent), m_document(document), m_options(options),
      m_edited(options), m_parts{m_edited.parts,           IDC_MAKE_PART_HAS_PREFIX, IDC_MAKE_PART_PREFIX,
                                 IDC_MAKE_PART_HAS_SUFFIX, IDC_MAKE_PART_SUFFIX,     IDC_MAKE_PART_WHEN_TAKEN,
                                 IDC_MAKE_PART_LOCATION,   IDC_MAKE_PART_FOLDER,     IDC_MAKE_PART_BROWSE_FOLDER,
                                 IDC_MAKE_PART_STRUCTURE},
      m_assembly{m_edited.assembly,
                 IDC_MAKE_ASSEMBLY_HAS_PREFIX,
                 IDC_MAKE_ASSEMBLY_PREFIX,
                 IDC_MAKE_ASSEMBLY_HAS_SUFFIX,
                 IDC_MAKE_ASSEMBLY_SUFFIX,
                 IDC_MAKE_ASSEMBLY_WHEN_TAKEN,
                 IDC_MAKE_ASSEMBLY_LOCATION,
                 IDC_MAKE_ASSEMBLY_FOLDER,
                 IDC_MAKE_ASSEMBLY_BROWSE_FOLDER,
                 IDC_MAKE_ASSEMBLY_STRUCTURE},
      m_partTemplates{IDC_MAKE_PART_TEMPLATE, IDC_MAKE_PART_BROWSE_TEMPLATE, ZOxDocSubType::kPart, L".qpk",
                      m_edited.parts.fileTemplate},
      m_sheetMetalTemplates{IDC_MAKE_SHEET_METAL_TEMPLATE, IDC_MAKE_SHEET_METAL_BROWSE_TEMPLATE,
                            ZOxDocSubType::kSheetMetal, L".qpk", m_edited.sheetMetalTemplate},
      m_assemblyTemplates{IDC_MAKE_ASSEMBLY_TEMPLATE, IDC_MAKE_ASSEMBLY_BROWSE_TEMPLATE, ZOxDocSubType::kAssembly,
                          L".qmb", m_edited.assembly.fileTemplate}
{
    Add(m_parts);
    Add(m_assembly);
    fields.Choice(m_edited.parameters,
                  {{IDC_MAKE_USED_PARAMETERS, 0}, {IDC_MAKE_ALL_PARAMETERS, 1}, {IDC_MAKE_NO_PARAMETERS, 2}});
    fields.Check(IDC_MAKE_WORK_FEATURES, m_edited.takesWorkFeatures);
    fields.Check(IDC_MAKE_SKETCHES, m_edited.takesSketches);
    fields.Check(IDC_MAKE_LINKED, m_edited.areLinked);
    fields.Check(IDC_MAKE_OPEN_ASSEMBLY, m_edited.opensAssembly);
}

void QVxMakeComponentsOptionDlg::Add(Files& files)
{
    // The lambdas below keep references to files and its options, so both have to live as long as
    // the fields do.
    MakeComponentsOptions::Files& options = files.options;
    fields.Check(UINT(files.hasPrefix), files.usesPrefix);
    fields.Check(UINT(files.hasSuffix), files.usesSuffix);
    AddAffix(files.prefix, options.prefix);
    AddAffix(files.suffix, options.suffix);
    // Unchecking the box only disables the text. It is kept until OnOK, so checking the box again
    // brings it back.
    fields.EnableWhile([&files] { return files.usesPrefix; }, {UINT(files.prefix)});
    fields.EnableWhile([&files] { return files.usesSuffix; }, {UINT(files.suffix)});
    fields.List(UINT(files.whenTaken), options.whenTaken, {MSG_MAKE_ADD_NUMBER, MSG_MAKE_ASK});
    fields.List(UINT(files.location), options.location,
                {MSG_MAKE_IN_FOLDER, MSG_MAKE_BESIDE_DOCUMENT, MSG_MAKE_IN_WORKSPACE, MSG_MAKE_IN_NEW_FOLDER});
    // The three functions write the value to the control, read it back, and take part in
    // DoDataExchange, where the folder is checked on saving only.
    fields.Add(
        UINT(files.folder), [this, &files] { SetDlgItemText(files.folder, files.options.folder); },
        [this, &files] { files.options.folder = WithoutEnd(::GetWindowText(::GetDlgItem(m_hWnd, files.folder))); },
        [&files](CDataExchange* exchange) {
            if (!exchange->m_bSaveAndValidate || CheckFolderExists(files.options.folder, true))
                return;
            // Set before Fail, which throws and so ends the function; OnCtlColor then draws the
            // folder in red.
            files.isFolderMissing = true;
            // Fail puts the focus on the control that was prepared last.
            exchange->PrepareEditCtrl(files.folder);
            exchange->Fail();
        });
    fields.EnableWhile([&options] { return options.location == MakeComponentsOptions::GivenFolder; },
                       {UINT(files.folder), UINT(files.browse)});
    // With no row selected GetCurSel gives -1, which is stored as 0.
    fields.Add(
        UINT(files.structure), [&files] { files.structures.SetCurSel(files.options.structure); },
        [&files] { files.options.structure = std::max(files.structures.GetCurSel(), 0); },
        [&files](CDataExchange* exchange) {
            DDX_Control(exchange, files.structure, files.structures);
            // Filled only while the list is still empty, so that showing the data again doesn't
            // add the rows twice.
            if (!exchange->m_bSaveAndValidate && files.structures.GetCount() == 0)
                QVxUtil::InitBOMComboBox(&files.structures, uint32_t(files.options.structure));
        });
}

void QVxMakeComponentsOptionDlg::AddAffix(int id, std::wstring& affix)
{
    // Blanks around the text are dropped on reading, so an affix of blanks only becomes empty,
    // which CheckAffix accepts.
    fields.Add(
        UINT(id), [this, id, &affix] { SetDlgItemText(id, affix); },
        [this, id, &affix] { affix = CString(::GetWindowText(::GetDlgItem(m_hWnd, id))).Trim(); },
        [id, &affix](CDataExchange* exchange) {
            if (!exchange->m_bSaveAndValidate || CheckAffix(affix, true))
                return;
            exchange->PrepareEditCtrl(id);
            exchange->Fail();
        });
}

void QVxMakeComponentsOptionDlg::DoDataExchange(CDataExchange* exchange)
{
    // These buttons and the lists below belong to no field, so they are attached by hand.
    // OnInitDialog uses them right after its base call.
    for (Files* const files : {&m_parts, &m_assembly})
        DDX_Control(exchange, files->browse, files->browseButton);
    for (Templates* const templates : m_templates) {
        DDX_Control(exchange, templates->list, templates->box);
        DDX_Control(exchange, templates->browse, templates->browseButton);
    }
    QVxDialogWithFields::DoDataExchange(exchange);
}

BOOL QVxMakeComponentsOptionDlg::OnInitDialog()
{
    const BOOL result = QVxDialogWithFields::OnInitDialog();
    for (Files* const files : {&m_parts, &m_assembly}) {
        files->browseButton.SetIcon(IDI_BROWSE_FOLDER);
        NeedFolder(*files);
    }
    for (Templates* const templates : m_templates)
        templates->browseButton.SetIcon(IDI_BROWSE);
    FillTemplateLists(GetTemplateFolder());
    ZOxUIUtil::InitDialog(this);
    return result;
}

void QVxMakeComponentsOptionDlg::OnFieldChanged(UINT id)
{
    // Switching to a given folder proposes one at once if the field has none yet.
    for (Files* const files : {&m_parts, &m_assembly})
        if (int(id) == files->location)
            NeedFolder(*files);
}

HBRUSH QVxMakeComponentsOptionDlg::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    constexpr COLORREF kWrong = RGB(255, 0, 0);
    // The base class sets brush and colours first; only the text colour is replaced below.
    const HBRUSH brush = QVxDialogWithFields::OnCtlColor(dc, control, type);
    const int id = control ? control->GetDlgCtrlID() : 0;
    // This runs at each repaint, so the affixes are checked without prompting: a message box must
    // not open while painting. For the folder a remembered flag is used instead of asking the disk
    // each time.
    for (const Files* const files : {&m_parts, &m_assembly})
        if ((id == files->prefix && !CheckAffix(files->options.prefix, false)) ||
            (id == files->suffix && !CheckAffix(files->options.suffix, false)) ||
            (id == files->folder && files->isFolderMissing))
            dc->SetTextColor(kWrong);
    return brush;
}

bool QVxMakeComponentsOptionDlg::CheckAffix(const CString& text, bool prompts)
{
    // An empty affix is valid. Whether a message is shown makes no difference to the result.
    const bool isValid = text.IsEmpty() || YAZxDocument::IsSuitableUserName(text);
    if (!isValid && prompts && JAxUtil::IsPromptingEnabled())
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_MAKE_WRONG_AFFIX));
    return isValid;
}

void QVxMakeComponentsOptionDlg::OnOK()
{
    // All three lists need a selection. They are no fields, so UpdateData wouldn't notice a
    // missing one.
    for (const Templates* const templates : m_templates)
        if (QVxDialogUtil::GetCurSelString(templates->box).IsEmpty()) {
            ZOxUIUtil::OfferHelpHowTo(ID_HELP_MAKE_COMPONENTS_TEMPLATES, MSG_MAKE_NO_TEMPLATES);
            return;
        }
    // When a check fails the dialog stays open and m_options is untouched.
    if (!UpdateData())
        return;
    // Only a template that differs from the one shown first is stored. A default that was merely
    // preselected thus doesn't become a fixed choice.
    for (const Templates* const templates : m_templates)
        if (const CString shown = QVxDialogUtil::GetCurSelString(templates->box); shown != templates->shownFirst)
            templates->chosen = shown;
    // Has to follow UpdateData, which reads the texts again, and precede the assignment below,
    // since the groups write into m_edited.
    for (const Files* const files : {&m_parts, &m_assembly}) {
        if (!files->usesPrefix)
            files->options.prefix.clear();
        if (!files->usesSuffix)
            files->options.suffix.clear();
    }
    m_options = m_edited;
    QVxDialogWithFields::OnOK();
}

// --- Folders ---------------------------------------------------------------------------------------------------------

bool QVxMakeComponentsOptionDlg::CheckFolderExists(const std::wstring& folder, bool prompts)
{
    // With an error code is_directory doesn't throw; a folder that can't be examined counts as
    // missing.
    std::error_code error;
    const bool exists = fs::is_directory(ToPath(folder), error);
    if (!exists && prompts && JAxUtil::IsPromptingEnabled())
        AfxMessageBox(JAxUtil::LoadJAxMessageN(MSG_MAKE_NO_FOLDER, folder));
    return exists;
}

void QVxMakeComponentsOptionDlg::NeedFolder(Files& files)
{
    // A folder that is already given is never replaced by a proposal.
    if (files.options.location != MakeComponentsOptions::GivenFolder || !files.options.folder.empty())
        return;
    std::wstring folder = KAxUtil::GetWorkspace();
    // A document without a path gives an empty folder as well, hence the further step after this
    // one.
    if (folder.empty())
        folder = FromPath(ToPath(m_document->GetPathName()).parent_path());
    if (folder.empty())
        JAxPath::ResolvePathFromSysDir(folder);
    SetDlgItemText(files.folder, folder);
}

void QVxMakeComponentsOptionDlg::BrowseLocation(Files& files)
{
    // A copy, so that resolving it for the dialog leaves the option as it was.
    std::wstring start = files.options.folder;
    JAxPath::ResolvePathFromSysDir(start);
    ZOxFolderDialog dialog(start, JAxUtil::LoadJAxMessage(MSG_MAKE_CHOOSE_FOLDER));
    if (dialog.DoModal() != IDOK)
        return;
    // Reset before the new text is set, so that the chosen folder isn't drawn in the red of the
    // old one.
    files.isFolderMissing = false;
    SetDlgItemText(files.folder, dialog.GetFolder());
}

void QVxMakeComponentsOptionDlg::OnKillFocusLocation(Files& files)
{
    files.isFolderMissing = !CheckFolderExists(files.options.folder, false);
    // The stored folder has lost its trailing slashes and blanks, so writing it back shows the
    // user what is really used.
    SetDlgItemText(files.folder, files.options.folder);
    // The colour depends on the flag, which can change while the text stays the same, so a repaint
    // is asked for.
    GetDlgItem(files.folder)->Invalidate();
}

// --- Templates -------------------------------------------------------------------------------------------------------

void QVxMakeComponentsOptionDlg::FillTemplateLists(const std::wstring& folder)
{
    // The set sorts the paths, because a directory is read in no particular order.
    std::set<fs::path> files;
    std::error_code error;
    // Errors go to the error code instead of being thrown, so a missing folder just gives empty
    // lists. Folders below are not entered.
    for (fs::directory_iterator file(ToPath(folder), error), end; !error && file != end; file.increment(error))
        if (file->is_regular_file(error))
            files.insert(file->path());
    for (const fs::path& file : files) {
        const CString name = FromPath(file.filename()), extension = FromPath(file.extension());
        if (extension.CompareNoCase(m_assemblyTemplates.extension) == 0) {
            m_assemblyTemplates.box.AddString(name);
        } else if (extension.CompareNoCase(m_partTemplates.extension) == 0) {
            // Parts and sheet metal parts share one extension, so the file itself has to be asked.
            const bool isSheetMetal = ZUxSheetMetalPart::IsFileOfOne(FromPath(file));
            (isSheetMetal ? m_sheetMetalTemplates : m_partTemplates).box.AddString(name);
            // A sheet metal template recorded for ordinary parts moves to its own list and
            // replaces the choice there. The list of parts then falls back to its default.
            if (isSheetMetal && m_partTemplates.chosen == name)
                m_sheetMetalTemplates.chosen = std::exchange(m_partTemplates.chosen, {});
        }
    }
    // Only now are all rows in, and the choices may have moved between the lists.
    for (Templates* const templates : m_templates) {
        SelectTemplate(*templates, folder);
        templates->shownFirst = QVxDialogUtil::GetCurSelString(templates->box);
    }
}

void QVxMakeComponentsOptionDlg::SelectTemplate(Templates& templates, const std::wstring& folder)
{
    CComboBox& box = templates.box;
    if (templates.chosen.empty()) {
        const std::wstring usual = ZOxDocManager::GetDefaultTemplateNameFromTemplateFile(templates.subType);
        // Without a usual name, or without a row for it, -1 becomes 0 and the first row is taken.
        // In an empty list that selects nothing, which OnOK refuses.
        box.SetCurSel(std::max(usual.empty() ? -1 : box.FindStringExact(-1, usual + templates.extension), 0));
        return;
    }
    int row = box.FindStringExact(-1, templates.chosen);
    if (row < 0 && JAxPath::FileExists(FromPath(ToPath(folder) / ToPath(templates.chosen))))
        row = box.AddString(templates.chosen); // in a folder below
    // A template that is gone leaves row at -1 and thus no selection, so OnOK stops instead of
    // another one being used unnoticed.
    box.SetCurSel(row);
}

bool QVxMakeComponentsOptionDlg::BrowseTemplate(Templates& templates)
{
    ZOxTemplateSheet sheet(CString(L"*") + templates.extension + L";",
                           JAxUtil::LoadJAxMessage(MSG_MAKE_CHOOSE_TEMPLATE));
    if (sheet.DoModal() != IDOK)
        return false;
    // The document keeps the path below the folder of templates, which is elsewhere for other users.
    const fs::path file = ToPath(sheet.GetFilePathname());
    std::error_code error;
    // For a file in Frames below the folder this gives Frames/Base.qpk. For one right in the
    // folder it gives ./Base.qpk, which the normalising further down turns into Base.qpk.
    const fs::path name =
        fs::relative(file.parent_path(), ToPath(GetTemplateFolder()), error).lexically_normal() / file.filename();
    const bool isPart = templates.subType != ZOxDocSubType::kAssembly;
    // A path that begins with .. leads out of the folder. The last test refuses a sheet metal file
    // in the list of parts and an ordinary part in the list of sheet metal.
    if (error || name.empty() || *name.begin() == ".." ||
        CString(FromPath(file.extension())).CompareNoCase(templates.extension) != 0 ||
        (isPart && ZUxSheetMetalPart::IsFileOfOne(FromPath(file)) != (&templates == &m_sheetMetalTemplates))) {
        AfxMessageBox(JAxUtil::LoadJAxMessageN(MSG_MAKE_WRONG_TEMPLATE, GetTemplateFolder()));
        return false;
    }
    const CString text = FromPath(name.lexically_normal());
    // A template that is already listed is selected again and not added twice.
    const int row = templates.box.FindStringExact(-1, text);
    templates.box.SetCurSel(row >= 0 ? row : templates.box.AddString(text));
    return true;
}

void QVxMakeComponentsOptionDlg::OnBrowseAssemblyTemplate()
{
    // SetCurSel sends no CBN_SELCHANGE, so the handler is called by hand.
    if (BrowseTemplate(m_assemblyTemplates))
        OnAssemblyTemplateChanged();
}

void QVxMakeComponentsOptionDlg::OnAssemblyTemplateChanged()
{
    const CString name = QVxDialogUtil::GetCurSelString(m_assemblyTemplates.box);
    // The list holds paths below the folder of templates, so the full path is put together again.
    // The structure found there replaces one the user has chosen before.
    SelectAssemblyBOMStructure(
        name.IsEmpty() ? 0 : VL::GetBOMStructureByFilename(FromPath(ToPath(GetTemplateFolder()) / ToPath(name))));
}

void QVxMakeComponentsOptionDlg::SelectAssemblyBOMStructure(int32_t structure)
{
    // Both are set, since selecting a row from code doesn't report a change that would update the
    // option.
    m_edited.assembly.structure = structure;
    m_assembly.structures.SetCurSel(structure);
}
