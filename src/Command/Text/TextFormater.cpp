// Opening and closing the text formatting dialog, and what it offers. What its controls do is in the sources beside
// this one.
#include "Command/Text/TextFormater.h"

#include "Command/Text/Paragraphs/Resources.h"
#include "Command/Text/Resources.h"
#include "Command/Text/SpellChecker.h"
#include "Command/Text/TextFormaterPreviewEngine.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/Picker/LineSpacingEdit.h"
#include "JAx/Util.h"
#include "MFC/CmdUI.h"
#include "Pravik/UiaObserver.h"
#include "QOBSrv/Parser.h"
#include "Windows/Input.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Uia.h"
#include "ky/Component/Component.h"

#include <numbers>

namespace {

constexpr double kSmallestPercent = 1, kLargestPercent = 32767; // of the width factor
constexpr float kUsualWidth = 80;                               // where lines break when the opener says nothing
constexpr COLORREF kTransparent = RGB(255, 0, 255);
constexpr UINT kHelpTopic = 2808;

} // namespace

// The buttons show what the selection has, as soon as there is time.
class QVxTextFormater::ButtonUpdater : public ::JAxIdle
{
public:
    // Must go before the dialog does, because it holds a reference to it. EndEditing and OnDestroy
    // see to that.
    explicit ButtonUpdater(QVxTextFormater& dialog) : m_dialog(dialog) {}

private:
    bool OnIdle(int count) override
    {
        // Works only in the first round of an idle period, and not while the dialog changes its
        // own controls. FALSE leaves controls without an update handler as they are; TRUE would
        // disable them.
        if (count == 0 && !m_dialog.IsIgnoringChange())
            m_dialog.UpdateDialogControls(&m_dialog, FALSE);
        return false;
    }

    QVxTextFormater& m_dialog;
};

// When the dialog was opened by a recording that is repeated, the user hasn't chosen the place that it leaves behind.
class QVxTextFormaterUiaObserver : public JEVxUiaObserver
{
public:
    explicit QVxTextFormaterUiaObserver(const CString& entry) : m_entry(entry) {}

    void OnReplayingStopped() override { ZOxDialog::ForgetPlace(m_entry); }

private:
    // A copy, since the observer outlives the dialog that it was made for.
    const CString m_entry;
};

// In the map below, some notifications share a handler: copy and cut, the two kinds of paste, the
// two kinds of drop, undo and redo. Such a handler has to look at the notification's code if it is
// to tell them apart.
IMPLEMENT_DYNAMIC(QVxTextFormater, QVxResizableDlg)

BEGIN_MESSAGE_MAP(QVxTextFormater, QVxResizableDlg)
ON_WM_DESTROY()
ON_WM_HELPINFO()
ON_WM_SHOWWINDOW()
ON_WM_SIZE()
ON_BN_CLICKED(IDC_TEXT_APPLY, OnApply)

// --- Characters and alignment
ON_CBN_SELCHANGE(IDC_TEXT_FACE, OnSelectFontName)
ON_CBN_CLOSEUP(IDC_TEXT_FACE, OnCloseFontNameList)
ON_CBN_SELCHANGE(IDC_TEXT_SIZE, OnSelectFontSize)
ON_CBN_SELCHANGE(IDC_TEXT_STYLE, OnSelchangeStyle)
ON_BN_CLICKED(IDC_TEXT_BOLD, OnSelectBold)
ON_BN_CLICKED(IDC_TEXT_ITALIC, OnSelectItalic)
ON_BN_CLICKED(IDC_TEXT_UNDERLINE, OnSelectUnderLined)
ON_BN_CLICKED(IDC_TEXT_STRIKETHROUGH, OnSelectStrikethrough)
ON_NOTIFY(kNotifyBold, IDC_TEXT_AREA, OnNotifyBold)
ON_NOTIFY(kNotifyItalic, IDC_TEXT_AREA, OnNotifyItalic)
ON_NOTIFY(kNotifyUnderline, IDC_TEXT_AREA, OnNotifyUnderline)
ON_NOTIFY(kNotifyStrikethrough, IDC_TEXT_AREA, OnNotifyStrikethrough)
ON_UPDATE_COMMAND_UI(IDC_TEXT_BOLD, OnUpdateBold)
ON_UPDATE_COMMAND_UI(IDC_TEXT_ITALIC, OnUpdateItalic)
ON_UPDATE_COMMAND_UI(IDC_TEXT_UNDERLINE, OnUpdateUnderline)
ON_UPDATE_COMMAND_UI(IDC_TEXT_STRIKETHROUGH, OnUpdateStrikethrough)
ON_BN_CLICKED(IDC_TEXT_COLOR, OnSelChangeColor)
ON_BN_CLICKED(IDC_TEXT_FILL, OnTextfill)
ON_COMMAND(ID_TEXT_UPPERCASE, OnTextCaseUppercase)
ON_COMMAND(ID_TEXT_LOWERCASE, OnTextCaseLowercase)
ON_COMMAND(ID_TEXT_TITLECASE, OnTextCaseTitlecase)
ON_FRAMEWORK_EVENT(ID_PICKED_CHARACTER, OnPickedCharacter)
ON_BN_CLICKED(IDC_TEXT_ANNOTATIONS, OnClickedAnnotation)
ON_EN_SETFOCUS(IDC_TEXT_AREA, OnTextAreaSetFocus)
ON_EN_KILLFOCUS(IDC_TEXT_AREA, OnTextAreaKillFocus)
ON_BN_CLICKED(IDC_TEXT_LEFT, OnLeftJustified)
ON_BN_CLICKED(IDC_TEXT_CENTER, OnCenterJustified)
ON_BN_CLICKED(IDC_TEXT_RIGHT, OnRightJustified)
ON_BN_CLICKED(IDC_TEXT_TOP, OnTopJustified)
ON_BN_CLICKED(IDC_TEXT_MIDDLE, OnMiddleJustified)
ON_BN_CLICKED(IDC_TEXT_BOTTOM, OnBottomJustified)
ON_BN_CLICKED(IDC_TEXT_BASELINE, OnBaselineJustified)

