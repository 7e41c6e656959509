// What a document models: a part or an assembly. It is the first object of the document's database.
#pragma once

#include "WyKernel/Fragment.h"

class KYxComponent : public TQuIDed
{
    TQU_META(KYxComponent)

public:
    static TQuRef<KYxComponent> Of(const TQuDatabase& database); // empty when the document has no model

    TQuRef<KYxFragment> GetFragment() const { return m_fragment; }
    TQuRef<KYxUnitManager> GetUnitManager() const { return m_fragment ? m_fragment->GetUnitManager() : nullptr; }

protected:
    KYxComponent();

    void Create(); // the fragment and the document's units

private:
    TQuValue<TQuRef<KYxFragment>> m_fragment{this, {}, "fragment"};
};
