// Finds what is wrong with an object of a model, or with what it is made from.
#pragma once

#include "ky/Diagnosis/Diagnoses.h"

#include <map>

class KYxComponent;

namespace kyx {
using Diagnoses = std::vector<SmartPtr<JAxDiagnosis>>;

Diagnoses Examine(const TQuRef<KYxNode>& node); // without the model around it; none: it is healthy

// All objects that can be patients.
std::vector<TQuRef<KYxNode>> GetExaminable(const KYxComponent& component);

// What is made from the patients, directly or through others, and from which of these. Patients themselves aren't in
// it.
using RelatedPatients = std::map<TQuRef<KYxNode>, std::vector<TQuRef<KYxNode>>>;
RelatedPatients FindRelatedTo(const std::vector<TQuRef<KYxNode>>& patients, const KYxComponent& component);
} // namespace kyx
