/*
 * Edits a text that runs along picked geometry, together with its font, colour, width factor,
 * offset and direction. The string is loaded into a rich edit control, and what is typed stays
 * there until PreProcess brings it back, on OK, or on Update with the dialog left open.
 * Justification and fitting go into the string's look at once, while colour and width factor wait
 * in controls and members. Two width factors are kept, the wanted one and the one the fonts
 * already have, so that a change is applied once. The full editor works on a temporary copy, which
 * TakeOver brings back only after OK.
 */
#include "Command/Text/GeometryTextFormater.h"

#include "Command/Text/Resources.h"
#include "Command/Text/TextFormater.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Control/Common/Resources.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "JAx/Util.h"
#include "JAxShared/Util.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

namespace {

// As factors these are 0.01 and 327.67. The edit, OnChangeAspectRatio and FitText share the
// limits.
constexpr double kSmallestPercent = 1, kLargestPercent = 32767; // of the width factor
// Pixels of this colour in the button bitmaps let the background through.
constexpr COLORREF kTransparent = RGB(255, 0, 255);

// Without a fragment or unit manager the answer is a default unit system, so the constructor can
// ask for length and angle units in any case.
KYxUnitSystem GetUnits(const ZOxSceneDoc& document)
{
    const TQuRef<KYxFragment> fragment = KAxDocUtil::GetFragment(&document);
    return fragment && fragment->GetUnitManager() ? fragment->GetUnitManager()->System() : KYxUnitSystem();
}

// May be null, unlike the answer of GetUnits.
TQuRef<KYxUnitManager> GetUnitManager(const ZOxSceneDoc& document)
{
    const TQuRef<KYxFragment> fragment = KAxDocUtil::GetFragment(&document);
    return fragment ? fragment->GetUnitManager() : nullptr;
}

} // namespace

// The faces and sizes react to CBN_SELENDOK, so moving through an open list does not yet change
// the text. The ON_UPDATE_COMMAND_UI handlers run when UpdateDialogControls is called, which is
// why methods that change the text, the selection or the geometry call it at their end.
IMPLEMENT_DYNAMIC(QVxGeometryTextFormater, QVxResizableDlg)

BEGIN_MESSAGE_MAP(QVxGeometryTextFormater, QVxResizableDlg)
ON_CONTROL(CBN_SELENDOK, IDC_TEXT_FACE, OnSelectFontName)
ON_CONTROL(CBN_SELENDOK, IDC_TEXT_SIZE, OnSelectFontSize)
ON_BN_CLICKED(IDC_TEXT_LEFT, OnLeftJustified)
ON_BN_CLICKED(IDC_TEXT_CENTER, OnCenterJustified)
ON_BN_CLICKED(IDC_TEXT_RIGHT, OnRightJustified)
ON_BN_CLICKED(IDC_TEXT_BOLD, OnSelectBold)
ON_BN_CLICKED(IDC_TEXT_ITALIC, OnSelectItalic)
ON_BN_CLICKED(IDC_TEXT_UNDERLINE, OnSelectUnderLined)
ON_BN_CLICKED(IDC_TEXT_COLOR, OnSelChangeColor)
ON_BN_CLICKED(IDC_TEXT_ZOOM_OUT, OnZoomOut)
ON_BN_CLICKED(IDC_TEXT_ZOOM_IN, OnZoomIn)
ON_BN_CLICKED(IDC_TEXT_FIT, OnFitText)
ON_BN_CLICKED(IDC_ALONG_CLOCKWISE, OnClockwise)
ON_BN_CLICKED(IDC_ALONG_COUNTERCLOCKWISE, OnCounterClockwise)
ON_BN_CLICKED(IDC_ALONG_OUTSIDE, OnOutside)
ON_BN_CLICKED(IDC_ALONG_INSIDE, OnInside)
ON_BN_CLICKED(IDC_ALONG_EDITOR, OnLaunchTextEditor)
ON_BN_CLICKED(IDC_ALONG_UPDATE, OnUpdate)
ON_EN_CHANGE(IDC_TEXT_WIDTH_FACTOR, OnChangeAspectRatio)
ON_EN_CHANGE(IDC_TEXT_AREA, OnUpdateVal)
ON_NOTIFY(EN_SELCHANGE, IDC_TEXT_AREA, OnTextSelection)
ON_NOTIFY(NM_SETFOCUS, IDC_ALONG_SELECT, OnGeometrySetFocus)
ON_NOTIFY(QVXN_SELECT_BUTTON_DOWN, IDC_ALONG_SELECT, OnSelectGeometryDown)
ON_NOTIFY(QVXN_SELECT_BUTTON_FILLED, IDC_ALONG_SELECT, OnSelectGeometryFilled)
ON_UPDATE_COMMAND_UI(IDC_TEXT_BOLD, OnUpdateBold)
ON_UPDATE_COMMAND_UI(IDC_TEXT_ITALIC, OnUpdateItalic)
ON_UPDATE_COMMAND_UI(IDC_TEXT_UNDERLINE, OnUpdateUnderline)
ON_UPDATE_COMMAND_UI(IDC_ALONG_UPDATE, OnUpdateText)
ON_UPDATE_COMMAND_UI(IDOK, OnUpdateText)
ON_MESSAGE(QVxEnhancedCtrls::ValueChanged, OnSetValueHandler)
ON_MESSAGE(QVxEnhancedCtrls::SkipValidate, OnSkipValidateHandler)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
ON_WM_HELPINFO()
END_MESSAGE_MAP()

