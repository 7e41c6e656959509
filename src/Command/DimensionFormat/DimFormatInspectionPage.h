// Puts a frame around a dimension that is to be inspected, with a label and the rate of parts that are measured.
#pragma once

#include "Command/DimensionFormat/FontCodes.h"
#include "Control/Picker/CharacterPopup.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "ZOUI/Dialogs/PropertySheet.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/DimensionStyle.h"

#include <array>

class QVxDimFormatDlg;
class QVxDimFormatTolerancePage;

class QVxDimFormatInspectionPage : public ZOxPropertyPage
{
    DECLARE_DYNAMIC(QVxDimFormatInspectionPage)
    DECLARE_MESSAGE_MAP()

public:
    QVxDimFormatInspectionPage(QVxDimFormatDlg& dialog, QVxDimFormatTolerancePage& tolerance);

    // --- What the user has chosen; also when the page was never shown
    bool GetInspectionDim() const { return m_values.isInspected; }
    int GetShapeType() const { return m_values.shape; } // ZExFormattedDimBoxState::EInspectionShape
    const std::wstring& GetLabelString() const { return m_values.label; }
    const std::wstring& GetRateString() const { return m_values.rate; }
    bool IsInspectionDimModified() const { return m_values.isInspected != m_initial.isInspected; }
    bool IsShapeTypeModified() const { return m_values.shape != m_initial.shape; }
    bool IsLabelStringModified() const { return m_values.label != m_initial.label; }
    bool IsRateStringModified() const { return m_values.rate != m_initial.rate; }

    void EndInspection(); // the dimension becomes basic or a reference

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    struct Values
    {
        bool isInspected = false;
        int shape = 0;
        std::wstring label{}, rate{};
    };

    void ShowFrame(bool loadsTexts);
    void ShowNoFrame();
    void Apply();

    void OnInspection();
    void OnShape(UINT id);
    void OnLabelFocus() { m_hasLabelFocus = true; }
    void OnRateFocus() { m_hasLabelFocus = false; }
    void OnTextChange();
    void OnTextNotify(NMHDR* header, LRESULT* result);
    void OnSelectionChange(NMHDR* header, LRESULT* result);
    BOOL OnPickedCharacter(QVxCharDesc* character);

    QVxDimFormatDlg& m_dialog;
    QVxDimFormatTolerancePage& m_tolerance;
    const TQuRef<ZExFormattedDimBoxState> m_box;
    const SmartPtr<ZExDimensionStyleWrapper> m_style;
    const QVxFontCodes m_fonts;

    QojButton m_inspection;
    std::array<QojButton, 3> m_shapes;
    QojBitmapStatic m_roundPicture, m_pointedPicture;
    QVxRichEditCtrl m_label, m_rate;
    QVxCharInfo m_characterTable;
    std::unique_ptr<QVxCharacterPopup> m_characters;
    const COLORREF m_textColor;
    bool m_hasLabelFocus = true; // otherwise the rate takes picked characters
    bool m_isBusy = false;       // the page itself changes the texts

    Values m_values;
    const Values m_initial;
};
