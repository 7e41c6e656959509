// Converts between drawing units and twips, and remembers the exact value behind each count of twips, so that sizes and
// indents survive the way there and back.
#pragma once

#include <unordered_map>

class CScaleCorrection
{
public:
    enum Kind
    {
        kLengths = 0,
        kHeights = 1
    };

    explicit CScaleCorrection(Kind kind) : m_kind(kind) {}

    // So many twips are as long as the reference. What was remembered holds for one scale only.
    void SetTwipSize(int twips);
    void SetReference(double value);
    int GetTwipSize() const { return m_twipSize; }
    double GetReference() const { return m_reference; }
    Kind GetKind() const { return m_kind; }

    // Neither takes a negative value: a negative length is the negative of the positive one.
    int UnitsToTwips(double value); // 1 at least, unless the value is 0
    double TwipsToUnits(int twips);

    bool Lookup(int twips, double& value) const; // what is remembered
    void ClearCache() { m_exact.clear(); }

private:
    void Remember(int twips, double value);

    Kind m_kind;
    int m_twipSize = 480;
    double m_reference = 0.2;
    std::unordered_map<int, double> m_exact;
};
