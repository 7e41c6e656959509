// The wording of the note of one hole or slot: the usual one, or the user's own. From here he also reaches the
// precision and the tolerances of its values, and how it tells the quantity.
//
// The dialog works on a copy of the style's data, so Cancel changes nothing. Its caller gives the note what was set.
#pragma once

#include "Command/DimensionFormat/NoteTextDlg.h"
#include "Command/Text/DialogText.h"
#include "Pravik/Button.h"
#include "Ze/Annotation/HoleNoteState.h"
#include "tqu/Owned.h"

class QVxHolePrecisionAndTolerancesDlg;
class QVxSlotPrecisionAndTolerancesDlg;

class QVxHoleNoteFormatDlg : public QVxNoteTextDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxHoleNoteFormatDlg(const TQuRef<ZExHoleNoteState>& note, const SmartPtr<ZExDimensionStyleWrapper>& style,
                         ZOxSceneDoc* document, CWnd* parent, CCmdTarget* notifyTarget);
    ~QVxHoleNoteFormatDlg() override;

    void ApplyTo(ZExHoleNoteState& note); // also while the dialog is open

    UINT GetHelpID() const override;
    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    virtual void OnNoteChanged() {} // the user has changed something

    QVxRichEditCtrl& GetTextControl() override { return m_edited.GetControl(); }
    void OnTextChange() override;
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    void FillTypes();
    void SelectType();
    void InitButtons();
    void InitControls(); // from the note
    void LoadFormatText(bool fromNote);
    std::wstring GetFormattedText();
    void UpdateControls();
    bool SwitchTapDrillHoleType(bool showsTapDrill); // false: the type has no twin

    bool GetUseDefault() const;
    void SetUseDefault(bool uses);
    bool GetUsePartUnits() const;
    void SetUsePartUnits(bool uses);

    void OnUseDefault();
    void OnShowTapDrill();
    void OnShowRightHanded();
    void OnUsePartUnits();
    void OnPrecisionAndTolerances();
    void OnEditQuantityNote();
    void OnEditStackProperties(NMHDR* header, LRESULT* result);

    const TQuRef<ZExHoleNoteState> m_noteState;
    QVxDimStylesData m_styleData;
    ZExDimStyle::eHoleType m_holeType;
    const ZExDimStyle::eSlotType m_slotType;
    const bool m_isSlot;
    const bool m_isRightHanded; // the note, when the dialog opened

    std::wstring m_formatText;
    const TQuOwned<KYxString> m_workString;
    std::wstring m_loadedAsWritten; // the loaded text, as the editor writes it
    QVxDialogText m_edited;
    std::vector<QojButton> m_tokenButtons;
    QojButton m_precisionButton, m_quantityNoteButton;

    std::unique_ptr<QVxHolePrecisionAndTolerancesDlg> m_holePrecisionDlg;
    std::unique_ptr<QVxSlotPrecisionAndTolerancesDlg> m_slotPrecisionDlg;
};
