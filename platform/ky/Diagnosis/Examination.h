// Finds what is wrong with an object of a model, or with what it is made from.
#pragma once

#include "ky/Diagnosis/Diagnoses.h"

#include <map>

class KYxComponent;

// Tells of the objects of another library what is wrong with them. One for each kind.
class KYxGeometryLoss
{
public:
    struct Fault
    {
        uint32_t message = 0; // in a few words; 0: there is none, or the object is of another kind
        std::wstring about{}; // all of it; empty: it has lost its geometry, and stays where it was

        explicit operator bool() const { return message != 0; }
    };
    using Test = Fault (*)(const TQuRef<KYxNode>& node);

    explicit KYxGeometryLoss(Test test);
    KYxGeometryLoss(const KYxGeometryLoss&) = delete;
    ~KYxGeometryLoss();

    static Fault Find(const TQuRef<KYxNode>& node);

private:
    const Test m_test;
};

namespace kyx {
using Diagnoses = std::vector<SmartPtr<JAxDiagnosis>>;

// What it hangs on comes back with the end marker of a part. Until then nobody takes it for lost.
bool IsWaiting(const TQuRef<KYxNode>& node);
uint32_t GetFileFault(const TQuRef<KYxNode>& node); // the message; 0: there is none
bool HasLostFile(const TQuRef<KYxNode>& node);      // a component of which nothing can be shown, or a derived part
Diagnoses Examine(const TQuRef<KYxNode>& node);     // without the model around it; none: it is healthy

// All objects that can be patients.
std::vector<TQuRef<KYxNode>> GetExaminable(const KYxComponent& component);
// Those of them that can lose their geometry or file, or get it back, without changing themselves.
std::vector<TQuRef<KYxNode>> GetSilentFollowers(const KYxComponent& component);

// What is made from the patients, directly or through others, and from which of these. Patients themselves aren't in
// it.
using RelatedPatients = std::map<TQuRef<KYxNode>, std::vector<TQuRef<KYxNode>>>;
RelatedPatients FindRelatedTo(const std::vector<TQuRef<KYxNode>>& patients, const KYxComponent& component);
} // namespace kyx
