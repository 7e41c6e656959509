// Splits headers and scripts into words, numbers, texts and signs, and remembers where each stood.
#pragma once

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

struct Place
{
    std::filesystem::path file;
    int line = 0;
};

struct Fault
{
    Place place;
    std::string text;
};

struct Token
{
    enum Kind
    {
        Word,
        Number,
        Text,
        Sign,
        End
    };

    Kind kind = End;
    std::string text;
    int line = 0;
};

// A place in the tokens of one file. What a caller asks for and doesn't find is thrown as a Fault.
class Tokens
{
public:
    explicit Tokens(const std::filesystem::path& file);

    const Token& Peek(size_t ahead = 0) const { return m_tokens[std::min(m_next + ahead, m_tokens.size() - 1)]; }
    Token Take();
    bool IsAtEnd() const { return Peek().kind == Token::End; }
    bool Accept(std::string_view wordOrSign);
    void Expect(std::string_view wordOrSign);

    std::string TakeText(); // neighbouring texts are one
    double TakeDecimal();

    Place Here() const { return {m_file, Peek().line}; }
    [[noreturn]] void Fail(const std::string& text) const { throw Fault{Here(), text}; }

private:
    std::filesystem::path m_file;
    std::vector<Token> m_tokens;
    size_t m_next = 0;
};

std::wstring Decode(const std::string& utf8);
