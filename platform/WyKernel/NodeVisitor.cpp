/*
 * Passes instances, definitions and welds on to the overload for plain nodes; the cast picks it,
 * and without it each would call itself.
 */
#include "WyKernel/NodeVisitor.h"

#include "Fusari/WeldFeature.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/ComponentDef.h"

void KYxNodeVisitorWYKernel::Visit(KYxComponentInstance* instance)
{
    Visit(static_cast<KYxNode*>(instance));
}

void KYxNodeVisitorWYKernel::Visit(KYxComponentDef* definition)
{
    Visit(static_cast<KYxNode*>(definition));
}

void KYxNodeVisitorWYKernel::Visit(KYxWeldFeature* weld)
{
    Visit(static_cast<KYxNode*>(weld));
}
