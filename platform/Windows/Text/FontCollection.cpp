#include "Windows/Text/FontCollection.h"

#include "Windows/Text/Format.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Of "de_DE.UTF-8" it is "de-DE". Without a country it is no name of a locale here.
std::wstring LocaleName(std::initializer_list<const char*> variables)
{
    for (const char* variable : variables) {
        const char* value = std::getenv(variable);
        if (!value || !*value)
            continue;
        std::wstring name = FromUtf8(value);
        name.resize(std::min(name.size(), name.find_first_of(L".@")));
        std::ranges::replace(name, L'_', L'-');
        return name.find(L'-') != name.npos ? name : L"en-US";
    }
    return L"en-US";
}

} // namespace

std::wstring GetUserDefaultLocaleName()
{
    return LocaleName({"LC_ALL", "LC_MESSAGES", "LANG"});
}

std::wstring GetSystemDefaultLocaleName()
{
    return LocaleName({"LANG"});
}

std::wstring FontFamilyNames::Find(std::wstring_view locale) const
{
    std::wstring small(locale);
    for (wchar_t& letter : small)
        if (letter >= L'A' && letter <= L'Z')
            letter += L'a' - L'A';
    const auto found = byLocale.find(small);
    return found != byLocale.end() ? found->second : std::wstring();
}

const std::vector<FontFamilyNames>& GetSystemFontCollection()
{
    static const std::vector<FontFamilyNames> families = {
        {{{L"en-us", L"MS Gothic"}, {L"ja-jp", L"ＭＳ ゴシック"}}},
        {{{L"en-us", L"MS PGothic"}, {L"ja-jp", L"ＭＳ Ｐゴシック"}}},
        {{{L"en-us", L"MS Mincho"}, {L"ja-jp", L"ＭＳ 明朝"}}},
        {{{L"en-us", L"MS PMincho"}, {L"ja-jp", L"ＭＳ Ｐ明朝"}}},
        {{{L"en-us", L"Meiryo"}, {L"ja-jp", L"メイリオ"}}},
        {{{L"en-us", L"Yu Gothic"}, {L"ja-jp", L"游ゴシック"}}},
        {{{L"en-us", L"Yu Mincho"}, {L"ja-jp", L"游明朝"}}},
        {{{L"en-us", L"SimSun"}, {L"zh-cn", L"宋体"}}},
        {{{L"en-us", L"SimHei"}, {L"zh-cn", L"黑体"}}},
        {{{L"en-us", L"KaiTi"}, {L"zh-cn", L"楷体"}}},
        {{{L"en-us", L"FangSong"}, {L"zh-cn", L"仿宋"}}},
        {{{L"en-us", L"Microsoft YaHei"}, {L"zh-cn", L"微软雅黑"}}},
        {{{L"en-us", L"MingLiU"}, {L"zh-tw", L"細明體"}}},
        {{{L"en-us", L"PMingLiU"}, {L"zh-tw", L"新細明體"}}},
        {{{L"en-us", L"DFKai-SB"}, {L"zh-tw", L"標楷體"}}},
        {{{L"en-us", L"Microsoft JhengHei"}, {L"zh-tw", L"微軟正黑體"}}},
        {{{L"en-us", L"Batang"}, {L"ko-kr", L"바탕"}}},
        {{{L"en-us", L"Dotum"}, {L"ko-kr", L"돋움"}}},
        {{{L"en-us", L"Gulim"}, {L"ko-kr", L"굴림"}}},
        {{{L"en-us", L"Gungsuh"}, {L"ko-kr", L"궁서"}}},
        {{{L"en-us", L"Malgun Gothic"}, {L"ko-kr", L"맑은 고딕"}}},
    };
    return families;
}
