// The text that a dialog edits: its control with what stands behind it, the way between them and a string of the model,
// and the formats of what is selected.
//
// The dialog owns one and binds the control in its data exchange. When it opens it calls `Init` and `Load`, in the end
// `Store`. What its buttons and lists do to the text goes through here too. Changes of its own it makes while an
// `IgnoredEditorChanges` lives.
#pragma once

#include "Command/Text/RichEditCtrl.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "ky/Text/TextField.h"
#include "ky/Text/TextLook.h"

class CCmdUI;
class QVxCharDesc;
class QVxFontFaceCombo;
class QVxFontSizeCombo;
struct RichStringFrag;

class QVxDialogText : public PelmRichEditIF
{
public:
    // A dialog may bring a control of its own kind.
    QVxDialogText(CWnd& dialog, ZOxSceneDoc* document,
                  std::unique_ptr<QVxRichEditCtrl> control = std::make_unique<QVxRichEditCtrl>());
    ~QVxDialogText() override;

    QVxRichEditCtrl& GetControl() const { return *m_control; }
    CMTextEditorState& GetState() { return m_state; }
    CMTextEditorDialog* GetEditor() { return &m_editor; }
    QVxFieldList& GetFields() { return m_fields; }
    const QVxFieldList& GetFields() const { return m_fields; }

    // --- When the control has its window
    void Init(const TQuRef<ZExTextStyle>& style); // of new text; null: the document's default
    // All of the text has one colour, on one ground. Undo ends here.
    void SetColors(const QVxRichEditUtil::TextColors& colors);
    const QVxRichEditUtil::TextColors& GetColors() const { return m_colors; }

    // --- From the string into the control, and back
    // The text comes with its fonts, fields, fractions and numbers, and its paragraphs lie as the string says. Who
    // wants to know where the fields are is called for each, and may put the internal ones in himself.
    using FieldVisitor = std::function<void(const KYxTextField& field, CHARRANGE range)>;
    using InternalInserter = std::function<bool(KYxTextField* field, const RichStringFrag& fragment)>;
    void Load(const KYxString& string, const FieldVisitor& visit = {}, const InternalInserter& insertInternal = {});
    // The control stays as it is.
    struct StoreOptions
    {
        double widthFactor = 1;         // of the letters
        bool roundsHeights = false;     // of new fonts, to three decimals
        bool keepsVerticalTabs = false; // instead of line feeds
        bool isValue = false;           // of a property, which is all that the string then shows
    };
    void Store(KYxString& string, const StoreOptions& options);
    void Store(KYxString& string) { Store(string, {}); }
    bool IsValue() const { return m_isValue; } // as it was loaded or stored

    // --- Characters: of the selection, or of what is typed next
    void SetFormat(const CHARFORMAT2W& format);
    void SetSize(double size);       // in centimetres
    void ToggleEffect(DWORD effect); // such as CFE_BOLD; what only a part has, all of the selection gets
    void ShowEffect(CCmdUI& ui, DWORD effect) const;
    void ShowFont(QVxFontFaceCombo& faces, QVxFontSizeCombo& sizes); // also leaves the font of symbols
    // What the lists offer: without heights the usual ones. They show those of the font, or else of new text. Returns
    // the face, which may be given instead.
    CString FillFontLists(QVxFontFaceCombo& faces, QVxFontSizeCombo& sizes, std::vector<CString> heights, int font,
                          const CString& face = {});
    void UpdateDefaultFormat(const KYxString& string); // the string has another font

    // --- Paragraphs that are selected
    void Align(int horizontal);                     // KYxTextLook::EHorizontal
    void SetLineSpacing(int style, double spacing); // KYxTextLook::ELineSpacing
    void FormatParagraphs(const KYxTextLook& look); // all of them

    // --- In place of the selection
    // A symbol has a font of its own, and the user goes on in that of the text. False: nothing can stand there.
    bool InsertCharacter(const QVxCharDesc& character, bool isSymbol, std::optional<bool> isItalic = {});
    KYxTextField* InsertField(std::unique_ptr<KYxTextField> field); // null: there are too many

    // --- Zoom: small and large letters are shown so that they can be read
    int GetZoomLevel() const { return m_zoomLevel; }
    double GetZoomFactor() const;
    bool SetZoomLevel(int level); // false: there is no text that could change. Undo ends here.
    int ToTwips(double size) const { return m_state.UnitsToTwips(size * GetZoomFactor(), true); }
    double FromTwips(int height) const { return m_state.TwipsToUnits(height, true) / GetZoomFactor(); }

    // --- PelmRichEditIF: what the editor asks
    CWnd* GetParentDialog() override { return &m_dialog; }
    CMTextEditorState* GetStateBackPointer() override { return &m_state; }
    void IgnoreEditorChange(bool ignore) override;
    bool IsIgnoringChange() const override { return m_ignoreCount > 0; }
    void ChangeIsNotTyping(bool) override {}
    void UpdateButtonSettings() override;
    bool ZeroWidth() const override { return false; }
    bool AddUnitInFontSizeMap(int twips) override;
    int ConvertMappedHeightToTwips(int height, bool isZoomed) override;
    void SetCanHandleField(bool canHandle) override { m_canHandleField = canHandle; }
    bool CanHandleField() const override { return m_canHandleField; }

private:
    CHARFORMAT2W MakeDefaultFormat(const KYxString& string) const;
    void HighlightFields();
    void StoreAsValue(KYxString& string) const;

    CWnd& m_dialog;
    ZOxSceneDoc* m_document; // not owned
    std::unique_ptr<QVxRichEditCtrl> m_control;
    QVxFieldList m_fields;
    PkDbDatabase m_fieldDatabase; // of parameters
    CMTextEditorState m_state;
    CMTextEditorDialog m_editor;
    QVxRichEditUtil::TextColors m_colors;
    int m_zoomLevel = 0;
    int m_ignoreCount = 0;
    bool m_canHandleField = false;
    bool m_isValue = false;
};