// --- Text
ON_EN_CHANGE(IDC_TEXT_AREA, OnUpdateVal)
ON_EN_CHANGE(IDC_TEXT_ROTATION, OnUpdateVal)
ON_NOTIFY(RVECN_RECENT_VALUES, IDC_TEXT_ROTATION, OnGetMRUValues_RotateAngle)
ON_NOTIFY(kNotifyChanged, IDC_TEXT_AREA, OnNotifyEditChange)
ON_NOTIFY(EN_SELCHANGE, IDC_TEXT_AREA, OnSelChangeEdit)
ON_NOTIFY(EN_PROTECTED, IDC_TEXT_AREA, OnProtected)
ON_NOTIFY(kNotifyCopy, IDC_TEXT_AREA, OnNotifyCopyCut)
ON_NOTIFY(kNotifyCut, IDC_TEXT_AREA, OnNotifyCopyCut)
ON_NOTIFY(kNotifyPasteOwn, IDC_TEXT_AREA, OnNotifyPaste)
ON_NOTIFY(kNotifyPasteForeign, IDC_TEXT_AREA, OnNotifyPaste)
ON_NOTIFY(kNotifyDropOwn, IDC_TEXT_AREA, OnDragDropRichEdit)
ON_NOTIFY(kNotifyDropForeign, IDC_TEXT_AREA, OnDragDropRichEdit)
ON_NOTIFY(kNotifyUndo, IDC_TEXT_AREA, OnNotifyUndo)
ON_NOTIFY(kNotifyRedo, IDC_TEXT_AREA, OnNotifyUndo)

// --- Layout
ON_BN_CLICKED(IDC_TEXT_STACK, OnSelectStack)
ON_NOTIFY(kNotifyStackProperties, IDC_TEXT_AREA, OnStackProperties)
ON_UPDATE_COMMAND_UI(IDC_TEXT_STACK, OnUpdateStack)
ON_BN_CLICKED(IDC_TEXT_BULLET, OnSelectBullet)
ON_UPDATE_COMMAND_UI(IDC_TEXT_BULLET, OnUpdateBullet)
ON_BN_CLICKED(IDC_TEXT_NUMBERING, OnNumberingClick)
ON_UPDATE_COMMAND_UI(IDC_TEXT_NUMBERING, OnUpdateNumbering)
ON_BN_CLICKED(IDC_TEXT_BOX, OnTextbox)
ON_BN_CLICKED(IDC_TEXT_SINGLE_LINE, OnSingleLine)
ON_BN_CLICKED(IDC_TEXT_FIT, OnFitText)
ON_EN_CHANGE(IDC_TEXT_WIDTH_FACTOR, OnChangeAspectRatio)
ON_FRAMEWORK_EVENT(ID_PICKED_BITMAP, OnPickedBitmap)
ON_MESSAGE(QVxEnhancedCtrls::ValueChanged, OnSetValueHandler)
ON_MESSAGE(QVxEnhancedCtrls::SkipValidate, OnSkipValidateHandler)
ON_COMMAND_RANGE(ID_LINE_SPACING_SINGLE, ID_LINE_SPACING_EXACT, OnLineSpaceCmd)
ON_UPDATE_COMMAND_UI_RANGE(ID_LINE_SPACING_SINGLE, ID_LINE_SPACING_EXACT, OnUpdateCmdUI_LineSpace)
ON_CBN_SELCHANGE(IDC_TEXT_LINE_SPACING_LIST, OnSelectLSType)
ON_EN_KILLFOCUS(IDC_TEXT_LINE_SPACING_VALUE, OnApplyLSValue)
ON_BN_CLICKED(IDC_TEXT_ZOOM_OUT, OnZoomOut)
ON_BN_CLICKED(IDC_TEXT_ZOOM_IN, OnZoomIn)

// --- Fields and links
ON_CBN_SELCHANGE(IDC_TEXT_CATEGORY, OnSelectParamCat)
ON_CBN_SELCHANGE(IDC_TEXT_SOURCE, OnSelectParaComponent)
ON_CBN_SELCHANGE(IDC_TEXT_PROPERTY, OnSelectPropName)
ON_CBN_SELCHANGE(IDC_TEXT_PARAMETER, OnSelectParaValue)
ON_CBN_SELCHANGE(IDC_TEXT_PRECISION, OnSelectParaPrecision)
ON_BN_CLICKED(IDC_TEXT_ROW_PICKER, OnRowPickerClick)
ON_BN_CLICKED(IDC_TEXT_INSERT_FIELD, OnInsertTextField)
ON_NOTIFY(kNotifyInField, IDC_TEXT_AREA, OnTextFieldSelected)
ON_NOTIFY(kNotifyOutsideFields, IDC_TEXT_AREA, OnTextFieldUnSelected)
ON_BN_CLICKED(IDC_TEXT_HYPERLINK, OnClickedHyperlinkBtn)
ON_NOTIFY(EN_LINK, IDC_TEXT_AREA, OnClickedHyperlinkText)
ON_MESSAGE(kRichEditMenuOpens, OnCustomCtxMenuActivate)
ON_MESSAGE(kRichEditInsertHyperlink, OnRichEditInsertHyperlinkParameter)
ON_MESSAGE(kRichEditEditHyperlink, OnRichEditEditHyperlinkParameter)
ON_MESSAGE(kRichEditOpenHyperlink, OnRichEditOpenHyperlinkParameter)
ON_MESSAGE(kRichEditCopyHyperlink, OnRichEditCopyHyperlinkParameter)
ON_MESSAGE(kRichEditRemoveHyperlink, OnRichEditRemoveHyperlinkParameter)

