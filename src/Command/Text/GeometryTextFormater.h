// The dialog in which the user writes a text that runs along geometry, and says how it lies there. The geometry is
// picked in the view while the dialog is open.
//
// Openers give it a transient copy of the string, and run one request with the copy after OK or an update.
#pragma once

#include "Command/Text/DialogText.h"
#include "Control/Common/ResizableDlg.h"
#include "Control/Common/SelectButton.h"
#include "Control/Picker/CharacterPopup.h"
#include "Control/Picker/FontFaceCombo.h"
#include "Control/Picker/FontSizeCombo.h"
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "KU/LayerStyle.h"
#include "WJ/ColorByLayerButton.h"
#include "Ze/TextStyle.h"
#include "ky/Text/String.h"

#include <set>

class QVxTextFormater;

// What an opener settles before the dialog runs.
struct QVxGeometryTextFormaterOptions
{
    int styleFont = -1;                 // the id of the text style's font
    std::vector<CString> fontSizes{};   // as the list shows them
    bool givesFontsWidthFactor = false; // all fonts of the text get the edited one
    bool isClockwise = true;
    bool isOutside = true;
    double offset = 0; // from the geometry
    double startAngle = 0;
};

class QVxGeometryTextFormater : public QVxResizableDlg
{
    DECLARE_DYNAMIC(QVxGeometryTextFormater)
    DECLARE_MESSAGE_MAP()

public:
    // What the owner hears.
    enum ENotification : UINT
    {
        Updated = 34619,       // apply the text as it is now; the dialog stays open
        FocusChanged = 34620,  // QVxDialogFocusChangeData
        GeometryChanged = 1235 // posted: the select button is filled, or empty
    };

    // The string is edited in place. The owner may be null.
    QVxGeometryTextFormater(const TQuRef<KYxString>& string, ZOxSceneDoc* document, const QVxCharInfo& characters,
                            const QVxGeometryTextFormaterOptions& options, CWnd* parent = nullptr,
                            CCmdTarget* owner = nullptr);
    ~QVxGeometryTextFormater() override;

    // --- Set-up and results
    const TQuRef<KYxString>& GetString() const { return m_string; }
    double GetOffsetDistance() const { return m_options.offset; }
    double GetStartAngle() const { return m_options.startAngle; }
    bool IsClockwise() const { return m_options.isClockwise; }
    bool IsOutside() const { return m_options.isOutside; }
    double GetAspectRatio() const { return m_widthFactor; }
    bool IsEdit() const { return m_isEdit; } // there was a text already
    void SetTextStyle(const TQuRef<ZExTextStyle>& style) { m_textStyle = style; }
    void EnablePropertyCategory(int category, bool enable); // of fields, in the full editor

    // The owner fills it when geometry is picked. While it is down the view takes input.
    QVxSelectButton& GetSelectButton() { return m_select; }

    QVxRichEditCtrl& GetTextControl() { return m_text.GetControl(); }

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

