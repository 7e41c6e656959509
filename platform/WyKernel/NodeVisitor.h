// Sees a node by its kind. Kinds that a visitor doesn't know it sees as plain nodes.
#pragma once

class KYxComponentDef;
class KYxComponentInstance;
class KYxNode;
class KYxWeldFeature;

class KYxNodeVisitorWYKernel
{
public:
    virtual ~KYxNodeVisitorWYKernel() = default;

    virtual void Visit(KYxNode* /*node*/) {}
    virtual void Visit(KYxComponentInstance* instance);
    virtual void Visit(KYxComponentDef* definition);
    virtual void Visit(KYxWeldFeature* weld);
};
