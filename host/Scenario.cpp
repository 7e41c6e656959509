/*
 * Splits a line into words, finds the step it names and runs it. PlayFile reads the lines of a
 * scenario and PlayNextLine takes them one at a time, while Answer plays a single typed line and
 * returns its output as text. Both ways lead to PlayLine, where a step takes its arguments from a
 * Words object in order and reports trouble by throwing. A step may open a modal window in which
 * further lines are played, so m_answer, m_next and m_playing are set with nesting in mind.
 */
#include "Scenario.h"

#include "Text.h"
#include "Windows/Text/TypedNumber.h"
#include "WyKernel/UnitEquationParser.h"

#include <charconv>
#include <fstream>
#include <ostream>
#include <span>
#include <sstream>

// May only be called while an exception is being handled: it throws that one again to learn its
// type, and without one the program would end.
std::string TellCaught()
{
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "The geometry kernel has failed.";
    }
}

// A length without a unit in a scenario counts in hundredths of a metre, so 250 is 2.5 m.
KYxUnitSystem Words::FileUnits()
{
    KYxUnitSystem units;
    units.SetLength({KYxUnitSimple::Metre, 0.01});
    return units;
}

// Each word is stored with the place where it starts in the line, under the same index. Later code
// uses that place to see whether a word was quoted and to get back the raw text.
Words::Words(const std::string& line, const KYxUnitSystem& units)
    : m_line(line), m_units(units), m_lengthUnit(units.Length())
{
    size_t i = 0;
    while (true) {
        i = line.find_first_not_of(" \t\r", i);
        if (i == std::string::npos)
            return;
        m_starts.push_back(i);
        if (line[i] != '"') {
            const size_t end = std::min(line.find_first_of(" \t\r", i), line.size());
            m_words.push_back(line.substr(i, end - i));
            i = end;
            continue;
        }
        std::string& word = m_words.emplace_back();
        // Two quotes in a row stand for one within the word: "a ""b""" is read as a "b". A single
        // quote ends the word, also when no blank follows it.
        for (++i;; ++i) {
            const size_t end = line.find('"', i);
            if (end == std::string::npos)
                throw StepError("a quote is not closed");
            word += line.substr(i, end - i);
            i = end + 1;
            if (i == line.size() || line[i] != '"')
                break;
            word += '"';
        }
    }
}

std::string Words::Next(const char* what)
{
    if (AtEnd())
        throw StepError(std::string("missing: ") + what);
    return m_words[m_next++];
}

namespace {
// It may be a fraction, as inches often are. What stands behind the number is left in the text.
double TakeNumber(std::string& text, const char* what)
{
    // The divisor stays 1 without a slash. "3/8in" gives 0.375 and leaves "in" in the text.
    double value = 0, divisor = 1;
    const std::string number = ToUtf8(WithDecimalPoint(FromUtf8(text)));
    const char* const end = number.data() + number.size();
    std::from_chars_result read = std::from_chars(number.data(), end, value);
    if (read.ec == std::errc() && read.ptr != end && *read.ptr == '/')
        read = std::from_chars(read.ptr + 1, end, divisor);
    // The test of the quotient also refuses a division by zero, as in "1/0". The text is still
    // whole here and can be quoted in the message.
    if (read.ec != std::errc() || !std::isfinite(value / divisor))
        throw StepError("'" + text + "' is no number (" + what + ")");
    text = read.ptr;
    return value / divisor;
}

// True for "1 3/8" and "-1 3/8": a whole number followed by digits and a slash. A whole part of
// "0" doesn't count, and what stands behind the slash isn't looked at.
bool AreMixed(const std::string& whole, const std::string& fraction)
{
    constexpr const char* kDigits = "0123456789";
    const size_t slash = fraction.find_first_not_of(kDigits);
    return whole.find_first_not_of(kDigits, whole.starts_with('-')) == std::string::npos && whole != "0" && slash > 0 &&
           slash != std::string::npos && fraction[slash] == '/';
}

// True for 4' followed by 6 or 6in. A second word with a foot mark of its own is a separate value.
bool AreFeetAndInches(const std::string& feet, const std::string& inches)
{
    return feet.ends_with('\'') && std::isdigit(static_cast<unsigned char>(inches[0])) && inches != "0" &&
           inches.find('\'') == std::string::npos;
}

// A rough test: all that doesn't start with a letter counts, such as "-2" or ".5". Units and
// keywords do start with one.
bool IsNumber(const std::string& word)
{
    return !std::isalpha(static_cast<unsigned char>(word[0]));
}

// Looks at each pair of neighbours that might be one value, and throws at the first one beyond the
// allowed number. The count goes down only for such a pair, because the test before it fails for
// the others.
void RefuseMixedIn(std::span<const std::string> words, size_t allowed = 0)
{
    for (size_t i = 1; i < words.size(); ++i) {
        const bool hasFeet = AreFeetAndInches(words[i - 1], words[i]);
        if ((hasFeet || AreMixed(words[i - 1], words[i])) && allowed-- == 0)
            throw StepError("'" + words[i - 1] + " " + words[i] + "' can be one value or two: write " +
                            (hasFeet ? "it without the blank, or both in inches" : "decimals, or a unit behind each"));
    }
}

// A unit of another type comes back as an empty one, so callers need only one test for unknown and
// unfitting names.
KYxUnitSimple FindUnit(std::string name, KYxUnitSimple::ECode type)
{
    name.erase(0, name.find_first_not_of(' ')); // of "9 mm"
    const KYxUnitSimple unit = KYxUnitSimple::FromText(FromUtf8(name));
    return unit.Type() == type ? unit : KYxUnitSimple();
}
} // namespace

