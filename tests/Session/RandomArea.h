// What a user might do next, made up by chance, for a test that finds what nobody thinks of. Each area adds its actions
// with a static object in a file of its own:
//
//     const RandomArea boxes(3, [](Dice& dice, const KYxPart&) -> Steps { return {Line("box 0 0 0", dice.Size(), 1,
//     1)}; });
#pragma once

#include "ky/Part/Part.h"

#include <random>
#include <sstream>

using Steps = std::vector<std::string>; // of a scenario

// The words of one step, with spaces between them.
template <class... Words> std::string Line(const Words&... words)
{
    std::ostringstream line;
    ((line << words << ' '), ...);
    return line.str().substr(0, line.str().size() - 1);
}

// Falls the same for the same seed, everywhere.
class Dice
{
public:
    explicit Dice(uint32_t seed) : m_numbers(seed) {}

    size_t Below(size_t count) { return m_numbers() % count; }
    bool OneIn(size_t count) { return Below(count) == 0; }
    template <class T, size_t N> const T& From(const T (&choices)[N]) { return choices[Below(N)]; }
    template <class T> const T& From(const std::vector<T>& choices) { return choices[Below(choices.size())]; }

    // Centimetres in halves, so that solids often touch and share planes.
    double Coordinate() { return double(Below(13)) / 2 - 2; }
    double Size() { return double(Below(8) + 1) / 2; }

    // Where the view shows something of the part: "at 1 2 3".
    std::string Place(const KYxPart& part);

private:
    std::mt19937 m_numbers;
};

class RandomArea
{
public:
    using MakeUp = Steps (*)(Dice& dice, const KYxPart& part);

    // What has a greater weight is done more often.
    RandomArea(size_t weight, MakeUp makeUp);

    static Steps MakeUpAction(Dice& dice, const KYxPart& part);
};
