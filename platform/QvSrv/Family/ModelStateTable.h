// The model states of a document are rows of a table, with a column for each parameter in which they differ. The model
// is always what the row of the active state says.
#pragma once

#include "QvSrv/Family/DeselTable.h"
#include "ZOSrv/ChangeRequest.h"

class QVxModelStateTable
{
public:
    static void Need(ZOxSceneDoc& document); // makes the table when there is none
    static JAxResult ApplyActive(ZOxSceneDoc& document);

    // Made before a change of the document. What that has done to parameters then goes into the rows to which it
    // applies.
    explicit QVxModelStateTable(const ZOxSceneDoc& document);
    void Record(const ZOxSceneDoc& document) const;

private:
    bool m_isNeeded; // otherwise there are no model states
    uint32_t m_active = 0;
    std::map<uint32_t, std::wstring> m_texts; // of the parameters, by their ids
};

// To which model states later changes apply.
class QVxEditScopeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditScopeRequest)

public:
    explicit QVxEditScopeRequest(YAZxScopeEdit::EScope scope = YAZxScopeEdit::ActiveState,
                                 const std::vector<uint32_t>& members = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    YAZxScopeEdit::EScope m_scope;
    std::vector<uint32_t> m_members;
};
