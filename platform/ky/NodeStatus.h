// How the nodes of a model are, as developers see them: healthy, and up to date.
#pragma once

#include "ky/Component/Component.h"

#include <unordered_map>

struct KYxNodeStatus
{
    enum EHealth : uint8_t
    {
        Healthy = 0,
        Sick = 2,     // it has lost its geometry or its file
        Comatose = 4, // it is made from what is sick
        Dead = 6,     // nothing is, here
    };

    EHealth health = Healthy;
    bool isEdited = false; // a parameter that the model doesn't follow yet
    bool isBehind = false; // it depends on such a one

    bool IsConsistent() const { return !isEdited && !isBehind; }
};

// Of all nodes of a component, as they are now.
class KYxNodeStatuses
{
public:
    KYxNodeStatuses() = default;
    explicit KYxNodeStatuses(const KYxComponent& component);

    KYxNodeStatus Get(const TQuRef<KYxNode>& node) const;

private:
    std::unordered_map<TQuRef<KYxNode>, KYxNodeStatus> m_unusual;
};

namespace kyx {
KYxNodeStatus GetStatus(const KYxNode& node); // of a single one; for many make the statuses once

// Features and equations compute one thing from others, and constraints of sketches and assemblies hold several
// together. All other nodes are states, which hold something.
bool IsDirectedConstraint(const KYxNode& node);
bool IsUndirectedConstraint(const KYxNode& node);
} // namespace kyx
