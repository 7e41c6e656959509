// Shows or hides kinds of objects around the solids: each command id stands for one kind, and one for all work
// features.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxWorkFeatureVisCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxWorkFeatureVisCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxWorkFeatureVisCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

    void OnKind(UINT id);
    void OnUpdateCommand(CCmdUI* ui);
    void OnUpdateCnstrSurfsCommand(CCmdUI* ui);
    void OnUpdate3DCompAnnotationsCommand(CCmdUI* ui);

private:
    UINT m_id = 0; // that started it
};