QVxGeometryTextFormater::QVxGeometryTextFormater(const TQuRef<KYxString>& string, ZOxSceneDoc* document,
                                                 const QVxCharInfo& characters,
                                                 const QVxGeometryTextFormaterOptions& options, CWnd* parent,
                                                 CCmdTarget* owner)
    : QVxResizableDlg(IDD_GEOMETRY_TEXT, owner, parent), m_options(options), m_characterTable(characters),
      m_document(document), m_string(string), m_isEdit(!string->GetOriginalValue().empty()), m_text(*this, document),
      m_faces(TRUETYPE_FONTTYPE | DEVICE_FONTTYPE), m_characters(&characters), m_select(IDB_SELECT_BUTTON),
      m_offsetName(JAxUtil::LoadJAxMessage(MSG_OFFSET_DISTANCE)),
      m_startAngleName(JAxUtil::LoadJAxMessage(MSG_START_ANGLE)),
      m_offset(KAxDocUtil::GetFragment(document), m_offsetName, m_offsetText, GetUnitManager(*document),
               GetUnits(*document).Length(), QVxRealEditCtrlBase::Length),
      m_startAngle(KAxDocUtil::GetFragment(document), m_startAngleName, m_startAngleText, GetUnitManager(*document),
                   GetUnits(*document).Angle(), QVxRealEditCtrlBase::Angle),
      m_widthFactorEdit(KYxUnitSimple::Constant, QVxRealEditCtrlBase::Number)
{
    // String and document must not be null, as the initialisers dereference both. Members are
    // initialised in the order of their declaration, so the names and texts of offset and start
    // angle have to be declared before the edits that take them.
    m_widthFactorEdit.SetLowerRange(kSmallestPercent, true);
    m_widthFactorEdit.SetUpperRange(kLargestPercent, true);
    m_widthFactorEdit.SetFlyOutPresent(false);
    m_widthFactorEdit.SetFormatSettings(true, nullptr, KYxUnitSimple::ValueOnly);
    m_characters.SetCommandTarget(this);
    // Goes into the set of disabled categories, which is handed to the full editor when that
    // opens.
    EnablePropertyCategory(QVxTextFormater::View, false);
}

QVxGeometryTextFormater::~QVxGeometryTextFormater() = default;

