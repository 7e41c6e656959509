// The page of a sheet-metal rule that says how the sheet is bent, what is cut out where a bend ends inside a face, and
// how the edge of the flat pattern runs beside a bend.
#pragma once

#include "Control/Common/ComboBoxEx.h"
#include "Pravik/BitmapStatic.h"
#include "SheetMetal/SheetMetalRulesPage.h"

class QVxSheetMetalRulesBendPage : public QVxSheetMetalRulesPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxSheetMetalRulesBendPage(QVxSheetMetalRuleStylePageData& pageData, ZOxSceneDoc* document);

    bool HasFault() override { return QVxSheetMetalRulesPage::HasFault() || IsReliefTooShallow(); }
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void FillLists() override;
    void ShowChoices() override;
    bool DoesCount(const Value& value) const override;
    bool IsReliefTooShallow();
    void ShowTransitionRadius(bool show);
    void SetReliefPreview(int relief);

    void OnChangeBendRadius() { TakeText(m_bendRadius); }
    void OnChangeMinimumRemnant() { TakeText(m_minimumRemnant); }
    void OnChangeReliefWidth() { TakeText(m_reliefWidth); }
    void OnChangeReliefDepth() { TakeText(m_reliefDepth); }
    void OnChangeTransitionRadius() { TakeText(m_transitionRadius); }
    void OnSelchangeReliefShape();
    void OnSelchangeTransition();

    Value m_bendRadius, m_minimumRemnant, m_reliefWidth, m_reliefDepth, m_transitionRadius;
    QVxComboBoxEx m_reliefShapes, m_transitions;
    QojBitmapStatic m_reliefPreview;
};
