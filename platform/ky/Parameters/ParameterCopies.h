// Parameters that are copied with what needs them.
//
// A formula means the names of the part in which it stands. So in the copies it names copies, and what the other part
// has itself by its styles, such as the thickness of its sheet. The rest is written out.
#pragma once

#include "WyKernel/Real.h"

#include <map>
#include <string>
#include <vector>

class KYxFragment;
class KYxString;

// What the names in an expression mean, whatever the parameters are called by now.
using KYxNamedReals = std::map<std::wstring, TQuRef<KYxReal>>;

namespace kyx {

class CopyTranslator;

std::wstring NameNow(const std::wstring& expression, const KYxNamedReals& named); // with the names that they have

class ParameterCopies
{
public:
    explicit ParameterCopies(const TQuRef<KYxFragment>& into) : m_into(into) {}

    // The original gives its copy this expression instead of its own.
    void Give(const TQuRef<KYxReal>& original, const std::wstring& expression) { m_given[original] = expression; }
    // What is copied goes on using the originals: it belongs together with them.
    void ShareOriginals() { m_sharesOriginals = true; }

    // A second copy of the same original follows the first one.
    JAxResult Take(const TQuRef<KYxReal>& original, const TQuRef<KYxReal>& copy);
    TQuRef<KYxReal> Find(const TQuRef<KYxReal>& original) const; // empty when there is none yet
    // The copy of a text shows copies, too. The translator is needed until all are linked; null within a document.
    void TakeText(const TQuRef<KYxString>& original, const TQuRef<KYxString>& copy, CopyTranslator* translator);

    // When all are there: the copies get what the originals say of each other, in expressions, lists of values,
    // tolerances and texts.
    JAxResult Link();

    // The same expression, which only names what there is something for. Empty when that can't be done.
    std::wstring WriteOut(const KYxReal& original, const std::wstring& expression, KYxNamedReals& named) const;

private:
    struct Text
    {
        TQuRef<KYxString> original, copy;
        CopyTranslator* translator; // not owned
    };

    TQuRef<KYxReal> FindMeant(const TQuRef<KYxReal>& original) const; // where copies name it; empty: nothing is there
    bool IsGiven(const TQuRef<KYxReal>& original) const;
    void ShowCopies(const Text& text) const;

    TQuRef<KYxFragment> m_into;
    bool m_sharesOriginals = false;
    std::map<TQuRef<KYxReal>, TQuRef<KYxReal>> m_copies;
    std::map<TQuRef<KYxReal>, std::wstring> m_given;
    std::vector<Text> m_texts;
};

} // namespace kyx
