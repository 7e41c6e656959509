// The page of a sheet-metal rule that says what is cut out where two or three bends meet.
#pragma once

#include "MFC/ComboBox.h"
#include "Pravik/BitmapStatic.h"
#include "SheetMetal/SheetMetalRulesPage.h"

class QVxSheetMetalRulesCornerPage : public QVxSheetMetalRulesPage
{
    DECLARE_MESSAGE_MAP()

public:
    QVxSheetMetalRulesCornerPage(QVxSheetMetalRuleStylePageData& pageData, ZOxSceneDoc* document);

    void DoDataExchange(CDataExchange* exchange) override;

private:
    // A type of relief is chosen as a shape and, for some, an option.
    static int CornerReliefTypeFromSelection(int shape, int option);
    static int CornerReliefTypeToShapeIndex(int type);

    void FillLists() override;
    void ShowChoices() override;
    bool DoesCount(const Value& value) const override;
    void FillCornerReliefOptions(bool enable, bool withMiddle, int selected);
    void UpdateCornerReliefOptions(int type, int newShape); // for another shape than that of the type
    void SetCornerPreview(int type);
    void SetJacobiPreview(int type);

    void OnChangeCornerReliefSize() { TakeText(m_cornerSize); }
    void OnChangeJacobiSize() { TakeText(m_jacobiSize); }
    void OnSelchangeCornerReliefShape();
    void OnSelchangeCornerReliefOption();
    void OnSelchangeJacobiShape();

    QojBitmapStatic m_cornerPreview, m_jacobiPreview;
    CComboBox m_cornerShapes, m_cornerOptions, m_jacobiShapes;
    Value m_cornerSize, m_jacobiSize;
};
