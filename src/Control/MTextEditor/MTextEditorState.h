// What the multi-line text editor knows about the text that is edited: the text itself, its style, sizes, colours and
// fields. It turns the text's format codes into the rich text that controls show, and back.
#pragma once

#include "MFC/String.h"
#include "Windows/Styles.h"

#include <memory>

class CComboBox;
class CMTextFontMapDatabase;
class CRTFNumberingParseResult;
class CScaleCorrection;
class CStyleInfoTable;
class CWaitCursor;
class KYxTextField;
class PkDbDatabase;
class PkDbField;
class QVxFieldList;
class ZExFormaterSymbolsCollection;
class ZOxSceneDoc;
struct CStyleInfoEntry;

// Where a stack stands on the line of text.
enum VerticalAlignment
{
    kStackAtBottom,
    kStackAtCenter,
    kStackAtTop
};

class CMTextEditorInterface
{
public:
    // The dialogs that fill the state number these.
    enum Alignment : int
    {
    };
    enum LineSpacingStyle : int
    {
    };
    enum EditTab : int
    {
    };

    virtual ~CMTextEditorInterface() = default;
};

class CMTextEditorState : public CMTextEditorInterface
{
public:
    CMTextEditorState();
    CMTextEditorState(const CMTextEditorState&) = delete;
    CMTextEditorState& operator=(const CMTextEditorState&) = delete;
    ~CMTextEditorState() override;

    // --- The text. It is converted when it is asked for in the other form. -------------------------------------------
    void SetMTextString(const CString& text); // with format codes
    bool GetMTextString(CString& text);       // false, and empty, when it can't be converted
    void SetRTFString(const CString& text);
    bool GetRTFString(CString& text);

    // False, and the text is a sentence that tells the fault, when the text's style isn't in the style table.
    bool ConvertMTextToRTF(const CString& text, CString& rtf, const CRTFNumberingParseResult* numbering = nullptr);
    // With `useZoom`, heights are divided by the zoom factor.
    bool ConvertRTFToMText(const CString& rtf, CString& text, bool useZoom,
                           CRTFNumberingParseResult* numbering = nullptr);

    // --- Its style ---------------------------------------------------------------------------------------------------
    void SetZedadaroDocument(ZOxSceneDoc* document) { m_document = document; } // where styles are looked up
    void SetStyle(const CString& name) { m_style = name; }
    const CString& GetStyle() const { return m_style; }
    // The table is filled when it is first needed, with the style that is current then. Emptied, it is filled anew.
    void ClearStyles();

    // --- Sizes: units are those of the document, twips those of the control ------------------------------------------
    void SetInitialTwipSize(int twips);
    int GetInitialTwipSize() const { return m_initialTwipSize; }
    void SetInitialSize(double size); // the height in units that the initial twip size stands for
    double GetInitialSize() const { return GetNominalTextSize(); }
    void SetNominalTextSize(double size) { m_nominalTextSize = size; }
    double GetNominalTextSize() const { return m_nominalTextSize; }

    double TwipsToUnits(int twips, bool isFontHeight) const;
    int UnitsToTwips(double units, bool isFontHeight) const;
    int TwipsAdjustedForLinearUnits(int twips) const; // of the height that is rounded to four decimals
    double CalcMarginFromWidth(double width) const;
    double CalcWidthFromMargin(int margin) const;

    void SetMaximumTwipSize(int twips) { m_maximumTwipSize = twips; }
    int GetMaximumTwipSize() const { return m_maximumTwipSize; }
    void SetMinimumTwipSize(int twips) { m_minimumTwipSize = twips; }
    int GetMinimumTwipSize() const { return m_minimumTwipSize; }

    CScaleCorrection* GetFontScaleCorrection() { return m_fontScale.get(); }
    CScaleCorrection* GetUnitsScaleCorrection() { return m_unitsScale.get(); }

    void SetCurZoomfactor(double factor) { m_zoomFactor = factor; }
    double GetCurZoomfactor() const { return m_zoomFactor; }

    // --- What the last conversion of format codes met ----------------------------------------------------------------
    bool HasStackedFraction() const { return m_hasStackedFraction; }
    void SetTwipSizeExtremes(int smallest, int largest);
    void GetTwipSizeExtremes(int& smallest, int& largest) const;

