/*
 * Looks up message texts by id or name and library modules by number. Inserts replace the
 * placeholders when given, and an id or name that isn't found comes back as readable text.
 */
#include "JAx/Message.h"
#include "JAx/Resources.h"
#include "JAx/Result.h"
#include "JAx/Util.h"
#include "MFC/ExtensionModule.h"

TEST(Message, IsFoundByIdWithItsInserts)
{
    EXPECT_EQ(JAxUtil::LoadJAxMessage(MSG_JAX_NO_PREFERENCE), L"There is no setting %s.");
    EXPECT_EQ(JAxUtil::LoadJAxMessageN(MSG_JAX_NO_PREFERENCE, L"Größe"), L"There is no setting Größe.");
    EXPECT_EQ(JAxResult(MSG_JAX_NO_PREFERENCE, {L"x"}).GetString(), L"There is no setting x.");
    EXPECT_EQ(JAxUtil::LoadJAxMessage({}), L"");
    EXPECT_EQ(JAxUtil::LoadJAxMessage(0x6051FFFF), L"Message 0x6051FFFF") << "never an empty text";
    EXPECT_EQ(JAx::LoadNamedMessage(L"qi_NO_SUCH_PROMPT"), L"qi_NO_SUCH_PROMPT");
}

TEST(Message, ModulesWithResourcesOfTheirOwnHideNoPictures)
{
    constexpr uint32_t kSymbols = 75;
    const HMODULE ours = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll"));
    const HMODULE others = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"HostRes.dll"));
    JAx::RegisterLibrary(ours, 14);
    JAx::RegisterLibrary(others, 77);
    // Neither module was registered under this number; the answer must stay with the first even
    // though another was registered after it.
    EXPECT_EQ(JAx::GetFacilityHInst(kSymbols), ours);
}
