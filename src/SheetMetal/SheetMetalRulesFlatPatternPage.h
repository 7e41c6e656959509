// The first page of a sheet-metal rule: the sheet itself, and what its flat pattern shows.
#pragma once

#include "Control/Common/ComboBoxEx.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "SheetMetal/SheetMetalRulesPage.h"
#include "ZOUI/Controls/ComboBox.h"

// Adds the unfold rule, material, bend angle and punch choices to the common page, along with two
// lengths. Filling, reloading and checking the lengths is left to the base class, which finds them
// through its list of values.
class QVxSheetMetalRulesFlatPatternPage : public QVxSheetMetalRulesPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxSheetMetalRulesFlatPatternPage(QVxSheetMetalRuleStylePageData& pageData, ZOxSceneDoc* document);

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;
    void OnRefreshDialog() override { ReloadFromPageData(); } // there may be other styles

private:
    void FillLists() override;
    void ShowChoices() override;
    void ShowStyles();
    void SetPunchPreview(int status);
    template <class Style> TQuRef<Style> FindChosen(const CComboBox& box, const char* collection) const;

    void OnSelchangeUnfoldRule();
    void OnEditUnfoldRule();
    void OnSelchangeMaterial();
    // TakeText drops text that is unchanged or faulty, so a half-typed length leaves the page data
    // as it was.
    void OnChangeThickness() { TakeText(m_thickness); }
    void OnChangeGapSize() { TakeText(m_gapSize); }
    void OnSelchangeBendAngle();
    void OnSelchangePunchRepresentation();

    QojBitmapStatic m_illustration, m_punchPreview;
    ZOxComboBoxWithTip m_unfoldRules{true, false};
    QojButton m_editUnfoldRule;
    ZOxComboBoxWithTip m_materials{true, false};
    // Each registers its own address with the base page on construction, so it must stay in place.
    Value m_thickness, m_gapSize;
    CComboBox m_bendAngles;
    QVxComboBoxEx m_punches;
};
