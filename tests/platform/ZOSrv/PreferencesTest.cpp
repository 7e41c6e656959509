// What the user chose and typed, as the next session finds it.
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/Util.h"

TEST(PreferencesTest, LastAndStartWithTheirDefaults)
{
    ZOxSelectionPreferences* selection = KAxUtil::GetPreferences()->GetSelectionPreferences();
    EXPECT_TRUE(selection->GetEnablePrehighlight());
    selection->SetEnablePrehighlight(false);
    ZOxTranscriptPreferences().SetTranscriptDir(L"/tmp/Größe");
    ZOxMostRecentValuePreferences().SetLinearMRV({L"25 mm", L"1/8 in"});

    // A new object has to find what was set through another one, so the value can't live in that
    // object alone.
    EXPECT_FALSE(ZOxPreferences().GetSelectionPreferences()->GetEnablePrehighlight());
    EXPECT_EQ(ZOxTranscriptPreferences().GetTranscriptDir(), L"/tmp/Größe");
    EXPECT_EQ(ZOxMostRecentValuePreferences().GetLinearMRV(), (std::vector<std::wstring>{L"25 mm", L"1/8 in"}));
    // Setting the linear values leaves the angular ones as they were.
    EXPECT_TRUE(ZOxMostRecentValuePreferences().GetAngularMRV().empty());
}

TEST(PreferencesTest, RecentValuesStandNewestFirstAndOnce)
{
    // The second 1 mm moves the value to the front instead of adding an entry, while 5 mN and 5 MN
    // stay two values because case counts.
    for (const wchar_t* value : {L"1 mm", L"5 mN", L"5 MN", L"1 mm"})
        ZOxReg::SetMRU(L"Plane", L"Distance", value);
    ZOxReg::SetMRU(L"Plane", L"Angle", L"90 deg");
    EXPECT_EQ(ZOxReg::GetMRUs(L"Plane", L"Distance"), (std::vector<std::wstring>{L"1 mm", L"5 MN", L"5 mN"}));

    // The list drops its oldest entries: after 100 more values the newest, 99, stands first, and
    // between 10 and 99 remain.
    for (int i = 0; i < 100; ++i)
        ZOxReg::SetMRU(L"Plane", L"Distance", std::to_wstring(i));
    const std::vector<std::wstring> values = ZOxReg::GetMRUs(L"Plane", L"Distance");
    EXPECT_EQ(values.front(), L"99");
    EXPECT_GE(values.size(), 10u); // a menu shows so many
    EXPECT_LT(values.size(), 100u);
}
