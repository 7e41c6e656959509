// What a feature template needs from the part into which it is placed: geometry to pick, or a value. The steps of the
// template refer to the argument, and follow what was picked for it.
#pragma once

#include "ky/WorkFeature/WorkReference.h"

#include <string>

class KYxTemplateArg : public KYxNode
{
    TQU_META(KYxTemplateArg)

public:
    enum EKind : int32_t // files hold the numbers
    {
        Vertex = 0,
        SketchPlane = 1,
        Surface = 2,
        Real = 3,
        PunchTool = 4, // the points of a sketch at which the tool is stamped
        Plane = 5,
        MatchedFace = 6,
        MatchedEdge = 7,
        Curve = 8,
        Wire = 9,
        Transform = 10,
        Thread = 11,
        TerminationEnum = 12,
        SolvedSubstMap = 13,
        SolvedSketch = 14,
        DimInfo = 15,
        Body = 16,
        Bool = 17,
        Unknown = 18,
        Table = 19,
        Int = 20,
    };
    friend constexpr EKind TQuLast(EKind) { return Int; }
    enum EFlag : uint32_t // bits of GetModelState
    {
        HidesDimension = 0x8,
        IsFeatureDimension = 0x10, // no dimension of a sketch: the feature shows the value
    };

    enum EEdgeUse : int32_t // variants of MatchedEdge
    {
        StraightEdge = 0,
        Axis = 1,      // anything straight, and what has an axis
        Direction = 2, // also the normal of a flat face
    };

    explicit KYxTemplateArg(EKind kind = Vertex);

    EKind GetKind() const { return m_kind; }
    int32_t GetOrder() const { return m_order; } // in which arguments are asked for
    void SetOrder(int32_t order) { m_order = order; }
    const std::wstring& GetPrompt() const { return m_prompt; }
    void SetPrompt(const std::wstring& prompt) { m_prompt = prompt; }
    // Which faces fit a surface (any, cylinder, cone, cone, torus, sphere, any), and what an edge is used for.
    int32_t GetVariant() const { return m_variant; }
    void SetVariant(int32_t variant) { m_variant = variant; }

    // --- What was picked. Several points for a punch tool, otherwise one thing.
    bool IsReversed() const { return m_isReversed; } // the other side of a plane, the other direction of an edge
    void SetReversed(bool isReversed);
    const std::vector<KYxWorkReference>& GetPicks() const { return m_picks; }
    void SetPicks(const std::vector<KYxWorkReference>& picks);
    // In a template nothing is picked. While it is previewed the steps use this geometry, and otherwise the hints.
    void SetGeometry(std::shared_ptr<const PkGeEntity3d> geometry);
    bool GetGeometry(const KYxFeature* before, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const;
    // The line for which an edge is used: also the axis of a round face. Null when that can't be.
    std::unique_ptr<PkGeEntity3d> FindLine(const PkGeEntity3d& picked) const;
    std::vector<TQuRefBase> GetNeeds() const override; // with what was picked

private:
    void OnDependencyChanged() override { TellDependents(); }
    std::unique_ptr<PkGeEntity3d> MakeHinted() const; // null without a hint

    TQuValue<EKind> m_kind{this, Vertex, "kind"};
    TQuValue<int32_t> m_order{this, 0, "order"};
    TQuValue<std::wstring> m_prompt{this, {}, "prompt"};
    TQuValue<int32_t> m_variant{this, 0, "variant"};
    TQuValue<bool> m_isReversed{this, false, "isReversed"};
    TQuValue<std::vector<KYxWorkReference>> m_picks{this, {}, "picks"};
    TQuValue<std::shared_ptr<const PkGeEntity3d>> m_geometry{this};
};