// --- Opening ---------------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    // DDX_Control attaches a control only while it has no window yet, so the later UpdateData
    // calls of OnOK and OnUpdate leave these alone.
    const std::pair<int, CWnd*> controls[] = {{IDC_TEXT_AREA, &m_text.GetControl()},
                                              {IDC_TEXT_FACE, &m_faces},
                                              {IDC_TEXT_SIZE, &m_sizes},
                                              {IDC_TEXT_BOLD, &m_bold},
                                              {IDC_TEXT_ITALIC, &m_italic},
                                              {IDC_TEXT_UNDERLINE, &m_underline},
                                              {IDC_TEXT_COLOR, &m_color},
                                              {IDC_TEXT_CHARACTERS, &m_characters},
                                              {IDC_TEXT_LEFT, &m_left},
                                              {IDC_TEXT_CENTER, &m_center},
                                              {IDC_TEXT_RIGHT, &m_right},
                                              {IDC_TEXT_FIT, &m_fitText},
                                              {IDC_ALONG_SELECT, &m_select},
                                              {IDC_ALONG_CLOCKWISE, &m_clockwise},
                                              {IDC_ALONG_OUTSIDE, &m_outside},
                                              {IDC_ALONG_COUNTERCLOCKWISE, &m_counterClockwise},
                                              {IDC_ALONG_INSIDE, &m_inside},
                                              {IDC_TEXT_ZOOM_OUT, &m_zoomOut},
                                              {IDC_TEXT_ZOOM_IN, &m_zoomIn},
                                              {IDC_ALONG_UPDATE, &m_update},
                                              {IDC_ALONG_EDITOR, &m_launchEditor}};
    for (const auto& [id, control] : controls)
        DDX_Control(exchange, id, *control);
    constexpr const wchar_t* kRecent = L"Geometry-Text";
    DDX_RealEditCtrl(exchange, IDC_ALONG_OFFSET, m_offset, kRecent, L"Offset Distance");
    DDX_RealEditCtrl(exchange, IDC_ALONG_START_ANGLE, m_startAngle, kRecent, L"Start Angle");
    DDX_RealEditCtrl(exchange, IDC_TEXT_WIDTH_FACTOR, m_widthFactorEdit, kRecent, L"Width Factor");
}

BOOL QVxGeometryTextFormater::OnInitDialog()
{
    // Static, so the table outlives this call. The empty entry closes it.
    static constexpr Control kControls[] = {{IDC_ALONG_FACE_LABEL, 0, 0, 125, 0},
                                            {IDC_TEXT_FACE, 0, 0, 125, 0},
                                            {IDC_ALONG_SIZE_LABEL, 125, 0, 100, 0},
                                            {IDC_TEXT_SIZE, 125, 0, 100, 0},
                                            {IDC_TEXT_BOLD, 100, 0, 100, 0},
                                            {IDC_TEXT_ITALIC, 100, 0, 100, 0},
                                            {IDC_TEXT_UNDERLINE, 100, 0, 100, 0},
                                            {IDC_TEXT_CHARACTERS, 100, 0, 100, 0},
                                            {IDC_TEXT_COLOR, 100, 0, 100, 0},
                                            {IDC_TEXT_AREA, 0, 0, 100, 100},
                                            {kDivider, 0, 100, 100, 100},
                                            {IDC_TEXT_ZOOM_IN, 100, 100, 100, 100},
                                            {IDC_TEXT_ZOOM_OUT, 100, 100, 100, 100},
                                            {IDOK, 100, 100, 100, 100},
                                            {IDCANCEL, 100, 100, 100, 100},
                                            {IDC_ALONG_UPDATE, 100, 100, 100, 100},
                                            {IDC_TEXT_HELP, 0, 100, 0, 100},
                                            {IDC_ALONG_EDITOR, 0, 100, 0, 100},
                                            {}};
    EnableMinSizeCheck(kDivider, true);
    // The controls get their windows in the data exchange that this call sets off, so whatever
    // touches a control has to stand below it.
    QVxResizableDlg::OnInitDialog();
    RegisterControlMap(kControls);

    // Both start equal, so PreProcess leaves the fonts alone until the user or FitText changes the
    // factor.
    m_widthFactor = m_styleWidthFactor = QVxTextFormaterUtil::GetWidthFactor(*m_string, m_document);
    AutoZoom();
    InitEditor();
    InitColors();
    InitPictures();
    ShowButtonStates();

    m_offset.SetValue(m_options.offset);
    m_startAngle.SetValue(m_options.startAngle);
    // The edit shows percent, the member holds a factor: 0.8 appears as 80.
    m_widthFactorEdit.SetValue(m_widthFactor * 100);
    m_zoomOut.ShowWindow(SW_HIDE);
    m_zoomIn.ShowWindow(SW_HIDE);

    // Puts the upper left corner 200 pixels left of and 150 above the middle of the main screen.
    // On 1920 × 1080 that is (760, 390). The size given as 0, 0 is ignored because of SWP_NOSIZE.
    CRect desktop;
    GetDesktopWindow()->GetClientRect(&desktop);
    const CPoint middle = desktop.CenterPoint();
    SetWindowPos(nullptr, middle.x - 200, middle.y - 150, 0, 0, SWP_NOSIZE | SWP_NOZORDER);

    // Loading comes first: UpdateHorizontalControls then empties the undo buffer, so that Undo
    // cannot take the loaded text away, and gives the text the focus.
    UpdateControl();
    UpdateHorizontalControls();
    UpdateDialogControls(this, FALSE);
    return FALSE; // the text has the focus
}

