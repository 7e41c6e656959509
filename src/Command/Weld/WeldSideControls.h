// One of the two rows of the weld symbol dialog: what stands above the line, or below it.
#pragma once

#include "Command/Weld/WeldButtons.h"
#include "Pravik/PresetEdit.h"
#include "WJ/BitmapPopup.h"
#include "Ze/Weld/SymbolDesc.h"

#include <array>
#include <optional>

class CDataExchange;
class CToolTipCtrl;
class QVxWeldDialog;

class WeldSideControls
{
public:
    enum EWeldSide : int
    {
        Bottom = 0,
        Top = 1,
    };

    WeldSideControls(QVxWeldDialog& dialog, EWeldSide side);
    WeldSideControls(const WeldSideControls&) = delete;
    ~WeldSideControls();

    void Exchange(CDataExchange* exchange);
    void Init(HBITMAP none); // once the dialog has its controls
    void AddTooltips(CToolTipCtrl& toolTip);
    void LimitValueText(int length);

    bool ShowsArrowSide() const;
    ZExCWeld GetWeld(bool isFirst) const; // of the side that the row shows
    QVxBitmapPopup& GetPalette() { return m_palette; }

    void InitWelds();               // the palette follows the symbol, and then the row
    void PickSymbol(UINT bitmapId); // 2902: no weld
    void RemoveWelds();
    void Refresh();              // shows what the welds have
    void HidePalette(bool hide); // while the other side has the only symbol

    // What the user has done with the control; false: it isn't one of this row.
    bool OnCommand(UINT id, int notification);

private:
    struct ControlIds;

    void CollectValues();
    void ApplyVisibility();
    void ShowValues();
    void ShowLabels(int position);
    void SelectContour(QVxWeldComboBox& combo, const ZExCWeld& weld);
    void FillFinishing(CComboBox& combo, const ZExCWeld& weld);
    void SetWeld(bool isFirst, const std::optional<ZExWeldData>& weld);

    void CommitValue(int position);
    void CommitPrefix();
    void OnContour(bool isFirst);
    void OnFinishing(bool isFirst);
    void OnSecondaryFillet();
    void OnBrazing();

    QVxWeldDialog& m_dialog;
    const EWeldSide m_side;
    const ControlIds& m_ids;

    QVxBitmapPopup m_palette;
    QVxWeldArrowButton m_secondFillet;
    JEVxPresetEdit m_prefix;
    std::array<JEVxPresetEdit, ZExWeldValue::Positions> m_edits;
    std::array<QVxWeldComboBox, 2> m_contours;
    std::array<CComboBox, 2> m_finishings;
    CButton m_brazing;

    std::array<std::optional<ZExWeldValue>, ZExWeldValue::Places> m_values;
    std::vector<ZExCSymbolDesc> m_contourDescs;
    std::vector<HBITMAP> m_loaded; // for the items of contours
};
