// Whoever opens a menu by its key starts each line by one, too.
#include "Bench.h"
#include "Text.h"
#include "Windows/Menu.h"
#include "ZOUI/Frame/MainFrame.h"

namespace {
// The lower-case letter after the first "&", so "&File" gives f and also clashes with "&format".
// Zero stands for an item without a mark.
wchar_t GetKey(const MenuItem& item)
{
    const size_t mark = item.text.find(L'&');
    return mark == std::wstring::npos ? L'\0' : std::towlower(item.text.at(mark + 1));
}

void ExpectOwnKeys(HMENU menu, const std::wstring& path)
{
    // New for each call, so the same key may appear again in a submenu.
    std::map<wchar_t, std::wstring> owners;
    for (const MenuItem& item : menu->items) {
        const std::wstring name = path + L" > " + GetPlainText(item);
        if (item.submenu)
            ExpectOwnKeys(item.submenu, name);
        if (const wchar_t key = GetKey(item)) {
            // A key that is already there keeps its first owner, whom the message names.
            const auto [owner, isFree] = owners.emplace(key, name);
            EXPECT_TRUE(isFree) << ToUtf8(name) << " has the key of " << ToUtf8(owner->second);
        } else
            EXPECT_TRUE(GetPlainText(item).empty()) << ToUtf8(name) << " has no key";
    }
}
} // namespace

TEST(MenuKeys, AreUniqueInEachMenu)
{
    Bench bench;
    bench.Play({"part"});
    ExpectOwnKeys(bench.GetApplication().GetFrame()->GetMenuBar(), L"");
}
