// The control in which texts with formats are edited: notes, dimension texts, symbols.
//
// What the model computes in a text (a field) is a protected run that carries the field's id in its character format;
// stacked fractions are embedded objects. The control works together with an editor dialog object, which knows the
// fields and the editor's state and lends it two hidden controls to rebuild pieces of text in.
//
// The class is spread over several sources: PelmRichEdit.cpp (set-up, text, RTF), PelmRichEditObjects.cpp (stacks),
// PelmRichEditFields.cpp, PelmRichEditClipboard.cpp and those of what the user does: PelmRichEditInput.cpp,
// PelmRichEditCommands.cpp, PelmRichEditCase.cpp, PelmRichEditFormats.cpp.
#pragma once

#include "Control/MTextEditor/PelmRichEditEnumerators.h"
#include "Control/MTextEditor/TextConstants.h"
#include "MFC/RichEditCtrl.h"
#include "QOBSrv/RichEditSpecialChar.h"
#include "Windows/Accelerator.h"

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class CMTextEditorDialog;
class CMTextEditorState;
class KYxTextField;
class PkDbDatabase;
class PkDbField;
struct FINDTEXTEXW;

// What alignment a control imposes on text that is put into it.
enum class ParagraphAlignment
{
    AsItIs,
    Justified,
    Centered,
    Right
};

// What the owner of a control lets its user do.
enum RichEditBehavior : uint64_t
{
    kAllowStacks = 0x1,
    kAllowAutoStack = 0x2,
    kAllowPercentNotations = 0x4,
    kAllowFields = 0x10,
    kAllowTabs = 0x20, // with Ctrl
    kAllowCharacterFormats = 0x40,
    kAllowCaseChange = 0x100,
    kAllowFormatsAtCaret = 0x200,
    kCopyPlainTextOnly = 0x400,
    kPlainPaste = 0x800, // by the platform instead of the editor
    kAllowSpellCheck = 0x2000,
    kAllowCustomMenu = 0x4000, // with entries of the owner
    kPasteHyperlinksAsFields = 0x10000000
};

// What the control tells its owner. An answer other than 0 stands for the control's own action.
enum RichEditNotification : UINT
{
    kNotifyKeyDown = 256,
    kNotifyKeyUp = 257,
    kNotifyChanged = 768,
    kNotifyUndo = 2048,
    kNotifyRedo = 2049,
    kNotifyCut = 2064,
    kNotifyCopy = 2080,
    kNotifyPasteOwn = 2096, // the clipboard's content comes from such a control
    kNotifyPasteForeign = 2097,
    kNotifyDropOwn = 2112,
    kNotifyDropForeign = 2113,
    kNotifyBold = 2128,
    kNotifyItalic = 2129,
    kNotifyUnderline = 2130,
    kNotifyClearFormat = 2131,
    kNotifyUpperCase = 2132,
    kNotifyLowerCase = 2133,
    kNotifyTitleCase = 2144,
    kNotifyStrikethrough = 2145,
    kNotifyStackProperties = 2304,
    kNotifyClearFormatting = 2305,
    kNotifyRemoveParagraphMarks = 2306,
    kNotifyCapsLock = 2560,
    kNotifyInField = 2561,
    kNotifyOutsideFields = 2562
};

constexpr COLORREF kAutomaticColor = kColorOfText;

