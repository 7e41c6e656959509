// The dialog that edits a surface texture symbol. Its controls stand around the mark as their values do in the drawing.
//
// It changes the state that a derived class supplies, and tells that class of every change.
#pragma once

#include "Command/DimensionFormat/FontCodes.h"
#include "Command/Text/SimpleCachedRichText.h"
#include "Control/Common/Separator.h"
#include "Control/Picker/CharacterPopup.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "Pravik/ComboBoxEx.h"
#include "WJ/Dialog.h"
#include "WJ/DialogPresets.h"
#include "Ze/Annotation/SurfaceTextureValues.h"

#include <array>
#include <optional>

// Symbols by their pictures; the numbers that they have in the model are the items' data, and what presets keep.
class QVxTextureSymbolCombo : public QojComboBoxEx, public JEVxSelectableInterface
{
public:
    QVxTextureSymbolCombo() : QojComboBoxEx(CSize(32, 16)) {}

    int GetSymbol() const { return GetCurSel() < 0 ? 0 : int(GetItemData(GetCurSel())); }
    bool SelectSymbol(int symbol); // false: there is none of that number

    // --- JEVxSelectableInterface
    bool SetSelected(int index) override { return SetCurSel(index) >= 0; }
    int GetSelected() const override { return GetCurSel(); }
    int NumberOfSelections() const override { return GetCount(); }
    CString GetUniqueIdOfSelected(int index) const override;
};

class QVxSurfTXTDialog : public QVxDialog, public QVxDialogPresets
{
    DECLARE_DYNAMIC(QVxSurfTXTDialog)
    DECLARE_MESSAGE_MAP()

public:
    QVxSurfTXTDialog(ZOxSceneDoc* document, CCmdTarget* target, CWnd* parent = nullptr);
    ~QVxSurfTXTDialog() override;

    ZOxSceneDoc* GetDocument() const { return m_document; }
    void SetCreatingInstance(bool on) { m_isCreating = on; }

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

    // --- For other modules
    bool GetCreatingInstance() const { return m_isCreating; }
    void EnableOKButton(bool enable);
    void CheckVisibility() { ShowValues(); }
    void UpdatePositionValues();                               // the state has others
    SmartPtr<ZExTextStyleWrapper> GetTextStyleWrapper() const; // null: there is no state

protected:
    virtual TQuRef<ZExSurfTXTState> GetSurfTXTState() = 0; // empty: there is nothing to edit
    virtual void OnSymbolChanged() = 0;

    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

    // --- For other modules
    ZExSurfaceTextureStyleWrapper::DraftingStandard GetDraftingStandard() const;
    QVxSimpleCachedRichText* GetEditCtrlFromId(UINT id); // null: the control isn't one of the edits

private:
    using Values = std::array<std::optional<ZExSurfTXTValue>, ZExSurfTXTValue::Places>;

    class SubTypeData; // of presets

    CWnd* GetInput(int index); // control of a value
    QVxSimpleCachedRichText* GetEdit(int index);
    void InitEdits();
    void InitButtons();
    void CreateCombo(QVxTextureSymbolCombo& combo, UINT id, UINT place, UINT after,
                     const std::vector<ZExCSymbolDesc>& symbols);
    void ArrangeControls();
    void CreatePresets();

    void ShowValues(int typed = -1); // all but the one that is being typed
    void ShowButtons();
    void ShowCombo(QVxTextureSymbolCombo& combo, int symbol);
    void Tell();

    void SetSubType(ZExSurfTXTState::ESubType type);
    void OnSubType(UINT id);
    void OnAllAround();
    void OnForceTail();
    void OnMajority();
    void OnMachineLayCloseup();
    void OnDirOfProfileCloseup();
    void OnChangeEdit(UINT id);
    void OnSetFocusPosition(UINT id);
    BOOL OnPickedCharacter(QVxCharDesc* character);
    void OnPaint();
    void OnSubTypeOfPreset();
    LRESULT OnStorePreset(WPARAM, LPARAM);
    LRESULT OnValidatePreset(WPARAM stored, LPARAM answer);

    ZOxSceneDoc* const m_document;
    TQuRef<ZExSurfTXTState> m_state;
    std::optional<ZExSurfaceTextureStyleWrapper> m_style;
    std::optional<QVxFontCodes> m_fonts;
    Values m_values;

    QojButton m_basic, m_removal, m_noRemoval, m_tail, m_allAround, m_majority;
    QojBitmapStatic m_picture;
    QVxSeparator m_separator;
    QVxTextureSymbolCombo m_lay, m_profileDirection;
    std::array<QVxSimpleCachedRichText, 11> m_edits;
    QVxCharInfo m_characterTable;
    std::unique_ptr<QVxCharacterPopup> m_characters;
    std::unique_ptr<SubTypeData> m_subTypeData;
    QVxSimpleCachedRichText* m_lastEdit = nullptr; // which takes picked characters
    const COLORREF m_textColor;
    bool m_isShowing = false; // the dialog itself changes its controls
    bool m_isCreating = true;
};
