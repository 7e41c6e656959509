// The base of the features that make a body or change some.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "ky/Part/Body.h"
#include "ky/Part/BodyResult.h"

class KYxBodyFeature : public KYxFeature
{
    TQU_META(KYxBodyFeature)

public:
    KYxBodyFeature();

    // Its own body is the last one. What a join makes of several is there, and the others are none until it goes.
    std::vector<TQuRef<KYxBody>> GetOutputBodies() const override;
    VYxBODY GetResult() const override { return m_result.Get() ? m_result.Get()->Get() : VYxBODY(); } // its own body
    KYxBodyResult::Ptr GetResultOf(const KYxBody& body) const;             // null: the body isn't there after it
    virtual bool Uses(const KYxFeature& /*other*/) const { return false; } // of the same body, to repeat it
    virtual bool SavesResult() const { return true; } // with the part, since computing it takes long

    // Whether there is no such body without it. Where that feature is gone, the later ones make nothing.
    virtual bool MakesBody() const { return false; }
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override;
    // One that depends on what is made of it keeps nobody from his file: the history tells it, and comes to an end.
    std::vector<TQuRefBase> GetNeeds() const override { return {}; }
    // One of these has made the body, and nothing is left in it of others that were joined to it. A step counts those
    // that were joined before it, where it reaches them.
    static bool IsLostWithout(const KYxBody& body, const std::set<TQuRef<KYxFeature>>& gone,
                              const KYxBodyFeature* step);
    // Something that it was made from was deleted, while it was kept. Or there is nothing to cut any more.
    virtual bool HasLostSource() const;
    void FollowHistory() override;
    JAxResult Finish() override;
    bool HasCutNothing() const { return m_hasCutNothing; }
    // Besides its own body it changes all others that its tools meet, also when these or the tools change.
    bool WorksOnAll() const { return m_changesAll; }
    BBox GetReach() const { return {m_reachFrom, m_reachTo}; } // around its tools; a point when it has none
    bool Reaches(const KYxBodyResult& body) const;             // one that works on all
    // When it goes, its bodies are again as it found them, and come into the way of others that work on all.
    void TellThoseInReachWithout() const;
    // The steps change that body instead of the one before, and so does what was made on their faces. What makes a body
    // keeps it.
    static void Move(const std::vector<TQuRef<KYxFeature>>& steps, const TQuRef<KYxBody>& body);

protected:
    bool IsWhole() const override;

    // What a feature does, with tools that may depend on what its own body is then.
    struct Work
    {
        vyx::BooleanOp operation;
        std::function<std::vector<VYxBODY>(const VYxBODY& body)> makeTools;
    };

    // Of the part's bodies the one that the solid meets: where it meets several, the one below the sketch, or else that
    // with its middle. Otherwise the nearest.
    static TQuRef<KYxBody> FindBodyAt(const KYxPart& part, const VYxBODY& solid, const TQuRef<KYxBody>& below = {});
    void WorkOn(const TQuRef<KYxBody>& body); // from now on, after all that did so before
    void WorkOnAll() { m_changesAll = true; }
    VYxBODY GetTarget() const; // its own body before this feature; empty when the feature makes it
    VYxMaker GetMaker() const { return {GetNodeId(), m_body.Get().GetSerial()}; }

    JAxResult Change(std::span<const Work> works);
    void SetResult(const VYxBODY& result);
    virtual void Restore(const KYxBody& body, const VYxBODY& result); // as the file holds it, instead of computing it

private:
    friend class KYxSavedResults;

    struct Target;

    JAxResult Explain(vyx::BooleanFault fault) const;
    TQuRef<KYxBody> GetFirstBody() const { return m_madeFor ? m_madeFor : m_body; }
    std::vector<Target> FindTargets() const;
    JAxResult MakeTools(const Work& work, const VYxBODY& ground, std::vector<VYxBODY>& tools, BBox& reach) const;
    JAxResult Cut(std::vector<Target>& targets, const Work& work, BBox& reach) const;
    JAxResult Join(std::vector<Target>& targets, const Work& work, BBox& reach) const;
    void SetBodies(const TQuRef<KYxBody>& own, const std::vector<TQuRef<KYxBody>>& others);
    void TellThoseInReach() const;
    void TellThoseInReachWithout(const KYxBody& body) const;

    TQuValue<TQuRef<KYxBody>> m_body{this, {}, "body"};
    TQuValue<KYxBodyResult::Ptr> m_result{this}; // saved by KYxSavedResults, as are the others
    TQuValue<bool> m_hasCutNothing{this, false, "hasCutNothing"};

    // --- Of one that works on all bodies
    TQuValue<bool> m_changesAll{this, false, "changesAll"};
    TQuValue<TQuRef<KYxBody>> m_madeFor{this, {}, "madeFor"}; // it goes back there from others
    // By their places here, faces that it has made in several bodies have different names. An empty one is free.
    TQuVector<TQuRef<KYxBody>> m_others{this, "otherBodies"};
    TQuValue<std::vector<KYxBodyResult::Ptr>> m_otherResults{this};
    TQuValue<PkGePoint3d> m_reachFrom{this, {}, "reachFrom"}, m_reachTo{this, {}, "reachTo"};
};