    // --- How all of the text looks -----------------------------------------------------------------------------------
    void SetRotation(double angle) { m_rotation = angle; }
    void SetTracking(double factor) { m_tracking = factor; }
    double GetTracking() const { return m_tracking; }
    void SetCharWidth(double factor) { m_charWidth = factor; }
    double GetCharWidthW() const { return m_charWidth; }
    void SetOblique(double angle) { m_oblique = angle; }
    double GetOblique() const { return m_oblique; }
    void SetVerticalAlignment(int alignment); // of stacks; ignored when it is none
    VerticalAlignment GetVerticalAlignment() const { return m_verticalAlignment; }

    // --- Colours. Those of the layer and of the block differ, so that each can be told from the other. ---------------
    static constexpr COLORREF kNoColor = 0x00F6F6F6;
    void SetByLayerColor(COLORREF color);
    COLORREF GetByLayerColor() const { return m_byLayerColor; }
    void SetByBlockColor(COLORREF color);
    COLORREF GetByBlockColor() const { return m_byBlockColor; }
    void SetInitialColor(COLORREF color) { m_initialColor = color; } // of new text
    COLORREF GetInitialColor() const { return m_initialColor; }
    void SetBkColor(COLORREF color);
    COLORREF GetBkColor() const { return m_bkColor; }
    bool IsBkColorOverriden() const { return m_isBkColorOverridden; }
    void SetTextBkColor(COLORREF color) { m_textBkColor = color; }
    COLORREF GetTextBkColor() const { return m_textBkColor; }
    void SetUseTextBkColor(bool use) { m_usesTextBkColor = use; }
    bool GetUseTextBkColor() const { return m_usesTextBkColor; }

    // --- Fields. What the pointers lead to belongs to the caller, and outlives the state. ----------------------------
    void SetMTextFieldArray(QVxFieldList* fields) { m_fields = fields; }
    QVxFieldList* GetMTextFieldArray() const { return m_fields; }
    void SetMTextFieldObject(PkDbField* field) { m_editedField = field; }
    PkDbField* GetMTextFieldObject() const { return m_editedField; }
    void SetInternalValueField(KYxTextField* field) { m_internalValueField = field; } // the dimension's value
    KYxTextField* GetInternalValueField() const { return m_internalValueField; }
    void SetInternalValueFieldsProtected(bool isProtected) { m_areValueFieldsProtected = isProtected; }
    bool GetInternalValueFieldsProtected() const { return m_areValueFieldsProtected; }
    void SetMTextDatabase(PkDbDatabase* database) { m_database = database; }
    PkDbDatabase* GetMTextDatabase() const { return m_database; }
    void SetAnnoSymbolsCollection(ZExFormaterSymbolsCollection* symbols) { m_annotationSymbols = symbols; }
    ZExFormaterSymbolsCollection* GetAnnoSymbolsCollection() const { return m_annotationSymbols; }
    int DoModal() { return IDCANCEL; } // the dialog that chooses a field: there is none yet

    // --- The editor's window -----------------------------------------------------------------------------------------
    // Shown from when a text is set until it was read in the form that the editor wants.
    void CreateWaitCursor();
    void DestroyWaitCursor();

