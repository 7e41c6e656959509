// Shows the curvature combs of the selected curves of sketches, or hides them.
#pragma once

#include "QvSrv/Style/LinePropertiesReq.h"
#include "ZOUI/Command/DocCmd.h"

class ZOxCtxMenuExtender;

class QVxDispCurvatureCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDispCurvatureCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    void OnActivate() override;
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
    void OnUpdateCommand(CCmdUI* ui);

private:
    size_t GetGeometryList(KYxGeometries& curves) const; // those that can have a comb

    int m_density = 10; // as they were last
    float m_scale = 0.5F;
};