void QVxGeometryTextFormater::InitEditor()
{
    // Stacks are not among these, and the full editor has them blocked too, so neither can make a
    // text that the other does not take.
    GetTextControl().SetAllowedBehaviors(kAllowFields | kAllowTabs | kAllowCharacterFormats | kAllowFormatsAtCaret);
    // Comes before the lists are filled, since these may show the font of new text, which is set
    // here. A null style means the document's default.
    m_text.Init(m_textStyle);
    m_text.FillFontLists(m_faces, m_sizes, m_options.fontSizes, m_options.styleFont);
}

void QVxGeometryTextFormater::InitColors()
{
    const KYxTextLook look = m_string->GetLook();
    JOxColor color = look.color;
    // The small tolerance lets a component such as −1e-7, which is zero but for rounding, pass as
    // a colour. With a component of −1 it is none, and unless the layer decides, the colour of the
    // preselection is taken instead.
    const bool isColor = color == JOxColor::specialColor2 || std::min({color.red, color.green, color.blue}) > -1e-6f;
    if (!look.isColorByLayer && !isColor)
        color = m_document->GetPreSelectionSet()->GetColor();
    const bool isDrawing = m_document->GetDocumentType() == QOxDocument::DrawingDocument;
    m_color.SetOptions(isDrawing ? QVxColorByLayerButton::OffersLayer : QVxColorByLayerButton::OnlyColors);
    m_color.SetColor(look.isColorByLayer, color);
    // The control gets the same pair as the button, so that both show one colour.
    SetTextColor(look.isColorByLayer, color);
}

void QVxGeometryTextFormater::InitPictures()
{
    // The first entry spells out its type and the others take it from there; without it the loop
    // would not compile. A new button needs its line here as well as in DoDataExchange.
    for (const auto& [button, icon] : {std::pair<QojButton*, UINT>{&m_bold, IDI_TEXT_BOLD},
                                       {&m_italic, IDI_TEXT_ITALIC},
                                       {&m_underline, IDI_TEXT_UNDERLINE},
                                       {&m_zoomOut, IDI_TEXT_ZOOM_OUT},
                                       {&m_zoomIn, IDI_TEXT_ZOOM_IN},
                                       {&m_launchEditor, IDI_TEXT_EDITOR}})
        button->SetIcon(icon);
    for (const auto& [button, bitmap] : {std::pair<QojButton*, UINT>{&m_left, IDB_TEXT_LEFT},
                                         {&m_center, IDB_TEXT_CENTER},
                                         {&m_right, IDB_TEXT_RIGHT},
                                         {&m_fitText, IDB_TEXT_FIT},
                                         {&m_clockwise, IDB_CLOCKWISE},
                                         {&m_counterClockwise, IDB_COUNTERCLOCKWISE},
                                         {&m_outside, IDB_OUTSIDE},
                                         {&m_inside, IDB_INSIDE}})
        button->SetBitmap(bitmap, kTransparent);
    for (const auto& [control, tip] : {std::pair<CWnd*, UINT>{&m_bold, MSG_TIP_TEXT_BOLD},
                                       {&m_italic, MSG_TIP_TEXT_ITALIC},
                                       {&m_underline, MSG_TIP_TEXT_UNDERLINE},
                                       {&m_left, MSG_TIP_TEXT_LEFT},
                                       {&m_center, MSG_TIP_TEXT_CENTER},
                                       {&m_right, MSG_TIP_TEXT_RIGHT},
                                       {&m_fitText, MSG_TIP_TEXT_FIT},
                                       {&m_characters, MSG_TIP_TEXT_CHARACTERS},
                                       {&m_color, MSG_TIP_TEXT_COLOR},
                                       {&m_zoomOut, MSG_TIP_TEXT_ZOOM_OUT},
                                       {&m_zoomIn, MSG_TIP_TEXT_ZOOM_IN},
                                       {&m_clockwise, MSG_CLOCKWISE},
                                       {&m_counterClockwise, MSG_COUNTERCLOCKWISE},
                                       {&m_outside, MSG_OUTSIDE},
                                       {&m_inside, MSG_INSIDE},
                                       {&m_launchEditor, MSG_TEXT_EDITOR},
                                       {&m_update, MSG_UPDATE_TEXT}})
        GetToolTip().AddTool(control, CString(JAxUtil::LoadJAxMessage(tip)));
}