// --- Presets
ON_MESSAGE(PRESET_BEGIN_APPLYING, OnBeginApplyingPreset)
ON_MESSAGE(PRESET_END_APPLYING, OnEndApplyingPreset)
ON_MESSAGE(PRESET_VALIDATE, OnValidatePreset)
ON_MESSAGE(PRESET_BEGIN_RENAMING, OnBeginRenamePreset)
ON_MESSAGE(PRESET_BEGIN_SAVING, OnBeginSavePreset)
ON_MESSAGE(PRESET_END_RENAMING, OnEndRenamePreset)
ON_MESSAGE(PRESET_SUGGEST_NAME, OnSuggestPresetName)
ON_MESSAGE(PRESET_BEFORE_LOADING, OnControlPreLoadFromPreset)
ON_MESSAGE(PRESET_BEFORE_STORING, OnControlPreCommitAllToPreset)
ON_MESSAGE(PRESET_ROW_CREATED, OnPresetSupportPostCreate)
ON_COMMAND_RANGE(QVxAnnoTextFormaterData::kControlId, QVxModelParamsTextFormaterData::kControlId, OnCustomDataChange)
ON_COMMAND(QVxHyperlinkParamsFormaterData::kControlId, OnCustomDataChange)
END_MESSAGE_MAP()

QVxTextFormater::QVxTextFormater(const TQuRef<KYxString>& string, ZOxSceneDoc* document, const QVxCharInfo& characters,
                                 QVxTextFormaterOptions options, CWnd* parent, CCmdTarget* owner, UINT templateId)
    : QVxResizableDlg(templateId, owner, parent), QVxDialogPresets(static_cast<CDialog&>(*this)),
      m_options(std::move(options)), m_characterTable(characters), m_owner(owner), m_document(document),
      m_string(string), m_edited(*this, document, std::make_unique<QVxFullCachedRichText>(*this)),
      m_text(static_cast<QVxFullCachedRichText*>(&m_edited.GetControl())), m_faces(TRUETYPE_FONTTYPE | DEVICE_FONTTYPE),
      m_characters(&m_characterTable),
      m_annotations(this, m_options.annotations, m_options.annotationCommand, RGB(255, 255, 255)),
      m_rotations(this,
                  {{IDB_ROTATION_0, MSG_ROTATION_0},
                   {IDB_ROTATION_270, MSG_ROTATION_270},
                   {IDB_ROTATION_180, MSG_ROTATION_180},
                   {IDB_ROTATION_90, MSG_ROTATION_90}},
                  IDB_ROTATION_0, kTransparent),
      m_frames(this, {{IDB_NO_FRAME, MSG_NO_FRAME}, {IDB_FRAME, MSG_FRAME}}, IDB_NO_FRAME, kTransparent),
      m_lineSpacingEdit(std::make_unique<QVxLineSpacingEdit>()),
      m_rotation(KYxUnitSimple(KYxUnitSimple::Degree), QVxRealEditCtrlBase::Angle, 0, L"Text Rotation Ctrl",
                 L"Text Rotation Angle"),
      m_widthFactorEdit(KYxUnitSimple(KYxUnitSimple::Constant), QVxRealEditCtrlBase::Number)
{
    // Started ahead for the text control. The result isn't looked at, so the dialog opens even
    // when no engine can be started.
    QVxSpellChecker::Get(true);

    // Angles are kept in radians, so this allows one full turn in either direction.
    m_rotation.SetLowerRange(-2 * std::numbers::pi, true);
    m_rotation.SetUpperRange(2 * std::numbers::pi, true);
    // The edit shows the width factor in percent: 1 stands for a factor of 0.01.
    m_widthFactorEdit.SetLowerRange(kSmallestPercent, true);
    m_widthFactorEdit.SetUpperRange(kLargestPercent, true);
    m_widthFactorEdit.SetFlyOutPresent(false);
    m_widthFactorEdit.SetFormatSettings(true, nullptr, KYxUnitSimple::ValueOnly);
    m_characters.SetCommandTarget(this);

    // The defaults come first, because what the opener has chosen is then put on top of them.
    SetAllowedBehaviors(DefaultBehaviors);
    m_options.offersRotation ? RestoreBehavior(Rotation) : BlockBehavior(Rotation);
    if (m_options.locksJustification)
        BlockBehavior(HorizontalJustification | VerticalJustification);
    // Not offered unless the opener asks for them, with EnablePropertyCategory or
    // SetPropertyCategories after the construction.
    for (const int category : {View, ModelConfiguration, PartsList})
        EnablePropertyCategory(category, false);
    // Without units from the opener, m_numbers keeps its defaults. The opener says whether there
    // is a decimal point, while m_numbers wants to know about a comma, hence the negation.
    if (const auto& units = m_options.units)
        m_numbers = {
            .comma = !units->decimalPoint, .leadingZeros = units->leadingZeros, .trailingZeros = units->trailingZeros};
}

// Stands in this file because ButtonUpdater is a complete type only here, and deleting one needs
// that.
QVxTextFormater::~QVxTextFormater() = default;

// --- What the opener settles -----------------------------------------------------------------------------------------

void QVxTextFormater::SetAllowedBehaviors(uint64_t behaviors)
{
    // AlwaysAllowed is added to whatever the caller passes, so a short list can't leave these
    // behaviors out by accident.
    m_text->SetAllowedBehaviors(behaviors | AlwaysAllowed);
}

void QVxTextFormater::BlockBehavior(uint64_t behaviors)
{
    m_text->BlockBehavior(behaviors);
}

void QVxTextFormater::RestoreBehavior(uint64_t behaviors)
{
    m_text->RestoreBehavior(behaviors);
}

bool QVxTextFormater::IsBehaviorAllowed(uint64_t behaviors) const
{
    return m_text->IsBehaviorAllowed(behaviors);
}

