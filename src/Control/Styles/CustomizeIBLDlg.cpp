/*
 * Lets the user browse for a picture or type its path, renders a preview of it and, on OK, copies
 * it into a folder of its own under the environment directory and registers it. A picture that is
 * taken sets the name from its file, and the name sets m_id, which becomes the name of the folder.
 * m_isImageValid and m_isNameValid steer the OK button and the colour of the two fields. TakePath
 * and TakeName run when a field loses the focus and again in OnOK, so both must cope with
 * unchanged text.
 */
#include "Control/Styles/CustomizeIBLDlg.h"

#include "Control/MTextEditor/Resources.h"
#include "Control/Picker/Resources.h"
#include "Control/Styles/Environment/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Util/Resources.h"
#include "VOData/IBLRenderContext.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/System/Path.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

#include <cmath>
#include <filesystem>

namespace fs = std::filesystem;

IMPLEMENT_DYNAMIC(QVxCustomizeIBLDlg, QVxDialog)

BEGIN_MESSAGE_MAP(QVxCustomizeIBLDlg, QVxDialog)
ON_BN_CLICKED(IDC_CUSTOMIZE_BROWSE, OnBrowse)
ON_BN_CLICKED(IDC_CUSTOMIZE_TONE_MAPPING, OnToneMappingClick)
ON_EN_KILLFOCUS(IDC_CUSTOMIZE_PATH, OnPathKillFocus)
ON_EN_KILLFOCUS(IDC_CUSTOMIZE_NAME, OnNameKillFocus)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnToolTipText)
ON_WM_HSCROLL()
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

namespace {

constexpr std::wstring_view kForbidden = L"\\/:*?\"<>|";
constexpr size_t kLongestName = 99;

void Tell(UINT message)
{
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(message), MB_OK | MB_ICONEXCLAMATION, 0,
                               JAxUtil::LoadJAxMessage(MSG_ENVIRONMENT_CAPTION));
}

// The name is that of a folder, too.
CString WithoutForbidden(std::wstring name)
{
    std::erase_if(name, [](wchar_t c) { return c < L' ' || kForbidden.find(c) != std::wstring_view::npos; });
    return CString(name).Trim();
}

bool IsName(const std::wstring& name)
{
    // Empty text fails here too, since find_first_not_of then finds nothing, and so does a name
    // made of dots and spaces alone.
    return name.size() <= kLongestName && name.find_first_not_of(L". ") != std::wstring::npos;
}

// Whether the picture shows more than one brightness.
bool IsPreviewVaried(const Image& picture)
{
    std::array<size_t, 256> histogram{};
    size_t samples = 0;
    for (int y = 0; y < picture.height; y += 2)
        for (int x = 0; x < picture.width; x += 2, ++samples) {
            const uint32_t pixel = picture.At(x, y);
            // The weights add up to 65536, so the shift by 16 leaves a brightness of 0 to 255,
            // which fits the histogram: white gives 65536 * 255 >> 16 = 255.
            ++histogram[(19595 * (pixel >> 16 & 0xFF) + 38469 * (pixel >> 8 & 0xFF) + 7472 * (pixel & 0xFF)) >> 16];
        }
    // True if the most frequent brightness covers less than 60 per cent of the samples: of 1000
    // samples, 599 alike still pass and 600 don't. A picture without samples counts as not varied.
    return *std::ranges::max_element(histogram) * 5 < samples * 3;
}

} // namespace

QVxCustomizeIBLDlg::QVxCustomizeIBLDlg(CWnd* parent)
    : QVxDialog(IDD_CUSTOMIZE_ENVIRONMENT, nullptr, parent), m_exposureSlider(this), m_rotationSlider(this)
{
}

void QVxCustomizeIBLDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_CUSTOMIZE_BROWSE, m_browse);
    DDX_Control(exchange, IDC_CUSTOMIZE_HELP, m_help);
    DDX_Control(exchange, IDC_CUSTOMIZE_EXPOSURE_SLIDER, m_exposureSlider);
    DDX_Control(exchange, IDC_CUSTOMIZE_ROTATION_SLIDER, m_rotationSlider);
    DDX_Control(exchange, IDC_CUSTOMIZE_PREVIEW, m_preview);
    DDX_Check(exchange, IDC_CUSTOMIZE_SKY_BOX, m_usesSkyBox);
    DDX_Check(exchange, IDC_CUSTOMIZE_TONE_MAPPING, m_usesToneMapping);
}