void QVxGeometryTextFormater::ShowButtonStates()
{
    // Each pair of buttons shows one flag and its opposite, so one of the two is pressed.
    m_clockwise.SetCheck(m_options.isClockwise);
    m_counterClockwise.SetCheck(!m_options.isClockwise);
    m_outside.SetCheck(m_options.isOutside);
    m_inside.SetCheck(!m_options.isOutside);
    m_fitText.SetCheck(m_string->GetLook().isFitted);
    EnableByFit(m_string->GetLook().isFitted);
}

// --- Closing, and showing the text in between ------------------------------------------------------------------------

void QVxGeometryTextFormater::PreProcess()
{
    // Has to come first, because FitText measures the string and not the control, and because the
    // look copied below is written back whole.
    UpdateString();

    KYxTextLook look = m_string->GetLook();
    // Before the factor is compared, since fitting may change it.
    if (look.isFitted)
        FitText(look.GetFitLength());
    // For example, fonts at 1 and 80 in the edit: 0.8 is applied and remembered as the fonts'
    // factor. The next Update finds both equal and does not apply it again.
    if (m_options.givesFontsWidthFactor && m_widthFactor != m_styleWidthFactor) {
        QVxTextFormaterUtil::ApplyWidthFactor(*m_string, m_widthFactor, *m_document);
        m_styleWidthFactor = m_widthFactor;
    }
    // The colour button is the only holder of a new colour until this point.
    look.isColorByLayer = m_color.GetIsByLayer();
    look.color = m_color.GetColor();
    m_string->SetLook(look);
    m_offset.GetValueAsReal(m_options.offset);
    m_startAngle.GetValueAsReal(m_options.startAngle);
}

// Takes the width as proportional to the factor: with factor 1, a text 8 long and 6 to fill, the
// new factor is 1 × 6 / 8 = 0.75.
void QVxGeometryTextFormater::FitText(double length)
{
    constexpr double kShortest = 0.5, kTolerance = 0.01;
    const BBox box = QVxStringUtil::GetLocalBBox(*m_string);
    // Measured from the origin to the right edge of the box, not from its left edge. An empty box
    // gives 0.
    const double width = box.IsEmpty() ? 0 : box.Max().x;
    // A width of 0 would be divided by below. The tolerance keeps repeated updates from shifting
    // the factor by tiny amounts once the text fits.
    if (length <= kShortest || width <= 0 || std::abs(length - width) <= kTolerance)
        return;
    const double factor = m_widthFactor * length / width;
    // The added 0.001 makes up for rounding: 0.29 × 100 gives a little less than 29 and would be
    // cut to 28. The whole percent serves only for the range check; the factor is set unrounded. A
    // factor of 0.005 yields 0 percent and is refused, so the old one stays.
    if (const double percent = std::trunc(factor * 100 + 0.001);
        percent >= kSmallestPercent && percent <= kLargestPercent)
        SetWidthFactor(factor);
}

void QVxGeometryTextFormater::OnOK()
{
    // An entry that cannot be read or committed keeps the dialog open with string and options as
    // they were. PreProcess reads the edits, so committing has to come first.
    if (!UpdateData(TRUE) || !QVxCommittingCtrl::CommitAll(*this))
        return;
    PreProcess();
    QVxResizableDlg::OnOK();
}

void QVxGeometryTextFormater::OnUpdate()
{
    if (!UpdateData(TRUE) || !QVxCommittingCtrl::CommitAll(*this))
        return;
    PreProcess();
    // Only after PreProcess, so the target finds string and options up to date.
    NotifyTarget(Updated);
    {
        // Loading replaces the whole text and would lose the selection. The block ends before
        // UpdateDialogControls, so that bold, italic and underline are judged at the selection
        // that was put back.
        const CRememberSelection remembered(GetTextControl());
        UpdateControl();
    }
    UpdateDialogControls(this, FALSE);
}