void QVxTextFormater::SetAngularLeadingZero(bool zeros)
{
    // Both setters for angles raise this flag, which notes that the opener has given rules for
    // angles apart from those for lengths.
    m_numbers.hasAngular = true;
    m_numbers.angularLeadingZeros = zeros;
}

void QVxTextFormater::SetAngularTrailingZero(bool zeros)
{
    m_numbers.hasAngular = true;
    m_numbers.angularTrailingZeros = zeros;
}

bool QVxTextFormater::Offer::Has(int entry) const
{
    // Works in one of two ways. With entries in `enabled`, only those are offered; with none,
    // everything is offered except what `disabled` names. A fresh Offer with two empty sets
    // therefore offers everything.
    return enabled.empty() ? !disabled.contains(entry) : enabled.contains(entry);
}

void QVxTextFormater::Offer::Enable(int entry, bool enable)
{
    // Changes the set that counts at the moment. While `enabled` is empty, Enable(4, false) puts 4
    // into `disabled` and Enable(4, true) takes it out again. If `enabled` holds 1 and 2,
    // Enable(4, true) adds 4 to it, and Enable(2, false) removes 2.
    std::set<int>& changed = enabled.empty() ? disabled : enabled;
    if (enable == !enabled.empty())
        changed.insert(entry);
    else
        changed.erase(entry);
}

void QVxTextFormater::EnablePropertyCategory(int category, bool enable)
{
    m_offeredCategories.Enable(category, enable);
}

void QVxTextFormater::EnablePropertyItem(int category, int item, bool enable)
{
    // The first call for a category creates an Offer that lets everything through and then changes
    // this one item.
    m_offeredItems[category].Enable(item, enable);
}

void QVxTextFormater::SetPropertyCategories(const std::set<int>& categories)
{
    // An empty set has to be noted apart, since an Offer whose `enabled` is empty would offer
    // everything. The new Offer also replaces what was switched on or off before, including the
    // categories that the constructor disabled.
    m_options.offersProperties = !categories.empty();
    m_offeredCategories = {.enabled = categories};
}

void QVxTextFormater::SetPropertyItems(int category, const std::set<int>& items)
{
    // Replaces what EnablePropertyItem has changed in this category so far.
    m_offeredItems[category] = {.enabled = items};
}

bool QVxTextFormater::IsPropertyCategoryEnabled(int category) const
{
    // The switch for properties as a whole goes before the single categories.
    return m_options.offersProperties && m_offeredCategories.Has(category);
}

bool QVxTextFormater::IsPropertyItemEnabled(int category, int item) const
{
    // Looked up with find, because operator[] would add an entry and can't be used in a const
    // method. A category without an entry has no limits on its items. An item is never offered
    // when its category isn't.
    const auto offered = m_offeredItems.find(category);
    return IsPropertyCategoryEnabled(category) && (offered == m_offeredItems.end() || offered->second.Has(item));
}

void QVxTextFormater::AddPropertyCategory(int category, const CString& name)
{
    // The number travels as item data. AddString returns the place where the name ended up, which
    // in a sorted list needn't be the last, so the position in the list says nothing about the
    // category.
    if (IsPropertyCategoryEnabled(category))
        m_categories.SetItemData(m_categories.AddString(name), category);
}

void QVxTextFormater::AddPropertyItem(int category, int item, const CString& name)
{
    if (IsPropertyItemEnabled(category, item))
        m_properties.SetItemData(m_properties.AddString(name), item);
}

// The scale of a view stands in a text once.
bool QVxTextFormater::CanEnableTextProperty(int category, int item) const
{
    // Any other property is free to be used as often as one likes; the check below concerns this
    // item of the View category.
    constexpr int kScale = 3;
    if (category != View || item != kScale)
        return true;
    const CString text = m_text->GetTextUC();
    // A field forbids a second one if it isn't marked as removed, is of the same kind and has its
    // shown text still in the control. The last condition passes over fields that are on the list
    // but whose text the user has deleted. Null entries and fields without information are
    // skipped.
    return std::ranges::none_of(m_edited.GetFields().GetFields(), [&](const auto& field) {
        const KYxFieldInfo* info = field ? field->GetFieldInfo() : nullptr;
        return info && !info->isRemoved && info->parameterKind == View && info->indexValue == kScale &&
               text.Find(QVxRichEditUtil::GetShownText(*field)) >= 0;
    });
}

// --- Opening ---------------------------------------------------------------------------------------------------------

