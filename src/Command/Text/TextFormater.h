// The dialog in which the user edits one text of a model: its letters and paragraphs, and the fields, links and symbols
// in it. While he types, a preview engine shows the text in the model.
//
// Openers give it a transient copy of the string, and run one request with the copy after OK or Apply.
#pragma once

#include "Command/Text/CachedRichText.h"
#include "Command/Text/DialogText.h"
#include "Command/Text/PropertySources.h"
#include "Command/Text/TextFormaterData.h"
#include "Control/Common/ResizableDlg.h"
#include "Control/MTextEditor/TextFormatterWindow.h"
#include "Control/Picker/CharacterPopup.h"
#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/FontSizeCombo.h"
#include "Control/Picker/PrecisionCombo.h"
#include "Control/ValueEntry/DropDownBitmapButton.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "KU/LayerStyle.h"
#include "QvSrv/Document/DrawingInterfaces.h"
#include "WJ/ColorByLayerButton.h"
#include "WJ/DialogPresets.h"
#include "WJ/MenuButton.h"
#include "ZOSrv/Previewer.h"
#include "ZOUI/Controls/ComboBox.h"
#include "Ze/TextStyle.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"
#include "tqu/PassiveOccPath.h"

#include <functional>
#include <map>
#include <optional>
#include <set>

class QVxLineSpacingEdit;
class QVxUndoBufferFlattener;
class TextFormaterPreviewEngine;
class YAZxRep;
struct ENPROTECTED;
struct RichStringFrag;

// What a source of parameters is.
enum ECompRepType : int
{
    PartComponent = 1,
    FlatPatternComponent = 2, // of a sheet metal part
};

// What an opener settles before the dialog runs.
struct QVxTextFormaterOptions
{
    enum ESource : uint32_t // where properties come from, and how the sources are called
    {
        NamesModel = 1,
        UsesOccurrencePath = 2,
        OffersDrawing = 4,
        HidesNames = 8,
        OffersOccurrenceLevels = 0x10,
    };
    enum EShow : uint32_t
    {
        ShowsTextFill = 1,
        ShowsFrame = 2,
        OffersLayerColor = 4,
    };

    uint32_t sources = 0;
    uint32_t shown = 0;
    int styleFont = -1;               // the id of the text style's font
    std::vector<CString> fontSizes{}; // as the list shows them
    int precision = 2;                // of numeric fields
    std::optional<KYxUnitDisplaySettings> units{};
    KYxUnitPtr valueUnit{}; // of the dimension that the text belongs to; null: of none
    std::vector<std::pair<YAZxRep*, ECompRepType>> parameterSources{};
    bool offersRotation = false;
    bool locksStyle = false;
    bool locksJustification = false;
    bool givesFontsWidthFactor = false; // all fonts of the text get the edited one
    bool offersProperties = true;
    TextFormaterPreviewEngine* preview = nullptr; // not owned
    std::vector<QVxBitmapMenu::BitmapInfo> annotations{};
    UINT annotationCommand = 0;
};

class QVxTextFormater : public QVxResizableDlg, public QVxDialogPresets, public TextFormatterWindow
{
    DECLARE_DYNAMIC(QVxTextFormater)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr UINT kTemplate = 2805;

    enum EBehavior : uint64_t // of the text control; the dialog shows and enables its controls by them
    {
        AutoStack = 0x2,
        AlwaysAllowed = 0x100,
        Rotation = 0x8000,
        AnyAngle = 0x10000, // an edit instead of four pictures
        FontFace = 0x20000,
        WidthFactor = 0x40000,
        LineSpacing = 0x80000,
        TextColor = 0x100000,
        SpecialCharacters = 0x200000,
        HorizontalJustification = 0x400000,
        VerticalJustification = 0x800000,
        Numbering = 0x1000000,
        Annotations = 0x2000000,
        Apply = 0x4000000,
        VerticalTabsBreakLines = 0x8000000,
        Hyperlinks = 0x10000000,
        DefaultBehaviors = 0x1FE8273,
    };
    enum ECategory : int // of fields
    {
        NoCategory = -1,
        DrawingInfo = 3,
        Sheet = 4,
        View = 5,
        ValueText = 7,
        ExternalSet = 9,
        Physical = 10,
        SheetMetal = 11,
        ModelConfiguration = 12,
        PartsList = 13,
        GeneralProperties = 1000,
        CustomProperties = 1002,
        ModelParameters = 2000,
        UserParameters = 2001,
        OtherParameters = 2003,
        NoParameters = 2004,
    };
    using ModelSource = QVxPropertySources::ModelSource;

