// For developers: while the command runs, whoever has the document's data highlights geometry in its own way.
#pragma once

#include "QvSrv/DebugHighlight.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxDebugDmHighlightGeomTarget : public ZOxDocEventTarget
{
public:
    ZOxTargetResolver* GetResolver() { return &m_resolver; }

    void Begin(ZOxSceneDoc& document); // does nothing when nobody offers to highlight
    void End();

private:
    ZOxTargetResolver m_resolver{this};
    QOxDebugDmHighlightGeom* m_highlight = nullptr; // while it is on
};

class QVxDebugDmHighlightGeomCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugDmHighlightGeomCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override { m_target.Begin(*GetDocument()); }
    void OnTerminate(int64_t) override { m_target.End(); }
    YUxTargetResolver* GetResolver() override { return m_target.GetResolver(); }

private:
    void OnUpdate(CCmdUI* ui); // only drawings have it

    QVxDebugDmHighlightGeomTarget m_target;
};