void QVxTextFormater::DoDataExchange(CDataExchange* exchange)
{
    // Ties the members to the controls of the template. The edits for width factor and rotation
    // are not in the table; InitWidthFactor and InitRotation attach them.
    QVxResizableDlg::DoDataExchange(exchange);
    const std::pair<int, CWnd*> controls[] = {{IDC_TEXT_AREA, m_text},
                                              {IDC_TEXT_STYLE, &m_styles},
                                              {IDC_TEXT_FACE, &m_faces},
                                              {IDC_TEXT_SIZE, &m_sizes},
                                              {IDC_TEXT_BOLD, &m_bold},
                                              {IDC_TEXT_ITALIC, &m_italic},
                                              {IDC_TEXT_UNDERLINE, &m_underline},
                                              {IDC_TEXT_STRIKETHROUGH, &m_strikethrough},
                                              {IDC_TEXT_STACK, &m_stack},
                                              {IDC_TEXT_COLOR, &m_color},
                                              {IDC_TEXT_FILL, &m_fill},
                                              {IDC_TEXT_CASE, &m_textCase},
                                              {IDC_TEXT_BULLET, &m_bullet},
                                              {IDC_TEXT_NUMBERING, &m_numbering},
                                              {IDC_TEXT_CHARACTERS, &m_characters},
                                              {IDC_TEXT_HYPERLINK, &m_hyperlink},
                                              {IDC_TEXT_ANNOTATIONS, &m_annotations},
                                              {IDC_TEXT_LEFT, &m_left},
                                              {IDC_TEXT_CENTER, &m_center},
                                              {IDC_TEXT_RIGHT, &m_right},
                                              {IDC_TEXT_TOP, &m_top},
                                              {IDC_TEXT_MIDDLE, &m_middle},
                                              {IDC_TEXT_BOTTOM, &m_bottom},
                                              {IDC_TEXT_BASELINE, &m_baseline},
                                              {IDC_TEXT_BOX, &m_textBox},
                                              {IDC_TEXT_SINGLE_LINE, &m_singleLine},
                                              {IDC_TEXT_FIT, &m_fitText},
                                              {IDC_TEXT_FRAME, &m_frames},
                                              {IDC_TEXT_ROTATION_PRESETS, &m_rotations},
                                              {IDC_TEXT_LINE_SPACING, &m_lineSpacingMenu},
                                              {IDC_TEXT_ZOOM_OUT, &m_zoomOut},
                                              {IDC_TEXT_ZOOM_IN, &m_zoomIn},
                                              {IDC_TEXT_CATEGORY, &m_categories},
                                              {IDC_TEXT_SOURCE, &m_sources},
                                              {IDC_TEXT_ROW_PICKER, &m_rowPicker},
                                              {IDC_TEXT_PROPERTY, &m_properties},
                                              {IDC_TEXT_PARAMETER, &m_parameters},
                                              {IDC_TEXT_PRECISION, &m_precisions},
                                              {IDC_TEXT_INSERT_FIELD, &m_insertField},
                                              {IDC_TEXT_APPLY, &m_apply}};
    // DDX_Control attaches a member only while it has no window, so the UpdateData in
    // OnApplyInternal can run through this table again.
    for (const auto& [id, control] : controls)
        DDX_Control(exchange, id, *control);
}

// The order matters. First the controls get their windows and final places, then they are filled
// from the string, then they are disabled or hidden, and only after that do preset, preview and
// idle updates begin, which work on a dialog that is complete.
BOOL QVxTextFormater::OnInitDialog()
{
    static constexpr Control kControls[] = {
        {IDC_TEXT_AREA, 0, 0, 100, 100},     {kDivider, 0, 100, 100, 100},       {IDC_TEXT_HELP, 0, 100, 0, 100},
        {IDC_TEXT_ZOOM_OUT, 0, 100, 0, 100}, {IDC_TEXT_ZOOM_IN, 0, 100, 0, 100}, {IDC_TEXT_APPLY, 100, 100, 100, 100},
        {IDOK, 100, 100, 100, 100},          {IDCANCEL, 100, 100, 100, 100},     {}};
    EnableMinSizeCheck(kDivider, true);
    // The base class runs DoDataExchange, so before this call the members have no windows.
    QVxResizableDlg::OnInitDialog();
    PlaceApplyButton();
    if (m_presetContext) {
        CreatePresetSupport(*m_presetContext); // moves the controls
        EnableMinSizeCheck(kDivider, true);    // the dialog is higher now
    }
    // Comes after the buttons have changed places and the presets have moved the controls, so that
    // the map meets the final layout.
    RegisterControlMap(kControls);

    // A width that the opener has set is kept.
    if (!m_fixedWidth)
        m_fixedWidth = kUsualWidth;
    AutoZoom(-1);
    InitWidthFactor();
    InitEditor();
    InitColors();
    ComputeMaxLineWidth();
    InitPictures();
    InitToolTips();
    UpdateControl(true);
    UpdateHorizontalControls();
    UpdateVerticalControls();
    InitLineSpaceControl();
    InitRotation();
    EnableByBehaviors();
    InitPropertyControls();
    InitTextStyleControl();
    InitTextCaseControl();
    // These two come after the steps that fill and enable controls, so that nothing above switches
    // a control on again.
    DisableControls();
    HideControls();

    // Applied only now, since a preset sets controls that must exist and be filled. The name is
    // passed as a copy of its own, not as a reference into the object that is being changed.
    if (IsPresetsSupported() && PresetsSupport()->GetContext().apply)
        PresetsSupport()->ApplyPreset(std::wstring(PresetsSupport()->GetPresetId()));
    StartPreview();
    m_text->UIA_OnCreate();
    // Filling the text and applying the preset must not count as the user's steps: Undo would
    // otherwise take away the text that the dialog opened with.
    m_text->EmptyUndoBuffer();
    m_text->SetFocus();
    // Sets the buttons once at the start; from the next line on, the updater does so in idle time.
    UpdateDialogControls(this, FALSE);
    m_updater = std::make_unique<ButtonUpdater>(*this);
    // Tells Windows that the focus has been set here, so it doesn't move it to the first control.
    return FALSE;
}

