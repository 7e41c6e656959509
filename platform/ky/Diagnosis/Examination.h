// Finds what is wrong with an object of a model, or with what it is made from.
#pragma once

#include "ky/Diagnosis/Diagnoses.h"

#include <map>

class KYxComponent;

// Tells of the objects of another library whether they have lost what they are made from. One for each kind.
class KYxGeometryLoss
{
public:
    using Test = bool (*)(const TQuRef<KYxNode>& node); // false for those of other kinds

    using Tell = std::wstring (*)(const TQuRef<KYxNode>& node); // what is wrong; empty for those of other kinds

    explicit KYxGeometryLoss(Test test, Tell tell = nullptr)
    {
        GetTests().push_back(test);
        if (tell)
            GetTellers().push_back(tell);
    }
    static std::vector<Test>& GetTests();
    static std::vector<Tell>& GetTellers();
};

namespace kyx {
using Diagnoses = std::vector<SmartPtr<JAxDiagnosis>>;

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
