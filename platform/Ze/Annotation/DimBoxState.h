// The texts of dimensions.
#pragma once

#include "WyKernel/Real.h"
#include "Ze/Annotation/DraftingState.h"

struct VOxLineLabel;

// A way in which a drafting standard writes something; its place among those of its category is its number.
struct ZExServiceTemplate
{
    enum ECategory : int
    {
        TolMethods = 28014, // ZExDimStyle::eTolMethod
    };

    int category;
    int index;
    std::wstring name;
};

// A state that follows one of these.
class ZExTemplateNominationState : public ZExDraftingState
{
    TQU_META(ZExTemplateNominationState)

public:
    virtual void SetTemplateRef(const ZExServiceTemplate& /*ref*/) {}

protected:
    ZExTemplateNominationState();
};

// The value of a parameter, as the document writes dimensions.
class ZExDimBoxState : public ZExTemplateNominationState
{
    TQU_META(ZExDimBoxState)

public:
    explicit ZExDimBoxState(const TQuRef<KYxReal>& parameter, bool isReference = false);

    const TQuRef<KYxReal>& GetParameter() const { return m_parameter; }
    std::wstring GetText() const override; // in the document's units; that of a reference stands in parentheses
    // Adds it as it is drawn, about that point. The dimension puts letters in front.
    virtual VOxLineLabel AddLabel(VOxDisplayList& list, const std::wstring& prefix, const PkGePoint3d& position) const;

private:
    std::wstring MakeText(bool hasStacks) const;

    TQuRef<KYxReal> m_parameter;
    bool m_isReference;
};
