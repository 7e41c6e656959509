// A node of a component as an assembly sees it: what the assembly makes or constrains refers to this one, since the
// node itself belongs to another file.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "ky/Assembly/OccurrencePath.h"
#include "pkge232/Curves3d.h"

struct KYxPickTime;
struct KYxWorkReference;

class KYxOccurrenceNode : public KYxNode
{
    TQU_META(KYxOccurrenceNode)

public:
    explicit KYxOccurrenceNode(const KYxOccurrencePath& path = {}, const TQuRef<KYxNode>& node = {},
                               uint32_t newestId = 0);

    KYxOccurrencePath GetPath() const; // empty while a component on the way is missing
    TQuRef<KYxNode> GetNode() const;   // the same, and when another file has something else with its number
    bool IsWaiting() const;            // for a component whose file is missing, or isn't loaded yet
    bool Shows(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node) const;

    // Adds what was picked of it, in the assembly's coordinates: see KYxPickTimes. False when there is none.
    bool GetGeometry(const KYxWorkReference& pick, const KYxPickTime& time,
                     std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const;

    // --- Numbers of a component's file, that of a node there and those of the instances on the way, mean something
    // only in that file. With these births (see KYxBirths) they mean what they do now. A component that isn't loaded
    // has none.
    static std::vector<JAxGUID> GetBirths(const KYxOccurrencePath& path, uint32_t nodeId);
    // Whether they can still mean the same; without a node that is the component. Where one isn't loaded, they do.
    static bool HasBirths(const KYxOccurrencePath& path, uint32_t nodeId, const std::vector<JAxGUID>& births);

private:
    friend class KYxAssembly;

    bool IsWhole() const override { return KYxNode::IsWhole() && !m_path->IsEmpty(); }
    void OnDependencyChanged() override { TellDependents(); }

    TQuValue<YAZxPassiveOccPath> m_path{this, {}, "path"};
    TQuValue<uint32_t> m_nodeId{this, 0, "nodeId"};
    TQuValue<uint32_t> m_newestId{this, 0, "newestId"}; // of the node, and what made the face that is meant
    // Of the instances below the assembly's own one, and of that node.
    TQuVector<JAxGUID> m_births{this, "births"};
};