double Words::Number(const char* what)
{
    const std::string word = Next(what);
    std::string rest = word;
    const double value = TakeNumber(rest, what);
    if (!rest.empty())
        throw StepError("'" + word + "' is no number (" + what + ")");
    return value;
}

// Returns the value in internal units and sets `named` only if the line names a unit. With isLast,
// "1 3/8 in" is one value: 1, then 0.375 is added, then the unit is taken from the third word.
// Elsewhere a fraction stays a value of its own, because it could be the next argument.
double Words::Measure(const char* what, const KYxUnitSimple& plain, KYxUnitSimple& named, bool isLast)
{
    const std::string word = Next(what);
    std::string rest = word;
    double value = TakeNumber(rest, what);
    if (isLast && !AtEnd() && AreMixed(word, m_words[m_next])) {
        rest = Next(what);
        // The fraction follows the sign of the whole part: "-1 3/8" is -1.375, not -0.625.
        value += std::copysign(TakeNumber(rest, what), value);
    }
    KYxUnitSimple unit = FindUnit(rest, plain.Type());
    if (!rest.empty() && !unit) { // "4'6"", as in the fields
        const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(FromUtf8(word), KYxUnitContext(nullptr));
        const auto* length = dynamic_cast<const KYxExprNumeric*>(tree.get());
        if (!length || length->GetUnit().BaseType() != plain.Dimension())
            throw StepError("'" + word + "' can't be read (" + what + ")");
        named = KYxUnitSimple::Inch;
        // The parser has already applied the units, so no factor is used here.
        return length->GetValue();
    }
    if (rest.empty() && !AtEnd() && m_line[m_starts[m_next]] != '"') { // a text in quotes is a name
        unit = FindUnit(m_words[m_next], plain.Type());
        // Moves on only if the word was a unit; otherwise it stays for the next reader.
        m_next += bool(unit);
    }
    if (!unit)
        return value * plain.InternalFactor();
    named = unit;
    return value * unit.InternalFactor();
}

// Remembers the unit that was named last in m_lengthUnit; until one is named that is the unit of
// the line.
double Words::Length(const char* what, bool isLast)
{
    return Measure(what, m_units.Length(), m_lengthUnit, isLast);
}

double Words::Angle(const char* what)
{
    KYxUnitSimple named;
    return Measure(what, m_units.Angle(), named, false);
}

// Finds lines that hold more numbers than needed because values were split by a blank. With three
// coordinates to a place, "1 3/8 2 3" has 4 numbers, which aren't whole places, so the first
// doubtful pair is refused. Six numbers could be two places and two such pairs pass, but a third
// is refused, since three pairs could be a single place. `each` must not be 0.
void Words::RefuseMixed(size_t needed, size_t each) const
{
    const auto next = std::span(m_words).subspan(m_next);
    const auto count = size_t(std::ranges::count_if(next, IsNumber));
    if (count > needed) // whole places stay whole only if as many pairs are one value as a place has coordinates
        RefuseMixedIn(next, count % each ? 0 : each - 1);
}