    // The owner hears command 34899 when the user applies the text; it may be null.
    QVxTextFormater(const TQuRef<KYxString>& string, ZOxSceneDoc* document, const QVxCharInfo& characters,
                    QVxTextFormaterOptions options, CWnd* parent = nullptr, CCmdTarget* owner = nullptr,
                    UINT templateId = kTemplate);
    ~QVxTextFormater() override;

    // --- Set-up and results
    const TQuRef<KYxString>& GetString() const { return m_string; }
    ZOxSceneDoc* GetTextObjectDocument() const { return m_document; }
    void SetTextStyle(const TQuRef<ZExTextStyle>& style) { m_textStyle = style; }
    void SetLayerStyle(const TQuRef<KUxLayerStyle>& style) { m_layerStyle = style; }
    const CString& GetInitialFont() const { return m_initialFont; } // a face
    void SetInitialFont(const CString& face) { m_initialFont = face; }
    void SetUseItalicizeSymbolsFlag(bool follows) { m_italicizesSymbols = follows; }
    double GetAspectRatio() const { return m_widthFactor; }

    virtual void SetAllowedBehaviors(uint64_t behaviors);
    virtual void BlockBehavior(uint64_t behaviors);
    virtual void RestoreBehavior(uint64_t behaviors);
    virtual bool IsBehaviorAllowed(uint64_t behaviors) const; // any of them
    bool IsFlagSet(QVxTextFormaterOptions::EShow flag) const { return m_options.shown & flag; }

    void EnablePropertyCategory(int category, bool enable);
    void SetPropertyCategories(const std::set<int>& categories); // exactly these; none turns properties off
    bool IsPropertyCategoryEnabled(int category) const;
    bool IsPropertyItemEnabled(int category, int item) const;
    // The first call gives the main one.
    void SetModelPropertySourceDoc(const ModelSource& source) { m_propertySources.SetModelPropertySourceDoc(source); }

    // How values of parameters are written; until one is called, as the options' units say.
    void SetAngularLeadingZero(bool zeros);

    // --- For the control, its editor and the preview
    QVxFullCachedRichText* GetTextControl() const { return m_text; }
    void IgnoreEditorChange(bool ignore) { m_edited.IgnoreEditorChange(ignore); } // nests
    bool IsIgnoringChange() const { return m_edited.IsIgnoringChange(); }
    double GetCurrZoomFactor() const { return m_edited.GetZoomFactor(); }
    void SetPasteExecuted(bool executed) { m_edits.pasted = executed; }
    void SetUndoExecuted(bool executed) { m_edits.undone = executed; }

    // --- TextFormatterWindow: for what is pasted
    int GetZoomStep() const override { return m_edited.GetZoomLevel(); }
    bool GetPasteSetting(COLORREF& color) const override;
    bool UpdateParameters(uint32_t behaviors) override { return IsBehaviorAllowed(behaviors); }
    double SetFontSize(double size) override;
    void SetPasteBusy(bool on) override { IgnoreEditorChange(on); }

    static std::vector<QVxBitmapMenu::BitmapInfo> CreateAnnoChildEntries(); // of dialogs that edit annotations

    // --- Text and string
    void UpdateControl(bool reload); // from the string
    void UpdateOutputString();       // from the control, which stays as it is
    void InvalidatePreview();        // shows the text soon
    void UpdatePreview();            // at once

    // --- Presets
    void SetPresetContext(std::unique_ptr<PresetsSupportContext> context) { m_presetContext = std::move(context); }
    void SetupTextFieldPresetData(); // without it presets hold no fields and links
    QVxAnnoTextFormaterData* GetAnnoPresetData() const { return m_annotationData.get(); } // null: there are no symbols
    ZOxSceneDoc* GetModelPropertySourceDoc() const { return m_propertySources.GetModelPropertySourceDoc(); } // or null

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    void OnApply();

