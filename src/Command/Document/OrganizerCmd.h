// Opens the dialog in which the user copies styles from other parts into this one.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/TargetResolver.h"

class QVxOrganizerTarget : public ZOxEventTarget
{
};

class QVxOrganizerCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxOrganizerCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    QVxOrganizerTarget m_target;
    ZOxTargetResolver m_resolver{&m_target};
};
