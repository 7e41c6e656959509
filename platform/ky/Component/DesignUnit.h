// What the parameters of a document belong to: its part or assembly, or the drawing itself.
#pragma once

#include "WyKernel/Fragment.h"

class KYxCustomParamMgr;
class KYxExternalParamMgr;

class KYxDesignUnit : public TQuIDed
{
    TQU_META(KYxDesignUnit)

public:
    static TQuRef<KYxDesignUnit> Of(const TQuDatabase& database); // empty when the document has no parameters

    TQuRef<KYxFragment> GetFragment() const { return m_fragment; }
    TQuRef<KYxUnitManager> GetUnitManager() const { return m_fragment ? m_fragment->GetUnitManager() : nullptr; }
    TQuRef<KYxCustomParamMgr> GetCustomParamMgr() const;     // the user's groups
    TQuRef<KYxExternalParamMgr> GetExternalParamMgr() const; // what comes from workbooks

    std::vector<TQuDumpRef> Dump_Children(int relation, std::wstring& label) const override;

protected:
    KYxDesignUnit();

    void SetFragment(const TQuRef<KYxFragment>& fragment); // with all else that it needs
    bool IsWhole() const override;

private:
    TQuValue<TQuRef<KYxFragment>> m_fragment{this, {}, "fragment"};
};

// A drawing has parameters and units, and no history.
class KYxDrawing : public KYxDesignUnit
{
    TQU_META(KYxDrawing)

public:
    KYxDrawing();

    static TQuRef<KYxDrawing> Create(TQuDatabase& database);
};
