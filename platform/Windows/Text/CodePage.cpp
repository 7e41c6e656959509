#include "Windows/Text/CodePage.h"

#include <iconv.h>

#include <algorithm>
#include <map>
#include <memory>

namespace {

struct CodePage
{
    int number;
    int charSet;
    const char* encoding;
};
constexpr CodePage kCodePages[] = {
    {1252, 0, "CP1252"},      {1250, 238, "CP1250"}, {1251, 204, "CP1251"}, {1253, 161, "CP1253"},
    {1254, 162, "CP1254"},    {1255, 177, "CP1255"}, {1256, 178, "CP1256"}, {1257, 186, "CP1257"},
    {1258, 163, "CP1258"},    {874, 222, "CP874"},   {932, 128, "CP932"},   {936, 134, "CP936"},
    {949, 129, "CP949"},      {950, 136, "CP950"},   {1361, 130, "CP1361"}, {437, 255, "CP437"},
    {10000, 77, "MACINTOSH"},
};

const CodePage& FindPage(int number)
{
    const auto* page = std::ranges::find(kCodePages, number, &CodePage::number);
    return page != std::end(kCodePages) ? *page : kCodePages[0];
}

class Converter
{
public:
    Converter(const char* to, const char* from) : m_converter(iconv_open(to, from)) {}
    Converter(const Converter&) = delete;
    Converter& operator=(const Converter&) = delete;
    ~Converter()
    {
        if (IsOpen())
            iconv_close(m_converter);
    }

    // Empty when the bytes can't be converted.
    std::string Convert(std::string_view bytes) const
    {
        if (!IsOpen())
            return {};
        std::string result(bytes.size() * sizeof(wchar_t) + 8, '\0');
        char* in = const_cast<char*>(bytes.data());
        char* out = result.data();
        size_t inLeft = bytes.size(), outLeft = result.size();
        const bool isDone = iconv(m_converter, &in, &inLeft, &out, &outLeft) != size_t(-1) &&
                            iconv(m_converter, nullptr, nullptr, &out, &outLeft) != size_t(-1);
        result.resize(isDone ? result.size() - outLeft : 0);
        if (!isDone)
            iconv(m_converter, nullptr, nullptr, nullptr, nullptr);
        return result;
    }

private:
    bool IsOpen() const { return m_converter != iconv_t(-1); }

    iconv_t m_converter;
};

const Converter& FindConverter(int codePage, bool toWide)
{
    static std::map<std::pair<int, bool>, std::unique_ptr<Converter>> converters;
    std::unique_ptr<Converter>& converter = converters[{codePage, toWide}];
    if (!converter) {
        const char* encoding = FindPage(codePage).encoding;
        converter = toWide ? std::make_unique<Converter>("WCHAR_T", encoding)
                           : std::make_unique<Converter>(encoding, "WCHAR_T");
    }
    return *converter;
}

} // namespace

int PkCodePage::CharSetToCodePage(int charSet)
{
    const auto* page = std::ranges::find(kCodePages, charSet, &CodePage::charSet);
    return page != std::end(kCodePages) ? page->number : 1252;
}

int PkCodePage::CodePageToCharSet(int codePage)
{
    const auto* page = std::ranges::find(kCodePages, codePage, &CodePage::number);
    return page != std::end(kCodePages) ? page->charSet : 1;
}

std::string PkCodePage::FromUnicode(std::wstring_view text, int codePage)
{
    const Converter& converter = FindConverter(codePage, false);
    std::string bytes;
    for (const wchar_t character : text) {
        const std::string converted = converter.Convert({reinterpret_cast<const char*>(&character), sizeof character});
        bytes += converted.empty() ? "?" : converted;
    }
    return bytes;
}

std::wstring PkCodePage::ToUnicode(std::string_view bytes, int codePage)
{
    const std::string converted = FindConverter(codePage, true).Convert(bytes);
    std::wstring text(converted.size() / sizeof(wchar_t), L'\0');
    converted.copy(reinterpret_cast<char*>(text.data()), text.size() * sizeof(wchar_t));
    return text;
}

bool PkCodePage::IsLeadByte(uint8_t byte, int codePage)
{
    const auto isIn = [byte](int first, int last) { return byte >= first && byte <= last; };
    switch (codePage) {
    case 932:
        return isIn(0x81, 0x9F) || isIn(0xE0, 0xFC);
    case 936:
    case 949:
    case 950:
        return isIn(0x81, 0xFE);
    case 1361:
        return isIn(0x84, 0xD3) || isIn(0xD8, 0xDE) || isIn(0xE0, 0xF9);
    }
    return false;
}