class CPelmRichEdit : public CRichEditCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    enum EContentChangeType
    {
        kCharacterTyped = 1,
        kTabTyped = 2,
        kCharacterDeleted = 3,
        kTextCut = 4,
        kTextInserted = 5,
        kUndoOrRedo = 6,
        kWordIgnored = 7,       // by the user, in this one place
        kDictionaryChanged = 8, // or the options of spelling
        kTextReplaced = 9       // by the program
    };
    // Steps that carry the exact height of characters through RTF, which rounds it to half points.
    enum class EExtendingType
    {
        BeforeStreamOut,
        AfterStreamOut,
        AfterStreamIn
    };
    enum class FindFormatOptions
    {
        Backwards = 1,
        Forwards = 2,
        BothWays = 3
    };
    enum class TextCaseFlag
    {
        Upper = 1,
        Lower = 2,
        Title = 3
    };

    static const CString ksRichEditNonBreakingSpace;
    static const CString ksRichEditTab;
    static constexpr int kDefaultTextLimit = 32767;

    CPelmRichEdit();
    ~CPelmRichEdit() override;

    // --- Set-up, owner and editor dialog (PelmRichEdit.cpp) ---
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void SetupStackSupport();

    void SetParentDialog(CMTextEditorDialog* dialog); // not owned
    // A control without one makes itself a dialog on the first call.
    CMTextEditorDialog* GetParentDialog();
    bool CreateProxyStubParentDialog();
    void ReleaseProxyStubParentDialog();
    CMTextEditorState* GetTextEditorState();
    LRESULT SendNotification(UINT code); // not 0: the owner has handled it

    virtual void SetAllowedBehaviors(uint64_t behaviors) { m_behaviors = behaviors; }
    virtual void BlockBehavior(uint64_t behaviors) { m_behaviors &= ~behaviors; }
    virtual void RestoreBehavior(uint64_t behaviors) { m_behaviors |= behaviors; }
    virtual bool IsBehaviorAllowed(uint64_t behaviors) const { return (m_behaviors & behaviors) != 0; } // any of them
    uint64_t GetAllowedBehaviors() const { return m_behaviors; }

    virtual void OnContentChange(EContentChangeType type) {}
    virtual void OnCursorPosChange() {}

    bool IsReadOnly() const { return (GetStyle() & ES_READONLY) != 0; } // to the user
    // Set while the program itself changes the text: handlers of changes stay quiet. See RichEditBusy.
    void SetBusyState(int busy) { m_busy = busy; }
    int GetBusyState() const { return m_busy; }
    // Whether a person sees the control. Only then is drawing suspended while the selection is remembered.
    void SetForDisplay(int forDisplay) { m_forDisplay = forDisplay; }
    int ForDisplay() const { return m_forDisplay; }
    int IncrementHideCount() { return m_hideCount++; }
    int DecrementHideCount() { return --m_hideCount; }
    bool IsChangingSelectionTemporarily() const { return m_changingSelectionTemporarily; }
    void SetChangingSelectionTemporarily(bool changing) { m_changingSelectionTemporarily = changing; }
    bool IsInIMEComposition() const { return m_inImeComposition; }
    bool IsTyping() const { return m_isTyping; }           // a character of the user's is being entered
    void RepairSickSelection() { m_sickSelection = true; } // at the next release of the left button

    // --- Formatted text as a whole (PelmRichEdit.cpp) ---
    // RTF, or plain text when it doesn't start as RTF, in place of the selection or of everything. True: it was cut at
    // the text limit.
    bool SetRichText(const CString& text, bool selection = false);
    bool SetPureRichText(const CString& text, bool selection = false);
    // False: the text is incomplete.
    bool GetRichText(CString& text, bool selection = false, bool noObjects = false);
    bool GetRichText(std::string& text, bool selection = false, bool noObjects = false);
    void RefiningUpdateControl(int selection, EExtendingType step);
    void RefiningProcess(CHARRANGE run, CHARFORMAT2W format, EExtendingType step);
    // Brings text that is to be inserted into the form that the editor allows. Whether it holds objects.
    // What an editor has written keeps its heights.
    int EnforceFormattingRequirements(CString& rtf, bool isOwn = false, int* cut = nullptr);

    void SetParagraphAlignment(ParagraphAlignment alignment, int apply);
    void SetSelectionParagraphAlignment(ParagraphAlignment alignment);
    ParagraphAlignment GetSelectionParagraphAlignment() const;

    // --- Text (PelmRichEdit.cpp) ---
    long SetTextLimit(long limit); // the limit before
    long GetTextLimit() const { return m_textLimit; }
    long GetTextLength() const { return GetTextLengthEx(); } // positions, of which a line break takes one
    CString GetTextUC(bool selectionOnly = false) const;
    CString GetSelTextUC() const { return GetTextUC(true); }
    CString GetLine(int line) const;
    int GetLineLength(int line) const; // with the line break
    void GetLineAndColumn(long* line, long* column) const;
    CString Mid(int first) const;
    CString Mid(int first, int count) const;
    // Without undo by default, as the base class.
    void ReplaceSel(const wchar_t* text, BOOL canUndo = FALSE);
    void ReplaceMid(int first, int count, const CString& text);
    void CleanupEditor();
    // Selects the next place outside fields.
    int FindString(const wchar_t* text, DWORD flags, long from, long to);
    // Calls back with each stretch in which the members of the mask are the same.
    void ForEachRun(CHARRANGE range, DWORD mask, const std::function<void(CHARRANGE, const CHARFORMAT2W&)>& visit);
    int IsEverythingSelected() const;
    void ScrollCaret() { SendMessage(EM_SCROLLCARET); }
    void EscapeSymbolFontBackslashes();
    void RepairSymbolFontBackslashes();

    void SetRightMargin(int width); // twips, 0: none

    static double FontTwipsToUnits(CMTextEditorDialog* dialog, int twips);
    static int FontUnitsToTwips(CMTextEditorDialog* dialog, double units);

    // --- Stacks and other special characters (PelmRichEditObjects.cpp) ---
    // In place of the selection. Null: it couldn't be made, and the text is as before.
    std::shared_ptr<IQojRichEditSpecialChar> InsertSpecialCharObject(const JAxGUID& classId, const CString& text,
                                                                     int sizePercent);
    std::shared_ptr<IQojRichEditSpecialChar> GetSpecialCharObjectAt(long position) const;
    long EnumSpecialCharObjects(CPelmRichEditSpecialCharEnumerator& enumerator, int inSelection);
    long EnumSpecialCharObjects(CPelmRichEditSpecialCharEnumerator& enumerator, CHARRANGE range);
    // Gives an object the format of its place (-1: the selection).
    long ReformatSpecialCharObject(IQojRichEditSpecialChar& object, long position);
    long ReformatSpecialCharObjects(int inSelection);
    // Gives the place of an object the object's format.
    long SynchronizeSpecialCharObject(IQojRichEditSpecialChar& object, long position);
    long SynchronizeSpecialCharObjects();
    long CalibrateSpecialCharObjectSize(IQojRichEditSpecialChar& object, long position);
    long CalibrateSpecialCharObjectsSize();
    // RTF source with each backslash followed by `escape` further ones.
    CString ConvertSpecialCharObjectToString(const IQojRichEditSpecialChar& object, int escape);
    int StackCharCount() const { return m_stackCharCount; } // shown for the text that was converted last

    // --- Fields (PelmRichEditFields.cpp) ---
    // Marks text as a field, or makes plain text of it; -1: to the end. Answers the field's id: a new one for 0, and 0
    // when there is none left, which the user is told.
    uint16_t ProtectFieldText(int first, int last, bool protect, uint16_t id = 0);
    static bool IsField(const CHARFORMAT2W& format);
    static int GetFieldId(const CHARFORMAT2W& format) { return format.wKerning % 1000; }
    int GetFieldIdAt(long position) const; // of the character there, 0: it belongs to none
    bool IsFieldInSelection();
    bool IsFieldOnlySelected();
    bool IsSingleCharField(long first, long last) const;
    bool HasFields();
    static constexpr int kNoField = -1, kSeveralFields = -2;
    int GetSelectedFieldId();
    PkDbField* GetSelectedField();
    PkDbField* GetFieldById(int id);
    PkDbDatabase* GetFieldDatabase();
    // Of the character at a position, or at a caret: of the one behind it, whose field it then starts, or before it.
    bool GetFieldRange(long position, CHARRANGE& range, bool atCaret = false, bool before = false,
                       bool withoutFieldTable = false);
    void GetSelWithFields(CHARRANGE& range);
    bool CanSelectField(CPoint point) const; // a click there means the field, not the place beside it
    static bool CanHighlightFields(COLORREF text, COLORREF background, COLORREF& highlight);
    // Whether fields are in the selection, and all of each. With the check of carets: whether a caret is outside
    // fields.
    virtual bool CanDeleteProtectedSelection(bool caretCheck);

    bool FindFieldByTextString(uint16_t id, FINDTEXTEXW& find);
    bool FindFieldByTextString(const KYxTextField* field, FINDTEXTEXW& find);
    bool SelectionContainsField(uint16_t id);
    long EnumTextFields(CPelmRichEditFieldEnumerator& enumerator, int inSelection);
    long EnumTextFields(CPelmRichEditFieldEnumerator& enumerator, CHARRANGE range);
    static void ConvertFieldTextForFind(CString& text);
    const CString& GetStartOfFieldToken();
    const CString& GetEndOfFieldToken();
    int NumFieldTokens(const CString& text, bool start);

    // In place of the selection. The state's list of fields takes it over.
    bool InsertField(PkDbField* field, const CString& face = {}, int height = 0, int bold = 0, int italic = 0,
                     int underline = 0, int strikethrough = 0, int applyFormat = 0);
    void ApplyFormatToField(const CHARFORMAT2W& format, long position, const CString& face, int height, int bold,
                            int italic, int underline, int strikethrough);
    // What is typed at the selection from now on looks as the format, and belongs to no field.
    void SetPlainTypingFormat(CHARFORMAT2W format);
    // The text takes the place of the selection, as a field with the id (0: a new one, which is told) or plain.
    void EditSelectedText(const wchar_t* text, uint16_t& id, bool protect);
    void LinkHyperlinkFields();
    void PrepareFieldsForCopy();
    void PrepareFieldsBeforePaste(bool searchBack);
    void PrepareHyperlinkFieldsBeforePaste();
    void OnInsertField();
    void OnEditField();
    void OnUpdateField();
    void OnConvertFieldToText();
    void OnFieldAccelerator();

    // --- Clipboard (PelmRichEditClipboard.cpp) ---
    void HandleCopy();
    void HandleCut();
    void HandlePaste();
    // The same without asking the owner first.
    bool CopySelection(); // false: nothing is selected, or the clipboard can't be written
    void CutSelection();
    void PasteClipboard();
    int InsertRichTextClipboardText(); // 0: nothing suitable was there
    // Makes fields of its codes and links, and tells how its last line stands. False: no text could be read.
    bool PrepareBeforePaste(CString& rtf, bool isCoded, PARAFORMAT2& lastParagraph);
    void InsertRichTextString(const CString& rtf, int fromMultiLineText);
    LRESULT OnCommandPaste(WPARAM wParam = 0, LPARAM lParam = 0);
    void OnAcceleratorCopy();
    void OnAcceleratorCut();
    void OnAcceleratorPaste();

    // --- Editing commands (PelmRichEditCommands.cpp) ---
    void HandleUndo();
    void HandleRedo();
    void HandleClearFormat();
    void OnMenuSelectAll();
    void OnAcceleratorBold();
    void OnAcceleratorItalic();
    void OnAcceleratorUnderline();
    void OnAcceleratorStrikethrough();
    void OnAcceleratorNonBreakingSpace();
    void RichTextNewSymbol(UINT id);
    void InsertCustomSymbol(unsigned code, bool ownFont); // a face of its own, which has such signs

    void InvokeContextMenu(CPoint screen);
    virtual void OnRightMenuPopup(CMenu* menu);
    int GetMenuInsertPosition() const { return m_menuInsertPosition; }

    // --- Upper and lower case (PelmRichEditCase.cpp) ---
    void OnUpperDefault();
    void OnLowerDefault();
    void OnTitleDefault();
    static std::vector<int> ScanLegalWordPosition(const CString& text); // where words start

    // --- Formats of the selection, or of what is typed next (PelmRichEditFormats.cpp) ---
    int IsSelectionBold() const { return HasSelectionEffect(CFE_BOLD); }
    int IsSelectionItalic() const { return HasSelectionEffect(CFE_ITALIC); }
    int IsSelectionSubscripted(int offset = -1) const; // by as much, -1: at all
    int IsSelectionSuperscripted(int offset = -1) const;
    CString GetSelectionFont() const; // empty: several
    int GetSelectionTwipSize() const; // -1: several
    DWORD GetSelectionCharFormatPelm(CHARFORMAT2W& format) const;
    void SetSelectionCharFormatPelm(const CHARFORMAT2W& format);
    void SetSelectionUnderline(int on) { SetSelectionEffect(CFE_UNDERLINE, on); }
    void SetSelectionFont(const CString& face, BYTE charset, BYTE pitchAndFamily);
    void SetSelectionTwipSize(int height);
    void SetSelectionNormal(int restoreSize);
    void SetSelectionSubscript(int height, int offset); // 0: what suits the text
    void SetSelectionSuperscript(int height, int offset);

    // The same numbering again takes it away, unless it is forced.
    void SetNumberingFromRichType(uint16_t type, bool force = false);
    void SetNumberingFromDataType(int type, bool force = false);
    DWORD GetNumberingParaFormat(PARAFORMAT2& format) const;
    // The code for the number of the paragraph at the selection: called for one after the other, it counts them.
    uint16_t GetNumberingString(CString& text, bool reset);

    // --- Window messages ---
    void OnDestroy();
    void OnErrSpace();
    // What the user does (PelmRichEditInput.cpp).
    void OnProtected(NMHDR* header, LRESULT* result);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnKeyUp(UINT key, UINT repeats, UINT flags);
    void OnChar(UINT character, UINT repeats, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnRButtonUp(UINT keys, CPoint point);
    void OnContextMenu(CWnd* window, CPoint screen);
    LRESULT OnInputLanguageChange(WPARAM charset, LPARAM language);
    LRESULT OnImeStartComposition(WPARAM wParam, LPARAM lParam);
    LRESULT OnImeEndComposition(WPARAM wParam, LPARAM lParam);

    // --- For other modules
    void SetAllowRefining(bool allow) { m_allowRefining = allow; }
    bool GetPureRichText(CString& text);
    void InitialRescale(double factor);
    void ReconfigureControl(double factor);
    CString GetLineUC(int line) const { return GetLine(line); }
    void GetLineColString(CString& text);
    int FindEOLString(CString& found, const CString& text, DWORD flags, long from, long to);
    int FindFormatRun(CHARRANGE& range, DWORD mask, FindFormatOptions options);
    int FirstLineOfParagraph() const;
    void TrimSelection();
    void UnRepairSymbolFontBackslashes();
    void SetRightMarginToWindow();
    int GetRightMargin() const { return m_rightMargin; }
    void SetScrollOptions(int scroll);
    void EnableVerticalFonts(int enable);
    static const CString& NonBreakingSpace() { return ksRichEditNonBreakingSpace; }
    static double TwipsToUnits(CMTextEditorDialog* dialog, int twips);
    static int UnitsToTwips(CMTextEditorDialog* dialog, double units);
    static COLORREF IndexToRGB(CMTextEditorDialog* dialog, int index);
    static int RGBToIndex(CMTextEditorDialog* dialog, COLORREF color);
    void ProtectSelection(int protect);
    long FindField(const CHARRANGE& range);                       // -1: none
    CString MergeAndUnprotectEmbeddedFields(int first, int last); // the text with the codes of its fields
    void HandleToUpper() { OnUpperDefault(); }
    void HandleToLower() { OnLowerDefault(); }
    int IsSelectionUnderline() const { return HasSelectionEffect(CFE_UNDERLINE); }
    int IsSelectionStrikethrough() const { return HasSelectionEffect(CFE_STRIKEOUT); }
    int IsSelectionProtected() const { return HasSelectionEffect(CFE_PROTECTED); }
    COLORREF GetSelectionColor() const; // 0xFFFFFFFF: several
    int GetSelectionPointSize() const;  // -1: several
    void SetSelectionBold(int on) { SetSelectionEffect(CFE_BOLD, on); }
    void SetSelectionItalic(int on) { SetSelectionEffect(CFE_ITALIC, on); }
    void SetSelectionStrikethrough(int on) { SetSelectionEffect(CFE_STRIKEOUT, on); }
    void SetSelectionColor(COLORREF color);
    void SetSelectionPointSize(int points) { SetSelectionTwipSize(20 * points); }

protected:
    // The dialog's hidden controls: 1 for what is inserted, 2 for what is replaced in place.
    CPelmRichEdit& WorkControl(int number);
    bool IsWorkControl();
    CHARFORMAT2W GetCharFormatAt(long position) const; // keeps the selection
    CHARFORMAT2W SelectionCharFormat() const;

    // --- Clipboard ---
    bool OurCopy(const CString& rtf);
    void RemoveZoom();
    void TellOfPaste(int32_t start);
    void CheckLength(CString inserted);
    // Into rich text with the look of this editor. False: it has no converters.
    bool ConvertClipboardText(CString& text, const CString& richText, bool isCoded);
    // A text has one alignment, one distance of its lines and one colour.
    void AdaptInserted(CHARRANGE inserted, PARAFORMAT2 paragraphs, PARAFORMAT2 lastParagraph);
    static void InsertDefaultColorIntoRTF(CString& rtf, COLORREF color);
    static void RebuildFontTable(CString& rtf);
    static CString RewriteFontTableEntry(const CString& entry);

    UINT m_markerFormat; // marks the clipboard's content as an editor's
    UINT m_richTextFormat;
    UINT m_multiLineTextFormat;
    UINT m_richTextWithoutObjectsFormat;

    bool TouchesField(CHARRANGE range);
    bool m_isTyping = false;

private:
    // What the platform's control asks about objects and data.
    class XRichEditOleCallback : public IRichEditOleCallback
    {
    public:
        explicit XRichEditOleCallback(CPelmRichEdit& control) : m_control(control) {}

        RichEditAnswer QueryInsertObject(const JAxGUID& classId) override;
        RichEditAnswer QueryAcceptData(const RichEditData& data, UINT& format, bool isImporting) override;
        void GetClipboardData(CHARRANGE range, RichEditData& data) override;

    private:
        CPelmRichEdit& m_control;
    };

    class SingleChange;
    bool LoadText(const CString& text, bool selection, bool isRichText, bool refine);
    bool EnforceTextLimit();
    CHARRANGE WholeText() const { return {0, int32_t(GetTextLength())}; }
    void ForEachParagraphRun(const std::function<void(CHARRANGE, const PARAFORMAT2&)>& visit);
    void ApplyParaChanges(CHARRANGE range, const PARAFORMAT2& format);
    void RescaleParagraphs(double factor);
    bool FindOutsideFields(FINDTEXTEXW& find, DWORD flags);
    void ReplaceOutsideFields(const CString& text, const CString& replacement);

    // --- Fields ---
    struct FieldRun
    {
        CHARRANGE range;
        uint16_t id;
    };
    std::vector<FieldRun> FieldsIn(CHARRANGE range); // whole ones that the dialog knows
    bool IsInsideField(long position) const;         // with some of it on both sides
    std::optional<CHARRANGE> FieldAround(long position) const;
    std::optional<CHARRANGE> FieldAtPoint(CPoint point) const;
    void ReplaceByField(const CString& text, uint16_t id); // the selection; 0: by plain text
    void RememberField(PkDbField* field, uint16_t id);
    bool ChooseField();

    // --- Commands and what the user does ---
    int HasSelectionEffect(uint32_t effect) const { return (SelectionCharFormat().dwEffects & effect) != 0; }
    void SetSelectionEffect(uint32_t effect, int on);
    void ToggleEffect(uint32_t effect, UINT notification);
    bool MayChangeFormats() const;
    void ShiftSelection(int height, int offset, int direction);
    void ChangeCase(TextCaseFlag textCase, UINT notification);
    bool ChangeCaseRange(CHARRANGE range, TextCaseFlag textCase);
    bool ChangeCaseSpecialCharObject(long position, TextCaseFlag textCase);
    bool MayChangeProtected(const ENPROTECTED& question);
    bool MayDeleteProtected(bool backwards);
    bool MayEnterProtected();
    void TypeOverFields(wchar_t character);
    void UseCommonCharSet();
    void KeepCaretOutOfFields(bool backwards);
    int CharAtPoint(CPoint point) const;
    int LetterAtPoint(CPoint point);
    bool CutsField() const;

    CString m_startOfFieldToken;
    CString m_endOfFieldToken;
    CHARRANGE m_selectionAtKeyDown{-1, -1};
    int m_menuInsertPosition = 0;
    int m_lastNumberingType = 0;
    int m_lastNumberingStart = 1;
    int m_numberingCounter = 1;
    bool m_sickSelection = false;
    bool m_insertMode = true;
    bool m_inImeComposition = false;
    CHARFORMAT2W m_formatAtComposition;
    CHARRANGE m_selectionAtComposition;
    uint8_t m_inputCharSet = 0; // of the keyboard's language

    std::vector<AcceleratorEntry> m_accelerators;
    XRichEditOleCallback m_oleCallback{*this};
    uint64_t m_behaviors = 0;
    int m_busy = 0;
    int m_forDisplay = 1;
    int m_hideCount = 0;
    int m_rightMargin = 0;
    int m_textLimit = 0;
    int m_stackCharCount = 0;
    ParagraphAlignment m_paragraphAlignment = ParagraphAlignment::AsItIs;
    bool m_changingSelectionTemporarily = false;
    bool m_allowRefining = true;

    CMTextEditorDialog* m_parentDialog = nullptr;
    struct Proxy; // the dialog of a control outside an editor, and what it needs
    std::unique_ptr<Proxy> m_proxy;
};

// The control is busy for as long as this exists.
class RichEditBusy
{
public:
    explicit RichEditBusy(CPelmRichEdit& control) : m_control(control), m_before(control.GetBusyState())
    {
        control.SetBusyState(1);
    }
    RichEditBusy(const RichEditBusy&) = delete;
    RichEditBusy& operator=(const RichEditBusy&) = delete;
    ~RichEditBusy() { m_control.SetBusyState(m_before); }

private:
    CPelmRichEdit& m_control;
    int m_before;
};
