// What differs between the materials or appearances of two sources.
#pragma once

#include "DebugCommands/Materials/TavrineLibEntry.h"

struct TavrineCompareResult
{
    enum EKind : uint8_t
    {
        All, // of no result: it asks for each kind
        BaseOnly,
        CompareOnly,
        Different,
    };

    EKind kind;
    std::wstring name;
    KUxXmlElement xml{}; // nothing in it: it wasn't asked for yet
};

class TavrineCompareState
{
public:
    void Compare(TavrineLibEntry& base, TavrineLibEntry& compare, TavrineAssetType type);

    const std::vector<TavrineCompareResult>& GetResults() const { return m_results; }
    const KUxXmlElement& GetXml(size_t result);
    KUxXmlElement GetXmlOfKind(TavrineCompareResult::EKind kind);

    // Adds what differs to the output, and answers whether anything does.
    static bool FindDifference(const KUxXmlElement& base, const KUxXmlElement& compare, KUxXmlElement& output);

private:
    bool FindDifference(const std::wstring& name, KUxXmlElement& output) const;

    std::vector<TavrineCompareResult> m_results;
    TavrineLibEntry* m_base = nullptr;
    TavrineLibEntry* m_compare = nullptr;
    TavrineAssetType m_type = TavrineAssetType::Colors;
};