    // --- For other modules
    void SetString(const TQuRef<KYxString>& string) { m_string = string; }
    const TQuRef<ZExTextStyle>& GetTextStyle() const { return m_textStyle; } // set before the dialog runs
    const TQuRef<KUxLayerStyle>& GetLayerStyle() const { return m_layerStyle; }
    void SetFixedWidth(float width) { m_fixedWidth = width; } // where the lines break
    std::vector<int> GetParamCategories() const;              // of the text's fields, in their order
    std::vector<int> GetParamIDs() const;
    int GetParamCat() const { return m_category; } // chosen last; −1: none
    int GetParamId() const { return m_property; }
    const std::wstring& GetExternalSetName() const { return m_externalSet; } // of the property that was inserted last
    static bool IsParameterCategory(int category);
    // The model that the first call of SetModelPropertySourceDoc gave.
    const ModelSource& GetModelPropertySourcePath() const { return m_propertySources.GetModelPropertySourcePath(); }
    // What the last change was. Who takes a parameter out says so.
    bool IsUndoExecuted() const { return m_edits.undone; }
    bool IsAddParaExecuted() const { return m_edits.parameterAdded && !m_edits.parameterDeleted; }
    bool IsDeleteParaExecuted() const { return m_edits.parameterAdded && m_edits.parameterDeleted; }
    void SetUndoDeletePara(bool deleted) { m_edits.parameterDeleted = deleted; }
    void AllowAnyAngleRotation(bool allow) { allow ? RestoreBehavior(AnyAngle) : BlockBehavior(AnyAngle); }
    void EnablePropertyItem(int category, int item, bool enable);
    void SetPropertyItems(int category, const std::set<int>& items);
    void SetCommaDelimiter(bool comma) { m_numbers.comma = comma; }
    void SetLeadingZero(bool zeros) { m_numbers.leadingZeros = zeros; }
    void SetTrailingZero(bool zeros) { m_numbers.trailingZeros = zeros; }
    void SetAngularTrailingZero(bool zeros);
    uint16_t GetNextFieldID();
    void SetCanHandleField(bool canHandle) { m_edited.SetCanHandleField(canHandle); }
    bool CanHandleField() const { return m_edited.CanHandleField(); }
    void UpdateKYxStringFromRichEditControl();
    std::unique_ptr<PresetsSupportContext> ReleasePresetContext() { return std::move(m_presetContext); }
    void SetAnnoPresetData(std::unique_ptr<QVxAnnoTextFormaterData> data) { m_annotationData = std::move(data); }
    QVxTextFormaterData* GetDPropPresetData() const { return m_propertyData.get(); } // null: they don't take part
    void SetDPropPresetData(std::unique_ptr<QVxTextFormaterData> data) { m_propertyData = std::move(data); }
    QVxTextFormaterData* GetParamsPresetData() const { return m_parameterData.get(); }
    void SetParamsPresetData(std::unique_ptr<QVxTextFormaterData> data) { m_parameterData = std::move(data); }
    QVxTextFormaterData* GetHyperlinksPresetData() const { return m_hyperlinkData.get(); }
    void SetHyperlinksPresetData(std::unique_ptr<QVxTextFormaterData> data) { m_hyperlinkData = std::move(data); }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }

    // For derived dialogs.
    virtual void OnApplyInternal();
    virtual uint32_t GetColorOptions() const;
    virtual COLORREF GetTextColorRef(const JOxColor& color, bool isByLayer) const;
    virtual void FillCategoryList(YAZxRep* model);
    virtual void UpdateAnnotationSymbolButton(int /*index*/, CMTextEditorState* /*state*/) {}
    virtual bool InsertInternalParamField(KYxTextField* field, const RichStringFrag& fragment);

