// The sizes of one member of a family.
#pragma once

#include <initializer_list>
#include <random>
#include <vector>

// The same for the same seed, everywhere.
class Sizes
{
public:
    explicit Sizes(uint32_t seed) : m_numbers(seed) {}

    // Centimetres, to a tenth of a millimetre.
    double operator()(double low, double high) { return low + Below(size_t((high - low) * 100 + 1.5)) / 100.0; }
    double About(double size) { return operator()(-size, size); }
    int Count(int low, int high) { return low + int(Below(size_t(high - low + 1))); }
    bool OneIn(size_t count) { return Below(count) == 0; }
    template <class T> T OneOf(std::initializer_list<T> choices) { return choices.begin()[Below(choices.size())]; }
    template <class T> void Shuffle(std::vector<T>& values)
    {
        for (size_t i = values.size(); i > 1; --i)
            std::swap(values[i - 1], values[Below(i)]);
    }

private:
    size_t Below(size_t count) { return m_numbers() % count; }

    std::mt19937 m_numbers;
};
