// The command that makes parts of a picture transparent, and the step in which its dialog is open.
#pragma once

#include "Control/Common/DialogState.h"
#include "QvVoObjects/OleImageNode.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxImagePropertiesDlg;
class ZOxChangeRequest;
class ZOxCtxMenuExtender;

class QVxImagePropertiesDlgState : public QVxDialogState
{
    DECLARE_MESSAGE_MAP()

protected:
    bool OnOpen() override;
    void OnModelChanged() override;
    void OnTerminate(int64_t reason) override;

private:
    QVxImagePropertiesDlg& GetImageDialog() const;
    void OnOpaque() { SetMode(VOxImageNode::Opaque); }
    void OnMaskColor() { SetMode(VOxImageNode::MaskColor); }
    void OnAlpha() { SetMode(VOxImageNode::Alpha); }
    void SetMode(VOxImageNode::ETransparency mode);
    void OnPickColor();
    void Process(ZOxChangeRequest& request);
};

class QVxImagePropertiesCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxImagePropertiesCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    // The picture of the only selected object; empty when that has none.
    static TQuRef<QVxOleImageNode> FindImage(const SmartPtr<ZOxSelectionSet>& selected);

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnUpdateImageProperties(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);

private:
    QVxImagePropertiesDlgState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
