/*
 * Keeps, for each pair of document type and object type, the functions that can make a selection,
 * and asks them in the order of their registration until one succeeds.
 */
#include "KU/SelectionGenerator.h"

#include "KU/Selection.h"

namespace {
using Makers = std::unordered_map<uint64_t, std::vector<KUxSelectionGenerator::Maker>>;

// Made on first use, so that registrations that are static objects find it in whatever order they
// start.
Makers& GetMakers()
{
    static Makers makers;
    return makers;
}

uint64_t KeyOf(QOxDocument::EType documentType, KUx::ObjectTypeEnum objectType)
{
    // Document type 2 with object type 5 gives 0x200000005.
    return static_cast<uint64_t>(documentType) << 32 | objectType;
}
} // namespace

KUxSelectionGenerator::KUxSelectionGenerator(QOxDocument::EType documentType, KUx::ObjectTypeEnum objectType,
                                             Maker maker)
    : m_key(KeyOf(documentType, objectType)), m_maker(maker)
{
    GetMakers()[m_key].push_back(maker);
}

KUxSelectionGenerator::~KUxSelectionGenerator()
{
    std::vector<Maker>& makers = GetMakers()[m_key];
    makers.erase(std::find(makers.begin(), makers.end(), m_maker));
}

JAxSelection* KUxSelectionGenerator::Generate(QOxDocument::EType documentType, const KUxPathedObject& object)
{
    if (object.IsEmpty())
        return nullptr;
    const auto found = GetMakers().find(KeyOf(documentType, object.Object()->GetObjectType()));
    if (found == GetMakers().end())
        return nullptr;
    for (const Maker maker : found->second)
        if (JAxSelection* selection = maker(object))
            return selection;
    return nullptr;
}