void QVxGeometryTextFormater::OnUpdateText(CCmdUI* ui)
{
    // Serves OK and Update alike: there must be text and picked geometry. Ctrl+Return keeps to it
    // too, since it asks whether OK is enabled.
    ui->Enable(GetTextControl().GetTextLengthEx() > 0 && m_select.GetFilledState());
}

// --- The full editor -------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::TakeOver(const KYxString& edited, const QVxTextFormater& editor)
{
    // The string is filled before the control is loaded from it.
    m_string->SetFormattedText(edited.GetFormattedText());
    m_string->SetLook(edited.GetLook());
    SetWidthFactor(editor.GetAspectRatio());
    // The edited text came with this factor, so it counts as that of the fonts, and PreProcess
    // does not apply it a second time.
    m_styleWidthFactor = m_widthFactor;
    UpdateControl();
    const long end = GetTextControl().GetTextLengthEx();
    // An empty selection at the end. OnSelectFontName below then sets the font for further typing;
    // with text selected it would reformat that text.
    GetTextControl().SetSel(end, end);
    const KYxTextLook& look = m_string->GetLook();
    m_color.SetColor(look.isColorByLayer, look.color);
    SetTextColor(look.isColorByLayer, look.color);
    UpdateHorizontalControls();
    // A selection made by the program sends no CBN_SELENDOK, so the handler is called by hand.
    if (m_faces.SelectFontFace(editor.GetInitialFont(), false))
        OnSelectFontName(); // of what is typed next
}

void QVxGeometryTextFormater::OnLaunchTextEditor()
{
    if (!m_document)
        return;
    // Brings what was typed into the string, from which the copy is made. This stays even if the
    // editor is cancelled.
    UpdateString();
    // Lies in the transient segment and is held by its owner until the method ends, so Cancel has
    // nothing to undo in the text of the dialog.
    const TQuOwned<KYxString> edited(TQuNew<KYxString>(m_document->GetTQuDb().TransientSegment()));
    edited->SetTextType(KYxString::OnCurve);
    edited->SetFormattedText(m_string->GetFormattedText());
    KYxTextLook look = m_string->GetLook();
    // Taken from the button, as the string's own look learns of a new colour only in PreProcess.
    look.isColorByLayer = m_color.GetIsByLayer();
    look.color = m_color.GetColor();
    edited->SetLook(look);
    // Only the copy gets the pending factor. The remembered one is left as it is, because the
    // dialog's own string still has the old fonts; after Cancel the change is thus still pending.
    if (m_widthFactor != m_styleWidthFactor)
        QVxTextFormaterUtil::ApplyWidthFactor(*edited, m_widthFactor, *m_document);

    const bool isDrawing = m_document->GetDocumentType() == QOxDocument::DrawingDocument;
    const bool isPart = m_document->GetDocumentType() == QOxDocument::PartDocument;
    QVxTextFormaterOptions options;
    options.sources = isDrawing ? QVxTextFormaterOptions::NamesModel | QVxTextFormaterOptions::OffersDrawing
                                : uint32_t(QVxTextFormaterOptions::NamesModel);
    options.styleFont = edited->GetDefaultFont();
    // Without a unit manager the precision keeps its default.
    if (const TQuRef<KYxUnitManager> units = GetUnitManager(*m_document))
        options.precision = units->DisplaySettings().linearPrecision;
    options.fontSizes = m_options.fontSizes;
    options.givesFontsWidthFactor = m_options.givesFontsWidthFactor;
    options.offersProperties = isDrawing || isPart;
    // In a drawing no model is given as the source of parameters.
    if (!isDrawing)
        options.parameterSources = {{m_document->GetYAZxRep(), PartComponent}};
    QVxTextFormater editor(edited, m_document, m_characterTable, std::move(options), this);
    if (isPart)
        editor.SetPropertyCategories({QVxTextFormater::GeneralProperties, QVxTextFormater::CustomProperties});
    // After the categories of a part are chosen, so that a disabled one among them is switched off
    // again.
    for (const int category : m_disabledCategories)
        editor.EnablePropertyCategory(category, false);
    editor.SetTextStyle(m_textStyle);
    editor.SetLayerStyle(m_layerStyle);
    editor.SetAllowedBehaviors(QVxTextFormater::DefaultBehaviors);
    // What would take the text off its line.
    editor.BlockBehavior(uint64_t(kAllowStacks) | QVxTextFormater::AutoStack | QVxTextFormater::Rotation |
                         QVxTextFormater::AnyAngle | QVxTextFormater::LineSpacing |
                         QVxTextFormater::HorizontalJustification | QVxTextFormater::VerticalJustification);
    // GetCurSel is negative when no face is selected; the editor then starts with a font of its
    // own choice.
    if (m_faces.GetCurSel() >= 0)
        editor.SetInitialFont(QVxDialogUtil::GetCurSelString(m_faces));

    const bool isAccepted = editor.DoModal() == IDOK;
    // Done after Cancel as well, since the dictionaries may have changed while the editor was
    // open.
    GetTextControl().ResetSpellCheckDictionaries();
    if (isAccepted)
        TakeOver(*edited, editor);
    GetTextControl().SetFocus();
    UpdateDialogControls(this, FALSE);
}