private:
    using PropertySourceItem = QVxPropertySources::Item; // an entry of the source list

    struct Offer // which entries of a list there are: some, or all but some
    {
        std::set<int> enabled{}, disabled{};

        bool Has(int entry) const;
        void Enable(int entry, bool enable);
    };
    class ButtonUpdater;
    struct Edits // since the string was read
    {
        bool pasted = false, undone = false, parameterAdded = false, parameterDeleted = false, isPending = false;
    };
    struct LineSpacingState
    {
        int type = 0; // single, double, one and a half, multiple, exact; −1 none
        int style = KYxTextLook::Factor;
        double value = 1, factor = 1, distance = 0.3048;
    };
    struct NumberFormat
    {
        bool comma = false, leadingZeros = true, trailingZeros = true;
        bool hasAngular = false, angularLeadingZeros = false, angularTrailingZeros = false;
    };

    // --- The dialog itself (TextFormater.cpp)
    void PlaceApplyButton();
    void InitWidthFactor(); // these also when the string has changed
    void ShowWidthFactor(double factor);
    void InitEditor();
    void InitColors(); // and the frame
    void InitRotation();
    void InitPictures();
    void InitToolTips();
    void EnableByBehaviors();
    void EndEditing();
    void ApplyTextColors();                                      // to all of the control
    void AddPropertyCategory(int category, const CString& name); // these two when the dialog offers it
    void AddPropertyItem(int category, int item, const CString& name);
    bool CanEnableTextProperty(int category, int item) const;
    BOOL OnHelpInfo(HELPINFO* info);
    void OnShowWindow(BOOL show, UINT status);
    void OnSize(UINT type, int width, int height);
    void OnDestroy();

    // --- Characters and alignment (TextFormaterCharacters.cpp)
    void OnSelectFontAttr(uint32_t effect);
    void OnSelectBold() { OnSelectFontAttr(CFE_BOLD); }
    void OnSelectItalic() { OnSelectFontAttr(CFE_ITALIC); }
    void OnSelectUnderLined() { OnSelectFontAttr(CFE_UNDERLINE); }
    void OnSelectStrikethrough() { OnSelectFontAttr(CFE_STRIKEOUT); }
    void FollowEffect(QojButton& button, LRESULT* result);
    void OnNotifyBold(NMHDR* header, LRESULT* result); // that the control has done by itself, as the next three
    void OnNotifyItalic(NMHDR* header, LRESULT* result);
    void OnNotifyUnderline(NMHDR* header, LRESULT* result);
    void OnNotifyStrikethrough(NMHDR* header, LRESULT* result);
    void OnUpdateCharEffect(CCmdUI* ui, uint32_t effect);
    void OnUpdateBold(CCmdUI* ui) { OnUpdateCharEffect(ui, CFE_BOLD); }
    void OnUpdateItalic(CCmdUI* ui) { OnUpdateCharEffect(ui, CFE_ITALIC); }
    void OnUpdateUnderline(CCmdUI* ui) { OnUpdateCharEffect(ui, CFE_UNDERLINE); }
    void OnUpdateStrikethrough(CCmdUI* ui) { OnUpdateCharEffect(ui, CFE_STRIKEOUT); }
    void OnSelectFontName();
    void OnCloseFontNameList();
    void OnSelectFontSize();
    void ApplyFontSize(double size); // that the size list has now
    void OnTextAreaSetFocus();
    void OnTextAreaKillFocus();
    void InitTextStyleControl();
    void OnSelchangeStyle();
    void UpdateRichEditControl(); // all of the text gets the text style
    void OnSelChangeColor();
    void OnTextfill();
    void RecolorText();
    void InitTextCaseControl();
    void OnTextCaseUppercase();
    void OnTextCaseLowercase();
    void OnTextCaseTitlecase();
    BOOL OnPickedCharacter(QVxCharDesc* character);
    BOOL OnPickedAnnotation(UINT bitmapId);
    void OnClickedAnnotation();
    void UpdateAnnotationDropDown(bool force);
    void SetHorizontalJustification(int justification);
    void SetVerticalJustification(int justification);
    void OnLeftJustified();
    void OnCenterJustified();
    void OnRightJustified();
    void OnTopJustified();
    void OnMiddleJustified();
    void OnBottomJustified();
    void OnBaselineJustified();
    void UpdateHorizontalControls();
    void UpdateVerticalControls();
    void DisableJustification();

    // --- Text and string (TextFormaterString.cpp)
    void UpdateString();
    void SetParagraphFormats();
    void ReplaceEditText(const CString& text, bool canUndo);
    void OnUpdateVal();
    void ReleasePastedText(long length);
    void OnNotifyEditChange(NMHDR* header, LRESULT* result);
    void OnSelChangeEdit(NMHDR* header, LRESULT* result);
    void OnProtected(NMHDR* header, LRESULT* result);
    void OnNotifyCopyCut(NMHDR* header, LRESULT* result);
    void OnNotifyPaste(NMHDR* header, LRESULT* result);
    void OnDragDropRichEdit(NMHDR* header, LRESULT* result);
    void OnNotifyUndo(NMHDR* header, LRESULT* result); // or redo

    // --- Preview (TextFormaterPreview.cpp)
    void StartPreview();
    void StopPreview();    // for good
    void SuspendPreview(); // what it has done to the model goes; the next change begins anew
    bool IsPreviewRunning() const;

    // --- Layout, stacks, numbering, rotation (TextFormaterLayout.cpp)
    void OnSelectStack();
    void OnStackProperties(NMHDR* header, LRESULT* result);
    void OnUpdateStack(CCmdUI* ui);
    void OnSelectBullet();
    void OnUpdateBullet(CCmdUI* ui);
    void OnNumberingClick();
    void OnUpdateNumbering(CCmdUI* ui);
    void OnTextbox();
    void OnSingleLine();
    void OnFitText();
    void OnChangeAspectRatio();
    BOOL OnPickedBitmap(QVxPickedBitmap* picked);
    BOOL OnGetMRUValues_RotateAngle(NMHDR* header, LRESULT* result);
    LRESULT OnSetValueHandler(WPARAM id, LPARAM data);
    LRESULT OnSkipValidateHandler(WPARAM id, LPARAM data);
    void FitText(); // these three write into the string
    void UpdateWidthFactors();
    void UpdateRotation();
    void DisableControls();
    void HideControls();

    // --- Line spacing (TextFormaterLineSpacing.cpp)
    void InitLineSpaceControl();
    BOOL OnLineSpaceCmd(UINT id);
    void OnUpdateCmdUI_LineSpace(CCmdUI* ui);
    void OnSelectLSType();
    void OnApplyLSValue();
    void ShowLineSpacing();
    void ApplyLineSpacing(); // to all of the text
    void EnableLineSpaceControl(bool enable);

    // --- Fields and their sources (TextFormaterFields.cpp)
    void InitPropertyControls(); // at set-up, those of parameters too
    static bool IsValueTextCategory(int category);
    int GetSelectedCategory() const;                     // −1: none
    const PropertySourceItem* GetSelectedSource() const; // of properties; null when none is selected
    int FindModelSource() const;                         // the place of the model itself in the list; −1: none
    void InitPropNames(int category);
    std::vector<QVxPropertySources::Property> GetPropertyNames(int category); // with the items' data
    void PopulateSourcesList();
    void OnSelectParamCat();
    void OnSelectParaComponent();
    void OnSelectPropName();
    void OnChangeParamDef(int category);
    void ShowValueText(); // in place of the text
    bool IsUndefinedSourceAllowed() const;
    bool IsUndefinedSourceSelected() const;
    void EnablePropNameCombo(bool show); // otherwise that of parameters
    void UpdateInsertTextFieldBtnEnabledState();
    void EnableInsertTextFieldBtn(bool enable);
    void OnRowPickerClick();
    void UpdateSourceComboboxCueBanner();
    void UpdateSourceRowPickerVisibility();

    // --- Parameters (TextFormaterParameters.cpp)
    void PopulateParameterSources(int category);
    TQuRef<KYxFragment> GetParameterOwner(int entry) const; // of an entry of the source list
    void SelectParameterSource();                           // that the user has chosen
    bool PopulateParaList();
    std::wstring GetParameterText(const TQuRef<KYxScalar>& parameter, const KYxUnitDisplaySettings& display) const;
    const KYxUnitComplex& GetParameterUnit(const KYxReal& parameter) const; // in which the text shows it
    void ChooseParameter(int entry);                                        // −1: none
    int FindParameter(const std::wstring& name) const;                      // in the list; −1: it isn't there
    void SelectParaSource(int category);
    void UpdateParameterControls();
    void OnSelectParaValue();
    void OnSelectParaPrecision();
    void InsertParameter();
    void UpdateParameterFieldControls(const KYxFieldInfo& info); // brings the lists to the field

    // --- Inserted fields (TextFormaterInsertion.cpp)
    void OnInsertTextField();
    std::unique_ptr<KYxTextField> MakePropertyField(const PropertySourceItem& source, int position) const;
    // Whether something may be inserted in place of the selection, and whether that is text without fields.
    bool PrepareForFieldInsert(int& start, int& end, bool& replacesText);
    void InsertField(std::unique_ptr<KYxTextField> field, bool replacesText); // once it is prepared
    void InsertValueText(bool replacesText);
    template <class Insert> void InsertAndGoOn(bool replacesText, const Insert& insert);
    void GoOnTyping(CHARFORMAT2W format); // outside the field that the format may belong to
    KYxTextField* InsertInternalParam(const std::wstring& code, KYxTextField::EFieldType type); // null: refused
    void UpdateFieldControls(const KYxFieldInfo* info); // brings the lists to the field
    bool SelectFieldCategory(const KYxFieldInfo& info);
    void SelectFieldProperty(const KYxFieldInfo& info);
    bool FieldMatchesPropertySource(const KYxFieldInfo& info, const PropertySourceItem& source) const;
    void OnTextFieldSelected(NMHDR* header, LRESULT* result);
    void OnTextFieldUnSelected(NMHDR* header, LRESULT* result);
    KYxTextField* GetSelectedTextField() const; // or that around the caret
    KYxFieldInfo* GetSelectedTextFieldInfo() const;
    LRESULT OnCustomCtxMenuActivate(WPARAM menu, LPARAM lParam);

    // --- Links (TextFormaterHyperlinks.cpp)
    void OnClickedHyperlinkBtn();
    void OnClickedHyperlinkText(NMHDR* header, LRESULT* result);
    LRESULT OnRichEditInsertHyperlinkParameter(WPARAM wParam, LPARAM lParam);
    LRESULT OnRichEditEditHyperlinkParameter(WPARAM wParam, LPARAM lParam);
    LRESULT OnRichEditOpenHyperlinkParameter(WPARAM wParam, LPARAM lParam);
    LRESULT OnRichEditCopyHyperlinkParameter(WPARAM wParam, LPARAM lParam);
    LRESULT OnRichEditRemoveHyperlinkParameter(WPARAM wParam, LPARAM lParam);
    KYxTextField* GetHyperlinkDataFromSelectedField(std::wstring& text, std::wstring& address) const; // null: none
    // Asks the user. Without a field the link is new.
    void AskForHyperlink(KYxTextField* field, const std::wstring& text, const std::wstring& address);
    void InsertNewHyperlinkParameter(const std::wstring& text, const std::wstring& address);
    // These two are about the selected field, or that around the caret.
    void EditHyperlinkParameter(const std::wstring& text, const std::wstring& address);
    void RemoveHyperlinkParameter();
    void SelectWholeField();
    // Makes the text of the field a link to its address, underlined when it is new. The caret is behind it then.
    void SetRangeHyperlinkFromField(const KYxTextField& field, long start, long end, bool isNew = true);
    void LinkPastedFields(); // pasted links are fields that lead nowhere yet
    void UpdateHyperlinkButton(bool enable, bool force);

    // --- Presets (TextFormaterPresets.cpp)
    bool IsBuiltInPresetChosen() const;
    LRESULT OnBeginApplyingPreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnEndApplyingPreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnValidatePreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnBeginRenamePreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnBeginSavePreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnEndRenamePreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnSuggestPresetName(WPARAM wParam, LPARAM lParam);
    LRESULT OnControlPreLoadFromPreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnControlPreCommitAllToPreset(WPARAM wParam, LPARAM lParam);
    LRESULT OnPresetSupportPostCreate(WPARAM wParam, LPARAM lParam);
    std::vector<QVxTextFormaterData*> GetPresetData() const; // what there is of it
    void OnCustomDataChange(UINT controlId);                 // loads the data of that id
    void SaveTextFieldPresetData(bool withAnnotations);
    void SaveRichTextAreaToPreset();
    void ConvertDefaultToEmptyPresetValues(bool force); // also of controls that can't be used
    void ShowString();                                  // all of it

    // --- Zoom (TextFormaterZoom.cpp)
    void AutoZoom(float extraHeight);
    void OnZoomIn();
    void OnZoomOut();
    void SetZoomLevel(int level); // the text that is there is scaled
    void ComputeMaxLineWidth();
    void FitControlToWidth(); // wraps the text where the model does
    void ScrollAllTextVisible();

    // --- What is edited
    QVxTextFormaterOptions m_options;
    const QVxCharInfo& m_characterTable;
    CCmdTarget* m_owner;
    ZOxSceneDoc* m_document;
    TQuRef<KYxString> m_string;
    TQuRef<ZExTextStyle> m_textStyle;
    TQuRef<KUxLayerStyle> m_layerStyle;
    NumberFormat m_numbers;

    // --- The editor
    QVxDialogText m_edited;
    QVxFullCachedRichText* const m_text; // its control
    std::unique_ptr<ButtonUpdater> m_updater;
    Edits m_edits;
    long m_previousLength = 0;
    uint16_t m_nextFieldId = 10;

    // --- Controls
    ZOxComboBoxWithTip m_styles, m_categories, m_properties, m_sources, m_parameters;
    QVxFontFaceCombo m_faces;
    QVxFontSizeCombo m_sizes;
    QVxPrecisionCombo m_precisions;
    QojButton m_bold, m_italic, m_underline, m_stack, m_strikethrough, m_bullet;
    QojButton m_left, m_center, m_right, m_top, m_middle, m_bottom, m_baseline;
    QojButton m_singleLine, m_fitText, m_textBox, m_zoomOut, m_zoomIn;
    QojButton m_insertField, m_rowPicker, m_hyperlink, m_apply;
    QVxColorByLayerButton m_color;
    QVxColorBgFillButton m_fill;
    QVxCharacterPopup m_characters;
    QVxDropDownBitmapButton m_annotations;
    QVxBitmapPopup m_rotations, m_frames;
    CMFCMenuButton m_numbering;
    CMenu m_numberingMenu;
    QojMenuButton m_lineSpacingMenu, m_textCase;
    std::unique_ptr<QVxLineSpacingEdit> m_lineSpacingEdit;
    QVxRealEditCtrlEx m_rotation, m_widthFactorEdit;

    // --- Characters and alignment
    CString m_initialFont;
    JOxColor m_textColor, m_fillColor;
    bool m_isColorByLayer = false, m_hasFill = false;
    bool m_italicizesSymbols = false;
    bool m_isFaceChosen = false; // and the list still open
    CHARRANGE m_savedSelection{-1, -1};
    double m_savedSize = -1; // −1: none
    bool m_isUpdatingAnnotations = false;

    // --- Layout
    double m_widthFactor = 1;
    std::optional<double> m_widthFactorBeforeTyping;
    double m_angle = 0;       // that the string had; it returns unless the user turns the text
    int m_rotationPreset = 0; // none, 270°, 180°, 90°
    int m_frame = 0;
    LineSpacingState m_lineSpacing;

    // --- Zoom
    std::optional<float> m_fixedWidth;
    int m_maxLineWidth = -1; // twips; −1: not known

    // --- Fields
    Offer m_offeredCategories;
    std::map<int, Offer> m_offeredItems; // by category
    QVxPropertySources m_propertySources;
    std::vector<PropertySourceItem> m_sourceItems;                // the list's items are places in here
    std::vector<QOxDrawUtil::PartsListColumn> m_partsListColumns; // the same of the properties of a parts list
    uint64_t m_blockedByValueText = 0;                            // behaviours
    int m_category = NoCategory, m_property = -1;
    std::wstring m_externalSet;

    // --- Parameters
    int m_parameterCategory = NoParameters;
    int m_parameterSource = -1; // in the list
    TQuRef<KYxFragment> m_parameterOwner;
    std::vector<TQuRef<KYxScalar>> m_listedParameters; // the list's items are places in here
    TQuRef<KYxScalar> m_parameter;                     // that is chosen

    // --- Preview
    uintptr_t m_previewTimer = 0;
    ZOxPreviewer m_previewer{[this] { SuspendPreview(); }, [this] { UpdatePreview(); }};

    // --- Presets
    std::unique_ptr<PresetsSupportContext> m_presetContext;
    std::unique_ptr<QVxAnnoTextFormaterData> m_annotationData;
    std::unique_ptr<QVxTextFormaterData> m_propertyData, m_parameterData, m_hyperlinkData;
    bool m_isRenamingPreset = false; // what is applied meanwhile changes nothing
};