    // --- For other modules
    void LoadStylesToComboBox(CComboBox& combo);
    CString GetStyleFontFileName(const CString& style = {}); // of the text's own style without a name
    double GetMaximumSize() const { return TwipsToUnits(m_maximumTwipSize, true); }
    double GetMinimumSize() const { return TwipsToUnits(m_minimumTwipSize, true); }
    CMTextFontMapDatabase* GetFontDatabase() { return m_fontDatabase.get(); }
    void SetStackRescaleSize(double size) { m_stackRescaleSize = size; }
    double GetStackRescaleSize() const { return m_stackRescaleSize; }
    uint32_t GetConversionResults() const { return m_conversionResults; }
    void SetWidth(double width) { m_width = width; }
    double GetWidth() const { return m_width; }
    double GetRotation() const { return m_rotation; }
    void SetAlignment(Alignment alignment) { m_alignment = alignment; }
    Alignment GetAlignment() const { return m_alignment; }
    void SetLineSpacingStyle(LineSpacingStyle style) { m_lineSpacingStyle = style; }
    LineSpacingStyle GetLineSpacingStyle() const { return m_lineSpacingStyle; }
    void SetLineSpacingFactor(double factor) { m_lineSpacingFactor = factor; }
    double GetLineSpacingFactor() const { return m_lineSpacingFactor; }
    void SetBackgroundFill(int fill) { m_backgroundFill = fill; }
    bool GetBackgroundFill() const { return m_backgroundFill == 1; }
    void SetBackgroundFillScale(double scale) { m_backgroundFillScale = scale; }
    double GetBackgroundFillScale() const { return m_backgroundFillScale; }
    void SetBackgroundFillUseBackgroundColor(bool use) { m_fillUsesBackgroundColor = use; }
    bool GetBackgroundFillUseBackgroundColor() const { return m_fillUsesBackgroundColor; }
    void SetAllowFields(bool allow) { m_allowsFields = allow; }
    bool AllowFields() const { return m_allowsFields; }
    void SetEditorOptions(uint32_t options) { m_editorOptions = options; }
    uint32_t GetEditorOptions() const { return m_editorOptions; }
    void SetTabsAllowed(bool allow) { m_allowsTabs = allow; }
    bool GetTabsAllowed() const { return m_allowsTabs; }
    void SetActiveTab(EditTab tab) { m_activeTab = tab; }
    EditTab GetActiveTab() const { return m_activeTab; }
    void SetDialogName(const CString& name) { m_dialogName = name; }
    const CString& GetDialogName() const { return m_dialogName; }
    void SetCaptionString(const CString& caption);

private:
    bool FindCurrentStyle(CStyleInfoEntry& entry, CString& fault);
    void LoadStyles();
    const CStyleInfoEntry* FindStyle(const CString& name) const; // null: not in the table
    uint32_t GetPreference(const wchar_t* name, uint32_t missing) const;

    ZOxSceneDoc* m_document = nullptr;
    CString m_style;
    std::unique_ptr<CStyleInfoTable> m_styles;

    CString m_text;
    bool m_isRichText = false; // the form that the text is kept in
    CString m_caption, m_dialogName;
    std::unique_ptr<CWaitCursor> m_waitCursor;

    int m_initialTwipSize = 0, m_minimumTwipSize = 0, m_maximumTwipSize = 0;
    double m_nominalTextSize = 0;
    std::unique_ptr<CScaleCorrection> m_fontScale, m_unitsScale;
    std::unique_ptr<CMTextFontMapDatabase> m_fontDatabase;
    double m_zoomFactor = 1;
    double m_stackRescaleSize = 0;

    uint32_t m_conversionResults = 0;
    bool m_hasStackedFraction = false;
    int m_smallestTwipSize = 0, m_largestTwipSize = 0;

    double m_width = 0, m_rotation = 0;
    double m_tracking = 1, m_charWidth = 1, m_oblique = 0;
    Alignment m_alignment = Alignment(0);
    LineSpacingStyle m_lineSpacingStyle = LineSpacingStyle(1);
    double m_lineSpacingFactor = 1;
    VerticalAlignment m_verticalAlignment = kStackAtBottom;

    COLORREF m_byLayerColor = kNoColor, m_byBlockColor = kNoColor;
    COLORREF m_initialColor = 0, m_bkColor = 0, m_textBkColor = 0;
    bool m_isBkColorOverridden = false, m_usesTextBkColor = false;
    int m_backgroundFill = 0;
    double m_backgroundFillScale = 0;
    bool m_fillUsesBackgroundColor = false;

    bool m_allowsFields = true;
    bool m_areValueFieldsProtected = true;
    QVxFieldList* m_fields = nullptr;
    KYxTextField* m_internalValueField = nullptr;
    PkDbField* m_editedField = nullptr;
    PkDbDatabase* m_database = nullptr;
    ZExFormaterSymbolsCollection* m_annotationSymbols = nullptr;

    uint32_t m_editorOptions = 0;
    bool m_allowsTabs = false;
    EditTab m_activeTab = EditTab(0);
};
