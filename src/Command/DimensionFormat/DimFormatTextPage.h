// The text around the value of a dimension. The value itself is a field in it, which the user can hide.
//
// Each change goes into the dimension's string and its box state at once.
#pragma once

#include "Command/Text/DialogText.h"
#include "Control/Picker/CharacterPopup.h"
#include "Pravik/Button.h"
#include "ZOUI/Dialogs/PropertySheet.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/DimensionStyle.h"

#include <array>

class QVxDimFormatDlg;

class QVxDimFormatTextPage : public ZOxPropertyPage
{
    DECLARE_DYNAMIC(QVxDimFormatTextPage)
    DECLARE_MESSAGE_MAP()

public:
    // The string lacks the mark of a hidden value.
    QVxDimFormatTextPage(QVxDimFormatDlg& dialog, const TQuRef<KYxString>& text);

    bool GetHideValue() const { return m_box->HasFlag(ZExFormattedDimBoxState::HideValue); }
    void ApplyText();       // for OK
    void SetInitialFocus(); // behind the text

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    double GetWidthFactor() const; // of the letters
    void LoadText();
    void StoreText(); // from the editor
    void UpdateBox(); // from the string
    void ShowLook();  // which buttons are pressed
    void Justify(int KYxTextLook::* direction, int justification);
    bool LaunchTextFormater(const TQuRef<KYxString>& draft); // whether the user chose OK

    void OnLeft() { Justify(&KYxTextLook::horizontal, KYxTextLook::Left); }
    void OnCenter() { Justify(&KYxTextLook::horizontal, KYxTextLook::Center); }
    void OnRight() { Justify(&KYxTextLook::horizontal, KYxTextLook::Right); }
    void OnTop() { Justify(&KYxTextLook::vertical, KYxTextLook::Top); }
    void OnMiddle() { Justify(&KYxTextLook::vertical, KYxTextLook::Middle); }
    void OnBottom() { Justify(&KYxTextLook::vertical, KYxTextLook::Bottom); }
    void OnHideValue();
    void OnFormater();
    void OnTextChange();
    void OnTextNotify(NMHDR* header, LRESULT* result);
    void OnStackProperties(NMHDR* header, LRESULT* result);
    void OnSelectionChange(NMHDR* header, LRESULT* result);
    BOOL OnPickedCharacter(QVxCharDesc* character);

    QVxDimFormatDlg& m_dialog;
    const TQuRef<ZExFormattedDimBoxState> m_box;
    const SmartPtr<ZExDimensionStyleWrapper> m_style;
    const TQuRef<KYxString> m_text;
    const KYxFormattedText m_initialText;
    const bool m_wasTextChanged; // before the dialog: it isn't what the style has

    // The string as it was loaded, and as the editor writes the same text.
    KYxFormattedText m_loaded, m_loadedAsWritten;

    QVxDialogText m_edited;
    std::array<QojButton, 3> m_horizontal, m_vertical;
    QojButton m_formater, m_hideValue;
    QVxCharInfo m_characterTable;
    std::unique_ptr<QVxCharacterPopup> m_characters;
};