// OK, Cancel and Apply, from the left. Without Apply the template's places stay.
void QVxTextFormater::PlaceApplyButton()
{
    // Hidden and disabled together, because a hidden button that is enabled could still be reached
    // by its access key.
    m_apply.EnableWindow(IsBehaviorAllowed(Apply));
    m_apply.ShowWindow(IsBehaviorAllowed(Apply) ? SW_SHOW : SW_HIDE);
    CWnd* ok = GetDlgItem(IDOK);
    CWnd* cancel = GetDlgItem(IDCANCEL);
    if (!IsBehaviorAllowed(Apply) || !ok || !cancel)
        return;
    // GetWindowRect gives screen coordinates, while MoveWindow wants those of the dialog.
    const auto placeOf = [this](const CWnd& button) {
        CRect place;
        button.GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    // All three places are read before a button moves. In the template they are Apply, OK, Cancel
    // from the left; each button then takes a place that was another's, which makes OK, Cancel,
    // Apply.
    const CRect applyPlace = placeOf(m_apply), okPlace = placeOf(*ok), cancelPlace = placeOf(*cancel);
    m_apply.MoveWindow(cancelPlace);
    ok->MoveWindow(applyPlace);
    cancel->MoveWindow(okPlace);
}

void QVxTextFormater::InitWidthFactor()
{
    // Attached only once, so that the method can be called again to show a new value.
    if (!m_widthFactorEdit.m_hWnd)
        m_widthFactorEdit.Attach(IDC_TEXT_WIDTH_FACTOR, this);
    ShowWidthFactor(QVxTextFormaterUtil::GetWidthFactor(*m_string, m_document));
}

// Keeps the factor itself and shows it in percent: 0.8 appears as 80. The value from before typing
// is forgotten last, so that nothing set off by SetValue can leave one behind.
void QVxTextFormater::ShowWidthFactor(double factor)
{
    m_widthFactor = factor;
    m_widthFactorEdit.SetValue(factor * 100);
    m_widthFactorBeforeTyping.reset();
}

void QVxTextFormater::InitEditor()
{
    // The state gets the symbols before Init, so that they are known when the editor starts.
    if (m_annotationData)
        m_edited.GetState().SetAnnoSymbolsCollection(&m_annotationData->GetCollection());
    m_edited.Init(m_textStyle);
    // m_initialFont goes in as the wish and comes back as the font that the lists settled on.
    m_initialFont = m_edited.FillFontLists(m_faces, m_sizes, m_options.fontSizes, m_options.styleFont, m_initialFont);
}

void QVxTextFormater::InitColors()
{
    // Copies the look of the string into the members first, sets the controls from these, and ends
    // with the colors of the text control, which are computed from the same members.
    const KYxTextLook& look = m_string->GetLook();
    m_isColorByLayer = look.isColorByLayer;
    m_textColor = look.color;
    m_hasFill = look.hasFill;
    m_fillColor = look.fill;
    m_frame = look.frame == 1;

    // A real color has no negative component. The small tolerance lets a rounding error such as
    // -1e-7 pass, while a component of -1 fails. specialColor2 is let through although it needn't
    // look like a color.
    const bool isColor = m_textColor == JOxColor::specialColor2 ||
                         std::min({m_textColor.red, m_textColor.green, m_textColor.blue}) > -1e-6f;
    // Puts the color in which such a text is displayed in place of a value that is none, so that
    // the button and the text control get something they can show. With a color by layer the
    // stored value doesn't matter and stays.
    if (!m_isColorByLayer && !isColor)
        m_textColor = ZExFromRGB(GetTextColorRef(JOxColor::notAColor, false));

    m_color.SetOptions(int(GetColorOptions()));
    m_color.SetColor(m_isColorByLayer, m_textColor);
    // The first argument says that there is no fill, hence the negation; for m_color above it says
    // that the color comes from the layer.
    m_fill.SetColor(!m_hasFill, m_fillColor);
    m_fill.ShowWindow(IsFlagSet(QVxTextFormaterOptions::ShowsTextFill) ? SW_SHOW : SW_HIDE);
    m_frames.SetCurrentBitmap(m_frame ? IDB_FRAME : IDB_NO_FRAME);
    m_frames.ShowWindow(IsFlagSet(QVxTextFormaterOptions::ShowsFrame) ? SW_SHOW : SW_HIDE);

    ApplyTextColors();
}

// Hands all colors over in one go from the members, which have to be up to date before the call.
void QVxTextFormater::ApplyTextColors()
{
    m_edited.SetColors({.background = QVxTextFormaterUtil::GetBackgroundColorRef(),
                        .text = GetTextColorRef(m_textColor, m_isColorByLayer),
                        .textBackground = ZExToRGB(m_fillColor),
                        .usesTextBackground = m_hasFill});
}

void QVxTextFormater::InitPictures()
{
    const std::pair<QojButton*, UINT> icons[] = {
        {&m_bold, IDI_TEXT_BOLD},           {&m_italic, IDI_TEXT_ITALIC},
        {&m_underline, IDI_TEXT_UNDERLINE}, {&m_strikethrough, IDI_TEXT_STRIKETHROUGH},
        {&m_bullet, IDI_TEXT_BULLET},       {&m_numbering, IDI_TEXT_NUMBERING},
        {&m_zoomOut, IDI_TEXT_ZOOM_OUT},    {&m_zoomIn, IDI_TEXT_ZOOM_IN},
        {&m_rowPicker, IDI_TEXT_ROW_PICKER}};
    for (const auto& [button, icon] : icons)
        button->SetIcon(icon);

    // Unlike the icons above, bitmaps have no transparency of their own, so a color is named that
    // is not to be drawn.
    const std::pair<QojButton*, UINT> bitmaps[] = {
        {&m_left, IDB_TEXT_LEFT},         {&m_center, IDB_TEXT_CENTER},       {&m_right, IDB_TEXT_RIGHT},
        {&m_top, IDB_TEXT_TOP},           {&m_middle, IDB_TEXT_MIDDLE},       {&m_bottom, IDB_TEXT_BOTTOM},
        {&m_baseline, IDB_TEXT_BASELINE}, {&m_textBox, IDB_TEXT_BOX},         {&m_singleLine, IDB_TEXT_SINGLE_LINE},
        {&m_fitText, IDB_TEXT_FIT},       {&m_hyperlink, IDB_TEXT_HYPERLINK}, {&m_stack, IDB_TEXT_STACK}};
    for (const auto& [button, bitmap] : bitmaps)
        button->SetBitmap(bitmap, kTransparent);

    // The submenu belongs to m_numberingMenu, which is a member so that it lives as long as the
    // button that shows it.
    m_numberingMenu.LoadMenu(IDM_NUMBERING);
    m_numbering.SetMenu(m_numberingMenu.GetSubMenu(0));
    // A click on the button itself still arrives at OnNumberingClick, and the menu opens from the
    // arrow.
    m_numbering.m_bDefaultClick = true;
}

void QVxTextFormater::InitToolTips()
{
    const std::pair<CWnd*, UINT> tips[] = {{&m_styles, MSG_TIP_TEXT_STYLE},
                                           {&m_faces, MSG_TIP_TEXT_FACE},
                                           {&m_sizes, MSG_TIP_TEXT_SIZE},
                                           {&m_bold, MSG_TIP_TEXT_BOLD},
                                           {&m_italic, MSG_TIP_TEXT_ITALIC},
                                           {&m_underline, MSG_TIP_TEXT_UNDERLINE},
                                           {&m_strikethrough, MSG_TIP_TEXT_STRIKETHROUGH},
                                           {&m_bullet, MSG_TIP_TEXT_BULLET},
                                           {&m_numbering, MSG_TIP_TEXT_NUMBERING},
                                           {&m_stack, MSG_TIP_TEXT_STACK},
                                           {&m_left, MSG_TIP_TEXT_LEFT},
                                           {&m_center, MSG_TIP_TEXT_CENTER},
                                           {&m_right, MSG_TIP_TEXT_RIGHT},
                                           {&m_top, MSG_TIP_TEXT_TOP},
                                           {&m_middle, MSG_TIP_TEXT_MIDDLE},
                                           {&m_bottom, MSG_TIP_TEXT_BOTTOM},
                                           {&m_baseline, MSG_TIP_TEXT_BASELINE},
                                           {&m_textBox, MSG_TIP_TEXT_BOX},
                                           {&m_singleLine, MSG_TIP_TEXT_SINGLE_LINE},
                                           {&m_fitText, MSG_TIP_TEXT_FIT},
                                           {&m_characters, MSG_TIP_TEXT_CHARACTERS},
                                           {&m_lineSpacingMenu, MSG_TIP_TEXT_LINE_SPACING},
                                           {&m_hyperlink, MSG_TIP_TEXT_HYPERLINK},
                                           {&m_insertField, MSG_TIP_TEXT_INSERT_FIELD},
                                           {&m_rowPicker, MSG_TIP_TEXT_ROW_PICKER},
                                           {&m_categories, MSG_TIP_TEXT_CATEGORY},
                                           {&m_properties, MSG_TIP_TEXT_PROPERTY},
                                           {&m_precisions, MSG_TIP_TEXT_PRECISION},
                                           {&m_sources, MSG_TIP_TEXT_SOURCE},
                                           {&m_parameters, MSG_TIP_TEXT_PARAMETER},
                                           {&m_color, MSG_TIP_TEXT_COLOR},
                                           {&m_fill, MSG_TIP_TEXT_FILL},
                                           {&m_textCase, MSG_TIP_TEXT_CASE},
                                           {&m_zoomOut, MSG_TIP_TEXT_ZOOM_OUT},
                                           {&m_zoomIn, MSG_TIP_TEXT_ZOOM_IN}};
    for (const auto& [control, tip] : tips)
        GetToolTip().AddTool(control, CString(JAxUtil::LoadJAxMessage(tip)));
    // The sign is added here because the edit shows a percentage without its unit.
    GetToolTip().AddTool(&m_widthFactorEdit, CString(JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_WIDTH_FACTOR) + L"(%)"));
    // These controls get the tooltip control itself rather than one text. Rotations and frames
    // were given a message for each picture in the constructor.
    m_rotations.SetToolTipCtrl(&GetToolTip());
    m_annotations.SetToolTipCtrl(&GetToolTip());
    m_frames.SetToolTipCtrl(&GetToolTip());
}

