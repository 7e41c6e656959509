// Repairs a body that has faults, as a step of the part's history: it is repaired again when what comes before changes.
#pragma once

#include "ky/Part/BodyFeature.h"

class KYxHealing : public KYxBodyFeature
{
    TQU_META(KYxHealing)

public:
    KYxHealing();

    static JAxResult Create(const TQuRef<KYxPart>& part, const TQuRef<KYxBody>& body);

    JAxResult Compute() override;
    std::wstring Describe() const override;
};