BOOL QVxCustomizeIBLDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    m_browse.SetIcon(IDI_BROWSE_FOLDER);
    m_help.SetIcon(IDI_SHOW_HELP);
    // The slider counts tenths, so it covers exposures from -16.0 to 16.0; ShowValues multiplies
    // by ten and OnHScroll divides by ten.
    m_exposureSlider.SetRange(-160, 160);
    m_exposureSlider.SetTicFreq(20);
    m_rotationSlider.SetRange(-180, 180);
    m_rotationSlider.SetTicFreq(36);
    for (CSliderCtrl* slider : {&m_exposureSlider, &m_rotationSlider})
        GetToolTip().AddTool(slider);
    ShowValues();
    UpdateButtons();
    ZOxUIUtil::InitDialog(this);
    m_browse.SetFocus();
    return FALSE;
}

void QVxCustomizeIBLDlg::UpdateButtons()
{
    // Both flags start as true, so the empty fields aren't marked as wrong; at the start it is the
    // empty name that keeps OK disabled.
    const bool isComplete = m_isImageValid && m_isNameValid && !m_name.IsEmpty();
    GetDlgItem(IDOK)->EnableWindow(isComplete);
    SetDlgItemText(IDCANCEL,
                   JAxUtil::LoadJAxMessage(isComplete ? UINT(MSG_ENVIRONMENT_CANCEL) : UINT(MSG_STACK_CLOSE)));
    for (const int id : {IDC_CUSTOMIZE_PATH, IDC_CUSTOMIZE_NAME})
        GetDlgItem(id)->Invalidate(); // which may have to be red
}

HBRUSH QVxCustomizeIBLDlg::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    constexpr COLORREF kWrong = RGB(220, 0, 0);
    const HBRUSH brush = QVxDialog::OnCtlColor(dc, control, type);
    const int id = control ? control->GetDlgCtrlID() : 0;
    if (id == IDC_CUSTOMIZE_PATH || id == IDC_CUSTOMIZE_NAME)
        dc->SetTextColor((id == IDC_CUSTOMIZE_PATH ? m_isImageValid : m_isNameValid) ? GetSysColor(COLOR_WINDOWTEXT)
                                                                                     : kWrong);
    return brush;
}

// --- The picture -----------------------------------------------------------------------------------------------------

void QVxCustomizeIBLDlg::OnBrowse()
{
    static bool s_isFirstTime = true; // later the user finds the folder that he was in
    ZOxFileDialog dialog(true, L".hdr", {}, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                         JAxUtil::LoadJAxMessage(MSG_ENVIRONMENT_FILES));
    // The flag is static, so it is used up by the first browsing in a run of the program, even if
    // that is cancelled.
    if (std::exchange(s_isFirstTime, false))
        dialog.SetInitialDir(VOxDisplayPreferences::GetDisplayPreferences()->GetIBLEnvironmentDir());
    if (dialog.DoModal() != IDOK)
        return;
    if (!JOxImageDesc::IsEnvironmentFile(dialog.GetPathName()))
        return Tell(MSG_ENVIRONMENT_WRONG_FILE);
    SetDlgItemText(IDC_CUSTOMIZE_PATH, dialog.GetPathName());
    LoadSourceImage(dialog.GetPathName());
}

bool QVxCustomizeIBLDlg::TakePath()
{
    CString path;
    GetDlgItemText(IDC_CUSTOMIZE_PATH, path);
    if (path.IsEmpty()) {
        SetDlgItemText(IDC_CUSTOMIZE_PATH, m_path);
        // m_isImageValid is true from the start, so an empty m_path has to tell that no picture
        // has been taken yet.
        return m_isImageValid && !m_path.IsEmpty();
    }
    std::error_code error;
    const fs::path file = ToPath(path);
    if (fs::is_regular_file(file, error) && JOxImageDesc::IsEnvironmentFile(path))
        return LoadSourceImage(path);
    RefuseImage(fs::is_regular_file(file, error) ? UINT(MSG_ENVIRONMENT_WRONG_FILE) : 0);
    return false;
}

