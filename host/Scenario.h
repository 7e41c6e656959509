// Plays a scenario: a text file of what a person does, one step a line. A person can type most steps too.
#pragma once

#include "WyKernel/UnitSystem.h"

#include <filesystem>
#include <functional>
#include <iosfwd>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// A step that cannot be done. It stops the scenario.
struct StepError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

std::string TellCaught(); // in a catch (...): the geometry kernel throws what is no std::exception

// The words of one line. A text in double quotes is one word; where it has one itself, that is written twice.
class Words
{
public:
    static KYxUnitSystem FileUnits(); // centimetres and degrees, whatever the document has
    explicit Words(const std::string& line, const KYxUnitSystem& units = FileUnits());

    bool AtEnd() const { return m_next == m_words.size(); }
    std::string Next(const char* what); // `what` names the word in the error when it is missing
    double Number(const char* what);
    // A length or coordinate in centimetres. Its unit is that of the line unless one stands behind: "9 mm", "4'6"".
    // "1 1/2" are two of them, but for the last one that a step takes: there it is one and a half, as in the fields.
    double Length(const char* what, bool isLast = false);
    // Where more lengths than needed can follow, `each` at a time: refuses pairs of words that may be either.
    void RefuseMixed(size_t needed, size_t each = 1) const;
    void RefuseMixedPlace(size_t needed) const; // where only a value can follow, which may be mixed
    void RefuseLeft() const;                    // behind the lengths, where a name follows
    double Angle(const char* what);             // the same for a turn in radians
    const KYxUnitSimple& GetLengthUnit() const { return m_lengthUnit; } // of the last one that had one
    std::string Value(const char* what); // a number and its unit, where one stands behind, for whoever reads formulas
    // A formula for a length or an angle. One that is a number alone gets the unit of the line.
    std::string WithUnit(const std::string& formula, KYxUnitSimple::ECode type = KYxUnitSimple::Length) const;
    int Integer(const char* what);
    bool Take(const std::string& word);           // takes the next word when it is this one
    std::string TakeEnd(const std::string& word); // the last word, when this one stands before it; or nothing
    std::string Rest(); // the rest of the line as it was written; one quoted text loses its quotes
    // Asked before anything is made: what is left may belong to one of the lengths.
    void ExpectEnd() const;

private:
    // `named` becomes the unit that stands behind the number, if one does.
    double Measure(const char* what, const KYxUnitSimple& plain, KYxUnitSimple& named, bool isLast);

    std::string m_line;
    std::vector<std::string> m_words;
    std::vector<size_t> m_starts;
    size_t m_next = 0;
    KYxUnitSystem m_units;
    KYxUnitSimple m_lengthUnit;
};

class Scenario
{
public:
    using Step = std::function<void(Words&)>;

    explicit Scenario(std::ostream& output) : m_output(output) {}

    // A name of two words, such as "drag entry", comes before one of the first word alone.
    void Add(const std::string& name, Step step) { m_steps[name] = {std::move(step), true}; }
    // What nobody types: he has a mouse and keys, and needs no expectations.
    void AddForPlay(const std::string& name, Step step) { m_steps[name] = {std::move(step), false}; }
    std::ostream& Output() { return m_answer ? *m_answer : m_output; }

    // What Print shows under a name. Several areas may have something to say of one: they print in this order.
    void AddPrint(const std::string& name, std::function<void(std::ostream&)> print);
    void Print(const std::string& name);

    // Runs before every step, whose name it hears, and may refuse it.
    using Check = std::function<void(const std::string& step)>;
    void AddCheck(Check check) { m_checks.push_back(std::move(check)); }

    // Plays one line; empty lines and comments (#) do nothing. Throws a StepError.
    void PlayLine(const std::string& line);

    // Plays a line that a person types, maybe while others play: his numbers are in the units in which he reads them.
    // Answers what it prints, and what was wrong.
    std::string Answer(const std::string& line, const KYxUnitSystem& units);
    bool IsTyped() const { return m_answer; }       // the step that runs
    bool HasStep(const std::string& line) const;    // with which the line begins
    std::vector<std::string> GetTypedSteps() const; // the names of all that can be typed

    // Plays lines one after the other, as PlayLine does. Those after one that opens a modal window play inside it.
    void PlayLines(std::vector<std::string> lines);

    // Plays a file. Answers whether every step could be done; otherwise tells the line and what was wrong.
    bool PlayFile(const std::filesystem::path& file, std::ostream& errors);

    // Plays the next of these lines, also while a step waits for a modal window. False when there is none.
    bool PlayNextLine();

private:
    struct Entry
    {
        Step step;
        bool canBeTyped = true;
    };
    using Steps = std::map<std::string, Entry>;

    Steps::const_iterator FindStep(Words& words) const; // takes its name

    std::ostream& m_output;
    std::ostream* m_answer = nullptr; // while a typed step runs
    KYxUnitSystem m_typedUnits;
    Steps m_steps;
    std::map<std::string, std::vector<std::function<void(std::ostream&)>>> m_prints;
    std::vector<Check> m_checks;
    std::vector<std::string> m_lines;
    size_t m_next = 0;
    size_t m_playing = 0; // the line, from 1; after an error the one in which it came
};