void Words::RefuseMixedPlace(size_t needed) const
{
    const auto next = std::span(m_words).subspan(m_next);
    // More numbers than needed means at least that many words, so the first needed + 1 of them
    // exist.
    if (std::cmp_greater(std::ranges::count_if(next, IsNumber), needed))
        RefuseMixedIn(next.first(needed + 1));
}

// Goes through the whole line, also the words already taken, since the pair may stand far ahead of
// the number that is left. Returns normally if there is none.
void Words::RefuseLeft() const
{
    if (!AtEnd() && m_line[m_starts[m_next]] != '"' && IsNumber(m_words[m_next]))
        RefuseMixedIn(m_words); // that is why one is left
}

// Keeps the value as text and joins a unit that stands apart: "2" and "in" become "2 in".
std::string Words::Value(const char* what)
{
    const std::string number = Next(what);
    const bool hasUnit = !AtEnd() && KYxUnitSimple::FromText(FromUtf8(m_words[m_next]));
    return hasUnit ? number + " " + m_words[m_next++] : number;
}

// Only a bare number gets the unit of the line. A formula stays as it is, and so does a number
// whose type is neither length nor angle.
std::string Words::WithUnit(const std::string& formula, KYxUnitSimple::ECode type) const
{
    const KYxUnitSimple& unit = type == KYxUnitSimple::Angle ? m_units.Angle() : m_units.Length();
    const bool isNumber = unit.Type() == type && ReadTypedNumber(FromUtf8(formula));
    return isNumber ? formula + " " + ToUtf8(unit.GetText()) : formula;
}

int Words::Integer(const char* what)
{
    const double value = Number(what);
    if (value != std::floor(value) || std::abs(value) > 4294967295.0)
        throw StepError(std::string(what) + " must be a whole number");
    // Numbers up to 32 bits without a sign are allowed, and the large ones become negative:
    // 4294967295 gives -1, which turns back into the same UINT. The step over int64_t is needed
    // because a double beyond the range of int can't be cast to it directly.
    return static_cast<int>(static_cast<int64_t>(value));
}

bool Words::Take(const std::string& word)
{
    if (AtEnd() || m_words[m_next] != word)
        return false;
    ++m_next;
    return true;
}

// Takes a pair from the end of the line, so that it needn't be read in order: with "as" and a line
// that ends in "as bolt" it returns "bolt". Both words must still be unread, or the result is
// empty and nothing changes.
std::string Words::TakeEnd(const std::string& word)
{
    if (m_words.size() < m_next + 2 || m_words[m_words.size() - 2] != word)
        return {};
    const std::string last = m_words.back();
    m_words.resize(m_words.size() - 2);
    return last;
}

// Uses up the line. A single word comes without its quotes; several come as they were written,
// quotes and inner blanks included, with only the end trimmed.
std::string Words::Rest()
{
    if (AtEnd())
        return {};
    const size_t next = std::exchange(m_next, m_words.size());
    if (next + 1 == m_words.size())
        return m_words[next]; // quotes keep its blanks
    const std::string rest = m_line.substr(m_starts[next]);
    return rest.substr(0, rest.find_last_not_of(" \t\r") + 1);
}

void Words::ExpectEnd() const
{
    if (AtEnd())
        return;
    // Throws a more helpful message if a value split by a blank explains the surplus.
    RefuseLeft();
    throw StepError("'" + m_words[m_next] + "' is too much");
}

void Scenario::AddPrint(const std::string& name, std::function<void(std::ostream&)> print)
{
    // A name can have several functions; Print runs them in the order in which they were added.
    m_prints[name].push_back(std::move(print));
}

void Scenario::Print(const std::string& name)
{
    const auto found = m_prints.find(name);
    if (found == m_prints.end())
        throw StepError("there is nothing called '" + name + "' to print");
    for (const auto& print : found->second)
        print(Output());
}

// A step's name may consist of two words, and the longer name wins over the first word alone. The
// sorted map holds the candidates side by side from "name " on. Take uses up the second word only
// if it matches, so otherwise it remains as an argument.
Scenario::Steps::const_iterator Scenario::FindStep(Words& words) const
{
    const std::string name = words.Next("step");
    if (!words.AtEnd())
        for (auto longer = m_steps.lower_bound(name + " ");
             longer != m_steps.end() && longer->first.starts_with(name + " "); ++longer)
            if (words.Take(longer->first.substr(name.size() + 1)))
                return longer;
    return m_steps.find(name);
}

