// The command that starts the viewer of the catalog, which the user has named in his preferences.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxCatalogViewComplexState : public ZOxComplexState
{
public:
    YUxEventTarget* OnActivate() override;
    ZOxState* OnNextState(ZOxState*) override { return nullptr; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
};

class QVxCatalogViewCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCatalogViewCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    void OnUpdateCatalogView(CCmdUI* ui);

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    QVxCatalogViewComplexState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
