// Changes the density and the scale of all combs that sketches show. The view shows what is set in the dialog.
#pragma once

#include "Control/Common/DialogState.h"
#include "QvSrv/Style/LinePropertiesReq.h"
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "tqu/Owned.h"

class ZOxCtxMenuExtender;

class QVxModifyCurvatureCmdState : public QVxDialogState
{
public:
    ~QVxModifyCurvatureCmdState() override;

    void OnTerminate(int64_t reason) override;

    void Preview(int density, float scale);
    void ClearPreview(); // the combs are seen as they are
    bool Apply();        // false when it was refused

    int density = 10;
    float scale = 0.3F;

protected:
    bool OnOpen() override;
    void OnAnswered(bool isConfirmed) override;
    void OnModelChanged() override;

private:
    void ShowPreviewIn(const TQuRef<QVxSketchNodeBase>& sketch, const KYxCombValues& values);
    void UpdateViews() const;

    KYxGeometries m_curves; // that have a comb
    std::vector<TQuOwned<QVxATCurvatureCombCurveDLNode>> m_previews;
    std::vector<TQuRef<QVxATCurvatureCombCurveDLNode>> m_hidden; // behind the previews
    bool m_isPreviewing = false;
};

class QVxModifyCurvatureCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxModifyCurvatureCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
    void OnUpdateModify(CCmdUI* ui);

private:
    bool IsDocumentEdited() const;

    QVxModifyCurvatureCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
