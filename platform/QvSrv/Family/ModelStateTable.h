// The model states of a document are rows of a table, with a column for each parameter in which they differ. The model
// is always what the row of the active state says: what a step has done to parameters goes into the rows to which it
// applies.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Family/DeselTable.h"

class KYxDerivedParameterCopier;

struct QVxModelStateTable
{
    static void Need(ZOxSceneDoc& document); // makes the table when there is none
    static JAxResult ApplyActive(ZOxSceneDoc& document);
    // The copies get what the parameters are in their state, whichever one the source is in.
    static JAxResult Follow(KYxDerivedParameterCopier& copier);
};

// To which model states later changes apply.
class QVxEditScopeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditScopeRequest)

public:
    explicit QVxEditScopeRequest(YAZxScopeEdit::EScope scope = YAZxScopeEdit::ActiveState,
                                 const std::vector<std::wstring>& states = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    YAZxScopeEdit::EScope m_scope;
    std::vector<std::wstring> m_states; // their names: a replay gives them other numbers
};