void Scenario::PlayLine(const std::string& line)
{
    const size_t start = line.find_first_not_of(" \t\r");
    if (start == std::string::npos || line[start] == '#')
        return;
    Words words = IsTyped() ? Words(line, m_typedUnits) : Words(line);
    const auto found = FindStep(words);
    // The line is split anew for the message, because the first word has already been taken from
    // the other object.
    if (found == m_steps.end())
        throw StepError("unknown step '" + Words(line).Next("step") + "'");
    const auto& [name, entry] = *found;
    if (IsTyped() && !entry.canBeTyped)
        throw StepError("'" + name + "' only makes sense in a scenario");
    // A check that throws keeps the step from running at all.
    for (const Check& check : m_checks)
        check(name);
    entry.step(words);
    // By now the step is done. What is left over is an error in a scenario, while someone who
    // types is merely told.
    if (!IsTyped())
        return words.ExpectEnd();
    if (!words.AtEnd())
        Output() << "It is done without '" << words.Rest() << "'.\n";
}

// --- Typed lines -----------------------------------------------------------------------------------------------------

std::string Scenario::Answer(const std::string& line, const KYxUnitSystem& units)
{
    m_typedUnits = units;
    std::ostringstream answer;
    std::ostream* const outer = std::exchange(m_answer, &answer);
    try {
        PlayLine(line);
    } catch (...) {
        // PlayNextLine sets m_answer to null and doesn't restore it when its line throws. Null
        // here thus means that the error belongs to the scenario, which has to stop. Otherwise it
        // becomes part of the answer. Either way the exchange puts the outer stream back first.
        if (!std::exchange(m_answer, outer))
            throw; // it came in a line of the scenario that played inside the step's modal window
        answer << TellCaught() << "\n";
    }
    m_answer = outer;
    return answer.str();
}

bool Scenario::HasStep(const std::string& line) const
{
    // Only the first word is compared, so this tells whether a line looks like a step, not whether
    // it can be played. A remark counts as one, a blank line doesn't.
    std::istringstream stream(line); // its quotes may not be closed
    std::string name;
    stream >> name;
    const auto first = m_steps.lower_bound(name);
    return name.starts_with('#') ||
           (first != m_steps.end() && (first->first == name || first->first.starts_with(name + " ")));
}

std::vector<std::string> Scenario::GetTypedSteps() const
{
    std::vector<std::string> names;
    for (const auto& [name, entry] : m_steps)
        if (entry.canBeTyped)
            names.push_back(name);
    return names;
}

// --- Files -----------------------------------------------------------------------------------------------------------

bool Scenario::PlayNextLine()
{
    if (m_next == m_lines.size())
        return false;
    // Counts from 1, as editors do. The old number and stream are put back only when the line
    // succeeds; after an error m_playing still names the line that failed, and PlayFile reports
    // it.
    const size_t outer = std::exchange(m_playing, m_next + 1); // it waits for its modal window
    std::ostream* const typed = std::exchange(m_answer, nullptr);
    // m_next moves on before the line plays, so that a call from within its modal window takes the
    // following line. The step works on a reference into m_lines, which must not be replaced
    // meanwhile.
    PlayLine(m_lines[m_next++]);
    m_answer = typed;
    m_playing = outer;
    return true;
}

void Scenario::PlayLines(std::vector<std::string> lines)
{
    m_lines = std::move(lines);
    m_next = m_playing = 0;
    while (PlayNextLine()) {
    }
}

bool Scenario::PlayFile(const std::filesystem::path& file, std::ostream& errors)
{
    std::ifstream stream(file);
    // On some systems a folder can be opened as a stream, and it would then look like an empty
    // scenario.
    if (!stream || std::filesystem::is_directory(file)) {
        errors << file.string() << ": cannot be read\n";
        return false;
    }
    std::vector<std::string> lines;
    // A carriage return may remain at the end of a line; Words treats it as a blank.
    for (std::string line; std::getline(stream, line);)
        lines.push_back(line);
    constexpr std::string_view kMark = "\xEF\xBB\xBF"; // some editors put it in front of a text
    // Left in place, the mark would become part of the first word, and that step would be unknown.
    if (!lines.empty() && lines.front().starts_with(kMark))
        lines.front().erase(0, kMark.size());
    try {
        PlayLines(std::move(lines));
    } catch (...) {
        // What the steps have printed comes out before the error, also when both streams end in
        // the same place.
        m_output.flush();
        errors << file.filename().string() << ":" << m_playing << ": " << TellCaught() << "\n";
        return false;
    }
    return true;
}