    // --- For other modules
    const TQuRef<ZExTextStyle>& GetTextStyle() const { return m_textStyle; }
    const TQuRef<KUxLayerStyle>& GetLayerStyle() const { return m_layerStyle; }
    void SetLayerStyle(const TQuRef<KUxLayerStyle>& style) { m_layerStyle = style; }
    void SetCanHandleField(bool canHandle) { m_text.SetCanHandleField(canHandle); }
    bool CanHandleField() const { return m_text.CanHandleField(); }
    void IgnoreEditorChange(bool ignore) { m_text.IgnoreEditorChange(ignore); } // nests
    bool IsIgnoringChange() const { return m_text.IsIgnoringChange(); }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const override;
    void OnActiveControlChange(UINT oldId, UINT newId) override;

private:
    // --- The dialog (GeometryTextFormater.cpp)
    void InitPictures();
    void InitEditor();
    void InitColors();
    void ShowButtonStates();
    void PreProcess();           // writes what is shown into the string and the results
    void FitText(double length); // by the width factor
    void OnUpdate();
    void OnUpdateText(CCmdUI* ui);
    void OnLaunchTextEditor();
    void TakeOver(const KYxString& edited, const QVxTextFormater& editor);
    void Justify(KYxTextLook::EHorizontal side);
    void OnLeftJustified() { Justify(KYxTextLook::Left); }
    void OnCenterJustified() { Justify(KYxTextLook::Center); }
    void OnRightJustified() { Justify(KYxTextLook::Right); }
    void UpdateHorizontalControls();
    void OnChangeAspectRatio();
    void SetWidthFactor(double factor);
    void OnFitText();
    void EnableByFit(bool isFitted);
    void OnClockwise() { SetDirection(true); }
    void OnCounterClockwise() { SetDirection(false); }
    void SetDirection(bool isClockwise);
    void OnOutside() { SetSide(true); }
    void OnInside() { SetSide(false); }
    void SetSide(bool isOutside);
    void OnGeometrySetFocus(NMHDR* header, LRESULT* result);
    void OnSelectGeometryDown(NMHDR* header, LRESULT* result);
    void OnSelectGeometryFilled(NMHDR* header, LRESULT* result);
    BOOL OnHelpInfo(HELPINFO* info);
    LRESULT OnSkipValidateHandler(WPARAM id, LPARAM data);

    // --- The text in its control (GeometryTextFormaterEditing.cpp)
    void UpdateControl(); // from the string
    void UpdateString();
    void OnUpdateVal();
    void OnTextSelection(NMHDR* header, LRESULT* result);
    void OnSelectBold() { m_text.ToggleEffect(CFE_BOLD); }
    void OnSelectItalic() { m_text.ToggleEffect(CFE_ITALIC); }
    void OnSelectUnderLined() { m_text.ToggleEffect(CFE_UNDERLINE); }
    void OnUpdateBold(CCmdUI* ui) { m_text.ShowEffect(*ui, CFE_BOLD); }
    void OnUpdateItalic(CCmdUI* ui) { m_text.ShowEffect(*ui, CFE_ITALIC); }
    void OnUpdateUnderline(CCmdUI* ui) { m_text.ShowEffect(*ui, CFE_UNDERLINE); }
    void OnSelectFontName();
    void OnSelectFontSize();
    LRESULT OnSetValueHandler(WPARAM id, LPARAM data);
    BOOL OnPickedCharacter(QVxCharDesc* character);
    void OnSelChangeColor();
    void SetTextColor(bool isByLayer, const JOxColor& color);

    void AutoZoom();
    void Zoom(int level);
    void OnZoomIn() { Zoom(m_text.GetZoomLevel() - 1); } // makes the text smaller
    void OnZoomOut() { Zoom(m_text.GetZoomLevel() + 1); }

    // --- What is edited
    QVxGeometryTextFormaterOptions m_options;
    const QVxCharInfo& m_characterTable;
    ZOxSceneDoc* m_document;
    TQuRef<KYxString> m_string;
    TQuRef<ZExTextStyle> m_textStyle;
    TQuRef<KUxLayerStyle> m_layerStyle;
    const bool m_isEdit;
    double m_widthFactor = 1, m_styleWidthFactor = 1;
    std::set<int> m_disabledCategories;

    QVxDialogText m_text;

    // --- Controls
    QVxFontFaceCombo m_faces;
    QVxFontSizeCombo m_sizes;
    QojButton m_bold, m_italic, m_underline;
    QojButton m_left, m_center, m_right;
    QojButton m_clockwise, m_counterClockwise, m_outside, m_inside;
    QojButton m_fitText, m_zoomOut, m_zoomIn, m_update, m_launchEditor;
    QVxColorByLayerButton m_color;
    QVxCharacterPopup m_characters;
    QVxSelectButton m_select;
    CString m_offsetName, m_offsetText, m_startAngleName, m_startAngleText;
    QVxRealEditCtrl m_offset, m_startAngle;
    QVxRealEditCtrlEx m_widthFactorEdit;
    bool m_takesViewInput = false; // the main window has been enabled for picking
};
