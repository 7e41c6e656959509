/*
 * Remembers bodies by a digest of the input they were made from. FindOrMake works through the
 * innermost living Use: it looks among the results needed so far, then among those kept from
 * before, and otherwise makes the body. Without a Use it just makes it.
 */
#include "Vy-Qoj/KnownResults.h"

#include "JAx/Checksum.h"
#include "Vy-Qoj/BodyData.h"

namespace {
VYxKnownResults::Use* s_innermost = nullptr;

// Another owner gets new body data around the same shape, which takes over what was already worked
// out for it.
VYxBODY GiveTo(uint64_t owner, const VYxBODY& body)
{
    const VYxBodyData& data = *body.GetData();
    if (data.owner == owner)
        return body;
    std::vector<std::string> names;
    for (size_t i = 0; i < data.faces.size(); ++i)
        names.push_back(data.GetWholeName(i));
    const auto given = std::make_shared<const VYxBodyData>(data.shape, std::move(names), owner);
    given->meshes = data.meshes;
    given->box = data.box;
    given->massProperties = data.massProperties;
    return VYxBODY(given);
}
} // namespace

VYxKnownResults::Use::Use(VYxKnownResults& known) : m_known(known), m_outer(std::exchange(s_innermost, this)) {}

// Uses have to end in the reverse order of their start, or s_innermost would point to one that is
// gone.
VYxKnownResults::Use::~Use()
{
    s_innermost = m_outer;
    m_known.m_results = std::move(m_needed);
}

VYxBODY VYxKnownResults::FindOrMake(const std::function<std::string()>& describeInput, uint64_t owner,
                                    const std::function<VYxBODY()>& make)
{
    if (!s_innermost)
        return make();
    Use& use = *s_innermost;
    const std::string input = vyx::Try(describeInput);
    if (input.empty())
        return make();
    const std::string digest = std::to_string(input.size()) + ' ' + std::to_string(JAx::Checksum(input));
    for (const Results* results : {&use.m_needed, &use.m_known.m_results})
        if (const auto known = results->find(digest); known != results->end()) {
            const VYxBODY result = GiveTo(owner, known->second);
            use.m_needed.insert_or_assign(digest, result);
            return result;
        }
    const VYxBODY result = make();
    // An empty result isn't kept, so a failed operation is tried again next time.
    if (result)
        use.m_needed.emplace(digest, result);
    return result;
}
