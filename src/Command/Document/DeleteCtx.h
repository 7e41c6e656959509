// What modules get that want to delete more than the user has selected.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Document/DeleteReq.h"

class QVxDeleteCtx
{
public:
    QVxDeleteCtx(SmartPtr<QVxCompositeDeleteRequest> request, const SmartPtr<ZOxSelectionSet>& selectionSet)
        : m_request(std::move(request)), m_selectionSet(selectionSet)
    {
    }

    const SmartPtr<QVxCompositeDeleteRequest>& GetDeleteRequest() const { return m_request; } // add to it
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }

private:
    SmartPtr<QVxCompositeDeleteRequest> m_request;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
};
