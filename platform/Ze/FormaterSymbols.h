// The annotation symbols that a text shows among its letters, in the order of the text.
#pragma once

#include "Windows/SmartPtr.h"

#include <algorithm>
#include <cstdint>
#include <vector>

class PkDbField;

struct ZExFormaterSymbolData : CountedObj
{
    int32_t kind = 0;
    const PkDbField* field = nullptr; // that shows it; not owned
    int32_t position = -1;            // −1: it isn't in the text
};

class ZExFormaterSymbolsCollection
{
public:
    void Add(const SmartPtr<ZExFormaterSymbolData>& symbol) { m_symbols.push_back(symbol); }
    int Find(const PkDbField* field) const // the place of the symbol in the text that the field shows; −1: none
    {
        const auto found = std::ranges::find_if(
            m_symbols, [&](const auto& symbol) { return symbol->field == field && symbol->position != -1; });
        return found == m_symbols.end() ? -1 : int(found - m_symbols.begin());
    }
    void Clear() { m_symbols.clear(); }
    const std::vector<SmartPtr<ZExFormaterSymbolData>>& GetSymbols() const { return m_symbols; }

    // The fields of the text in its order. Symbols that none of them shows stand behind the others.
    void Reorder(const std::vector<const PkDbField*>& shown)
    {
        const auto before = m_symbols;
        for (const auto& symbol : m_symbols) {
            const auto found = std::ranges::find(shown, symbol->field);
            symbol->position = found == shown.end() ? -1 : int32_t(found - shown.begin());
        }
        std::ranges::stable_sort(m_symbols, {}, [](const auto& symbol) { return uint32_t(symbol->position); });
        m_hasOrderChanged = m_symbols != before;
    }
    bool HasOrderChanged() const { return m_hasOrderChanged; } // the last time

private:
    std::vector<SmartPtr<ZExFormaterSymbolData>> m_symbols;
    bool m_hasOrderChanged = false;
};
