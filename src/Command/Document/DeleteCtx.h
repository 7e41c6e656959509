// What modules get that want to delete more than the user has selected, and how they ask him for it.
#pragma once

#include "KU/SelectionSet.h"
#include "QvSrv/Document/DeleteReq.h"
#include "WyKernel/NodeSet.h"

class QVxDeleteCtx
{
public:
    QVxDeleteCtx(SmartPtr<QVxCompositeDeleteRequest> request, const SmartPtr<ZOxSelectionSet>& selectionSet)
        : m_request(std::move(request)), m_selectionSet(selectionSet)
    {
    }

    const SmartPtr<QVxCompositeDeleteRequest>& GetDeleteRequest() const { return m_request; } // add to it
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }

    // Asks which of these are to go too, and shows them meanwhile, each kind in a colour of its own. False: nothing is
    // to be deleted at all. Where nobody can be asked, all go.
    static bool ShowDeleteDialog(const SmartPtr<ZOxSelectionSet>& selected, bool hasConsumedSketches,
                                 bool hasDependentFeatures, bool hasDependentWorkFeatures,
                                 const KYxNodeSet& consumedSketches, const KYxNodeSet& dependentFeatures,
                                 const KYxNodeSet& dependentWorkFeatures, bool& deletesConsumedSketches,
                                 bool& deletesDependentFeatures, bool& deletesDependentWorkFeatures);

private:
    SmartPtr<QVxCompositeDeleteRequest> m_request;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
};