// --- How the text lies -----------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::Justify(KYxTextLook::EHorizontal side)
{
    KYxTextLook look = m_string->GetLook();
    // The exchange puts the new side in and hands out the old one. If they are equal nothing is
    // written, but the buttons are still set afterwards, so a second click on the chosen side
    // leaves it pressed.
    if (std::exchange(look.horizontal, side) != side) {
        m_string->SetLook(look);
        m_text.FormatParagraphs(look);
    }
    UpdateHorizontalControls();
}

void QVxGeometryTextFormater::UpdateHorizontalControls()
{
    const int side = m_string->GetLook().horizontal;
    m_left.SetCheck(side == KYxTextLook::Left);
    m_center.SetCheck(side == KYxTextLook::Center);
    m_right.SetCheck(side == KYxTextLook::Right);
    GetTextControl().SetFocus();
    // Undo would turn back the paragraphs in the control but not the side in the string's look,
    // and the two would differ.
    GetTextControl().EmptyUndoBuffer();
}

void QVxGeometryTextFormater::OnChangeAspectRatio()
{
    // Runs at each keystroke. What cannot be read or lies outside the limits is passed over and
    // the last good factor stays; 150 gives 1.5.
    double percent = 0;
    if (m_widthFactorEdit.GetValueAsReal(percent) && percent >= kSmallestPercent && percent <= kLargestPercent)
        m_widthFactor = percent / 100;
}

void QVxGeometryTextFormater::SetWidthFactor(double factor)
{
    // The edit goes first: its change notice may bring OnChangeAspectRatio to store the rounded
    // number, which the next line then replaces.
    m_widthFactorEdit.SetValue(factor * 100);
    m_widthFactor = factor; // exactly, whatever the edit shows of it
}

void QVxGeometryTextFormater::OnFitText()
{
    KYxTextLook look = m_string->GetLook();
    look.isFitted = m_fitText.GetCheck() != 0;
    m_string->SetLook(look);
    // Switching on only marks the look and locks the controls; the factor is worked out in
    // PreProcess.
    EnableByFit(look.isFitted);
    // Goes back to the factor of the style, or 1 without one, not to what stood there before
    // fitting.
    if (!look.isFitted)
        SetWidthFactor(m_textStyle ? m_textStyle->GetAspectRatio() : 1);
    GetTextControl().SetFocus();
}

void QVxGeometryTextFormater::SetDirection(bool isClockwise)
{
    // Kept in the options only; the string does not know the direction.
    m_options.isClockwise = isClockwise;
    GetTextControl().SetFocus();
}

void QVxGeometryTextFormater::SetSide(bool isOutside)
{
    m_options.isOutside = isOutside;
    GetTextControl().SetFocus();
}

void QVxGeometryTextFormater::EnableByFit(bool isFitted)
{
    // A fitted text takes its width from the length it fills, which leaves nothing to choose for
    // factor and side. The list names its type because the pointers are of different classes.
    for (CWnd* control : std::initializer_list<CWnd*>{&m_widthFactorEdit, &m_left, &m_center, &m_right})
        control->EnableWindow(!isFitted);
}

// --- Picking geometry ------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::OnGeometrySetFocus(NMHDR*, LRESULT*)
{
    // Ends here when the button already has the focus, so that the SetFocus below cannot bring the
    // handler round again.
    if (CWnd::GetFocus() == &m_select)
        return;
    m_select.SetFocus();
    m_select.SetDownState(true);
}