bool QVxCustomizeIBLDlg::LoadSourceImage(const CString& path)
{
    // Unchanged text comes here when the path field loses the focus. Loading it again would
    // replace the name that the user typed and the exposure that he set. After a refusal the flag
    // is false, so the same path is tried afresh.
    if (m_isImageValid && path.CompareNoCase(m_path) == 0)
        return true;
    JOxImageDesc image;
    if (!image.Load(path)) {
        RefuseImage(0);
        return false;
    }
    if (!image.ShowsEverything()) {
        RefuseImage(MSG_ENVIRONMENT_WRONG_SHAPE);
        return false;
    }
    m_path = path;
    m_image = std::move(image);
    m_isImageValid = true;
    SetDlgItemInt(IDC_CUSTOMIZE_WIDTH, static_cast<UINT>(m_image.GetWidth()));
    SetDlgItemInt(IDC_CUSTOMIZE_HEIGHT, static_cast<UINT>(m_image.GetHeight()));
    SetName(WithoutForbidden(FromPath(ToPath(path).stem())));
    RenderPreview(true);
    UpdateButtons();
    return true;
}

void QVxCustomizeIBLDlg::RefuseImage(UINT message)
{
    m_isImageValid = false;
    m_picture = {};
    m_preview.ShowImage(m_picture);
    m_exposure = 0;
    ShowValues();
    UpdateButtons();
    if (message)
        Tell(message);
}

// --- The name --------------------------------------------------------------------------------------------------------

void QVxCustomizeIBLDlg::SetName(const CString& name)
{
    m_name = name;
    m_isNameValid = IsName(name);
    std::wstring id = name;
    std::erase(id, L' ');
    // The id is made when the name is set, not when OK is pressed, so the folder may exist by
    // then; CreateSource deals with that.
    m_id = ZOxIBLMgr::Get()->GetUniqueIBLID(id);
    SetDlgItemText(IDC_CUSTOMIZE_NAME, name);
}

bool QVxCustomizeIBLDlg::TakeName()
{
    CString name;
    GetDlgItemText(IDC_CUSTOMIZE_NAME, name);
    name.Trim();
    // A change of case alone isn't taken: the field goes back to the old spelling and m_id stays
    // the same.
    if (name.CompareNoCase(m_name) == 0) {
        SetDlgItemText(IDC_CUSTOMIZE_NAME, m_name);
        return m_isNameValid && !m_name.IsEmpty();
    }
    const bool hasForbidden = name != WithoutForbidden(name);
    const bool isValid = !hasForbidden && IsName(name);
    // A refused name gives way to the last one taken; going through SetName restores the field and
    // asks for an id again.
    SetName(isValid ? name : CString(m_name));
    UpdateButtons();
    if (!isValid) {
        Tell(hasForbidden ? MSG_ENVIRONMENT_NAME_CHARACTERS : MSG_ENVIRONMENT_NAME_LENGTH);
        SetFocus();
    }
    return isValid;
}

// --- The preview -----------------------------------------------------------------------------------------------------

void QVxCustomizeIBLDlg::ShowValues()
{
    m_exposureSlider.SetPos(static_cast<int>(std::lround(m_exposure * 10)));
    m_rotationSlider.SetPos(m_rotation);
    SetDlgItemText(IDC_CUSTOMIZE_EXPOSURE, FormatText(L"%.1f", {double(m_exposure)}));
    SetDlgItemText(IDC_CUSTOMIZE_ROTATION, FormatText(L"%.1f", {double(m_rotation)}));
}

void QVxCustomizeIBLDlg::RenderPreview(bool findsExposure)
{
    UpdateData(TRUE);
    // At the start m_isImageValid is true with no picture loaded, so the width is checked as well.
    if (!m_isImageValid || !m_image.GetWidth())
        return;
    CRect frame;
    m_preview.GetClientRect(frame);
    VOxIBLRenderContext context(m_image);
    context.SetRotation(m_rotation);
    context.UseToneMapping(m_usesToneMapping);
    if (findsExposure)
        context.FindExposure();
    else
        context.SetExposure(m_exposure);
    m_picture = context.Render(frame.Width(), frame.Height());

    // What is flat even then isn't worth a large step.
    if (findsExposure && std::abs(context.GetExposure()) > 1.5f && !IsPreviewVaried(m_picture)) {
        // An exposure found at 4.0 with 70 per cent of the samples alike falls back to 0; one
        // found at 1.2 is kept however flat the picture is.
        context.SetExposure(0);
        m_picture = context.Render(frame.Width(), frame.Height());
    }
    m_exposure = context.GetExposure();
    m_preview.ShowImage(m_picture);
    ShowValues();
}

