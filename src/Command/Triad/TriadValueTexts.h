// The values of a triad as texts: numbers with units, or equations with names of parameters.
#pragma once

#include "ZOUI/TriadTypes.h"

#include <array>
#include <string>

struct QVxTriadValueText
{
    std::wstring equation; // gives the value
    std::wstring entered;  // what was entered last, even if it was refused

    bool operator==(const QVxTriadValueText&) const = default;
};

class QVxTriadValueTexts
{
public:
    using EHotZone = WAxTriadTypes::EHotZone;

    // Null for the hot zones that have no value of their own: spheres and planes change those of the axes.
    QVxTriadValueText* Find(EHotZone zone);
    const QVxTriadValueText* Find(EHotZone zone) const { return const_cast<QVxTriadValueTexts*>(this)->Find(zone); }

    QVxTriadValueText& operator[](EHotZone zone) { return *Find(zone); }
    const QVxTriadValueText& operator[](EHotZone zone) const { return *Find(zone); }

    void ClearEquations();
    void ClearEntered();

    static const wchar_t* GetDefault(EHotZone zone); // stands for an empty text

private:
    std::array<QVxTriadValueText, 17> m_texts;
};