// Four pictures for quarters of a turn, or an edit for any angle.
void QVxTextFormater::InitRotation()
{
    // Needed because the angle is converted from radians: a quarter of a turn rarely comes out as
    // exactly 90.
    constexpr double kTolerance = 1e-4; // degrees
    m_angle = m_string->GetRotationAngle();
    // Attached, and given its tooltip, only the first time; a later call just shows the new angle.
    if (!m_rotation.m_hWnd) {
        m_rotation.Attach(IDC_TEXT_ROTATION, this);
        GetToolTip().AddTool(&m_rotation, CString(JAxUtil::LoadJAxMessage(MSG_TIP_TEXT_ROTATION)));
    }
    m_rotation.SetValue(m_angle);

    // In the same order as the pictures that the constructor gave to m_rotations.
    constexpr std::pair<double, UINT> kPresets[] = {
        {0, IDB_ROTATION_0}, {270, IDB_ROTATION_270}, {180, IDB_ROTATION_180}, {90, IDB_ROTATION_90}};
    m_rotationPreset = 0;
    // An angle of 1.5 pi becomes 270 and selects entry 1. One that fits no entry, such as 45
    // degrees, leaves the preset at 0, while m_angle and the edit keep the true value.
    for (int i = 0; i < int(std::size(kPresets)); ++i)
        if (std::abs(m_angle * 180 / std::numbers::pi - kPresets[i].first) < kTolerance)
            m_rotationPreset = i;
    m_rotations.SetCurrentBitmap(kPresets[m_rotationPreset].second);

    // A text with a box can't be turned here. Exactly one of the two controls is visible: the edit
    // if any angle is allowed, otherwise the pictures, which stay visible but disabled when the
    // text can't be turned at all.
    const bool canTurn = IsBehaviorAllowed(Rotation) && !m_string->GetLook().hasBox;
    const bool showsEdit = canTurn && IsBehaviorAllowed(AnyAngle);
    m_rotation.EnableWindow(showsEdit);
    m_rotation.ShowWindow(showsEdit ? SW_SHOW : SW_HIDE);
    m_rotations.EnableWindow(canTurn && !showsEdit);
    m_rotations.ShowWindow(showsEdit ? SW_HIDE : SW_SHOW);
}