void QVxCustomizeIBLDlg::OnHScroll(UINT, UINT, CWnd* bar)
{
    if (bar == &m_exposureSlider)
        m_exposure = static_cast<float>(m_exposureSlider.GetPos()) / 10;
    else if (bar == &m_rotationSlider)
        m_rotation = m_rotationSlider.GetPos();
    // Needed although RenderPreview shows the values, too: that returns early while there is no
    // valid picture.
    ShowValues();
    RenderPreview();
    Default();
}

void QVxCustomizeIBLDlg::OnToolTipText(UINT, NMHDR* header, LRESULT* result)
{
    *result = 0;
    // The sliders were added as tools by their windows, so idFrom holds a window handle. One that
    // MFC has no permanent object for gives null, which matches neither slider.
    const CWnd* tool = CWnd::FromHandlePermanent(reinterpret_cast<HWND>(header->idFrom));
    if (m_isDragging || (tool != &m_exposureSlider && tool != &m_rotationSlider))
        return;
    const double value = tool == &m_exposureSlider ? m_exposure : m_rotation;
    auto& tip = *reinterpret_cast<NMTTDISPINFO*>(header);
    FormatText(L"%.2f", {value}).copy(tip.szText, std::size(tip.szText) - 1);
}

// --- Taking it -------------------------------------------------------------------------------------------------------

void QVxCustomizeIBLDlg::OnOK()
{
    // Enter comes while the focus is still in the field.
    if (!TakePath()) {
        GetDlgItem(IDC_CUSTOMIZE_PATH)->SetFocus();
        return;
    }
    if (!TakeName()) {
        GetDlgItem(IDC_CUSTOMIZE_NAME)->SetFocus();
        return;
    }
    // A click on the box for the sky renders nothing, so its last state is fetched here for
    // SaveSource.
    UpdateData(TRUE);
    if (CreateSource())
        QVxDialog::OnOK();
}

bool QVxCustomizeIBLDlg::CreateSource()
{
    const fs::path environments = ToPath(VOxDisplayPreferences::GetDisplayPreferences()->GetIBLEnvironmentDir());
    const fs::path folder = environments / ToPath(m_id) / "";
    std::error_code error;
    // A failure here needn't be looked at: create_directory below then fails as well and
    // overwrites error.
    fs::create_directories(environments, error);
    const bool isNew = fs::create_directory(folder.parent_path(), error);
    // create_directory gives false without an error if the folder exists. Nothing is written then,
    // and m_createdSource stays null, by which the caller can tell that this dialog didn't make
    // the environment.
    if (!isNew && !error)
        return true; // it is somebody else's
    if (!error && SaveSource(FromPath(folder)))
        return true;
    // Deletes the folder if this call made it; one that was there before is left alone.
    if (isNew)
        fs::remove_all(folder, error);
    ZOxUIUtil::MessageBoxDummy(JAx::LoadJAxMessage(MSG_ENVIRONMENT_NOT_SAVED, FromPath(folder)),
                               MB_OK | MB_ICONEXCLAMATION, 0, JAxUtil::LoadJAxMessage(MSG_ENVIRONMENT_CAPTION));
    return false;
}

bool QVxCustomizeIBLDlg::SaveSource(const std::wstring& folder)
{
    const fs::path source = ToPath(m_path), target = ToPath(folder) / source.filename();
    std::error_code error;
    if (!fs::copy_file(source, target, error))
        return false;
    auto environment = std::make_unique<ZOxIBLSource>(m_id, ZOxIBLMgr::Get()->GetUniqueIBLName(m_name));
    environment->SetImage(folder, FromPath(target));
    environment->SetDimension(m_image.GetWidth(), m_image.GetHeight());
    environment->SetExposureBase(m_exposure);
    environment->UseSkyBox(m_usesSkyBox);
    environment->UseToneMapping(m_usesToneMapping);
    // replace_extension changes the path it is called on, hence the copy: target stays studio.hdr
    // while the XML file becomes studio.xml. The preview rendered last serves as the thumbnail.
    if (!environment->SaveInstanceToXml(FromPath(fs::path(target).replace_extension(".xml"))) ||
        !m_picture.WritePng((ToPath(folder) / ToPath(VOxBridgeUtility::kThumbnail)).string()))
        return false;
    // Registered last, so a step that fails before it leaves nothing in the manager that
    // CreateSource would have to withdraw. The unique_ptr is given away here; m_createdSource
    // doesn't own what it points to.
    m_createdSource = ZOxIBLMgr::Get()->AddIBLSource(std::move(environment));
    return true;
}
