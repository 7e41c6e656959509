/*
 * Picks names with their numbers or texts out of C++ headers, and reads the number expressions of
 * scripts with them. ReadHeader doesn't parse C++: it looks for a name followed by `=`, a comma or
 * a closing brace and passes over the rest. Lookups try the object's own maps first and then
 * `m_outer`, which is not owned and must outlive this object.
 */
#include "Names.h"

void Names::ReadHeader(const std::filesystem::path& file)
{
    Tokens tokens(file);
    // After `A = 5, B, C` the name B gets 6 and C gets 7.
    uint32_t previous = 0; // an enumerator without a number follows the one before
    while (!tokens.IsAtEnd()) {
        const Place place = tokens.Here();
        const Token name = tokens.Take();
        if (name.kind != Token::Word)
            continue;
        // Lets the text of an array be found too, as in `name[] = L"text"`.
        if (tokens.Accept("["))
            tokens.Accept("]");
        // A name that already has a number keeps it when it turns up again in some list. An `=`
        // does replace it.
        if ((tokens.Peek().text == "," || tokens.Peek().text == "}") && !m_numbers.contains(name.text))
            Add(name.text, ++previous, place);
        if (!tokens.Accept("="))
            continue;
        tokens.Accept("L");
        try {
            // The value may use names read earlier. If it can't be read, the exception comes
            // before `previous` or the maps change.
            if (tokens.Peek().kind == Token::Text)
                m_texts[name.text] = tokens.TakeText();
            else
                Add(name.text, previous = TakeNumber(tokens), place);
        } catch (const Fault&) {
            // Other C++ code. A script that wants this name is told that it is unknown.
        }
    }
}

void Names::Add(const std::string& name, uint32_t number, const Place& place)
{
    m_numbers[name] = number;
    if (name.starts_with("ID_"))
        m_commands.push_back({name, number, place});
}

// Existing entries win, both for texts and for numbers. Numbers that are not commands stay private
// to their area.
void Names::AddCommon(const Names& area)
{
    m_texts.insert(area.m_texts.begin(), area.m_texts.end());
    for (const CommandName& command : area.m_commands)
        m_numbers.try_emplace(command.name, command.number);
}

std::optional<uint32_t> Names::Number(const std::string& name) const
{
    if (const auto found = m_numbers.find(name); found != m_numbers.end())
        return found->second;
    return m_outer ? m_outer->Number(name) : std::nullopt;
}

std::optional<std::string> Names::Text(const std::string& name) const
{
    if (const auto found = m_texts.find(name); found != m_texts.end())
        return found->second;
    return m_outer ? m_outer->Text(name) : std::nullopt;
}

bool Names::HasText(const std::string& text) const
{
    const auto isSame = [&](const auto& entry) { return entry.second == text; };
    return std::ranges::any_of(m_texts, isSame) || (m_outer && m_outer->HasText(text));
}

// Works strictly from left to right, without the precedence of C++: `1 | 1 + 1` gives 2 here, not
// 3.
uint32_t Names::TakeNumber(Tokens& tokens) const
{
    uint32_t number = TakeOperand(tokens);
    for (;;) {
        if (tokens.Accept("|"))
            number |= TakeOperand(tokens);
        else if (tokens.Accept("+"))
            number += TakeOperand(tokens);
        else
            return number;
    }
}

// With a style of 6, `NOT 2 | 8` first leaves 4 and then gives 12. A `+` is not taken here.
uint32_t Names::TakeStyle(Tokens& tokens, uint32_t style) const
{
    do {
        if (tokens.Accept("NOT"))
            style &= ~TakeOperand(tokens);
        else
            style |= TakeOperand(tokens);
    } while (tokens.Accept("|"));
    return style;
}

uint32_t Names::TakeOperand(Tokens& tokens) const
{
    // Wraps around in 32 bits, so -1 becomes 0xFFFFFFFF; callers that want a signed value cast it
    // back.
    if (tokens.Accept("-"))
        return -TakeOperand(tokens);
    const Token& token = tokens.Peek();
    if (token.kind == Token::Number) {
        size_t length = 0;
        // Base 0 reads 0x10 as 16 and 010 as 8. The length check refuses a number with something
        // left behind it, such as 12ab.
        const unsigned long number = std::stoul(token.text, &length, 0);
        if (length != token.text.size() || number > UINT32_MAX)
            tokens.Fail(token.text + " is no whole number of 32 bits");
        tokens.Take();
        return static_cast<uint32_t>(number);
    }
    if (token.kind != Token::Word)
        tokens.Fail("expected a number before " + token.text);
    const auto number = Number(token.text);
    if (!number)
        tokens.Fail("unknown name " + token.text);
    tokens.Take();
    return *number;
}
