// The filter item that admits component interfaces: by how they hold their component, and by whose they are.
#pragma once

#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxCompInterfaceFilter : public QVxFilterItemFor<QVxCompInterfaceSelection>
{
public:
    // Those of the edited document itself, or those of the components that stand directly in it; those of the type, or
    // all others.
    QVxCompInterfaceFilter(bool isSameDocument, KYxInterfaceUtil::EConstraintType type, bool matchesType);

protected:
    bool Admits(const QVxCompInterfaceSelection& selection) override;

private:
    bool m_isSameDocument;
    KYxInterfaceUtil::EConstraintType m_type;
    bool m_matchesType;
};
