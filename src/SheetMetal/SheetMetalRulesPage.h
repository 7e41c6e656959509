// What the pages of a sheet-metal rule have in common. They show the page data of their sheet, and write each valid
// change into it at once.
#pragma once

#include "Control/Styles/StylesPropertyPage.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/SheetMetal/RuleStylePageData.h"

class QVxSheetMetalRulesPage : public QVxStylesPropertyPage
{
public:
    void ReloadFromPageData();
    // Whether a value that counts isn't allowed any more, perhaps because of another page: values may name each other.
    virtual bool HasFault();

    bool UpdateStyleData(bool isFinal) override;
    BOOL OnInitDialog() override;

protected:
    using PageData = QVxSheetMetalRuleStylePageData;

    // A length and its edit.
    struct Value
    {
        Value(QVxSheetMetalRulesPage& page, UINT id, uint32_t nameId, const wchar_t* recentName, bool canBeNothing,
              const std::wstring& (PageData::*get)() const, void (PageData::*set)(const std::wstring&));

        const UINT id;
        const wchar_t* const recentName; // under which recent values are kept
        const std::wstring& (PageData::* const get)() const;
        void (PageData::* const set)(const std::wstring&);
        QVxRealEditCtrl edit;
    };

    QVxSheetMetalRulesPage(UINT templateId, PageData& pageData, ZOxSceneDoc* document);

    virtual void FillLists() = 0;
    virtual void ShowChoices() = 0;                                   // and what depends on them
    virtual bool DoesCount(const Value& value) const { return true; } // with the choices that the page data has

    void ExchangeValue(CDataExchange* exchange, Value& value);
    void TakeText(Value& value); // into the page data, if it is valid
    // True: the choice is another one than before, and the page data has it now.
    bool TakeChoice(int choice, int (PageData::*get)() const, void (PageData::*set)(int));
    void EnableWithLabel(Value& value, UINT labelId, bool enable);

    PageData& m_pageData;
    ZOxSceneDoc* const m_document;

private:
    void PrepareValue(Value& value) const;

    std::vector<Value*> m_values;
};
