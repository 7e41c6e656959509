// The base of the features that make a body or change one.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "ky/Part/Body.h"

class KYxBodyFeature : public KYxFeature
{
    TQU_META(KYxBodyFeature)

public:
    KYxBodyFeature();

    std::vector<TQuRef<KYxBody>> GetOutputBodies() const override { return {m_body}; }
    VYxBODY GetResult() const override { return VYxBODY(m_result); }
    virtual bool Uses(const KYxFeature& /*other*/) const { return false; } // of the same body, to repeat it
    virtual bool SavesResult() const { return true; } // with the part, since computing it takes long

    // Whether there is no such body without it. Where that feature is gone, the later ones make nothing.
    virtual bool MakesBody() const { return false; }
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const override;
    // Something that it was made from was deleted, while it was kept.
    virtual bool HasLostSource() const { return m_body && m_body->HasLostMaker(); }
    void FollowHistory() override;
    bool HasCutNothing() const; // its body is as it was before
    // The steps change that body instead of the one before, and so does what was made on their faces. What makes a body
    // keeps it.
    static void Move(const std::vector<TQuRef<KYxFeature>>& steps, const TQuRef<KYxBody>& body);

protected:
    // Of the part's bodies the one that the solid meets: with its middle, where it meets several. Otherwise the
    // nearest.
    static TQuRef<KYxBody> FindBodyAt(const KYxPart& part, const VYxBODY& solid);
    void WorkOn(const TQuRef<KYxBody>& body); // from now on, after all that did so before
    VYxBODY GetTarget() const;                // the body before this feature; empty when the feature makes it
    VYxMaker GetMaker() const { return {GetNodeId(), m_body.Get().GetSerial()}; }

    JAxResult Combine(VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation) const;
    void SetResult(const VYxBODY& result);

private:
    friend class KYxSavedResults;

    TQuValue<TQuRef<KYxBody>> m_body{this, {}, "body"};
    TQuValue<std::shared_ptr<const VYxBodyData>> m_result{this}; // saved by KYxSavedResults
};
