// What a step of the history has left of a body. Steps that only cut here and there, or join something here and there,
// are computed in one go once somebody needs the body: that takes hardly longer than the last of them alone.
#pragma once

#include "Vy-Qoj/Modeling.h"
#include "pkge232/BBox.h"

#include <set>

class KYxBodyResult
{
public:
    using Ptr = std::shared_ptr<const KYxBodyResult>;

    explicit KYxBodyResult(const VYxBODY& body) : m_body(body) {}
    // Cuts the tools out of what the step before has left, or joins them to it.
    KYxBodyResult(Ptr before, std::vector<VYxBODY> tools, vyx::BooleanOp operation);

    // Empty with the fault when this step, or one before it, leaves no body.
    VYxBODY Get(vyx::BooleanFault* fault = nullptr) const;
    bool IsComputed() const { return !m_before; }
    bool IsWithinOther() const { return m_isWithinOther; } // a later one was computed with it, and is right
    // For whoever makes a tool: the same body, but what other steps of that kind do elsewhere may still be missing.
    VYxBODY GetFor(vyx::BooleanOp operation) const;
    bool MayMissWorkAt(const PkGePoint3d& place) const;
    // For whoever needs no more than the plane of a face. Empty: that takes the whole body.
    VYxFACE FindPlane(const _GeomId& name) const;
    BBox GetReach() const; // the body isn't larger
    // Whether there was something in the way of the tools. Known once it, or a later one, was computed.
    bool HasCut() const { return m_hasCut; }
    bool HasCutNothing() const { return m_operation == vyx::BooleanOp::Subtract && !m_hasCut; }

private:
    std::vector<const KYxBodyResult*> GetOpenSteps() const; // the oldest first
    void ComputeAll(const std::vector<const KYxBodyResult*>& steps) const;
    void NoteCut(const VYxBODY& before, const std::set<uint32_t>& makers) const;
    void Settle(const VYxBODY& body, vyx::BooleanFault fault) const;

    // Of what isn't computed yet. These go when it is.
    mutable Ptr m_before;
    mutable std::vector<VYxBODY> m_tools;
    vyx::BooleanOp m_operation = vyx::BooleanOp::Unite;
    bool m_isAlone = false; // its tools have to come one after the other

    mutable VYxBODY m_body;
    mutable vyx::BooleanFault m_fault = vyx::BooleanFault::NothingLeft;
    mutable bool m_isWithinOther = false, m_hasCut = false;
};
