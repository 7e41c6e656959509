// The logic beside the control of the multi-line text editor: which fields its text holds, stacked fractions as objects
// and as text, and a clipboard that knows nothing of the editor's zoom. It is no window.
#pragma once

#include "Control/MTextEditor/PelmRichEditIF.h"
#include "Windows/Text/TextFormat.h"
#include "ky/Text/TextField.h"
#include "tqu/Ref.h"

#include <functional>
#include <map>
#include <memory>
#include <vector>

class CMTextToRTF;
class CPelmRichEdit;
class CRTFToMText;
class IQojRichEditSpecialChar;
class KYxString;

// What stands for a stack object when the text is read out.
struct QVxStackSubstituteEntry
{
    long position = 0; // of the object
    CString text;
    CHARFORMAT2W format;
};

class CMTextEditorDialog
{
public:
    CMTextEditorDialog(PelmRichEditIF* owner, CPelmRichEdit* control); // owns neither
    CMTextEditorDialog(const CMTextEditorDialog&) = delete;
    CMTextEditorDialog& operator=(const CMTextEditorDialog&) = delete;
    ~CMTextEditorDialog();

    // --- Controls ----------------------------------------------------------------------------------------------------
    CPelmRichEdit* GetRichEditCtrl() const { return m_preview ? m_preview : m_control; } // what all below works on
    CPelmRichEdit* GetMainControl() const { return m_control; }
    void SetPreviewRichEdit(CPelmRichEdit* preview) { m_preview = preview; }
    // Two hidden ones, in which pieces of rich text are rebuilt. They come as soon as there is a window for them.
    CPelmRichEdit& GetWorkControl1() { return GetWorkControl(0); }
    CPelmRichEdit& GetWorkControl2() { return GetWorkControl(1); }
    bool IsWorkControl(const CPelmRichEdit* control) const;
    void ReleaseWorkControls();

    // --- The owner ---------------------------------------------------------------------------------------------------
    PelmRichEditIF* GetOwner() const { return m_owner; }
    // Refuses copy, cut and paste over a protected dimension value; everything else goes to the owner.
    LRESULT SendMessageW(UINT message, WPARAM wParam, LPARAM lParam);
    CMTextEditorState* GetStateBackPointer() const;
    void IgnoreEditorChange(bool ignore);
    void ChangeIsNotTyping(bool isLoading);
    void UpdateButtonSettings();
    bool AddUnitInFontSizeMap(int twips);
    int ConvertMappedHeightToTwips(int height, bool isExact);

    // --- Fields. Their ids are multiples of 10 up to 990. ------------------------------------------------------------
    using FieldMap = std::map<uint16_t, PkDbField*>; // by field id; owns none
    FieldMap& GetFieldCodesMap() { return m_fields; }
    bool HasUnusedFieldID();   // tells the user when there is none
    uint16_t GetNextFieldID(); // 0: there is none
    void ForceNextFieldID(uint16_t id) { m_nextFieldId = id; }
    void MarkValidMTextFieldsInfoArray(); // which fields of the state's list are in the text
    void ConvertEvalFieldsToFieldTokens(const TQuRef<KYxString>& string);
    bool UpdateInternalParametersCollection(const TQuRef<KYxString>& string); // in the order of the text

    // --- Stacked fractions -------------------------------------------------------------------------------------------
    static bool ReplaceStackStringsWithObjects(CPelmRichEdit& control); // true: an object could not be made
    void ConvertObjectsToStacks();
    void ConvertObjectsBaseline();          // makes the objects anew, as their paragraphs want them
    bool SyncStackObjectToPreviewControl(); // false without a preview

    using StackSubstitutionList = std::vector<QVxStackSubstituteEntry>; // in the order of the text
    using StackSubstitution = StackSubstitutionList::const_iterator;
    void BuildStackTextSubstitutionMap();
    StackSubstitution GetStackSubstitutionStart() const { return m_stackSubstitutions.begin(); }
    const QVxStackSubstituteEntry* NextStackSubstitutionEntry(StackSubstitution& next) const; // null: there is none

    void OnStackProperties(NMHDR* header, LRESULT* result);

    // --- Clipboard. Heights on it never contain the editor's zoom. ---------------------------------------------------
    // What this editor has copied last. When that comes back, its values are values again; those of other texts are
    // not.
    struct CopiedText
    {
        CString codes; // on the clipboard
        std::vector<KYxTextField> values;
    };
    CopiedText& GetCopiedText() { return m_copied; }
    int OnZedadaroCopy();
    int OnZedadaroCut();
    int OnZedadaroPaste();

    // --- Layout ------------------------------------------------------------------------------------------------------
    void SetWordWrapPerWidth(double width);
    void SetWordWrapPerWidth(); // the last one again

    // --- Converters that know the editor's state ---------------------------------------------------------------------
    std::unique_ptr<CMTextToRTF> CreateMTextToRTFConverter();
    std::unique_ptr<CRTFToMText> CreateRTFToMTextConverter();

    // --- For other modules
    bool IsIgnoringChange() const;
    bool ZeroWidth() const;
    void SetCanHandleField(bool canHandle);
    bool CanHandleField() const;
    void ProcessUnconvertedFieldCodes();
    void ConvertEvalFieldsToFieldCodes();
    void ConvertFieldCodesToEvalFields();
    CString ConvertSpecialCharObjectToString(IQojRichEditSpecialChar& object);
    long ReformatSpecialCharObject(IQojRichEditSpecialChar& object, long position);

private:
    using SpecialCharOperation = std::function<long(IQojRichEditSpecialChar& object, long position)>; // not 0: stop
    long EnumSpecialCharObjects(CPelmRichEdit& control, const SpecialCharOperation& operation);
    using FieldOperation = std::function<long(CHARRANGE& range, uint16_t id)>; // not 0: stop
    long EnumTextFields(const FieldOperation& operation);

    void CreateWorkControls();
    CPelmRichEdit& GetWorkControl(int index);
    uint16_t GetNextUnusedFieldID() const;
    void PurgeMTextFieldsInfoArray();
    CString BuildStackToken(IQojRichEditSpecialChar& object);
    CHARFORMAT2W GetStackTextFormat(long position);
    bool BlocksDimensionValue(); // tells so with a beep
    void AdaptPastedText(CHARRANGE range);

    PelmRichEditIF* m_owner;            // not owned
    CPelmRichEdit* m_control;           // not owned
    CPelmRichEdit* m_preview = nullptr; // not owned
    std::unique_ptr<CPelmRichEdit> m_workControls[2];

    FieldMap m_fields;
    uint16_t m_nextFieldId = 10;
    bool m_reusesFieldIds = false; // all were given once
    CopiedText m_copied;

    StackSubstitutionList m_stackSubstitutions;
    double m_wordWrapWidth = 0;
};

// The owner takes changes for the program's own while this exists.
class IgnoredEditorChanges
{
public:
    explicit IgnoredEditorChanges(CMTextEditorDialog* dialog) : m_dialog(dialog)
    {
        if (m_dialog)
            m_dialog->IgnoreEditorChange(true);
    }
    IgnoredEditorChanges(const IgnoredEditorChanges&) = delete;
    IgnoredEditorChanges& operator=(const IgnoredEditorChanges&) = delete;
    ~IgnoredEditorChanges()
    {
        if (m_dialog)
            m_dialog->IgnoreEditorChange(false);
    }

private:
    CMTextEditorDialog* m_dialog;
};