void QVxGeometryTextFormater::OnSelectGeometryDown(NMHDR* header, LRESULT*)
{
    const HWND view = ::GetWindow(m_hWnd, GW_OWNER);
    const bool isDown = reinterpret_cast<const QVxSelectButtonDown*>(header)->isDown;
    // A state that is already in force is ignored, so the view is switched once for each real
    // change. A dialog without an owner window has no view to switch.
    if (!view || isDown == m_takesViewInput)
        return;
    // The view takes input only while the button is down.
    m_takesViewInput = isDown;
    ::EnableWindow(view, isDown);
    if (isDown)
        m_select.SetFocus(); // the owner hears of it, and lets the user pick
    else
        SetActiveWindow();
}

void QVxGeometryTextFormater::OnSelectGeometryFilled(NMHDR*, LRESULT*)
{
    // The filled state decides whether OK and Update are enabled, so they are judged anew.
    UpdateDialogControls(this, FALSE);
    if (GetNotifyTarget())
        PostCommand(GetNotifyTarget(), GeometryChanged);
}

void QVxGeometryTextFormater::OnActiveControlChange(UINT oldId, UINT newId)
{
    // Leaving the button releases it, which ends picking before the target hears of the new focus.
    if (oldId == IDC_ALONG_SELECT && m_select.GetDownState())
        m_select.SetDownState(false);
    QVxDialogFocusChangeData change(oldId, newId);
    NotifyTarget(FocusChanged, &change);
}

// --- Keys, help and commands -----------------------------------------------------------------------------------------

std::span<const QVxDialogContextualCommandPair> QVxGeometryTextFormater::GetContextualCommands() const
{
    // Static, since the returned span only points to the array.
    static constexpr QVxDialogContextualCommandPair commands[] = {{IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
                                                                  {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL}};
    return commands;
}

BOOL QVxGeometryTextFormater::PreTranslateMessage(MSG* message)
{
    // 0 for whatever is not a key going down, which then takes the way of the base class below.
    const UINT key = message->message == WM_KEYDOWN ? UINT(message->wParam) : 0u;
    // Ctrl+Return presses OK if that is enabled. The key is swallowed in either case, so it does
    // not put a line break into the text.
    if (key == VK_RETURN && JAxSharedUtil::IsKeyPressed(VK_CONTROL)) {
        if (CWnd* ok = GetDlgItem(IDOK); ok && ok->IsWindowEnabled())
            ok->PostMessage(BM_CLICK);
        return TRUE;
    }
    // Return, Tab and Escape keep their usual meaning in a dialog.
    if (!key || key == VK_RETURN || key == VK_TAB || key == VK_ESCAPE)
        return QVxResizableDlg::PreTranslateMessage(message);
    // Other keys go straight to the focused control, past the handling of the base class.
    // TranslateMessage makes the characters from them; Delete is left out and gets no WM_CHAR.
    if (key != VK_DELETE)
        TranslateMessage(*message);
    DispatchMessage(*message);
    // TRUE says that the message is done; otherwise it would be dispatched twice.
    return TRUE;
}

LRESULT QVxGeometryTextFormater::OnSkipValidateHandler(WPARAM, LPARAM data)
{
    const CWnd* focus = CWnd::GetFocus();
    auto& answer = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data);
    answer.handled = true;
    // Cancel must work with an unfinished entry, and OK and Update check through CommitAll
    // themselves. No focus means that the user has gone to another program or window.
    answer.skip = !focus || focus == GetDlgItem(IDOK) || focus == GetDlgItem(IDCANCEL) || focus == &m_update;
    return TRUE;
}

BOOL QVxGeometryTextFormater::OnHelpInfo(HELPINFO*)
{
    // Shift+F1 turns the pointer into the one that asks about a control, F1 alone opens the page
    // of the dialog.
    if (JAxSharedUtil::IsKeyPressed(VK_SHIFT) && JAxSharedUtil::IsKeyPressed(VK_F1))
        SendMessage(WM_SYSCOMMAND, SC_CONTEXTHELP);
    else
        ZOxUIUtil::CDialogWinHelp(GetHelpID());
    return TRUE;
}

// Takes effect when the full editor is opened next. The categories form a set, so disabling one
// twice needs only one call to enable it.
void QVxGeometryTextFormater::EnablePropertyCategory(int category, bool enable)
{
    if (enable)
        m_disabledCategories.erase(category);
    else
        m_disabledCategories.insert(category);
}
