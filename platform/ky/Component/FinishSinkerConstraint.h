// The finish of a component: what coats its faces. Its parameters are listed apart from those of the shape.
#pragma once

#include "WyKernel/Real.h"
#include "tqu/Value.h"

class JUxFinishSinkerConstraint : public KYxAttribute
{
    TQU_META(JUxFinishSinkerConstraint)

public:
    JUxFinishSinkerConstraint();

    static TQuRef<JUxFinishSinkerConstraint> GetFinishSinker(const KYxFragment& fragment); // empty: there is no finish

    const std::vector<TQuRef<KYxScalar>>& GetParameters() const { return m_parameters; }
    void AddParameter(const TQuRef<KYxScalar>& parameter) { m_parameters.push_back(parameter); }

private:
    TQuVector<TQuRef<KYxScalar>> m_parameters{this, "parameters"};
};
