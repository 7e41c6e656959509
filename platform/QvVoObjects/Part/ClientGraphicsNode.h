// Graphics that an application has put into the scene for one of its features. They look as the user has painted that.
#pragma once

#include "VOData/CustomGraphicsNode.h"
#include "ky/Part/ClientFeature.h"

class QVxClientGraphicsNode : public VOxCustomGraphicsGroupDLNode
{
    TQU_META(QVxClientGraphicsNode)

public:
    explicit QVxClientGraphicsNode(const TQuRef<KYxClientFeature>& feature, bool isNonTransacted = false);
    ~QVxClientGraphicsNode() override;

    static bool ExistFor(const KYxClientFeature& feature);

    void Render(VOxRenderContext* context) override;

private:
    TQuRef<KYxClientFeature> m_feature;
};
