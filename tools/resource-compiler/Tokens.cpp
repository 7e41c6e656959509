/*
 * Turns the bytes of one file into a list of tokens and hands them out in order. The constructor
 * reads the whole file and scans it at once, so faults such as an unclosed quote are thrown there,
 * before the first token can be taken. After that, Peek looks at the token at m_next, and the
 * other methods check its kind before they move on. Decode stands apart: it turns UTF-8 bytes into
 * wide characters.
 */
#include "Tokens.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace {

bool IsWordCharacter(char c)
{
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

class Scanner
{
public:
    Scanner(const std::filesystem::path& file, const std::string& source) : m_file(file), m_source(source) {}

    std::vector<Token> Scan()
    {
        // The End token is added too, so the list is never empty and Peek has a last token to stay
        // on.
        std::vector<Token> tokens;
        do {
            SkipBlanks();
            tokens.push_back(Next());
        } while (tokens.back().kind != Token::End);
        return tokens;
    }

private:
    // Past the end this gives '\0', so callers can look ahead without checking the size.
    char Current(size_t ahead = 0) const { return m_at + ahead < m_source.size() ? m_source[m_at + ahead] : '\0'; }

    void SkipBlanks()
    {
        while (m_at < m_source.size()) {
            const bool isDirective = Current() == '#'; // of a header
            if (isDirective || (Current() == '/' && Current(1) == '/')) {
                // Stops in front of the line break, which the branch for white space then counts.
                m_at = std::min(m_source.find('\n', m_at), m_source.size());
            } else if (Current() == '/' && Current(1) == '*') {
                // If no end is found, npos is cut to size - 2, and the + 2 makes the rest of the
                // file a comment.
                const size_t end = std::min(m_source.find("*/", m_at), m_source.size() - 2) + 2;
                m_line += std::count(m_source.begin() + m_at, m_source.begin() + end, '\n');
                m_at = end;
            } else if (std::isspace(static_cast<unsigned char>(Current()))) {
                m_line += Current() == '\n';
                ++m_at;
            } else {
                return;
            }
        }
    }

    Token Next()
    {
        const char c = Current();
        const int line = m_line;
        // Tests the position, not c, because a zero byte within the file also reads as '\0'.
        if (m_at >= m_source.size())
            return {Token::End, "the end of the file", line};
        if (c == '"')
            return {Token::Text, QuotedText(), line};
        // A sign is one character: -5 becomes the sign - and the number 5.
        if (!IsWordCharacter(c))
            return {Token::Sign, std::string(1, m_source[m_at++]), line};

        const bool isNumber = std::isdigit(static_cast<unsigned char>(c));
        const size_t first = m_at;
        // Letters belong to a number as well, so 0x1F and 1.5 are one token each, while a.b is
        // three.
        while (IsWordCharacter(Current()) || (isNumber && Current() == '.'))
            ++m_at;
        return {isNumber ? Token::Number : Token::Word, m_source.substr(first, m_at - first), line};
    }

    // A doubled quote stands for one: "a""b" gives a"b, but "a" "b" gives two tokens. A text can't
    // run over a line break, so m_line needs no counting here.
    std::string QuotedText()
    {
        std::string text;
        for (++m_at;; ++m_at) {
            const char c = Current();
            if (c == '\0' || c == '\n')
                throw Fault{{m_file, m_line}, "the text has no closing quote"};
            if (c == '"' && Current(1) != '"') {
                ++m_at;
                return text;
            }
            // Steps to the second character of the pair; the loop then steps past it.
            if (c == '"' || c == '\\')
                ++m_at;
            text += c == '\\' ? Escaped() : c;
        }
    }

    char Escaped() const
    {
        switch (Current()) {
        case 'n':
            return '\n';
        case 't':
            return '\t';
        case '"':
        case '\\':
            return Current();
        default:
            throw Fault{{m_file, m_line}, std::string("unknown escape \\") + Current()};
        }
    }

    const std::filesystem::path& m_file;
    const std::string& m_source;
    size_t m_at = 0;
    int m_line = 1;
};

} // namespace

Tokens::Tokens(const std::filesystem::path& file) : m_file(file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        throw Fault{{file, 0}, "cannot be read"};
    const std::string source{std::istreambuf_iterator<char>(stream), {}};
    m_tokens = Scanner(file, source).Scan();
}

// At the end it stays put and returns End again, so a loop that waits for some sign must also test
// for the end.
Token Tokens::Take()
{
    const Token token = Peek();
    if (token.kind != Token::End)
        ++m_next;
    return token;
}

// A text in quotes never matches, even if it is spelled like the word asked for.
bool Tokens::Accept(std::string_view wordOrSign)
{
    const Token& token = Peek();
    if ((token.kind != Token::Word && token.kind != Token::Sign) || token.text != wordOrSign)
        return false;
    ++m_next;
    return true;
}

void Tokens::Expect(std::string_view wordOrSign)
{
    // A failed Accept doesn't move, so the fault names the unexpected token and its line.
    if (!Accept(wordOrSign))
        Fail("expected " + std::string(wordOrSign) + " before " + Peek().text);
}

std::string Tokens::TakeText()
{
    if (Peek().kind != Token::Text)
        Fail("expected a text in quotes before " + Peek().text);
    std::string text = Take().text;
    while (Peek().kind == Token::Text)
        text += Take().text;
    return text;
}

double Tokens::TakeDecimal()
{
    if (Peek().kind != Token::Number)
        Fail("expected a number before " + Peek().text);
    return std::stod(Take().text);
}

std::wstring Decode(const std::string& utf8)
{
    std::wstring text;
    for (size_t i = 0; i < utf8.size();) {
        const unsigned char lead = utf8[i++];
        int more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
        // The mask keeps the payload of the lead byte: C3 A9 has one more byte, C3 & 1F is 3, and
        // 3 << 6 | 29 gives E9.
        uint32_t character = more == 0 ? lead : lead & (0x3F >> more);
        for (; more > 0 && i < utf8.size(); --more)
            character = character << 6 | (utf8[i++] & 0x3F);
        text += static_cast<wchar_t>(character);
    }
    return text;
}