void QVxTextFormater::EnableByBehaviors()
{
    // Bullets and numbering hang on the same behavior, so they are available together.
    const std::pair<CWnd*, EBehavior> controls[] = {
        {&m_faces, FontFace},   {&m_widthFactorEdit, WidthFactor},  {&m_lineSpacingMenu, LineSpacing},
        {&m_color, TextColor},  {&m_characters, SpecialCharacters}, {&m_annotations, Annotations},
        {&m_bullet, Numbering}, {&m_numbering, Numbering},          {&m_hyperlink, Hyperlinks}};
    for (const auto& [control, behavior] : controls)
        control->EnableWindow(IsBehaviorAllowed(behavior));
    // Annotations and links also vanish when they aren't allowed; the other controls are just
    // disabled.
    m_annotations.ShowWindow(IsBehaviorAllowed(Annotations) ? SW_SHOW : SW_HIDE);
    m_hyperlink.ShowWindow(IsBehaviorAllowed(Hyperlinks) ? SW_SHOW : SW_HIDE);
}

// --- Closing ---------------------------------------------------------------------------------------------------------

void QVxTextFormater::OnOK()
{
    // Values still being typed in an edit are taken over first. If one of them is refused, the
    // dialog stays open and nothing has been changed yet.
    if (!QVxCommittingCtrl::CommitAll(*this))
        return;
    // The preview ends before the result is written, so that its temporary changes to the model
    // are out of the way, and the controls are released before the base class closes the dialog.
    StopPreview();
    UpdateOutputString();
    EndEditing();
    QVxResizableDlg::OnOK();
}

void QVxTextFormater::OnCancel()
{
    // Neither commits the edits nor writes the output string, so a value that is half typed can't
    // hold up the closing.
    StopPreview();
    EndEditing();
    QVxResizableDlg::OnCancel();
}

void QVxTextFormater::EndEditing()
{
    // The updater goes first; otherwise an idle round could still ask for the state of controls
    // that are being released.
    m_updater.reset();
    m_edited.GetEditor()->ReleaseWorkControls();
}

// The owner runs a request, which must not become a part of what the preview has done to the model.
void QVxTextFormater::OnApply()
{
    if (!QVxCommittingCtrl::CommitAll(*this))
        return;
    // Suspended rather than stopped, as in OnOK, because the dialog stays open and the user goes
    // on working in it.
    SuspendPreview();
    UpdateOutputString();
    OnApplyInternal();
}

void QVxTextFormater::OnApplyInternal()
{
    // Tells the owner, if there is one, that the text has been applied, and passes the dialog
    // along so that the owner can fetch the result. Nothing is sent when UpdateData finds an entry
    // invalid.
    if (UpdateData(TRUE) && m_owner)
        m_owner->OnCmdMsg(ID_TEXT_APPLIED, CN_RELAYED_EVENT, this, nullptr);
}

void QVxTextFormater::OnDestroy()
{
    // Repeats what OnOK and OnCancel do, for a window that is destroyed without passing through
    // them. StopPreview therefore has to bear a second call.
    m_updater.reset();
    StopPreview();
    // The observer is made when the first dialog closes during a replay. Being static, it is still
    // there when the replay stops, long after this dialog is gone.
    if (ZOxUia::Get()->IsReplaying())
        static const QVxTextFormaterUiaObserver observer(GetRegEntry());
    QVxResizableDlg::OnDestroy();
}

// --- Keys, notifications, help ---------------------------------------------------------------------------------------

// Enter belongs to the text. With Ctrl it ends the dialog.
BOOL QVxTextFormater::PreTranslateMessage(MSG* message)
{
    // GetKeyState is negative while a key is down.
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN && ::GetKeyState(VK_CONTROL) < 0) {
        // A disabled OK button means that the dialog can't be ended now, so the key goes on to its
        // control. Otherwise the button is clicked as if by mouse, and TRUE keeps the line break
        // from getting into the text.
        CWnd* ok = GetDlgItem(IDOK);
        if (!ok || !ok->IsWindowEnabled())
            return FALSE;
        ok->SendMessage(BM_CLICK);
        return TRUE;
    }
    return QVxResizableDlg::PreTranslateMessage(message);
}

BOOL QVxTextFormater::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    // Shows font and size of the new selection before the base class passes the message on to
    // OnSelChangeEdit. Changes that the dialog makes itself are left out.
    if (header->idFrom == IDC_TEXT_AREA && header->code == UINT(EN_SELCHANGE) && !IsIgnoringChange())
        m_edited.ShowFont(m_faces, m_sizes);
    return QVxResizableDlg::OnNotify(wParam, lParam, result);
}

void QVxTextFormater::OnShowWindow(BOOL show, UINT status)
{
    QVxResizableDlg::OnShowWindow(show, status);
    // Puts the cursor into the text whenever the dialog appears, not just at the first opening.
    if (show)
        m_text->SetFocus();
}

void QVxTextFormater::OnSize(UINT type, int width, int height)
{
    QVxResizableDlg::OnSize(type, width, height);
    // WM_SIZE can arrive before OnInitDialog has created the presets, and a dialog may have none.
    if (IsPresetsSupported())
        PresetsSupport()->PresetsSetupControlWidth(width);
}

BOOL QVxTextFormater::OnHelpInfo(HELPINFO*)
{
    // Shift+F1 turns on the mode in which the next click asks for help about a control; F1 alone
    // opens the topic of the whole dialog. TRUE says that the message has been dealt with.
    if (::GetKeyState(VK_SHIFT) < 0 && ::GetKeyState(VK_F1) < 0)
        SendMessage(WM_SYSCOMMAND, SC_CONTEXTHELP);
    else
        ZOxUIUtil::CDialogWinHelp(kHelpTopic);
    return TRUE;
}
