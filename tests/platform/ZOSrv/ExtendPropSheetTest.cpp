// Property sheets that change a document.
#include "ZOUI/Dialogs/ExtendPropSheet.h"

#include "Bars.h"
#include "Workbench.h"

namespace {

class BarPage : public ZOxExtendPropPage
{
public:
    BarPage(std::wstring name, double length, ZOxExtendPropSheet& sheet) : name(name), length(length), m_sheet(sheet) {}

    BOOL OnApply() override
    {
        // The request is made anew at each press, from what the fields hold then.
        m_sheet.AddRequest(new BarReq(name, length));
        return ZOxExtendPropPage::OnApply();
    }

    std::wstring name;
    double length;

private:
    ZOxExtendPropSheet& m_sheet;
};

class SettingsSheet : public Workbench
{
protected:
    SettingsSheet()
    {
        for (BarPage* page : {&first, &second}) {
            sheet.AddPage(page);
            DialogTemplate empty;
            page->CreateIndirect(empty, frame);
        }
    }

    // The pages keep a reference to the sheet, so it is declared before them and outlives them.
    ZOxExtendPropSheet sheet{0, part, nullptr, L"Settings", frame};
    BarPage first{L"a", 1, sheet}, second{L"b", 500, sheet}; // which is too long
};

TEST_F(SettingsSheet, WhatAllPagesAskForIsOneUndoStep)
{
    // The request for b fails at 500, above the limit of 100, and takes a, which alone would pass,
    // back with it.
    sheet.PressButton(PSBTN_APPLYNOW);
    EXPECT_EQ(Describe(part), "") << "all or nothing";
    second.length = 2;
    sheet.PressButton(PSBTN_APPLYNOW);
    EXPECT_EQ(Describe(part), "a 1, b 2");
    EXPECT_EQ(DescribeUndoSteps(part), "Change");
    // Had the refused or the applied requests stayed in the sheet, more than one further a and b
    // would appear.
    sheet.PressButton(PSBTN_APPLYNOW);
    EXPECT_EQ(Describe(part), "a 1, b 2, a 1, b 2") << "nothing is left over from before";
}

} // namespace
